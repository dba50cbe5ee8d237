/*
 * Plays a level to its end by itself, on the game's real controller, the way an unhurried person
 * might. Each turn it rates the words that the loose letters form and the swaps that the board
 * allows, makes one move, and lets the game tick until it waits for the player again. The ratings
 * share one scale, on which unmet objectives weigh heavily, so words and swaps can be compared.
 * Good moves are passed over at random, seeded by the player's number, so different numbers stand
 * for different players.
 */
#include "CasualPlayer.h"

#include <algorithm>
#include <array>
#include <random>

#include "Vocabulary.h"
#include "board/ScoreTable.h"
#include "board/TilePuzzleController.h"
#include "levels/Letters.h"

namespace {

// A game that isn't decided by then gives an empty result.
constexpr int longestGameInMoves = 260;
// A bound for each wait, so that a board that never comes to rest can't hang the program.
constexpr int longestWaitInTicks = 20'000;
constexpr int thinkingTicks = 90;  // letters with a timer don't wait for ever
// From this many letters on, even a word of little worth goes before a swap.
constexpr int crowdedByLetters = 14;
constexpr double overlooked = 0.2;  // of swaps and words

using Type = LevelObjectiveType;

// A gain of 0 means that there is no such swap.
struct SwapChoice {
    GridVector from;
    GridVector direction;
    double gain = 0;
};

class CasualPlayer {
  public:
    // The game is handed pointers to the level and the vocabulary. The level must therefore
    // outlive this object.
    CasualPlayer(const LevelTemplate& level, std::string_view language, int player)
        : vocabulary(Vocabulary::Of(language)),
          alphabet(Letters::Of(language)),
          random(static_cast<unsigned>(player)),
          game({.level = &level, .language = language, .words = &vocabulary}) {}

    // The first wait lets the board settle before the first turn. Afterwards turns and waits
    // alternate until there is a result or the moves run out.
    PlayedLevel Play() {
        game.StartGame();
        game.StartPlaying();
        Wait();
        for (int move = 0; move < longestGameInMoves && !game.ending.Result(); ++move) {
            TakeTurn();
            Wait();
        }
        if (!game.ending.Result()) return {};
        const LevelResult& result = *game.ending.Result();
        return {result.won, result.movesDone, result.scoreBeforeBonus, result.score};
    }

  private:
    void Wait() {
        for (int i = 0; i < longestWaitInTicks && !game.player.IsAwaited() && !game.ending.Result(); ++i) {
            game.Tick();
            // An offer to go on is declined at once, so a lost level ends as lost.
            if (game.ending.IsOfferingToContinue()) game.ending.GiveUp();
        }
        if (!game.levelTemplate.areLettersTimed) return;
        // The board is at rest here, but timers run on, so these ticks are the price of thinking.
        for (int i = 0; i < thinkingTicks && !game.ending.Result(); ++i) game.Tick();
    }

    void TakeTurn() {
        std::string letters;
        for (const Tile* tile : game.grid.FindSelectableLetters()) letters += tile->letter;
        double wordGain = 0;
        const std::string_view word = ChooseWord(letters, wordGain);
        const SwapChoice swap = ChooseSwap();
        const bool isCrowded = std::ssize(letters) >= crowdedByLetters;
        // A word goes first if it serves an objective, which alone brings 10, if letters crowd the
        // board, or if no swap gains anything. Otherwise the swap is taken, and the game's own
        // hint is the last resort.
        if (!word.empty() && (wordGain >= 10 || isCrowded || swap.gain == 0)) {
            Submit(word);
        } else if (swap.gain > 0) {
            game.player.Swap(swap.from, swap.direction);
        } else if (const auto hint = game.matcher.GetHint()) {
            game.player.Swap(hint->holder, hint->direction);
        } else {
            game.Tick();  // the board is about to shuffle
        }
    }

    // Each call draws a new number: 0 to 199 out of 1000 means overlooked, one time in five.
    bool Overlooks() { return static_cast<double>(random() % 1000) < 1000 * overlooked; }

    // A word that an objective asks for is worth any swap.
    std::string_view ChooseWord(std::string_view letters, double& bestGain) {
        std::string_view best;
        for (std::string_view word : vocabulary.FindWords(letters)) {
            // Brings the score down to the scale of swaps: 3000 points count 3, much less than the
            // 10 for an objective.
            double gain = ScoreTable::GetScoreForWord(word, alphabet) / 1000.0;
            for (const ObjectiveProgress& objective : game.progress.objectives.All()) {
                if (!objective.IsMet() && LevelObjectives::DoesWordCount(*objective.objective, word)) gain += 10;
            }
            // Chance is asked only about a word that would become the best. If it is overlooked,
            // the best so far stays, and if all are, the result is empty.
            if (gain <= bestGain || Overlooks()) continue;
            best = word;
            bestGain = gain;
        }
        return best;
    }

    // Finds a tile for each letter. A tile once used leaves the list, so a double letter needs two
    // tiles. If one is missing, no word is submitted.
    void Submit(std::string_view word) {
        std::vector<Tile*> letters = game.grid.FindSelectableLetters();
        std::vector<WordLetter> chosen;
        for (char letter : word) {
            auto tile =
                std::ranges::find_if(letters, [letter](const Tile* candidate) { return candidate->letter == letter; });
            if (tile == letters.end()) return;
            chosen.push_back({*tile, letter});
            letters.erase(tile);
        }
        game.player.SubmitWord(chosen);
    }

    SwapChoice ChooseSwap() {
        ReadBoard();
        SwapChoice best;
        SwapChoice any;
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) {
                // Right and up are enough, because each pair of neighbours is then met once, from
                // its lower or left cell.
                for (GridVector direction : {GridVector{1, 0}, GridVector{0, 1}}) {
                    const double gain = GainOf({x, y}, direction);
                    if (gain <= 0) continue;
                    // Remembers the last swap that gains anything, whether overlooked or not, so a
                    // turn isn't lost when chance hides them all.
                    any = {{x, y}, direction, gain};
                    if (gain > best.gain && !Overlooks()) best = any;
                }
            }
        }
        return best.gain > 0 ? best : any;
    }

    // Takes a picture of the board for this turn. A chained tile has its colour here but no tile:
    // it can be part of a run, yet can't be swapped. The pointers are meant for this turn only, as
    // the next ticks may remove tiles.
    void ReadBoard() {
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) {
                const Tile* tile = game.grid.GetTile({x, y});
                const bool isChained = game.grid.GetPlaceHolder({x, y}).isChained;
                tiles[x][y] = tile && !tile->IsLetter() && !isChained ? tile : nullptr;
                colours[x][y] = tile && !tile->IsLetter() ? static_cast<int>(tile->tileColor) : none;
            }
        }
    }

    double GainOf(GridVector from, GridVector direction) {
        const GridVector to = from + direction;
        // Directions lead only right and up, so the lower edges need no check.
        if (to.x > 7 || to.y > 7) return 0;
        const Tile* a = tiles[from.x][from.y];
        const Tile* b = tiles[to.x][to.y];
        if (!a || !b) return 0;
        if (a->tileMode == TileMode::SuperBomb || b->tileMode == TileMode::SuperBomb)
            return a->IsCage() || b->IsCage() ? 0 : 14;
        // Two special tiles work together without any run, so they are rated by themselves.
        if (a->IsSpecial() && b->IsSpecial()) {
            return 9 + WorthOfSpecial(a->tileMode, a->tileColor) + WorthOfSpecial(b->tileMode, b->tileColor);
        }

        // Tries the swap on the colours alone and takes it back afterwards. Without the second
        // exchange all later ratings would see a wrong board.
        std::swap(colours[from.x][from.y], colours[to.x][to.y]);
        const double gain = GainAt(from) + GainAt(to);
        std::swap(colours[from.x][from.y], colours[to.x][to.y]);
        return gain;
    }

    // Runs through a cell, by what they remove and what they leave.
    double GainAt(GridVector cell) {
        double gain = 0;
        int runs = 0;
        const auto colour = static_cast<TileColor>(colours[cell.x][cell.y]);
        for (GridVector along : {GridVector{1, 0}, GridVector{0, 1}}) {
            GridVector start = cell;
            while (IsSame(cell, {start.x - along.x, start.y - along.y})) start = {start.x - along.x, start.y - along.y};
            int length = 0;
            double worth = 0;
            for (GridVector place = start; IsSame(cell, place); place = place + along, ++length)
                worth += WorthOf(place);
            // Plain runs rate 3 for three tiles, 4 + 4 = 8 for four and 5 + 10 = 15 for five, each
            // more if the special tile that they leave is asked for.
            if (length < 3) continue;
            ++runs;
            gain += worth;
            if (length == 4) gain += 4 + WorthOfSpecial(TileMode::Striped, colour);
            if (length > 4) gain += 10 + WorthOfSpecial(TileMode::SuperBomb, colour);
        }
        // A run in both directions leaves a bomb. Two plain runs of three give 3 + 3 + 4 = 10,
        // with the shared cell counted in both.
        if (runs == 2) gain += 4 + WorthOfSpecial(TileMode::Bomb, colour);
        return gain;
    }

    // More where an objective asks to set one off.
    double WorthOfSpecial(TileMode mode, TileColor colour) const {
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet()) continue;
            // Asked before the colours are compared, because for this tile the colour doesn't
            // matter.
            if (mode == TileMode::SuperBomb && objective.type == Type::ActivateGemTiles) return 12;
            if (colour != objective.tileColor) continue;
            if (mode == TileMode::Striped && objective.type == Type::ActivateStreamTiles) return 12;
            if (mode == TileMode::Bomb && objective.type == Type::ActivateBombTiles) return 12;
        }
        return 0;
    }

    // A place outside the board is never the same, which ends the walks along a run. Values below
    // 0 or beyond Pink form no runs, not even with their equals.
    bool IsSame(GridVector a, GridVector b) const {
        if (b.x < 0 || b.y < 0 || b.x > 7 || b.y > 7) return false;
        const int colour = colours[a.x][a.y];
        return colour >= 0 && colour <= static_cast<int>(TileColor::Pink) && colour == colours[b.x][b.y];
    }

    // Starts from 1 and adds for each unmet objective: a tile of a wanted colour below a cage is
    // worth 1 + 2 + 3 = 6 if both are asked for.
    double WorthOf(GridVector place) const {
        double worth = 1;
        const Tile* tile = tiles[place.x][place.y];
        if (tile && tile->IsSpecial()) worth += 4 + WorthOfSpecial(tile->tileMode, tile->tileColor);
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet()) continue;
            if (objective.type == Type::RemoveColouredTiles &&
                colours[place.x][place.y] == static_cast<int>(objective.tileColor)) {
                worth += 2;
            }
            if (objective.type == Type::RemoveBringToBottomTiles && HasCageAbove(place)) worth += 3;
        }
        return worth;
    }

    bool HasCageAbove(GridVector place) const {
        // Height grows with y, so this looks at the whole column over the place, not just the next
        // cell.
        for (int y = place.y + 1; y < 8; ++y) {
            const Tile* tile = game.grid.GetTile({place.x, y});
            if (tile && tile->IsCage()) return true;
        }
        return false;
    }

    // Below every colour, so that IsSame turns it down.
    static constexpr int none = -1;

    const Vocabulary& vocabulary;
    const Letters& alphabet;
    std::mt19937 random;
    // Stays below vocabulary: members are initialised in this order, and the game is given its
    // address.
    TilePuzzleController game;
    // Both pictures are indexed by x first, then y.
    std::array<std::array<const Tile*, 8>, 8> tiles{};
    std::array<std::array<int, 8>, 8> colours{};
};

}  // namespace

// Setting up for a language changes the template, so this works on a copy, which also lives as
// long as the player that points to it.
PlayedLevel PlayCasually(const LevelTemplate& level, std::string_view language, int player) {
    LevelTemplate played = level;
    played.SetUp(language);
    return CasualPlayer(played, language, player).Play();
}
