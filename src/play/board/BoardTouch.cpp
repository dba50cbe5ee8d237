#include "play/board/BoardTouch.h"

#include "board/TilePuzzleController.h"
#include "board/words/WordMatcher.h"
#include "core/messages/NotificationCenter.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "play/board/BoardLayout.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<BoardTouch> registered("BoardTouch");

void BoardTouch::PlayOn(TilePuzzleController* newLevel) {
    level = newLevel;
    selection.reset();
    if (level) selection.emplace(*level);
}

void BoardTouch::CameToRest() {
    if (selection) selection->Clear();
}

void BoardTouch::OnPress(bool isDown) {
    isPressingTile = false;
    if (!isDown || !level) return;
    const Vec2 touch = Input::Position();
    const auto cell = BoardLayout::CellAt(Host().ToLocal(Camera::MainToScreen().Inverse() * touch));
    if (!cell) return;
    if (level->player.IsLetterSelectable(*cell)) {
        TouchLetter(*level->grid.GetTile(*cell));
    } else {
        selection->Press(*cell, touch);
        isPressingTile = true;
    }
}

void BoardTouch::OnDrag(Vec2) {
    if (selection && isPressingTile) selection->Drag(Input::Position());
}

void BoardTouch::TouchLetter(Tile& tile) {
    const WordMatcher* word = WordMatcher::Find();
    if (!word) return;
    if (tile.isLetterSelected) {
        NotificationCenter::Post(NotificationType::LetterDeselected, word->PositionOf(tile));
    } else if (word->CurrentWordLength() < WordMatcher::MAX_WORD_LENGTH) {
        NotificationCenter::Post(NotificationType::LetterSelected, &tile);
    } else {
        const std::string text =
            Format(Localization::Get("feedback.wordMaximumLength"), {Text(WordMatcher::MAX_WORD_LENGTH)});
        NotificationCenter::Post(NotificationType::EncouragePlayer, StringExtension::ArabicFix(text));
    }
}

void BoardTouch::Describe(Class<BoardTouch>& c) { c.Include<TouchArea>(); }
