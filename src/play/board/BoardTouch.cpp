/*
 * Turns presses and drags into swaps, letters of the word or choices for a power-up. PlayOn ties
 * it to a level, and presses count from Open until the level's end is reached. OnPress decides
 * whom a touch belongs to, and OnDrag carries on a swap or a swipe. The selection exists exactly
 * while there is a level, so a check of one serves for both.
 */
#include "play/board/BoardTouch.h"

#include <utility>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "play/board/BoardLayout.h"

REGISTER(BoardTouch);

void BoardTouch::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &BoardTouch::OnEnableLetterSelection}, EnableLetterSelection);
    NotificationCenter::AddListener({this, &BoardTouch::OnStartedSelectionForPowerUp},
                                    StartedSelectionOfTileForPowerup);
    NotificationCenter::AddListener({this, &BoardTouch::OnStoppedSelectionForPowerUp},
                                    StoppedSelectionOfTileForPowerup);
    NotificationCenter::AddListener({this, &BoardTouch::OnPowerUpTaken}, ClickedOnInGamePowerUp);
    NotificationCenter::AddListener({this, &BoardTouch::OnPowerUpDone}, FinishedInGamePowerUp);
}

// What was begun with a tile is forgotten.
void BoardTouch::OnEnableLetterSelection(const Notification& note) { isLetterSelectingEnabled = note.Get<bool>(); }

void BoardTouch::OnPowerUpTaken() {
    isPowerUpInHand = true;
    // Otherwise CameToRest would press a tile for a finger that came down before the power-up was
    // taken.
    isEarly = false;
    if (selection) selection->Clear();
}

void BoardTouch::PlayOn(TilePuzzleController* newLevel) {
    level = newLevel;
    // Made anew for each level, as it is built on that level; without one it stays empty and
    // touches do nothing.
    selection.reset();
    isOpen = false;
    isLetterSelectingEnabled = true;
    isPowerUpInHand = false;
    OnStoppedSelectionForPowerUp();
    if (level) selection.emplace(*level);
}

// A finger that waits on a tile needn't touch it again.
void BoardTouch::CameToRest() {
    if (!selection) return;
    selection->Clear();
    // The mark is used up even if the finger has left the board by now. The cell is the one under
    // the finger at this moment, not where it came down.
    const auto cell = std::exchange(isEarly, false) ? TouchedCell() : std::nullopt;
    if (cell && !level->player.IsLetterSelectable(*cell)) selection->Press(*cell, Input::Position());
}

// What comes now is the level's end.
void BoardTouch::Reached(LevelMoment moment) {
    if (moment == LevelMoment::ObjectivesMet || moment == LevelMoment::BoardShakes) isOpen = false;
}

std::optional<GridVector> BoardTouch::TouchedCell() const {
    return BoardLayout::CellAt(Host().ToLocal(Camera::MainToScreen().Inverse() * Input::Position()));
}

bool BoardTouch::Feels(Vec2 place) {
    const auto cell = BoardLayout::CellAt(place);
    return level && cell && level->grid.GetPlaceHolder(*cell).HoldsTiles();
}

void BoardTouch::OnPress(bool isDown) {
    isEarly = false;
    // Comes before the checks below, so that a lifted finger lets go even when the board is
    // closed.
    if (selection) selection->Release();
    if (!isDown || !level || !isOpen || isOpponentsBoard()) return;
    const Vec2 touch = Input::Position();
    const auto cell = TouchedCell();
    if (!cell) return;
    // Asked before isPowerUpInHand, which would otherwise swallow the very touch that chooses the
    // cell.
    if (isSelectingTileForPowerUp) {
        ChooseForPowerUp(*cell, touch);
    } else if (isPowerUpInHand) {
        return;
    } else if (level->player.IsLetterSelectable(*cell)) {
        // While letters are disabled the tap ends here and does not start a swap.
        if (isLetterSelectingEnabled) TouchLetter(*level->grid.GetTile(*cell));
    } else {
        selection->Press(*cell, touch);
        isEarly = !level->player.IsAwaited();
    }
}

void BoardTouch::OnDrag(Vec2) {
    if (selection) selection->Drag(Input::Position());
    if (!swipeStart) return;
    const auto direction = TileSelection::DirectionOf(Input::Position() - *swipeStart);
    if (!direction) return;
    // Cleared before the post, so one press gives at most one swipe. Until a direction is clear
    // the start is kept and later drags are measured from it.
    swipeStart.reset();
    NotificationCenter::Post(NotificationType::SwipeForPowerUp,
                             Vec2{static_cast<float>(direction->x), static_cast<float>(direction->y)});
}

void BoardTouch::ChooseForPowerUp(GridVector cell, Vec2 touch) {
    PlaceHolder* holder = level->grid.GetTilePlaceHolder(cell);
    if (!holder) return;
    // Set before the post: a listener that stops the selection during it then clears the start,
    // too.
    if (isWaitingForSwipeForPowerUp) swipeStart = touch;
    NotificationCenter::Post(NotificationType::SelectedTileForPowerUp, holder);
}

void BoardTouch::OnStoppedSelectionForPowerUp() {
    isSelectingTileForPowerUp = false;
    isWaitingForSwipeForPowerUp = false;
    swipeStart.reset();
}

void BoardTouch::TouchLetter(const Tile& tile) {
    // Asked before IsFull, so that letters can be taken back from a full word.
    if (const int position = level->word.PositionOf(tile); position >= 0) {
        level->word.Remove(position);
    } else if (!level->word.IsFull()) {
        level->word.Add(tile);
    } else {
        NotificationCenter::Post(NotificationType::EncouragePlayer, std::string_view("feedback.wordMaximumLength"));
    }
}

void BoardTouch::Describe(Class<BoardTouch>& c) { c.Include<TouchArea>(); }
