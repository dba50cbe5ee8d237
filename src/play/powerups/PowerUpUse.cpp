/*
 * Runs a single use of a power-up and keeps the books on jokers and a kept letter that stand in a
 * word. Begin looks the item up in a table, resets what the last use left and starts the routine
 * found there. The player's taps and swipes arrive as notifications, whose handlers only store
 * them in fields such as answer, picked and swipe. End puts back what a use changed on screen,
 * while Abort also forgets what belonged to the level. Jokers are paid for later, when the word is
 * accepted.
 */
#include "play/powerups/PowerUpUse.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "board/PowerUpEffects.h"
#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/World.h"
#include "play/board/LevelView.h"
#include "play/lessons/TutorialManager.h"
#include "play/powerups/PowerUpInHand.h"
#include "play/powerups/UINewPowerupDialog.h"
#include "play/word/LetterTileInProgress.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ports/MessagePayloads.h"
#include "ui/sound/SoundManager.h"

REGISTER(PowerUpUse);

using enum NotificationType;

namespace {

// None while the board is busy.
TilePuzzleController* LevelAtRest() {
    TilePuzzleController* level = LevelView::CurrentLevel();
    return level && level->player.IsAwaited() ? level : nullptr;
}

}  // namespace

PowerUpUse* PowerUpUse::Current() { return World::FindFirst<PowerUpUse>(); }

void PowerUpUse::OnCreate() {
    // Several messages share a handler: an offer to continue playing counts as a cancellation.
    // Abort hangs on the start as well as on the win, the loss and the removal of a level, so that
    // no joker count or lent item passes from one level to the next.
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &PowerUpUse::OnCancelled}, CancelledPowerUp},
        {{this, &PowerUpUse::OnCancelled}, OfferToContinuePlaying},
        {{this, &PowerUpUse::OnFinishedTutorial}, FinishedTutorial},
        {{this, &PowerUpUse::OnPickedTile}, SelectedTileForPowerUp},
        {{this, &PowerUpUse::OnSwipe}, SwipeForPowerUp},
        {{this, &PowerUpUse::OnJokerLetter}, SelectedJokerLetter},
        {{this, &PowerUpUse::OnRemovedJoker}, RemovedJoker},
        {{this, &PowerUpUse::OnWordAccepted}, PreWordMatched},
        {{this, &PowerUpUse::OnPlayerGoesOn}, WordBeingBuiltUpdate},
        {{this, &PowerUpUse::OnPlayerGoesOn}, WordCancelled},
        {{this, &PowerUpUse::OnPlayerGoesOn}, SuccessfulTileSwap},
        {{this, &PowerUpUse::Abort}, GameStart},
        {{this, &PowerUpUse::Abort}, GameWon},
        {{this, &PowerUpUse::Abort}, GameLost},
        {{this, &PowerUpUse::Abort}, KillLevel},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
}

// ---- one use

const PowerUpUse::Use PowerUpUse::uses[] = {
    {Item::removeSingleTilePowerUp, &PowerUpUse::UseOnTile},
    {Item::placeStripedTilePowerUp, &PowerUpUse::UseOnTile},
    {Item::placeBombTilePowerUp, &PowerUpUse::UseOnTile},
    {Item::placeGemPowerUp, &PowerUpUse::UseOnTile},
    {Item::removeAllBlockersPowerUp, &PowerUpUse::UseOnBoard},
    {Item::freezeTimedLettersPowerUp, &PowerUpUse::UseOnBoard},
    {Item::increaseMultipliersPowerUp, &PowerUpUse::UseOnBoard},
    {Item::remove3RowsOrColumnsPowerUp, &PowerUpUse::SweepThreeLines},
    {Item::switchTilesPowerUp, &PowerUpUse::SwitchTwoTiles},
    {Item::letterSlotPowerUp, &PowerUpUse::KeepLetter},
    {Item::joker, &PowerUpUse::PlaceJoker},
    {Item::findLongestWord, &PowerUpUse::FindLongestWord},
};

// Searches by item alone. Null means that the item has no use in a level, which HasUse reports and
// Begin refuses.
const PowerUpUse::Use* PowerUpUse::UseOf(Item item) {
    const auto* found = std::ranges::find(uses, item, &Use::item);
    return found == std::end(uses) ? nullptr : found;
}

PowerUpInHand* PowerUpUse::Hand() const { return Host().GetInChildren<PowerUpInHand>(Search::All); }

// All refusals come before the first change, so a false leaves the state of a running use
// untouched. With one joker in the word another joker may begin, but a bomb may not.
bool PowerUpUse::Begin(Item newItem, Vec2 button) {
    const Use* use = UseOf(newItem);
    if (isRunning || (jokersInWord > 0 && newItem != Item::joker) || !use) return false;
    isRunning = true;
    item = newItem;
    isTaught = TutorialManager::IsLevelWithTutorial();
    // Lent only at a count of 0. Who owns 2 of them during a lesson pays with one of his own, as
    // Spend then finds nothing lent.
    if (isTaught && InventoryManager::Instance()->GetItemCount(item) == 0) lent = item;
    answer = Answer::None;
    picked = nullptr;
    swipe.reset();
    jokerLetter = 0;
    // End takes words in here as a sign that a search succeeded, so those of an earlier use have
    // to go.
    longestWords.reset();
    // The hold may still last from a word that was found before. The flag keeps it from being
    // counted twice.
    HoldLetterTime();
    if (TilePuzzleController* level = LevelAtRest()) level->hints.StopHint();
    SoundManager::Loop(SoundEvent::SelectPowerUp_Loop);
    NotificationCenter::Post(ClickedOnInGamePowerUp);
    NotificationCenter::Post(HighlightBoard, true);
    const bool isForWords = item == Item::joker || item == Item::findLongestWord;
    if (PowerUpInHand* hand = isForWords ? nullptr : Hand()) hand->TakeFrom(button, Items::GetSpriteName(item));
    // Started last, once the answers of the previous use are cleared and the item is set.
    routine = Start((this->*use->run)());
    return true;
}

// What a tutorial asks for it explains itself, and needs no second question.
void PowerUpUse::ShowHelp(int step, bool canConfirm) {
    Ask(Text("powerUpHelp.", NameOf(item), ".step", step), canConfirm);
}

// Doesn't clear answer: a new question leaves an earlier reply in place. Without canConfirm no
// action is attached, and the help can't set Confirmed.
void PowerUpUse::Ask(std::string question, bool canConfirm) {
    if (isTaught) return;
    InGamePowerUpInstructionInfo info{.helpKey = std::move(question), .leavesWordInSight = item == Item::joker};
    if (canConfirm) info.confirmAction = [this] { answer = Answer::Confirmed; };
    NotificationCenter::Post(ShowHelpForPowerUp, info);
}

// Skipped just after the tap, it would leave the player with something that nothing can be done with.
void PowerUpUse::OnFinishedTutorial() {
    // An answer already given, be it a confirmation or a cancellation, stands. Otherwise the loan
    // is taken back first, and the posted message comes round to OnCancelled, which sets the
    // answer.
    if (!isRunning || !isTaught || answer != Answer::None) return;
    lent.reset();
    NotificationCenter::Post(CancelledPowerUp);
}

// A tutorial takes only what it shows.
void PowerUpUse::OnPickedTile(const Notification& note) {
    auto* cell = note.Get<PlaceHolder*>();
    const TutorialStep* step = TutorialManager::CurrentStep();
    // In a lesson without a current step the tap is ignored, and picked keeps its old value.
    if (!isTaught || (step && step->Takes(cell->gridCoord))) picked = cell;
}

void PowerUpUse::OnSwipe(const Notification& note) {
    const Vec2 direction = note.Get<Vec2>();
    const TutorialStep* step = TutorialManager::CurrentStep();
    // A direction of (1, 0) has x != 0 and so needs a step that goes across; (0, 1) needs one that
    // doesn't.
    if (!isTaught || (step && step->IsAcross() == (direction.x != 0))) swipe = direction;
}

void PowerUpUse::HoldLetterTime() {
    TilePuzzleController* level = LevelView::Current()->Level();
    // timerPauses is a count, so this class may add to it only once. The level is tested first:
    // without one the flag stays false, and no release follows that had no hold.
    if (level && !std::exchange(isHoldingLetterTime, true)) ++level->timerPauses;
}

void PowerUpUse::ReleaseLetterTime() {
    TilePuzzleController* level = LevelView::Current()->Level();
    // The flag is cleared even if the level has gone, and a second call changes nothing.
    if (std::exchange(isHoldingLetterTime, false) && level) --level->timerPauses;
}

// Submits the word, changes it or swaps tiles.
void PowerUpUse::OnPlayerGoesOn() {
    // During a use the hold belongs to End. This lets go of the one that End left standing for a
    // found word.
    if (!isRunning) ReleaseLetterTime();
}

// After the one that was lent there is a present, once.
void PowerUpUse::Spend() {
    // Works on the current item. If two jokers are spent and the first was lent, it clears the
    // loan, and the second is taken from the inventory.
    if (!IsLending(item)) {
        InventoryManager::Instance()->Consume(item, false);
        return;
    }
    lent.reset();
    if (UINewPowerupDialog::AlreadyClaimed(item)) return;
    present = item;
    NotificationCenter::Post(NewPowerup, item);
}

// Also in the middle of a step: whatever one of them has changed for the player is put back here.
void PowerUpUse::End() {
    // The flag falls before anything is posted, so listeners see no use running, and a second call
    // returns here.
    if (!std::exchange(isRunning, false)) return;
    const bool isWordFound = longestWords && !longestWords->empty();
    // With words found, letter time stays held until OnPlayerGoesOn.
    if (!isWordFound) ReleaseLetterTime();
    if (PowerUpInHand* hand = Hand()) hand->PutAway(answer != Answer::Cancelled);
    PutInLight({});
    NotificationCenter::Post(HideLettersForJokerPowerup);
    NotificationCenter::Post(EnableLetterSelection, true);
    NotificationCenter::Post(StoppedSelectionOfTileForPowerup);
    NotificationCenter::Post(HideHelpForPowerUp);
    NotificationCenter::Post(HighlightBoard, false);
    SoundManager::Stop(SoundEvent::SelectPowerUp_Loop);
    SoundManager::Play(SoundEvent::SelectPowerUp_End);
    // The tiles may be others by now, and without a move left.
    if (TilePuzzleController* level = LevelAtRest()) level->hints.ShowHint();
    NotificationCenter::Post(FinishedInGamePowerUp);
}

// The level that it was used in has gone.
void PowerUpUse::Abort() {
    keptLetter = 0;
    isKeptLetterInWord = false;
    jokersInWord = 0;
    lent.reset();
    present.reset();
    // Dropped without lowering timerPauses. Were it still true, End would take a pause off
    // whatever level is current now, perhaps a new one that never got it.
    isHoldingLetterTime = false;
    // The routine stops before End, so it can't go on with a use that has been cleared away.
    Stop(std::exchange(routine, {}));
    End();
}

// ---- jokers in the word

// The kept letter stands there as one, too.
void PowerUpUse::OnRemovedJoker(const Notification& note) {
    // The kept letter is recognised by its letter and goes back to its button, as keptLetter
    // itself isn't erased. Any other removal lowers the joker count, which never falls below 0.
    if (isKeptLetterInWord && note.Get<LetterTileInProgress*>()->Letter().letter == keptLetter) {
        isKeptLetterInWord = false;
    } else if (jokersInWord > 0) {
        --jokersInWord;
    }
}

void PowerUpUse::OnWordAccepted() {
    // Only a kept letter that was part of the word is used up. One still waiting on its button
    // stays.
    if (std::exchange(isKeptLetterInWord, false)) keptLetter = 0;
    for (; jokersInWord > 0; --jokersInWord) {
        // Spend pays for whatever item holds, and that may be another power-up used since.
        item = Item::joker;
        Spend();
    }
}
