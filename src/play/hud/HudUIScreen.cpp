/*
 * Keeps the moves counter and the objective counters in step with the level through notifications.
 * GameStart fills and arranges the counters but leaves the objectives hidden until ShowObjectives
 * is called; later changes come in one message for moves and one for an objective. A word that
 * does not exist sets off the lost move and, for a player who has not seen it, a waiting routine
 * that ends in a dialog.
 */
#include "play/hud/HudUIScreen.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/tween/MyTween.h"
#include "play/board/LevelView.h"
#include "play/hud/ObjectiveFlights.h"
#include "play/popups/EncouragementAnimation.h"
#include "ui/effects/FXUtils.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"
#include "ui/text/Localization.h"

REGISTER(HudUIScreen);

namespace {

Handle<HudUIScreen> current;

}  // namespace

HudUIScreen* HudUIScreen::Current() { return current.Get(); }

void HudUIScreen::Describe(Class<HudUIScreen>& c) {
    c.Field("txtConstraintValue", &HudUIScreen::txtConstraintValue);
    c.Field("movesNumber", &HudUIScreen::movesNumber);
    c.Field("lostMove", &HudUIScreen::lostMove);
    c.Field("objectiveHudItems", &HudUIScreen::objectiveHudItems);
}

void HudUIScreen::OnCreate() {
    current = this;
    using enum NotificationType;
    NotificationCenter::AddListener({this, &HudUIScreen::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &HudUIScreen::OnMovesChanged}, UpdateMovesConstraintHUD);
    NotificationCenter::AddListener({this, &HudUIScreen::OnObjectiveChanged}, UpdateObjectiveHUD);
    NotificationCenter::AddListener({this, &HudUIScreen::OnWordDoesNotExist}, WordDoesNotExist);
}

void HudUIScreen::OnGameStart() {
    // An explanation still waiting from the level before must not open in this one.
    Stop(explanation);
    const LevelProgress& progress = LevelView::Current()->Level()->progress;
    const auto& objectives = progress.objectives.All();
    const std::size_t shown = std::min(objectives.size(), objectiveHudItems.size());
    for (std::size_t i = 0; i < objectiveHudItems.size(); ++i) {
        // All are switched off, also those this level has no objective for. ShowObjectives
        // switches on just the ones filled here.
        objectiveHudItems[i]->Host().SetActive(false);
        if (i < shown) objectiveHudItems[i]->SetObjective(*objectives[i].objective, objectives[i].Remaining());
    }
    ArrangeObjectives(shown);
    ShowMoves(progress.Moves().movesLeft);
}

void HudUIScreen::ArrangeObjectives(std::size_t count) {
    if (count == 0) return;
    const float onwards = Localization::Onwards();
    // Up to two stand 140 apart; more share 380, so three stand about 127 apart and four 95. The
    // sign of Onwards() decides which way the row runs.
    const float spacing = onwards * std::min(140.0f, 380.0f / static_cast<float>(count));
    for (std::size_t i = 0; i < count; ++i) {
        Object& place = objectiveHudItems[i]->Host();
        // Centred on 0: two stand at -70 and 70, and of three the middle one stands at 0.
        place.SetPosition({spacing * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0});
    }
}

void HudUIScreen::ShowObjectives() {
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const std::size_t count = std::min(view->Level()->levelTemplate.objectives.size(), objectiveHudItems.size());
    for (std::size_t i = 0; i < count; ++i) {
        ObjectiveHudItem& item = *objectiveHudItems[i];
        item.Host().SetActive(true);
        item.Host().SetScale(0);
        // When it has flown there.
        const float delay = 0.36f + 0.06f * static_cast<float>(i);
        MyTween::ScaleTo(item, {1, 1}, 0.3f, {.delay = delay, .ease = Ease::easeOutBack});
    }
}

const Object* HudUIScreen::PlaceOfObjective(int index) const {
    // A negative index turns into a huge one here, so the single test below catches it as well.
    const auto place = static_cast<std::size_t>(index);
    return place < objectiveHudItems.size() ? &objectiveHudItems[place]->icon->Host() : nullptr;
}

void HudUIScreen::OnObjectiveChanged(const Notification& note) {
    const auto* changed = note.Get<const LevelObjective*>();
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const auto& objectives = view->Level()->progress.objectives.All();
    const std::size_t count = std::min(objectives.size(), objectiveHudItems.size());
    for (std::size_t i = 0; i < count; ++i) {
        // Compared by address, so two objectives of the same kind are still told apart.
        if (objectives[i].objective != changed) continue;
        objectiveHudItems[i]->Update(objectives[i].Remaining(), ObjectiveFlights::SecondsOfFlight(changed->type));
    }
}

void HudUIScreen::OnMovesChanged(const Notification& note) {
    const int movesLeft = note.Get<int>();
    // Must come before ShowMoves, which overwrites shownMoves. From 3 to 8 strikes, from 8 to 7
    // does not.
    if (movesLeft > shownMoves) StrikeMoves();
    ShowMoves(movesLeft);
}

// Lessons and the endless mode take no move for it.
void HudUIScreen::OnWordDoesNotExist() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level || level->start.isEndless || level->tutorial.IsRunning()) return;
    lostMove->Leap();
    // A further unknown word begins the wait anew instead of adding a second routine.
    Stop(explanation);
    explanation = Start(ExplainLostMoveOnce());
}

// When the move and what was said to the word have flown off, and nothing else wants the player. Whoever lost his last
// move hears it another time.
Routine HudUIScreen::ExplainLostMoveOnce() {
    constexpr const char* seenKey = "HasAlreadySeenInvalidWordsDialog";
    if (QXPrefs::GetInt(seenKey) == 1) co_return;
    co_await Seconds(LostMove::SECONDS);
    // Looks up the level on each call, since it may be gone or replaced between two frames.
    const auto isFree = [] {
        const TilePuzzleController* level = LevelView::CurrentLevel();
        return level && level->player.IsAwaited() && level->word.Letters().empty() && SceneFader::IsSceneClear() &&
               !World::FindFirst<EncouragementAnimation>(Search::Active);
    };
    while (!isFree()) {
        // OnMovesChanged keeps shownMoves up to date while this waits.
        if (shownMoves <= 0) co_return;
        co_await NextFrame();
    }
    // Written only when the dialog is about to open. A wait that was stopped or given up leaves
    // the key alone, and the next unknown word tries again.
    QXPrefs::SetInt(seenKey, 1);
    QXPrefs::Save();
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_InvalidWordsWarningDialog);
}

// Whoever gives moves does it with a flash.
void HudUIScreen::StrikeMoves() {
    FXUtils* effects = FXUtils::Find();
    if (effects && Host().IsActive()) effects->CreateLightningFromGod(txtConstraintValue->Host().WorldPosition());
}

void HudUIScreen::ShowMoves(int movesLeft) {
    shownMoves = movesLeft;
    txtConstraintValue->SetText(Text(movesLeft));
    // What is left over in the end is a bonus.
    const LevelView* view = LevelView::Current();
    const bool isWon = view && view->Level() && view->Level()->progress.AreAllObjectivesMet();
    // Five moves left panic and six do not; once all objectives are met, not even zero does.
    const bool isPanicking = !isWon && movesLeft <= PANIC_MOVES_LEFT;
    movesNumber->Show(isPanicking);
}
