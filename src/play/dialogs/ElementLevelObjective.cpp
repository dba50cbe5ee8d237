/*
 * Fills one row with a goal and then with how far the player got. SetObjective or
 * SetScoreObjective comes first, since both clear the number and the marks, and SetRemaining or
 * SetGameOver fills them in afterwards. OnEnable moves the parts only sideways and SetGameOver
 * moves the number only in height, so neither undoes the other.
 */
#include "play/dialogs/ElementLevelObjective.h"

#include "play/hud/ObjectiveText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

static const Registered<ElementLevelObjective> registered("ElementLevelObjective");

void ElementLevelObjective::Describe(Class<ElementLevelObjective>& c) {
    c.Field("icon", &ElementLevelObjective::icon);
    c.Field("description", &ElementLevelObjective::description);
    c.Field("remainingText", &ElementLevelObjective::remainingText);
    c.Field("passed", &ElementLevelObjective::passed);
    c.Field("failed", &ElementLevelObjective::failed);
}

// The picture stands where the reader begins, the marks at the other end.
void ElementLevelObjective::OnEnable() {
    // Read from the left, the icon goes to x = -322 and number, tick and cross to 322; read from
    // the right, the signs are swapped.
    const float side = Localization::ReadsFromTheRight() ? 1 : -1;
    const auto moveTo = [](Object& part, float x) { part.SetPosition({x, part.Position().y}); };
    constexpr float distance = 322;
    moveTo(icon->Host(), side * distance);
    moveTo(remainingText->Host(), -side * distance);
    moveTo(*passed, -side * distance);
    moveTo(*failed, -side * distance);
}

void ElementLevelObjective::SetObjective(const LevelObjective& objective) {
    icon->Show(objective);
    description->SetText(GetObjectiveText(objective));
    remainingText->SetText("");
    passed->SetActive(false);
    failed->SetActive(false);
}

void ElementLevelObjective::SetScoreObjective(int score) {
    icon->ShowScore();
    const std::string text = Format(Localization::Get("levelInfo.scoreObjective"), {GroupedDigits(score)});
    description->SetText(StringExtension::ArabicFix(text));
    remainingText->SetText("");
    passed->SetActive(false);
    failed->SetActive(false);
}

// Number and tick share one end of the row, so just one of them shows: 5 gives the number, 0 or
// less gives the tick. The cross is left as it is.
void ElementLevelObjective::SetRemaining(int remaining) {
    remainingText->SetText(remaining > 0 ? GroupedDigits(remaining) : "");
    passed->SetActive(remaining <= 0);
}

void ElementLevelObjective::SetGameOver(int remaining) {
    SetRemaining(remaining);
    // An unmet goal shows its number together with the cross, so the number has to move out of the
    // cross's way.
    constexpr float belowTheCross = -16;
    remainingText->Host().SetPosition({remainingText->Host().Position().x, belowTheCross});
    failed->SetActive(remaining > 0);
}
