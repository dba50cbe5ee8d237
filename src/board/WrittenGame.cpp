/*
 * Drives a TilePuzzleController from text, tick by tick. The constructor and each accepted action
 * end in Rest, which lets the level run until the player is asked and carries out tutorial steps
 * on the way. Do sorts an action into a swap or a word, and an accepted one is added to the
 * record. A word begun by a joker step is kept in taughtWord until FinishWord completes it from
 * the tiles on the board.
 */
#include "board/WrittenGame.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <utility>

#include "board/PowerUpEffects.h"
#include "core/messages/NotificationType.h"
#include "engine/base/Text.h"

namespace {

// Bounds a single Wait, so that a level which never comes back to the player can't keep the loop
// going.
constexpr int longestWaitInTicks = 20'000;

// Letters with a timer don't wait for ever.
constexpr int secondsToFindSwap = 4;
constexpr int secondsToFindWord = 9;

struct Direction {
    char sign;
    GridVector step;
};
// Rows count upwards, so '^' adds 1 to y.
constexpr Direction directions[] = {{'>', {1, 0}}, {'<', {-1, 0}}, {'^', {0, 1}}, {'v', {0, -1}}};

}  // namespace

WrittenGame::WrittenGame(const LevelStart& start, OnTaught onTaught) : level(start), tell(std::move(onTaught)) {
    level.StartGame();
    level.StartPlaying();
    Rest(secondsToFindSwap);
}

const LevelResult* WrittenGame::Result() const {
    const auto& result = level.ending.Result();
    return result ? &*result : nullptr;
}

// The direction must be one of the four in the table, since the found entry is read at once. {3,
// 4} with {1, 0} gives 34>.
std::string WrittenGame::Swap(GridVector from, GridVector direction) {
    return Text(from.x, from.y, std::ranges::find(directions, direction, &Direction::step)->sign);
}

// Stops at the first action refused; those before it stay done and recorded.
bool WrittenGame::DoAll(std::string_view all) {
    while (!all.empty()) {
        const size_t end = std::min(all.find(' '), all.size());
        if (!Do(all.substr(0, end))) return false;
        // Skips the space as well, but not past the end: of "34> sea" the first round removes 4
        // characters, the second only the 3 that are left.
        all.remove_prefix(std::min(end + 1, all.size()));
    }
    return true;
}

bool WrittenGame::Do(std::string_view action) {
    const bool isSwap = !action.empty() && action[0] >= '0' && action[0] <= '9';
    if (!(isSwap ? DoSwap(action) : DoWord(action))) return false;
    if (!actions.empty()) actions += ' ';
    // Recorded before Rest, so that a callback during the tutorial steps already finds this action
    // in Actions().
    actions += action;
    Rest(isSwap ? secondsToFindSwap : secondsToFindWord);
    return true;
}

GridVector WrittenGame::DirectionOf(char sign) {
    const auto direction = std::ranges::find(directions, sign, &Direction::sign);
    return direction == std::end(directions) ? GridVector{} : direction->step;
}

// Without a direction the rules take no swap.
bool WrittenGame::DoSwap(std::string_view action) {
    if (action.size() != 3) return false;
    const SwapResult outcome = level.player.Swap({action[0] - '0', action[1] - '0'}, DirectionOf(action[2]));
    return outcome == SwapResult::Succeeded || outcome == SwapResult::SwappedSpecialTile;
}

bool WrittenGame::DoWord(std::string_view word) {
    const std::vector<WordLetter> chosen = LettersFor(word);
    // LettersFor stops at the first letter it can't find, so a shorter list means that the board
    // can't spell the word.
    return chosen.size() == word.size() && level.player.SubmitWord(chosen);
}

std::vector<WordLetter> WrittenGame::LettersFor(std::string_view word) const {
    std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
    // Help for a cage outweighs any multiplier: a pair of 2 and 1 comes before 0 and 5. Equal
    // tiles keep the order of the grid, which makes a replay choose the same ones.
    std::ranges::stable_sort(tiles, std::greater(), [this](const Tile* tile) {
        return std::pair(HelpsCage(tile->currentHolder->gridCoord), tile->multiplier);
    });
    std::vector<WordLetter> chosen;
    for (char letter : word) {
        const auto tile = std::ranges::find(tiles, letter, &Tile::letter);
        if (tile == tiles.end()) break;
        chosen.push_back({*tile, letter});
        // A tile serves once, so a doubled letter needs two tiles.
        tiles.erase(tile);
    }
    return chosen;
}

int WrittenGame::HelpsCage(GridVector cell) const {
    int help = 0;
    for (const PlaceHolder& other : level.grid.Board()) {
        if (!other.tile || !other.tile->IsCage() || other.gridCoord.y < cell.y) continue;
        const int distance = std::abs(other.gridCoord.x - cell.x);
        // A distance of 0 gives 2 and of 1 gives 1; from 2 on, the result can't raise the best so
        // far.
        help = std::max(help, 2 - distance);
    }
    return help;
}

void WrittenGame::Wait() {
    // A running tutorial without a current step is between two steps, so the player isn't free yet
    // even if the level awaits him.
    const auto isStepDue = [this] { return level.tutorial.IsRunning() && !level.tutorial.CurrentStep(); };
    for (int i = 0; i < longestWaitInTicks && !Result() && (!level.player.IsAwaited() || isStepDue()); ++i) {
        level.Tick();
        // Nobody is there to take the offer, so it is declined and the level can end.
        if (level.ending.IsOfferingToContinue()) level.ending.GiveUp();
    }
}

// Does one step at most. True sends Rest back to Wait, so the board settles before the next step
// is looked at.
bool WrittenGame::DoAsTaught() {
    const TutorialStep* step = level.tutorial.CurrentStep();
    const bool hasBegunWord = !step && !level.word.Letters().empty();
    const bool isFree = step ? step->actionType == TutorialStep::ActionType::WaitForNotification : !hasBegunWord;
    if (Result() || isFree) return false;
    if (tell) tell(*this, step);
    // The callback has moved the tutorial on by itself, so the step must not be done a second
    // time.
    if (level.tutorial.CurrentStep() != step) return true;
    step ? Follow(*step) : FinishWord();
    return true;
}

// The constructor plays the lesson, and compare, called before each step, judges the one before it
// by the letters spawned in between. A match of size 3 must raise the count by exactly 3.
bool WrittenGame::IsTaughtAsWritten(const LevelStart& start) {
    const TutorialStep* last = nullptr;
    int lettersBefore = 0;
    bool isAsWritten = true;
    const auto compare = [&](const WrittenGame& game, const TutorialStep* step) {
        const int letters = game.level.progress.statistics.lettersSpawned;
        const auto fires = [&] {
            return std::ranges::count(last->outcomes, "fires", &TutorialStep::Outcome::what) > 0;
        };
        if (last && !last->match.empty() && !fires()) {
            isAsWritten = isAsWritten && letters - lettersBefore == std::ssize(last->match);
        }
        last = step;
        lettersBefore = letters;
    };
    const WrittenGame game(start, compare);
    // The last step has no successor to judge it, so it is compared here.
    if (!game.Result()) compare(game, nullptr);
    return isAsWritten;
}

void WrittenGame::Follow(const TutorialStep& step) {
    using enum TutorialStep::ActionType;
    using enum NotificationType;
    switch (step.actionType) {
        case Swipe:
            level.player.Swap(step.swipeFrom, {step.swipeTo.x - step.swipeFrom.x, step.swipeTo.y - step.swipeFrom.y});
            return;
        case SelectLetters:
            for (const GridVector cell : step.highlightTiles) level.word.Add(*level.grid.GetTile(cell));
            return;
        case PointToCoordinate:
            Use(step);
            return level.tutorial.Hear(FinishedInGamePowerUp);
        case PointToJokerLetter:
            // Kept for FinishWord: the joker stands for the first letter, the others come from
            // tiles.
            taughtWord = step.exactWord[level.start.language];
            level.word.AddJoker(taughtWord[0]);
            return level.tutorial.Hear(FinishedInGamePowerUp);
        default:
            if (step.EndsOn(WordMatched) && !step.playsOn) {
                level.word.Submit();
            } else {
                if (step.powerUp == VorlandexInventoryItem::increaseMultipliersPowerUp)
                    level.letters.IncreaseMultipliers();
                // These steps have no action on the board that would end them, so the tutorial is
                // told directly; endsOn must not be empty.
                level.tutorial.Hear(step.endsOn.back());
            }
    }
}

void WrittenGame::Use(const TutorialStep& step) {
    using enum VorlandexInventoryItem;
    PlaceHolder& cell = *level.grid.GetTilePlaceHolder(step.swipeFrom);
    if (step.inHand == remove3RowsOrColumnsPowerUp) {
        PowerUpEffects::ClearThreeLines(level, step.swipeFrom, step.IsAcross());
    } else if (step.inHand == switchTilesPowerUp) {
        level.player.SwitchTiles(*cell.tile, *level.grid.GetTile(step.swipeTo));
    } else {
        const bool isForPocket = step.inHand == letterSlotPowerUp;  // the letter leaves the board
        PowerUpEffects::UseOn(level, isForPocket ? removeSingleTilePowerUp : *step.inHand, cell);
    }
}

std::vector<WordLetter> WrittenGame::MissingLetters() const {
    // With "sea" taught and one letter chosen this looks for "ea". The limit keeps substr from
    // throwing when more letters are chosen than the word has.
    return LettersFor(taughtWord.substr(std::min(level.word.Letters().size(), taughtWord.size())));
}

void WrittenGame::FinishWord() {
    for (const WordLetter& letter : MissingLetters()) level.word.Add(*letter.tile);
    taughtWord.clear();
    // A refused word must not stay: DoAsTaught would find its letters again and Rest would never
    // finish.
    if (!level.word.Submit()) level.word.Clear();
}

void WrittenGame::Rest(int thinkingSeconds) {
    do {
        Wait();
    } while (DoAsTaught());
    if (!level.levelTemplate.areLettersTimed) return;
    for (int i = 0; i < level.Ticks(thinkingSeconds) && !Result(); ++i) level.Tick();
}
