/*
 * Owns the running level and drives it: frame time is saved up and spent in ticks of fixed length,
 * and what happens in them reaches the board, sounds, messages and scores through one list of
 * listeners. Launch builds the level and connects the views, OnPlayerStartedPlaying opens it to
 * touch, and Kill takes it all apart again. A level can be killed from inside its own tick, so
 * Kill then waits until the tick has returned.
 */
#include "play/board/LevelView.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardTouch.h"
#include "play/board/BoardView.h"

REGISTER(LevelView);

namespace {

Handle<LevelView> current;

}  // namespace

LevelView* LevelView::Current() { return current.Get(); }
TilePuzzleController* LevelView::CurrentLevel() { return current ? current->Level() : nullptr; }

void LevelView::OnCreate() {
    current = this;
    board = Host().GetInChildren<BoardView>(Search::All);
    // The place given in the template is kept, because each launch shifts the board from there.
    // Shifting from the current position would add up over the levels.
    if (board) boardPlace = board->Host().Position();
    touch = Host().GetInChildren<BoardTouch>(Search::All);
    scores.boardToWorld = [this](Vec2 place) { return RulesToWorld(place); };
    // In the template's order: cages look at a tile that leaves before the board forgets it.
    for (auto* listener : Host().GetAllInChildren<LevelListener>(Search::All)) listeners.Add(*listener);
    listeners.Add(sounds);
    listeners.Add(messages);
    listeners.Add(scores);
    NotificationCenter::AddListener({this, &LevelView::OnPlayerStartedPlaying}, NotificationType::PlayerStartedPlaying);
}

void LevelView::OnDestroy() { Kill(); }

void LevelView::Launch(const LevelStart& newStart) {
    Kill();
    levelTemplate = *newStart.level;
    LevelStart start = newStart;
    // Points the level to the view's own copy, so the caller's template may go after this call.
    start.level = &*levelTemplate;
    level = std::make_unique<TilePuzzleController>(start, &listeners);
    messages.SpeakFor(level.get());
    if (board) board->Host().SetPosition(PlaceOfBoard(level->grid));
    if (board) board->Show(level.get());
    if (touch) touch->PlayOn(level.get());
    hasStartedPlaying = false;
    dueSeconds = 0;
    // Goes out before the first event of the level, as QuickEnd and ScorePopups clear what is left
    // of the last one when they hear it.
    NotificationCenter::Post(NotificationType::GameStart);
    level->StartGame();
}

void LevelView::Kill() {
    // During a tick this only leaves a note, since destroying the level would pull it from under
    // its running Tick. Outside a tick it clears the note.
    endsWithTick = isTicking;
    if (!level || isTicking) return;
    // The views let go of the level before it is destroyed, so none of them keeps a dangling
    // pointer.
    if (touch) touch->PlayOn(nullptr);
    if (board) board->Show(nullptr);
    messages.SpeakFor(nullptr);
    level = nullptr;
}

void LevelView::OnPlayerStartedPlaying() {
    // Only the first post after a launch counts; later ones find the flag set and return.
    if (!level || std::exchange(hasStartedPlaying, true)) return;
    if (touch) touch->Open();
    level->StartPlaying();
}

void LevelView::OnUpdate() {
    if (!level) return;
    RunTicks(Clock::Delta());
    sounds.Advance(Clock::Delta());
    scores.Advance(Clock::Delta());
    // Asked again because a listener may have ended the level during the ticks.
    if (!level || !board) return;
    board->SetSelected(touch ? touch->Selected() : std::nullopt);
    board->Advance(Clock::Delta());
}

void LevelView::RunTicks(double seconds) {
    // Time for two and a half ticks runs two and keeps the half for the next frame. The level is
    // tested each time round, as a kill after a tick leaves none to go on with.
    for (dueSeconds += seconds; level && dueSeconds >= TilePuzzleController::tickSeconds;) {
        dueSeconds -= TilePuzzleController::tickSeconds;
        isTicking = true;
        level->Tick();
        isTicking = false;
        if (endsWithTick) Kill();
    }
}

Vec2 LevelView::PlaceOfBoard(const PuzzleGrid& grid) const { return boardPlace + BoardLayout::ShiftOf(grid); }
Vec2 LevelView::ToWorld(GridVector cell) const { return board->Host().ToWorld(BoardLayout::PlaceOf(cell)); }
Vec2 LevelView::RulesToWorld(Vec2 place) const { return board->Host().ToWorld(BoardLayout::FromRules(place)); }

void LevelView::Describe(Class<LevelView>&) {}
