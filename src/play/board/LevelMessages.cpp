/*
 * Turns the callbacks of a running level into posts on the NotificationCenter, so that a component
 * such as QuickEnd can follow a level without being attached to it. Tiles, cells and words come in
 * as arguments and go out as pointers, views or numbers, or are dropped where the event alone is
 * posted. Some methods look up more in the level that SpeakFor has set, so that must be done
 * before the level makes its first such call. Nothing here changes the level; the methods choose
 * which notice fits, and in which order several go out.
 */
#include "play/board/LevelMessages.h"

#include <array>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "engine/storage/Preferences.h"
#include "ui/text/Localization.h"

using enum NotificationType;

namespace {

// Translates the key before posting. The EncouragePlayer posts further down send the key itself,
// so the two kinds of payload must not be mixed up.
void Notify(std::string_view key) {
    NotificationCenter::Post(UI_LevelNotification, Localization::Get(std::string(key), true));
}

// Compared with >=, so a share of exactly 0.75 already counts as nearly won.
constexpr float nearlyWon = 0.75f;  // three words of four
constexpr float lightShake = 5;
constexpr float heavyShake = 15;

}  // namespace

void LevelMessages::EnteredState(TilePuzzleStateID state) {
    if (std::exchange(isIdle, state == TilePuzzleStateID::Idle) != isIdle) {
        NotificationCenter::Post(TogglePowerUpIcons, !isIdle);
    }
    if (state == TilePuzzleStateID::DropTiles) NotificationCenter::Post(PuzzleDroppingState);
    if (state == TilePuzzleStateID::ProcessTilesState) NotificationCenter::Post(PuzzleProcessingState);
}

void LevelMessages::CameToRest() { NotificationCenter::Post(PuzzleIdleState); }
// The enumerator needs its full name here: inside the class, CreatedNewTile alone means this
// method and hides what "using enum" brought in. The same goes for the other methods named like
// their notification.
void LevelMessages::CreatedNewTile(const Tile&) { NotificationCenter::Post(NotificationType::CreatedNewTile); }

void LevelMessages::RemovedColouredTile(const Tile& tile) {
    NotificationCenter::Post(NotificationType::RemovedColouredTile, &tile);
}

void LevelMessages::TileLeft(const Tile&, TileExit exit) {
    // Other ways to leave the board are passed over silently.
    if (exit == TileExit::FreedByFall || exit == TileExit::FreedBySwap) NotificationCenter::Post(ClearedBTBTile);
}

void LevelMessages::SwapEnded(const Tile& a, const Tile& b, SwapResult outcome) {
    // Whatever isn't Failed counts as a success, so a new SwapResult would be posted as one too.
    // Both tiles travel in one array, in the order in which the level names them.
    NotificationCenter::Post(outcome == SwapResult::Failed ? FailedTileSwap : SuccessfulTileSwap, std::array{&a, &b});
}

void LevelMessages::SelectedLetterRemoved(const Tile& tile) {
    NotificationCenter::Post(NotificationType::SelectedLetterRemoved, &tile);
}

void LevelMessages::ActivatedSpecialTile(const Tile& tile) {
    // Gem is what remains after the two tests, so a further special mode would be posted as a gem
    // until it gets a branch of its own.
    const NotificationType type = tile.tileMode == TileMode::Striped ? ActivatedStreamTile
                                  : tile.tileMode == TileMode::Bomb  ? ActivatedBombTile
                                                                     : ActivatedGemTile;
    NotificationCenter::Post(type, &tile);
}

void LevelMessages::BlockerHit(const PlaceHolder& cell) {
    // Posts only when no tier is left: a hit that leaves one of two tiers says nothing.
    if (cell.tiersLeft == 0) NotificationCenter::Post(ClearedPlaceHolder);
}

void LevelMessages::JellyHit(const PlaceHolder& cell) {
    // Shares its notice with BlockerHit. As it carries no cell, a listener can't tell a cleared
    // jelly from a cleared blocker.
    if (cell.jellyTiers == 0) NotificationCenter::Post(ClearedPlaceHolder);
}

// Sends the level's total and not the gain, so a listener can show the number as it is without
// adding up.
void LevelMessages::Scored(const ScoreGain&) { NotificationCenter::Post(UpdatedScore, level->progress.Score()); }
void LevelMessages::MovesChanged(int movesLeft) { NotificationCenter::Post(UpdateMovesConstraintHUD, movesLeft); }

void LevelMessages::ObjectiveChanged(int index) {
    // The index is used unchecked and must be that of an existing objective.
    NotificationCenter::Post(UpdateObjectiveHUD,
                             level->progress.objectives.All()[static_cast<std::size_t>(index)].objective);
}

void LevelMessages::WordChanged(WordChange change, std::string_view word) {
    // The last letter is the one just added, so a NewLetter change needs a word that already
    // contains it; back() on an empty word is undefined. The tile is looked up before the posts,
    // so LetterSelected names this one whatever they set off.
    const Tile* chosen = change == WordChange::NewLetter ? level->word.Letters().back().tile : nullptr;
    if (change == WordChange::Cancelled) NotificationCenter::Post(WordCancelled);
    // Goes out for each kind of change, after WordCancelled and before LetterSelected, so a
    // listener to the letter can already have the current word.
    NotificationCenter::Post(WordBeingBuiltUpdate, word);
    if (chosen) NotificationCenter::Post(LetterSelected, chosen);
}

void LevelMessages::WordAccepted(std::string_view word) { NotificationCenter::Post(PreWordMatched, word); }

void LevelMessages::WordMatched(std::string_view word) {
    // The end of the animation is posted before the match itself; listeners to both hear them in
    // this order.
    NotificationCenter::Post(WordMatchAnimationComplete, word);
    NotificationCenter::Post(NotificationType::WordMatched, word);
}

void LevelMessages::WordDoesNotExist(std::string_view word) {
    NotificationCenter::Post(NotificationType::WordDoesNotExist, word);
}

void LevelMessages::TutorialStepBegan(const TutorialStep& step) {
    NotificationCenter::Post(ShowNextTutorialStep, &step);
    // A step that waits for a notification is reported as waiting right after it is shown. For
    // other kinds that notice comes only when the level calls TutorialStepEnded.
    if (step.actionType == TutorialStep::ActionType::WaitForNotification) TutorialStepEnded();
}

void LevelMessages::TutorialStepEnded() { NotificationCenter::Post(TutorialWaitingForNotification); }
void LevelMessages::TutorialEnded() { NotificationCenter::Post(FinishedTutorial); }
void LevelMessages::WrongWordInTutorial() { NotificationCenter::Post(IncorrectWordInTutorial); }

void LevelMessages::Reached(LevelMoment moment) {
    switch (moment) {
        case LevelMoment::Shuffling:
            return Notify("levelNotification.shuffling");
        case LevelMoment::NoMorePossibleMoves:
            // The view points to a string literal, which lives as long as the program, so the
            // payload can't dangle.
            return NotificationCenter::Post(EncouragePlayer, std::string_view("feedback.noMorePossibleMoves"));
        case LevelMoment::ObjectivesMet:
            NotificationCenter::Post(NotificationType::ObjectivesMet);
            return Notify("levelNotification.objectivesMet");
        case LevelMoment::MovesBonus:
            return NotificationCenter::Post(CameraShake, lightShake);
        case LevelMoment::FinalBonus:
            return NotificationCenter::Post(EncouragePlayer, std::string_view("encouragementText.finalBonus"));
        case LevelMoment::MoreThan15LettersOnScreen:
            return NotificationCenter::Post(NotificationType::MoreThan15LettersOnScreen);
        case LevelMoment::NoBlockersFound:
            // The power-up is called off first, then the player is told why.
            NotificationCenter::Post(CancelledPowerUp);
            return NotificationCenter::Post(EncouragePlayer,
                                            std::string_view("removerAllBlockers.noBlockersFound.text"));
        case LevelMoment::BoardShakes:
            return NotificationCenter::Post(CameraShake, lightShake);
        case LevelMoment::ShakeOffTiles:
            NotificationCenter::Post(CameraShake, heavyShake);
            return NotificationCenter::Post(NotificationType::ShakeOffTiles);
        case LevelMoment::ShakeOffMatch3Tiles:
            NotificationCenter::Post(CameraShake, heavyShake);
            return NotificationCenter::Post(NotificationType::ShakeOffMatch3Tiles);
        case LevelMoment::Won:
            return Notify("levelNotification.won");
        case LevelMoment::Lost:
            // Endless levels are sorted out first, so the share of goals isn't asked for there.
            if (level->start.isEndless) return Notify("endlessMode.gameoverNotification");
            // With three of four words found the share is 0.75 and the text is that of a near win;
            // with two it is 0.5 and only the lack of moves is named.
            return Notify(level->progress.ShareOfGoals() >= nearlyWon ? "levelNotification.lost" : "outOfMoves.title");
    }
}

void LevelMessages::OfferToContinuePlaying() { NotificationCenter::Post(NotificationType::OfferToContinuePlaying); }

// What the result changes for the player is stored as one, whoever keeps it.
void LevelMessages::LevelEnded(const LevelResult& result) {
    // Lasts to the end of the method and so spans the post. It needs its name: an unnamed
    // temporary would be gone before the post is made.
    const Preferences::Transaction together;
    NotificationCenter::Post(result.won ? GameWon : GameLost);
}
