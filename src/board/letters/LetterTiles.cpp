/*
 * Turns matched tiles into letters and runs their flips, timers, multipliers and crew marks.
 * ConvertToLetter changes the tile at once but blocks swiping and queues a flip; Tick ends the
 * flip and may start a timer, which counts only after CameToRest has cleared the tile's fresh
 * mark. A timer that runs out sets the tile blinking, and BreakExpired or CameToRest then acts on
 * it. These steps share state through flags on the tile and the list of timed letters, so a timer
 * is stopped by clearing its flag, and Tick drops the entry later.
 */
#include "board/letters/LetterTiles.h"

#include <algorithm>
#include <utility>

#include "board/TilePuzzleController.h"

namespace {

constexpr double flipHalfSeconds = 0.2;

}  // namespace

char LetterTiles::NextLetter() {
    if (!level.tutorial.IsRunning()) return level.supply.GetNextLetter(level.progress.Moves().movesLeft);
    // Drawn even when the tutorial's letter replaces it, so the bag moves on by one either way.
    const char letter = level.supply.GetNextLetterOfBag();
    const char taught = level.tutorial.NextLetter();
    return taught ? taught : letter;
}

void LetterTiles::ConvertToLetter(Tile& tile, char letter, Notify notify) {
    // Only the character changes for a tile that is a letter already: no objective, multiplier,
    // flip or crew mark is touched.
    if (tile.IsLetter()) {
        tile.letter = letter;
        return;
    }
    PlaceHolder& cell = *tile.currentHolder;
    // A chain holds the letters that the board starts with for good; in play a new letter breaks it.
    if (cell.isChained && level.CurrentStateID() == TilePuzzleStateID::PrefillTiles) {
        tile.isLetterIndestructable = true;
    } else {
        level.BreakChain(cell);
    }
    if (notify == Notify::Yes) {
        // Must come before the colour becomes Letter, since the objective is counted by the colour
        // that was matched.
        if (!level.IsShuffling()) level.progress.objectives.CountRemovedTile(tile.tileColor);
        level.listener.RemovedColouredTile(tile);
    }
    // The tile is not a letter yet, so this sends no MultiplierChanged; BecameLetter follows once
    // all is set.
    SetMultiplier(tile, level.supply.GetNextLetterMultiplier(level.start.settings.multiplierLetterProbabilities));
    if (level.tutorial.IsLeading()) tile.isEnabled = false;
    tile.isConvertedToLetterJustNow = true;
    level.OnRemovedTile(cell);
    tile.prevTileColorBeforeConvertingToLetter = tile.tileColor;
    // The grid mirrors colours in bits, so the tile leaves under its old colour and returns under
    // the new one.
    level.grid.UnSetTile(cell);
    tile.tileColor = TileColor::Letter;
    level.grid.SetTile(cell, tile);
    // The chance is sampled only when the letter fits, so other letters use up no event random
    // number.
    tile.isGolden =
        letter == level.start.goldenLetter && level.supply.EventRandom().Sample() < level.start.chanceOfGold;
    tile.letter = letter;
    level.isSwipingEnabled = false;
    flips.push_back({&tile, tile.id, level.Now() + level.Ticks(flipHalfSeconds)});
    level.listener.BecameLetter(tile);
    // The tile is back on the board but not yet marked, so the count covers the other crew
    // letters: with a limit of 3, it joins when there are 2.
    const bool isForCrew = !tile.isLetterIndestructable && CrewLettersOnBoard() < level.start.crewLettersAtOnce;
    if (isForCrew) MakeCrewLetter(tile);
}

void LetterTiles::SetMultiplier(Tile& tile, int multiplier) {
    tile.multiplier = level.tutorial.IsLeading() || level.start.isEndless ? 1 : multiplier;
    if (tile.IsLetter()) level.listener.MultiplierChanged(tile);
}

// Also while a tutorial shows how: chance alone keeps away from lessons.
void LetterTiles::IncreaseMultipliers() {
    if (level.start.isEndless) return;
    for (Tile* tile : level.grid.FindAllLetterTiles(false)) {
        ++tile->multiplier;
        level.listener.MultiplierChanged(*tile);
    }
}

// Golden letters count with either credit, crew letters only with ScoreAndCrew. The holder
// outlives the tile's stay in its cell, so the score still has a place to appear.
void LetterTiles::GiveScoreForRemovingLetter(Tile& tile, Credit credit) {
    if (tile.isGolden) ++level.progress.statistics.goldenLettersEarned;
    if (tile.isCrewEvent && credit == Credit::ScoreAndCrew) ++level.progress.statistics.crewEventLettersEarned;
    level.progress.AddToScore(GetStatTypeForLetter(tile.letter), 1,
                              PuzzleGrid::GridToWorld(tile.currentHolder->gridCoord), tile.multiplier);
}

void LetterTiles::Deselect(Tile& tile) {
    if (!tile.isLetterSelected) return;
    level.word.Clear();
    level.listener.SelectedLetterRemoved(tile);
}

int LetterTiles::CrewLettersOnBoard() const {
    return static_cast<int>(std::ranges::count_if(
        level.grid.Board(), [](const PlaceHolder& cell) { return cell.tile && cell.tile->isCrewEvent; }));
}

void LetterTiles::MakeCrewLetter(Tile& tile) {
    tile.isCrewEvent = true;
    tile.isTimerRunning = false;
    tile.isBlinking = false;
    level.listener.BecameCrewLetter(tile);
}

// Letters that may stay to the end would keep the others from coming.
void LetterTiles::TopUpCrewLetters() {
    for (int count = CrewLettersOnBoard(); count < level.start.crewLettersAtOnce; ++count) {
        // Searched afresh on each pass, as the letter just marked must not be drawn again.
        std::vector<Tile*> ordinary = level.grid.FindAllLetterTiles(true);
        std::erase_if(ordinary, [](const Tile* tile) { return tile->isCrewEvent; });
        if (ordinary.empty()) return;
        MakeCrewLetter(*ordinary[level.supply.EventRandom().Next(static_cast<int>(ordinary.size()))]);
    }
}

void LetterTiles::Tick() {
    while (!flips.empty() && flips.front().endTick <= level.Now()) {
        const Flip flip = flips.front();
        flips.pop_front();
        // Comes before the check on the tile, so that swiping returns even if the tile left during
        // its flip. The id tells a reused Tile from the one that began the flip.
        level.isSwipingEnabled = true;
        if (flip.tile->id == flip.tileId && flip.tile->IsOnBoard()) FinishFlip(*flip.tile);
    }
    // A pause holds back only the countdown; flips above still end.
    if (level.timerPauses > 0) return;
    std::erase_if(timedLetters, [](const Tile* tile) { return !tile->isTimerRunning || !tile->IsOnBoard(); });
    for (Tile* tile : timedLetters) TickTimer(*tile);
}

void LetterTiles::FinishFlip(Tile& tile) {
    if (level.start.isEndless || !level.levelTemplate.areLettersTimed || tile.isGolden || tile.isCrewEvent ||
        tile.isTimerRunning)
        return;
    tile.letterTicksLeft = level.Ticks(level.start.settings.TileLetterTime);
    tile.isTimerRunning = true;
    timedLetters.push_back(&tile);
}

void LetterTiles::TickTimer(Tile& tile) {
    if (tile.isConvertedToLetterJustNow || tile.letterTimeCancelled || tile.isBlinking) return;
    if (tile.letterTicksLeft > 0) --tile.letterTicksLeft;
    // At zero the letter waits until swiping is allowed, then starts to blink. The blinking flag
    // ends further ticks, so LetterExpired is sent once.
    if (tile.letterTicksLeft > 0 || !level.isSwipingEnabled) return;
    tile.isBlinking = true;
    level.listener.LetterExpired(tile);
}

void LetterTiles::BreakExpired() {
    const std::vector<Tile*> letters = timedLetters;  // queueing a tile may add or drop some
    for (Tile* tile : letters) {
        if (!tile->isBlinking || !tile->IsOnBoard()) continue;
        Deselect(*tile);
        // Where expired letters become blockers, the tile only leaves the word here; CameToRest
        // makes the change.
        if (!level.levelTemplate.timedLettersBecomeBlockers) level.QueueTileForDeletion(tile);
    }
}

void LetterTiles::CancelTimers() {
    const std::vector<Tile*> letters = level.grid.FindAllLetterTiles(false);
    for (Tile* tile : letters) {
        // A letter still in its flip may get its timer started afterwards, and this flag keeps
        // that timer from counting.
        tile->letterTimeCancelled = true;
        tile->isBlinking = false;
        tile->isTimerRunning = false;
    }
    level.listener.LetterTimeStopped(letters);
}

bool LetterTiles::WillChangeToBlocker(const Tile& tile) const {
    // A letter on its way out through a word, an effect or a power-up is spared, and so are all
    // once the objectives are met.
    return tile.IsLetter() && tile.isBlinking && level.levelTemplate.timedLettersBecomeBlockers &&
           !tile.isLetterPartOfLastWord && !tile.isLetterBeingRemovedBySpecialEffectOrPowerUp &&
           !level.progress.AreAllObjectivesMet();
}

void LetterTiles::CameToRest() {
    for (PlaceHolder& cell : level.grid.Board()) {
        if (!cell.tile) continue;
        if (WillChangeToBlocker(*cell.tile)) {
            level.ChangeToBlocker(cell);
            // The changed cell is skipped, since its tile may be gone.
            continue;
        }
        cell.tile->isConvertedToLetterJustNow = false;
        cell.tile->isSpawnedJustNow = false;
    }
}
