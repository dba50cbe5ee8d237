/*
 * Draws one goal in two forms, as a promise before the level and as a report of what is left.
 * SetScore or SetObjective comes first: they set the icon and keep the target and sentence that
 * ShowPromise writes. Both forms choose the paper's image and then call Place, which reads that
 * image to size the paper and to show either the amount or the tick.
 */
#include "play/dialogs/GoalCard.h"

#include "engine/base/Text.h"
#include "levels/LevelTemplate.h"
#include "play/hud/ObjectiveText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(GoalCard);

namespace {

// From the middle towards where the reader begins.
float ReadingSide(float distance) { return Localization::ReadsFromTheRight() ? distance : -distance; }

void Put(Component& part, Vec2 place, float scale = 1) {
    part.Host().SetPosition(place);
    part.Host().SetScale(scale);
}

}  // namespace

void GoalCard::Describe(Class<GoalCard>& c) {
    c.Field("paper", &GoalCard::paper);
    c.Field("icon", &GoalCard::icon);
    c.Field("amount", &GoalCard::amount);
    c.Field("words", &GoalCard::words);
    c.Field("passed", &GoalCard::passed);
    c.Field("plaster", &GoalCard::plaster);
}

void GoalCard::SetScore(int score) {
    icon->ShowScore();
    target = GroupedDigits(score);
    sentence = Localization::Get("levelInfo.scoreObjective.short", true);
}

void GoalCard::SetObjective(const LevelObjective& objective) {
    icon->Show(objective);
    target = objective.type == LevelObjectiveType::FindSpecificWord ? "" : Text("×", objective.targetValue);
    sentence = GetObjectiveWords(objective);
}

// Shadows and rims of the pictures lie outside the card.
void GoalCard::Place(float width, float height) {
    const bool isWell = paper->image == Image("panelWell");
    // The raised papers get 24 more each way for their rim, so a report asked to be 156 high has a
    // paper of 180, while a well keeps its 132.
    paper->size = isWell ? Vec2{width, height} : Vec2{width + 24, height + 24};
    amount->Host().SetActive(!isWell);
    passed->SetActive(isWell);
}

void GoalCard::ShowPromise(float width, bool isFlat) {
    paper->image = "cardRaised";
    Place(width, isFlat ? flatHeight - 20 : promiseHeight - 14);
    plaster->SetActive(false);
    amount->SetText(target);
    amount->size = 60;
    amount->box = {isFlat ? width - 170 : width - 40, 0};
    words->Host().SetActive(true);
    words->SetText(sentence);
    // Set anew each time, because GoalCards may have shrunk it to match the other cards, and its
    // measuring starts from this size.
    words->size = 36;
    words->box = {isFlat ? width - 170 : width - 48, isFlat ? 84.0f : 90.0f};
    const float beside = isFlat ? ReadingSide(-62) : 0;
    Put(*icon, {isFlat ? ReadingSide(width / 2 - 80) : 0, isFlat ? 4.0f : 84.0f}, isFlat ? 1.05f : 1.12f);
    // A goal without a number, such as a specific word, has an empty target; its label then just
    // rests at the middle.
    Put(*amount, {beside, target.empty() ? 0 : isFlat ? 46.0f : -10.0f});
    Put(*words, {beside, isFlat ? -27.0f : -88.0f});
}

void GoalCard::ShowReport(float width, int remaining, bool isOver) {
    // Being met outweighs isOver: with 0 or less left the card is a well with a tick, even after
    // the end. The plaster needs both a goal unmet and a level that is over.
    const bool isMet = remaining <= 0;
    paper->image = isMet ? "panelWell" : isOver ? "cardMissing" : "cardRaised";
    Place(width, isMet ? reportHeight - 40 : reportHeight - 16);
    words->Host().SetActive(false);
    plaster->SetActive(!isMet && isOver);
    plaster->SetPosition({ReadingSide(width / 2 - 34), reportHeight / 2 - 12});
    // Written for a met goal too, but unseen there, as Place has switched the amount off.
    amount->SetText(GroupedDigits(remaining));
    amount->size = 84;
    amount->box = {width / 2 - 16, 0};
    // For a width of 300 read from the left, an unmet card has its icon at -69 and its number at
    // 63; a met one has the icon at -48 and the tick at 54.
    Put(*icon, {ReadingSide(isMet ? 48 : width / 4 - 6), 0}, 0.95f);
    Put(*amount, {ReadingSide(12 - width / 4), 2});
    passed->SetPosition({ReadingSide(-54), 0});
}
