/*
 * Moves a hand over the board and the buttons to demonstrate a tutorial step. OnShowStep stores
 * the step and starts Demonstrate, which waits, places the hand off screen and then hands over to
 * swiping, tapping or pointing. Those three loop without an end and move the hand through Glide,
 * so they last until StopHand. Messages that the player has acted or the level is over call it,
 * and a wrong or emptied word starts the stored step again.
 */
#include "play/powerups/TutorialHandPointer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Panel.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "play/hud/HudUIScreen.h"
#include "play/powerups/LetterForJokerSelector.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(TutorialHandPointer);

using Action = TutorialStep::ActionType;
using enum TutorialStep::HandPosition;

namespace {

bool IsFromTop(TutorialStep::HandPosition side) { return side == FromTopLeft || side == FromTopRight; }
bool IsFromLeft(TutorialStep::HandPosition side) { return side == FromTopLeft || side == FromBottomLeft; }

// Without a level in view it gives the origin.
Vec2 PlaceOf(GridVector cell) {
    const LevelView* view = LevelView::Current();
    return view ? view->ToWorld(cell) : Vec2{};
}

}  // namespace

void TutorialHandPointer::Describe(Class<TutorialHandPointer>& c) {
    c.Field("hand", &TutorialHandPointer::hand);
    c.Field("arrow", &TutorialHandPointer::arrow);
    c.Field("confirm", &TutorialHandPointer::confirm);
    c.Field("askForHelp", &TutorialHandPointer::askForHelp);
    c.Field("powerUps", &TutorialHandPointer::powerUps);
}

void TutorialHandPointer::OnCreate() {
    using Self = TutorialHandPointer;
    using enum NotificationType;
    NotificationCenter::AddListener({this, &Self::OnShowStep}, ShowNextTutorialStep);
    NotificationCenter::AddListener({this, &Self::OnIncorrectWord}, IncorrectWordInTutorial);
    NotificationCenter::AddListener({this, &Self::OnWordUpdate}, WordBeingBuiltUpdate);
    // A single selected letter already stops the hand. If the player takes his letters back,
    // OnWordUpdate brings it on again.
    for (const NotificationType end : {FinishedTutorial, TutorialWaitingForNotification, SuccessfulTileSwap,
                                       PreWordMatched, LetterSelected, ObjectivesMet, GameLost, GameStart, KillLevel}) {
        NotificationCenter::AddListener({this, &Self::StopHand}, end);
    }
    ShowHand(false);
}

void TutorialHandPointer::ShowHand(bool isShown) {
    hand->color.a = isShown ? 1 : 0;
    // Hiding takes the arrow along, but showing doesn't bring it back: only RunAhead makes it
    // visible.
    if (!isShown) arrow->color.a = 0;
}

// Both have to be stopped, as RunAhead is a routine of its own and would go on drawing the arrow
// after the swipe is gone.
void TutorialHandPointer::StopHand() {
    Stop(demonstration);
    Stop(running);
    ShowHand(false);
}

// From the right the hand turns by 30 degrees from below and by 150 from above. From the left the
// angle is negated and the picture mirrored. The side is set first because OffScreen reads it.
void TutorialHandPointer::AdjustHandScaleAndOrientation(TutorialStep::HandPosition position) {
    constexpr float tilt = 30;
    side = position;
    const float sign = IsFromLeft(side) ? -1 : 1;
    Host().SetRotation(sign * (IsFromTop(side) ? 180 - tilt : tilt));
    hand->Host().SetScale({sign, 1});
    // The absolute value lets this be called again and again; multiplying by the sign alone would
    // flip the offset back and forth.
    hand->Host().SetPosition({sign * std::abs(hand->Host().Position().x), hand->Host().Position().y});
    Host().SetWorldPosition(OffScreen());
}

// The point is given in the parent's space and turned into a world position, which is what Glide
// works with.
Vec2 TutorialHandPointer::OffScreen() const {
    return Host().Parent()->ToWorld({IsFromLeft(side) ? -740.0f : 740.0f, IsFromTop(side) ? 0.0f : -500.0f});
}

// ---- what a step shows

void TutorialHandPointer::OnShowStep(const Notification& note) {
    step = *note.Get<const TutorialStep*>();
    StopHand();
    if (step.actionType == Action::MessageOnly || step.actionType == Action::WaitForNotification) return;
    demonstration = Start(Demonstrate(step));
}

void TutorialHandPointer::OnIncorrectWord() {
    // Also stops the hand for steps that aren't about spelling; only those that are get a new
    // demonstration.
    StopHand();
    if (step.actionType == Action::SelectLetters) demonstration = Start(Demonstrate(step));
}

// Whoever takes all letters back is where he began.
void TutorialHandPointer::OnWordUpdate(const Notification& note) {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    const bool isToSpell = level && level->tutorial.IsLeading() && level->tutorial.GivesLettersBack();
    if (isToSpell && note.Get<std::string_view>().empty()) OnIncorrectWord();
}

InGamePowerUp* TutorialHandPointer::ButtonOf(VorlandexInventoryItem item) const {
    // Handles may be empty, and a button that is switched off doesn't count.
    const auto button = std::ranges::find_if(powerUps, [item](const Handle<InGamePowerUp>& one) {
        return one && one->Host().IsActive() && one->PowerUp() == item;
    });
    return button == powerUps.end() ? nullptr : button->Get();
}

void TutorialHandPointer::Raise(bool isAboveDialogs) {
    // Lowering sets the default layer, not one remembered from before.
    if (auto* panel = Host().GetInParents<Panel>()) panel->layer = isAboveDialogs ? Layer("GUI_Alerts") : Layer();
}

// A power-up named by the step goes before everything else, and if its button is missing nothing
// else is tried. Null sends Demonstrate on to its remaining cases.
const Object* TutorialHandPointer::TargetOf(const TutorialStep& shown) const {
    if (shown.powerUp) {
        const InGamePowerUp* button = ButtonOf(*shown.powerUp);
        return button ? &button->Host() : nullptr;
    }
    if (shown.toBePointed == "confirm") return confirm.Get();
    if (shown.toBePointed == "askForHelp") return askForHelp.Get();
    if (shown.toBePointed == "goal" && HudUIScreen::Current()) return HudUIScreen::Current()->PlaceOfObjective(0);
    if (shown.actionType == Action::PointToJokerLetter) {
        // Only the first letter of the word in the player's language is looked for.
        return LetterForJokerSelector::Find(shown.exactWord[Localization::Language()][0]);
    }
    return nullptr;
}

// First one reads, then one sees.
Routine TutorialHandPointer::Demonstrate(TutorialStep shown) {
    co_await Seconds(shown.textKey.empty() ? 0.2 : 0.9);
    AdjustHandScaleAndOrientation(Localization::ReadsFromTheRight() ? shown.handPositionInArabic : shown.handPosition);
    ShowHand(true);
    // A small way back to the side the hand comes from: (30, -30) from the bottom right.
    const Vec2 away{IsFromLeft(side) ? -30.0f : 30.0f, IsFromTop(side) ? 30.0f : -30.0f};
    if (shown.actionType == Action::Swipe) {
        co_await SwipeAgainAndAgain(shown);
    } else if (shown.actionType == Action::SelectLetters) {
        co_await TapAgainAndAgain(shown.highlightTiles);
    } else if (const Object* target = TargetOf(shown)) {
        const bool isToBeRead = shown.toBePointed == "goal";
        // Something to be read must stay uncovered. There the hand swings between one and two
        // times away from the target, elsewhere between the target and once away.
        co_await Point(*const_cast<Object*>(target), isToBeRead ? away : Vec2{}, away, 0.5f, Ease::easeOutCubic);
    } else if (shown.inHand == VorlandexInventoryItem::remove3RowsOrColumnsPowerUp) {
        co_await SwipeAgainAndAgain(shown);
    } else if (shown.inHand == VorlandexInventoryItem::switchTilesPowerUp) {
        co_await TapAgainAndAgain(shown.highlightTiles);
    } else if (shown.actionType == Action::PointToCoordinate) {
        // With an empty handle, the place counts as a world position of its own.
        co_await Point({}, PlaceOf(shown.swipeFrom), away, 0.5f, Ease::easeOutCubic);
    } else {
        ShowHand(false);
    }
}

// Starts from wherever the last movement ended, so glides can be strung together.
Routine TutorialHandPointer::Glide(Vec2 to, float size, float seconds, Ease ease) {
    const Vec2 from = Host().WorldPosition();
    const float sizeBefore = Host().Scale().x;
    for (float age = 0; age < seconds;) {
        co_await NextFrame();
        age += Clock::Delta();
        // Cut off at 1, so a long last frame still ends exactly at the goal.
        const float share = std::min(age / seconds, 1.0f);
        Host().SetWorldPosition({Eased(ease, from.x, to.x, share), Eased(ease, from.y, to.y, share)});
        Host().SetScale(Eased(ease, sizeBefore, size, share));
    }
}

// As large as if it came from the player's side of the glass.
Routine TutorialHandPointer::SwipeAgainAndAgain(TutorialStep shown) {
    constexpr float nearSize = 2;
    constexpr std::size_t heardSwipes = 3;  // then somebody is thinking
    // Other swipes replace swipeTo instead of adding to it. With two of them the turns show the
    // first, the second, then the first again.
    std::vector<GridVector> ways = shown.otherSwipes;
    if (ways.empty()) ways.push_back(shown.swipeTo);
    for (std::size_t turn = 0;; ++turn) {
        const Vec2 from = PlaceOf(shown.swipeFrom), to = PlaceOf(ways[turn % ways.size()]);
        Host().SetWorldPosition(OffScreen());
        Host().SetScale(nearSize);
        ShowHand(true);
        co_await Glide(from, 1, 0.5f, Ease::easeOutCubic);
        NotificationCenter::Post(NotificationType::TutorialHandSwiping);
        if (turn < heardSwipes) SoundManager::Play(SoundEvent::TutorialHandSwipe);
        // Not awaited: the arrow sets out at once and the hand follows after SWIPE_DELAY. The id
        // is kept for StopHand.
        running = Start(RunAhead(from, to));
        co_await Seconds(SWIPE_DELAY);
        co_await Glide(to, 1, 0.5f, Ease::easeInOutSine);
        co_await Seconds(0.5);
        co_await Glide(OffScreen(), nearSize, 0.4f, Ease::easeInOutSine);
        ShowHand(false);
        co_await Seconds(PAUSE_FOR_LOOPING);
    }
}

Routine TutorialHandPointer::RunAhead(Vec2 from, Vec2 to) {
    constexpr float seconds = 0.5f, mostAlpha = 0.9f;
    const Vec2 way = to - from;
    // The picture needs a quarter turn added: a way of (0, -1) gives -90 + 90 = 0, so unturned it
    // fits that direction.
    arrow->Host().SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> + 90);
    for (float age = 0; age < seconds; age += Clock::Delta()) {
        const float share = age / seconds;
        // Covers the stretch from 25 to 85 percent of the way. The sine fades it in and out, with
        // the full 0.9 at the middle of its run.
        arrow->Host().SetWorldPosition(from + way * (0.25f + 0.6f * share));
        arrow->color.a = mostAlpha * std::sin(share * std::numbers::pi_v<float>);
        co_await NextFrame();
    }
    // The loop ends before share reaches 1, which could leave a faint arrow behind.
    arrow->color.a = 0;
}

Routine TutorialHandPointer::TapAgainAndAgain(std::vector<GridVector> cells) {
    while (true) {
        Host().SetWorldPosition(OffScreen());
        Host().SetScale(2);
        ShowHand(true);
        for (const GridVector cell : cells) {
            // Arrives slightly too large and then shrinks to 1, which looks like a press. Each
            // letter takes 0.35 + 0.08 + 0.12 = 0.55 seconds.
            co_await Glide(PlaceOf(cell), 1.15f, 0.35f, Ease::easeOutCubic);
            co_await Glide(PlaceOf(cell), 1, 0.08f, Ease::linear);
            co_await Seconds(0.12);
        }
        co_await Glide(OffScreen(), 2, 0.5f, Ease::easeOutCubic);
        ShowHand(false);
        co_await Seconds(PAUSE_FOR_LOOPING);
    }
}

void TutorialHandPointer::PointTo(const Object& target, Vec2 offset, float duration, Ease ease) {
    // The old demonstration has to end before its id is overwritten, or two routines would pull at
    // the same hand.
    StopHand();
    ShowHand(true);
    demonstration = Start(Point(const_cast<Object&>(target), {}, offset, duration, ease));
}

// What it points at may still be on its way.
Routine TutorialHandPointer::Point(Handle<Object> target, Vec2 place, Vec2 offset, float duration, Ease ease) {
    SoundManager::Play(SoundEvent::FingerPointing);
    Host().SetScale(2);
    // Asked again before each glide, so a target that moves is followed from one swing to the
    // next.
    const auto goal = [&] { return target ? target->WorldPosition() + place : place; };
    co_await Glide(goal() + offset, 1, 0.5f, Ease::easeOutCubic);
    for (bool isNear = true;; isNear = !isNear) {
        co_await Glide(isNear ? goal() : goal() + offset, 1, duration, ease);
    }
}
