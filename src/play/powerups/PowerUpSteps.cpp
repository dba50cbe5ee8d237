// What the player does with each power-up, step by step.
#include "board/PowerUpEffects.h"
#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/World.h"
#include "levels/Letters.h"
#include "play/board/BoardTouch.h"
#include "play/board/BoardView.h"
#include "play/board/LevelView.h"
#include "play/powerups/LetterForJoker.h"
#include "play/powerups/PowerUpInHand.h"
#include "play/powerups/PowerUpUse.h"
#include "player/words/WordMatcher.h"
#include "ui/dialogs/WaitingCover.h"

using enum NotificationType;

namespace {

// For use only while a level is on show, since neither pointer is checked.
TilePuzzleController& Level() { return *LevelView::Current()->Level(); }

}  // namespace

void PowerUpUse::PutInLight(std::optional<GridVector> cell) {
    auto* board = World::FindFirst<BoardView>();
    if (!board) return;
    board->PutInLight(cell ? std::optional(std::vector{*cell}) : std::nullopt);
    board->PickOut(cell);
    // Without a cell the hand stays where it is.
    PowerUpInHand* hand = cell ? Hand() : nullptr;
    if (hand) hand->HoldOver(LevelView::Current()->ToWorld(*cell));
}

void PowerUpUse::LightWhatCanBePicked(const PlaceHolder* first) {
    auto* board = World::FindFirst<BoardView>();
    if (!board || isTaught) return;  // the lesson shows what it wants
    std::vector<GridVector> cells;
    for (const PlaceHolder& cell : std::as_const(Level().grid).Board()) {
        // The first tile is added by itself, so that it stays lit even if it can't be switched
        // with itself.
        if (&cell == first || CanPick(cell, first)) cells.push_back(cell.gridCoord);
    }
    board->PutInLight(cells);
}

bool PowerUpUse::CanPick(const PlaceHolder& cell, const PlaceHolder* first) const {
    // Without a first tile only the item's own rule counts; with one, the two must also be able to
    // change places.
    return PowerUpEffects::CanUseOn(item, cell) && (!first || PowerUpEffects::CanSwitch(*first, cell));
}

// A tile, and whether it shall be that one. Another one may still be picked.
Routine PowerUpUse::UseOnTile() {
    NotificationCenter::Post(StartedSelectionOfTileForPowerup);
    LightWhatCanBePicked();
    ShowHelp(1, false);
    PlaceHolder* chosen = nullptr;
    while (answer == Answer::None) {
        co_await Until([&] { return picked || answer != Answer::None; });
        // Taking the pick empties it, so the next wait doesn't end on the same tile again.
        PlaceHolder* cell = std::exchange(picked, nullptr);
        // An answer also ends the wait, but without a tile; going on then lets the loop condition
        // end the loop. A tile that doesn't suit is dropped and the wait starts anew.
        if (!cell || !CanPick(*cell)) continue;
        // The latest suitable tile counts: after a press on one tile and then on another,
        // confirming uses the second.
        chosen = cell;
        PutInLight(cell->gridCoord);
        Ask("powerUpHelp.useHere", true);
        // In a lesson the first suitable press is enough, with no question to answer.
        if (isTaught) answer = Answer::Confirmed;
    }
    PowerUpInHand* hand = Hand();
    // The effect waits until the hand has landed. With no hand out, Strike gives 0 seconds.
    if (answer == Answer::Confirmed && hand) co_await Seconds(hand->Strike());
    // An answer that comes before any suitable tile leaves nothing chosen, so nothing is spent.
    if (answer == Answer::Confirmed && chosen) {
        PowerUpEffects::UseOn(Level(), item, *chosen);
        Spend();
    }
    End();
}

Routine PowerUpUse::UseOnBoard() {
    ShowHelp(1, true);
    // The lesson doesn't wait for a press on confirm, so the wait below is over at once.
    if (isTaught) answer = Answer::Confirmed;
    co_await Until([&] { return answer != Answer::None; });
    // The order of the test matters: the power-up acts only after a yes, and is spent only if it
    // found something to act on.
    if (answer == Answer::Confirmed && UseOnWholeBoard(Level())) Spend();
    End();
}

// False where there is nothing to use it on, and the player hears so.
bool PowerUpUse::UseOnWholeBoard(TilePuzzleController& level) {
    const auto refuse = [](std::string_view why) {
        NotificationCenter::Post(EncouragePlayer, why);
        return false;
    };
    if (item == Item::increaseMultipliersPowerUp) {
        if (level.grid.GetNumOfLettersOnBoard() == 0) return refuse("feedback.noLetters");
        level.letters.IncreaseMultipliers();
    } else if (item == Item::freezeTimedLettersPowerUp) {
        if (!PowerUpEffects::HasTimedLetters(level)) return refuse("feedback.noClocks");
        level.letters.CancelTimers();
    } else {
        // Asked before the removal starts, because that may take away the very blockers in
        // question. The removal runs even without any, for the message it gives.
        const bool hasAny = PowerUpEffects::HasBlockers(level);
        level.routines.Start(level.player.RemoveAllBlockers());  // says so itself
        return hasAny;
    }
    return true;
}

// A press on a tile, and a swipe from there.
Routine PowerUpUse::SweepThreeLines() {
    NotificationCenter::Post(StartedSelectionOfTileForPowerup);
    if (auto* touch = World::FindFirst<BoardTouch>()) touch->isWaitingForSwipeForPowerUp = true;
    ShowHelp(1, false);
    // Both the pressed tile and the direction are needed; one alone keeps it waiting.
    co_await Until([&] { return (picked && swipe) || answer != Answer::None; });
    // The swipe itself is the consent, so any answer here means that nothing is cleared or spent.
    if (answer == Answer::None) {
        // The last argument tells a sideways swipe from an upright one: a swipe with x of 1 gives
        // true, one with x of 0 gives false.
        PowerUpEffects::ClearThreeLines(Level(), picked->gridCoord, swipe->x != 0);
        Spend();
    }
    End();
}

Routine PowerUpUse::SwitchTwoTiles() {
    NotificationCenter::Post(StartedSelectionOfTileForPowerup);
    LightWhatCanBePicked();
    ShowHelp(1, false);
    PlaceHolder* first = nullptr;
    while (answer == Answer::None) {
        co_await Until([&] { return picked || answer != Answer::None; });
        PlaceHolder* cell = std::exchange(picked, nullptr);
        if (!cell || !CanPick(*cell, first)) continue;
        // The second suitable tile switches and spends at once, without a question. Cancelling
        // after the first leaves the board as it was.
        if (first) {
            Level().player.SwitchTiles(*first->tile, *cell->tile);
            Spend();
            break;
        }
        first = cell;
        if (!isTaught) PutInLight(cell->gridCoord);
        // Comes after PutInLight, whose light on the single tile it replaces with the first tile
        // and all its possible partners.
        LightWhatCanBePicked(first);
        ShowHelp(2, false);
    }
    End();
}

// ---- words

void PowerUpUse::OnJokerLetter(const Notification& note) {
    const char letter = LowerLetter(note.Get<LetterForJoker*>()->Letter());
    // The message says only that a letter was pressed, so it counts only while a joker is being
    // placed.
    if (!isRunning || item != Item::joker) return;
    // The first choice adds the joker to the word, and later ones only change it: choosing e and
    // then s leaves one joker that stands for s.
    if (jokerLetter) {
        Level().word.SetLast(letter);
    } else {
        Level().word.AddJoker(letter);
    }
    jokerLetter = letter;
    ShowHelp(1, true);
    if (isTaught) answer = Answer::Confirmed;
}

// It is spent when its word is accepted; a word that is taken back gives it back.
Routine PowerUpUse::PlaceJoker() {
    // SetLast, and the removal after a cancel, both take the joker to be the last letter, so no
    // tile may join the word behind it meanwhile.
    NotificationCenter::Post(EnableLetterSelection, false);
    NotificationCenter::Post(ShowLettersForJokerPowerup);
    ShowHelp(1, false);
    co_await Until([&] { return answer != Answer::None; });
    if (answer == Answer::Confirmed) {
        ++jokersInWord;
    } else if (jokerLetter) {
        // Takes back the joker alone: in a word of four letters that is index 3. With no letter
        // chosen yet there is nothing to remove.
        Level().word.Remove(static_cast<int>(Level().word.Letters().size()) - 1);
    }
    End();
}

// It leaves the board and waits on the button until a word needs it.
Routine PowerUpUse::KeepLetter() {
    NotificationCenter::Post(StartedSelectionOfTileForPowerup);
    LightWhatCanBePicked();
    ShowHelp(1, false);
    while (answer == Answer::None) {
        co_await Until([&] { return picked || answer != Answer::None; });
        PlaceHolder* cell = std::exchange(picked, nullptr);
        if (!cell || !CanPick(*cell)) continue;
        // Read before the tile is removed in the next step, which borrows the effect of another
        // power-up to do so.
        keptLetter = cell->tile->letter;
        PowerUpEffects::UseOn(Level(), Item::removeSingleTilePowerUp, *cell);
        Spend();
        break;
    }
    End();
}

void PowerUpUse::SpellKeptLetter() {
    if (isRunning || !KeptLetter()) return;
    // Set before the word changes, so that whatever answers the change already finds it.
    isKeptLetterInWord = true;
    Level().word.AddJoker(keptLetter);
}

Routine PowerUpUse::FindLongestWord() {
    ShowHelp(1, true);
    if (isTaught) answer = Answer::Confirmed;
    co_await Until([&] { return answer != Answer::None; });
    if (answer == Answer::Cancelled) {
        End();
        co_return;
    }
    NotificationCenter::Post(HideHelpForPowerUp);
    NotificationCenter::Post(EnableLetterSelection, false);
    // SelectLetters passes over tiles that are already selected, so the unfinished word is cleared
    // before the search.
    Level().word.Clear();
    std::string letters;
    for (const Tile* tile : Level().grid.FindSelectableLetters()) letters += tile->letter;
    // The words come through the callback. An empty list is a result too and ends the wait below,
    // as only the missing value keeps it going.
    WordMatcher::Instance()->GetLongestWordsWithLetters(
        *this, letters, [this](const std::vector<std::string>& found) { longestWords = found; });
    {
        // Lives only within these braces, so the cover is gone before the letters are selected.
        // Finding no word spends nothing.
        const WaitingCover cover;
        co_await Until([&] { return longestWords.has_value(); });
    }
    if (longestWords->empty()) {
        NotificationCenter::Post(EncouragePlayer, std::string_view("feedback.noWordFound"));
    } else {
        const int count = static_cast<int>(longestWords->size());
        // The lesson takes the first word, so that it runs the same way for the same list;
        // otherwise any of the words found may come.
        const int choice = isTaught ? 0 : Level().supply.LooseRandom().Next(count);
        co_await SelectLetters((*longestWords)[static_cast<std::size_t>(choice)]);
        Spend();
    }
    End();
}

// As a finger would, one after the other.
Routine PowerUpUse::SelectLetters(std::string word) {
    for (const char letter : word) {
        // The tiles are asked for anew for each letter, since the board may change during the
        // pause. Selected tiles are passed over, so "noon" needs two tiles with n and two with o.
        // A letter without a free tile is left out.
        for (const Tile* tile : Level().grid.FindSelectableLetters()) {
            if (tile->letter != letter || tile->isLetterSelected) continue;
            Level().word.Add(*tile);
            co_await Seconds(0.25);
            // Leaves the tile list right after the pause, so that one letter selects one tile and
            // the old list isn't read further.
            break;
        }
    }
}
