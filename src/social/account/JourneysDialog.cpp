/*
 * Lets the player choose between the journey on the device, card 0, and that of the account, card
 * 1, and passes the choice to a callback. Ask opens the dialog and fills both cards, AnimationIn
 * notes where the cards rest and plays Arrive, and a tap goes through Choose to SetSail, which
 * ends in Tell. The arrays of card parts share one index, and the optional choice records whether
 * a tap has already counted.
 */
#include "social/account/JourneysDialog.h"

#include <algorithm>
#include <utility>

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "levels/MapArithmetic.h"
#include "levels/MapStatus.h"
#include "map/MapViewManager.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(JourneysDialog);

namespace {

constexpr float secondsToArrive = 1.7f;

// The level that comes after so many nodes. The gate isn't one.
int LevelAfter(int nodes) {
    const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(nodes);
    // Where the arithmetic gives no positive level for the node, the count itself decides: 20
    // nodes then give 21.
    return level > 0 ? level : nodes + 1;
}

// The islands of the levels lie in the evening; a journey goes on in the morning.
void PutInDaylight(const Object& place) {
    const Object* island = place.FindChild("picture");
    if (!island) return;  // without a map
    const auto part = [island](const char* name) -> Sprite& { return *island->FindChild(name)->Get<Sprite>(); };
    part("sky").SetGradient(Color::FromHex(0x6fb1f5), Color::FromHex(0xd8f1fb));
    part("cloud").color = Color::FromHex(0xf2f8ff);
    part("sea").SetGradient(Color::FromHex(0x9be8e4), Color::FromHex(0x4db7d6));
    Sprite& shore = part("shore");
    // The shore keeps its own colour at one end of the gradient; the other end is that colour
    // times 208/255, about 82 percent of it.
    shore.SetGradient(shore.color, shore.color * Color::FromHex(0xd0d0d0));
}

}  // namespace

void JourneysDialog::Describe(Class<JourneysDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("islands", &JourneysDialog::islands);
    c.Field("creatures", &JourneysDialog::creatures);
    c.Field("names", &JourneysDialog::names);
    c.Field("levels", &JourneysDialog::levels);
    c.Field("stars", &JourneysDialog::stars);
    c.Field("buttons", &JourneysDialog::buttons);
    c.Field("cards", &JourneysDialog::cards);
    c.Field("courses", &JourneysDialog::courses);
    c.Field("ship", &JourneysDialog::ship);
    c.Handler("OnClickDevice", &JourneysDialog::OnClickDevice);
    c.Handler("OnClickAccount", &JourneysDialog::OnClickAccount);
}

JourneysDialog::Journey JourneysDialog::Journey::OfDevice() {
    const MapViewManager* maps = MapViewManager::Find();
    const StatsManager* stats = StatsManager::Find();
    // Without a map or stats the journey is one of no nodes or no stars, so the card can still be
    // filled.
    return {LevelAfter(maps ? maps->FurthestNode() : 0), stats ? stats->NumOfStarsInAllIslands() : 0};
}

JourneysDialog::Journey JourneysDialog::Journey::OfAccount(const MapStatusData& account) {
    // The scores have one entry for each node, so their number is the number of nodes passed.
    Journey journey{.nextLevel = LevelAfter(static_cast<int>(account.myScores.size()))};
    for (int node = 0; node < std::ssize(account.myScores); ++node) {
        // A node that isn't a level has an entry too, which must not be looked up as a level or
        // add stars.
        if (!MapArithmetic::IsMapNodeALevel(node)) continue;
        const int index = MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1;
        const int score = account.myScores[static_cast<std::size_t>(node)];
        // The star type is added by its numeric value.
        journey.stars += static_cast<int>(LevelsManager::Instance().GetLevel(index).GetStarTypeFromScore(score));
    }
    return journey;
}

void JourneysDialog::Ask(const Journey& device, const Journey& account, Answer answer) {
    auto* dialog = GUIManager::ShowGUI<JourneysDialog>(SRResources::CanvasScreens::GUI_JourneysDialog);
    // If the dialog can't be shown the caller still gets an answer, the one for the device's
    // journey.
    if (!dialog) return answer(false);
    dialog->answer = std::move(answer);
    // A choice left from an earlier showing would make Choose ignore the first touch.
    dialog->choice.reset();
    dialog->Show(0, device);
    dialog->Show(1, account);
}

void JourneysDialog::Show(std::size_t card, const Journey& journey) {
    // Levels count from 1 and the lookup from 0: level 21 is looked up as 20.
    const int island = MapArithmetic::GetIslandIndexForLevel(journey.nextLevel - 1);
    const auto say = [&journey](const char* textKey) {
        return StringExtension::ArabicFix(Format(Localization::Get(textKey), {Text(journey.nextLevel)}));
    };
    Port<MapPort>::Get().ShowIsland(*islands[card], island);
    creatures[card]->SetCard(island);
    names[card]->SetText(Localization::Get(Text("map.island", MapArithmetic::GetDrawnIsland(island) + 1), true));
    levels[card]->SetText(say("levelInfo.levelNumber"));
    stars[card]->SetText(Text(journey.stars));
    buttons[card]->SetText(say("facebook.twoJourneys.goOn"));
    PutInDaylight(*islands[card]);
}

// ---- in and out

std::span<Object* const> JourneysDialog::Course(std::size_t card) const {
    const std::span<Object* const> dots = courses->Children();
    // The first half of the dots belongs to card 0, the second to card 1: of 24, dots 0 to 11 and
    // 12 to 23. The number should be even, as of 5 dots the last would belong to neither.
    return dots.subspan(card * dots.size() / 2, dots.size() / 2);
}

void JourneysDialog::AnimationIn() {
    UIScreenBase::AnimationIn();
    // Arrive moves the cards, so their resting heights are noted before it first runs. Clearing
    // keeps a second opening from appending to the old heights.
    heights.clear();
    for (const Handle<Object>& card : cards) heights.push_back(card->Position().y);
    // The value runs from 0 to 1.7 within 1.7 seconds, so Arrive receives the seconds passed.
    MyTween::ValueTo(*this, 0, secondsToArrive, secondsToArrive, [this](float now) { Arrive(now); },
                     {.useRealTime = true});
}

void JourneysDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // Jumps to the end of the arrival, with the ship, all dots and both cards in place. A choice
    // already made is told at once, without waiting for the farewell.
    Arrive(secondsToArrive);
    if (choice) Tell();
}

// The ship sails in, its courses run out dot by dot, and at their ends the cards drop, the longer journey last.
void JourneysDialog::Arrive(float seconds) {
    const auto passed = [seconds](float from, float length) {
        return std::clamp((seconds - from) / length, 0.0f, 1.0f);
    };
    ship->SetPosition({Eased(Ease::easeOutCubic, -900.0f, 0.0f, passed(0, 0.8f)), ship->Position().y});
    for (std::size_t card = 0; card < cards.size(); ++card) {
        const std::span<Object* const> dots = Course(card);
        // Grows from none to all between 0.4 and 1 second. With 12 dots, 6 are shown at 0.72
        // seconds, and the test below picks dots 6 to 11: the course grows from its last dot
        // towards the card.
        const auto shown = static_cast<std::size_t>(passed(0.4f, 0.6f) * static_cast<float>(dots.size()));
        for (std::size_t i = 0; i < dots.size(); ++i) dots[i]->SetActive(i + shown >= dots.size());
        // Card 1 drops from 0.7 to 1.4 seconds and card 0 from 0.95 to 1.65. Both must end within
        // secondsToArrive, or a card would stop short of its place.
        const float way = passed(card == 0 ? 0.95f : 0.7f, 0.7f);
        cards[card]->SetPosition(
            {cards[card]->Position().x, Eased(Ease::easeOutBack, heights[card] + 1500, heights[card], way)});
    }
}

// From its place to the last dot, then on to the first, which lies at the card.
void JourneysDialog::Sail(std::span<Object* const> course, Vec2 from, float way) {
    // Each dot takes an equal share of the way. With 10 dots and a way of 0.25 the step is 2.5, so
    // the ship is halfway from dot 8 to dot 7.
    const float step = way * static_cast<float>(course.size());
    // At the end of the way the step equals the number of dots; the limit keeps the index on the
    // last stretch, and the ship lands exactly on the first dot. A course needs at least one dot,
    // as size() - 1 would wrap round on an empty one.
    const std::size_t dot = std::min(static_cast<std::size_t>(step), course.size() - 1);
    const Vec2 before = dot == 0 ? from : course[course.size() - dot]->Position();
    ship->SetPosition(Lerp(before, course[course.size() - 1 - dot]->Position(), step - static_cast<float>(dot)));
}

// The first touch counts.
void JourneysDialog::Choose(bool isAccount) {
    if (choice) return;
    choice = isAccount;
    Start(SetSail(isAccount ? 1 : 0));
}

// The ship follows the course of the chosen journey. The other one says goodbye.
Routine JourneysDialog::SetSail(std::size_t card) {
    constexpr float farewell = 0.9f;
    creatures[card]->Hop();
    // Taken once, because each step of the tween moves the ship and needs the same starting point.
    const Vec2 place = ship->Position();
    MyTween::ValueTo(*this, 0, 1, farewell,
                     [this, card, place](float way) {
                         const std::size_t other = 1 - card;
                         // The square lets the other card start slowly: it is 375 lower at half
                         // the way and 1500 at the end.
                         cards[other]->SetPosition({cards[other]->Position().x, heights[other] - 1500 * way * way});
                         Sail(Course(card), place, way);
                     },
                     {.useRealTime = true});
    // As long as the tween and in real time like it, so the answer follows when the ship has
    // arrived.
    co_await RealSeconds(farewell);
    Tell();
}

void JourneysDialog::Tell() {
    CloseScreen();
    // The answer is taken out before it is called, so it is given once, even when both ComeBack
    // and SetSail get here. Both come here only after a choice, which the dereference needs.
    if (const Answer tell = std::exchange(answer, {})) tell(*choice);
}
