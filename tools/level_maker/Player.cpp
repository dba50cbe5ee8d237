#include "Player.h"

#include <algorithm>
#include <array>
#include <map>
#include <random>

#include "board/BuiltInWords.h"
#include "board/ScoreTable.h"
#include "board/WrittenGame.h"
#include "engine/run/Application.h"
#include "levels/Letters.h"

namespace {

constexpr int longestGameInActions = 200;

struct Habits {
    double overlooked;     // of swaps and words
    int crowdedByLetters;  // a word is due
};
constexpr Habits casual{0.2, 9};
constexpr Habits good{0.05, 12};

using Type = LevelObjectiveType;

struct SwapChoice {
    GridVector from;
    GridVector direction;
    double gain = 0;
};

class Player {
  public:
    Player(const LevelTemplate& level, std::string_view language, int number, Skill skill)
        : vocabulary(Vocabulary::Of(language, skill)),
          habits(skill == Skill::Good ? good : casual),
          alphabet(Letters::Of(language)),
          random(static_cast<unsigned>(number)),
          written({.level = &level, .language = language, .words = &Dictionary(language)}) {}

    PlayedLevel Play() {
        for (int i = 0; i < longestGameInActions && !written.Result() && TakeTurn(); ++i) continue;
        if (!written.Result()) return {};
        const LevelResult& result = *written.Result();
        return {result.won, result.movesDone, result.scoreBeforeBonus, result.score, written.Actions()};
    }

  private:
    // False where nothing can be done, though the game waits.
    bool TakeTurn() {
        std::string letters;
        helpOfLetter.fill(0);
        for (const Tile* tile : game.grid.FindSelectableLetters()) {
            letters += tile->letter;
            int& help = helpOfLetter[static_cast<unsigned char>(tile->letter)];
            help = std::max(help, written.HelpsCage(tile->currentHolder->gridCoord));
        }
        double wordGain = 0;
        const std::string_view word = ChooseWord(letters, wordGain);
        const SwapChoice swap = ChooseSwap();
        const bool isCrowded = std::ssize(letters) >= habits.crowdedByLetters;
        if (!word.empty() && (wordGain >= gainOfDueWord || isCrowded || swap.gain == 0)) return written.Do(word);
        if (swap.gain > 0 && written.Do(WrittenGame::Swap(swap.from, swap.direction))) return true;
        if (const auto hint = game.matcher.GetHint())
            return written.Do(WrittenGame::Swap(hint->holder, hint->direction));
        return written.Do(Dictionary(game.start.language).Get3LetterWordThatCanBeFormedWith(letters));
    }

    bool Overlooks() { return static_cast<double>(random() % 1000) < 1000 * habits.overlooked; }

    // A word that an objective asks for is worth any swap. Letters that one waits for are kept for it.
    std::string_view ChooseWord(const std::string& letters, double& bestGain) {
        std::string awaited;
        std::vector<std::string_view> words = vocabulary.FindWords(letters);
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet()) continue;
            awaited += objective.text;
            if (objective.type == Type::FindSpecificWord && CanForm(objective.text, letters)) {
                words.push_back(objective.text);
            }
        }
        std::string_view best;
        for (std::string_view word : words) {
            double gain = 1 + ScoreTable::GetScoreForWord(word, alphabet) / 1000.0;
            if (const int met = CountObjectives(word); met > 0) {
                gain += gainOfObjective * met;
            } else {
                for (char letter : word) gain -= awaited.find(letter) != awaited.npos ? 1 : 0;
            }
            for (char letter : word) gain += gainOfHelp * helpOfLetter[static_cast<unsigned char>(letter)];
            if ((!best.empty() && gain <= bestGain) || Overlooks()) continue;
            best = word;
            bestGain = gain;
        }
        return best;
    }

    int CountObjectives(std::string_view word) const {
        return static_cast<int>(std::ranges::count_if(game.progress.objectives.All(), [word](const auto& progress) {
            return !progress.IsMet() && LevelObjectives::DoesWordCount(*progress.objective, word);
        }));
    }

    static bool CanForm(std::string_view word, std::string letters) {
        return std::ranges::all_of(word, [&](char letter) {
            const size_t place = letters.find(letter);
            if (place == letters.npos) return false;
            letters.erase(place, 1);
            return true;
        });
    }

    SwapChoice ChooseSwap() {
        ReadBoard();
        SwapChoice best;
        SwapChoice any;
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) {
                for (GridVector direction : {GridVector{1, 0}, GridVector{0, 1}}) {
                    const double gain = GainOf({x, y}, direction);
                    if (gain <= 0) continue;
                    any = FromColouredTile({{x, y}, direction, gain});
                    if (gain > best.gain && !Overlooks()) best = any;
                }
            }
        }
        return best.gain > 0 ? best : any;
    }

    // A touch on a letter would select it.
    SwapChoice FromColouredTile(SwapChoice swap) const {
        if (!tiles[swap.from.x][swap.from.y]->IsLetter()) return swap;
        return {swap.from + swap.direction, {-swap.direction.x, -swap.direction.y}, swap.gain};
    }

    void ReadBoard() {
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) {
                const Tile* tile = game.grid.GetTile({x, y});
                const bool isChained = game.grid.GetPlaceHolder({x, y}).isChained;
                tiles[x][y] = isChained ? nullptr : tile;
                colours[x][y] = tile && !tile->IsLetter() ? static_cast<int>(tile->tileColor) : none;
            }
        }
    }

    double GainOf(GridVector from, GridVector direction) {
        const GridVector to = from + direction;
        if (to.x > 7 || to.y > 7) return 0;
        const Tile* a = tiles[from.x][from.y];
        const Tile* b = tiles[to.x][to.y];
        if (!a || !b || (a->IsLetter() && b->IsLetter())) return 0;
        if (a->tileMode == TileMode::SuperBomb || b->tileMode == TileMode::SuperBomb)
            return a->IsCage() || b->IsCage() ? 0 : 14;
        if (a->IsSpecial() && b->IsSpecial()) {
            return 9 + WorthOfSpecial(a->tileMode, a->tileColor) + WorthOfSpecial(b->tileMode, b->tileColor);
        }

        std::swap(colours[from.x][from.y], colours[to.x][to.y]);
        double gain = GainAt(from) + GainAt(to);
        std::swap(colours[from.x][from.y], colours[to.x][to.y]);
        if (gain > 0 && direction.y > 0 && b->IsCage()) gain += 2 * gainOfHelp;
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
            if (length < 3) continue;
            ++runs;
            gain += worth;
            if (length == 4) gain += 4 + WorthOfSpecial(TileMode::Striped, colour);
            if (length > 4) gain += 10 + WorthOfSpecial(TileMode::SuperBomb, colour);
        }
        if (runs == 2) gain += 4 + WorthOfSpecial(TileMode::Bomb, colour);
        return gain;
    }

    // More where an objective asks to set one off.
    double WorthOfSpecial(TileMode mode, TileColor colour) const {
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet()) continue;
            if (mode == TileMode::SuperBomb && objective.type == Type::ActivateGemTiles) return 12;
            if (colour != objective.tileColor) continue;
            if (mode == TileMode::Striped && objective.type == Type::ActivateStreamTiles) return 12;
            if (mode == TileMode::Bomb && objective.type == Type::ActivateBombTiles) return 12;
        }
        return 0;
    }

    bool IsSame(GridVector a, GridVector b) const {
        if (b.x < 0 || b.y < 0 || b.x > 7 || b.y > 7) return false;
        const int colour = colours[a.x][a.y];
        return colour >= 0 && colour <= static_cast<int>(TileColor::Pink) && colour == colours[b.x][b.y];
    }

    double WorthOf(GridVector place) const {
        double worth = 1;
        const Tile* tile = tiles[place.x][place.y];
        if (tile && tile->IsSpecial()) worth += 4 + WorthOfSpecial(tile->tileMode, tile->tileColor);
        worth += 2 * written.HelpsCage(place);
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet()) continue;
            if (objective.type == Type::RemoveColouredTiles &&
                colours[place.x][place.y] == static_cast<int>(objective.tileColor)) {
                worth += 2;
            }
        }
        return worth;
    }

    static constexpr int none = -1;
    static constexpr double gainOfObjective = 10;
    static constexpr double gainOfHelp = 3;  // to a caged creature
    static constexpr double gainOfDueWord = 6;

    const Vocabulary& vocabulary;
    const Habits habits;
    const Letters& alphabet;
    std::mt19937 random;
    WrittenGame written;
    const TilePuzzleController& game = written.level;
    std::array<int, 256> helpOfLetter{};
    std::array<std::array<const Tile*, 8>, 8> tiles{};
    std::array<std::array<int, 8>, 8> colours{};
};

}  // namespace

PlayedLevel PlayLevel(const LevelTemplate& level, std::string_view language, int player, Skill skill) {
    LevelTemplate played = level;
    played.SetUp(language);
    return Player(played, language, player, skill).Play();
}

const BuiltInWords& Dictionary(std::string_view language) {
    static std::map<std::string, BuiltInWords, std::less<>> dictionaries;
    auto found = dictionaries.find(language);
    if (found == dictionaries.end()) {
        found = dictionaries.try_emplace(std::string(language), Application::FindHome(), language).first;
    }
    return found->second;
}
