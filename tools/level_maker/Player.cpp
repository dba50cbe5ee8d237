/*
 * Simulates one game from start to end and tells how it went. PlayLevel sets up a copy of the
 * level for one language and hands it to a Player, whose loop takes turns until there is a result,
 * nothing can be done or the limit is reached. After any clumsy beginning, a turn weighs the best
 * word against the best swap and passes the choice to WrittenGame, which also keeps the actions.
 * The player's chance comes from one generator seeded with its number, so adding or moving a draw
 * changes all later choices.
 */
#include "Player.h"

#include <algorithm>
#include <array>
#include <map>
#include <random>

#include "Swaps.h"
#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "engine/run/Application.h"

namespace {

// Limits the turns in Play, words and swaps alike. A game that gets here without a result counts
// as not won, with no moves and no score.
constexpr int longestGameInActions = 200;

// HabitsOf fills these by position, so the order of the fields matters there.
struct Habits {
    double overlooked;     // of swaps and words
    // From so many selectable letters on, even a word of little gain goes before a swap.
    int crowdedByLetters;  // a word is due
    int clumsySwaps = 0;   // in the beginning, at random
    bool takesLater = false;
};

bool BeginsClumsily(int player) { return player % 2 == 1; }

// Player 7 is odd, so clumsy, and 7 / 2 = 3 is odd too, so it takes the later of equals; player 4
// does neither. Four numbers in a row cover every combination, so a crowd divisible by four is
// mixed evenly.
Habits HabitsOf(int number, Skill skill) {
    if (skill == Skill::Good) return {0.05, 12};
    return {0.3, 9, BeginsClumsily(number) ? 2 : 0, number / 2 % 2 == 1};
}

using Type = LevelObjectiveType;

class Player {
  public:
    // The level and the dictionary are passed by address: both must outlive the player.
    Player(const LevelTemplate& level, std::string_view language, int number, Skill skill)
        : vocabulary(Vocabulary::Of(language, skill)),
          habits(HabitsOf(number, skill)),
          random(static_cast<unsigned>(number)),
          written({.level = &level, .language = language, .words = &Dictionary(language)}) {}

    PlayedLevel Play() {
        for (int i = 0; i < longestGameInActions && !written.Result() && TakeTurn(); ++i) continue;
        PlayedLevel played;
        played.beganClumsily = habits.clumsySwaps > 0;
        if (!written.Result()) return played;
        const LevelResult& result = *written.Result();
        return {result.won,   result.movesDone,  result.scoreBeforeBonus,
                result.score, written.Actions(), played.beganClumsily};
    }

  private:
    // False where nothing can be done, though the game waits.
    bool TakeTurn() {
        // The counter rises even if no swap was made, so clumsiness ends after the first two
        // turns. A failed attempt becomes a normal turn.
        if (clumsySwaps++ < habits.clumsySwaps && SwapAtRandom()) return true;
        std::string letters;
        helpOfLetter.fill(0);
        const bool hasCage = HasCage(written);
        for (const Tile* tile : game.grid.FindSelectableLetters()) {
            letters += tile->letter;
            int& help = helpOfLetter[static_cast<unsigned char>(tile->letter)];
            // A word names letters, not tiles: of several tiles with one letter, the most helpful
            // counts.
            if (hasCage) help = std::max(help, written.HelpsCage(tile->currentHolder->gridCoord));
        }
        double wordGain = 0;
        const std::string_view word = ChooseWord(letters, wordGain);
        const SwapChoice swap = ChooseSwap();
        const bool isCrowded = std::ssize(letters) >= habits.crowdedByLetters;
        // A word that scores 500 gains 1.5 and waits for a better time, unless letters crowd or no
        // swap gains. If it also meets one objective, it gains 11.5, more than 6, and is played at
        // once.
        if (!word.empty() && (wordGain >= gainOfDueWord || isCrowded || swap.gain == 0)) return written.Do(word);
        if (swap.gain > 0 && written.Do(WrittenGame::Swap(swap.from, swap.direction))) return true;
        // Last resorts: the matcher's hint, then a word of three letters. If that fails too, false
        // ends the loop in Play.
        if (const auto hint = game.matcher.GetHint())
            return written.Do(WrittenGame::Swap(hint->holder, hint->direction));
        return written.Do(Dictionary(game.start.language).Get3LetterWordThatCanBeFormedWith(letters));
    }

    bool SwapAtRandom() {
        const std::vector<SwapChoice> swaps = FindSwaps(written);
        if (swaps.empty()) return false;
        const SwapChoice& any = swaps[random() % swaps.size()];
        return written.Do(WrittenGame::Swap(any.from, any.direction));
    }

    bool IsBetter(double gain, double best) const { return habits.takesLater ? gain >= best : gain > best; }

    // The remainder runs from 0 to 999, so 0.3 overlooks at 0 to 299.
    bool Overlooks() { return static_cast<double>(random() % 1000) < 1000 * habits.overlooked; }

    // A word that an objective asks for is worth any swap. Letters that one waits for are kept for it.
    std::string_view ChooseWord(const std::string& letters, double& bestGain) {
        awaited.fill(0);
        std::string_view best;
        const auto consider = [&](std::string_view word, int score) {
            double gain = 1 + score / 1000.0;
            if (const int met = CountObjectives(word); met > 0) {
                gain += gainOfObjective * met;
            } else {
                // A word that scores 300, meets no objective and spends two awaited letters gains
                // 1 + 0.3 - 2 = -0.7, before any help is added.
                for (char letter : word) gain -= awaited[static_cast<unsigned char>(letter)];
            }
            for (char letter : word) gain += gainOfHelp * helpOfLetter[static_cast<unsigned char>(letter)];
            // The first word passes even with a negative gain, which the starting 0 would
            // otherwise keep out. Overlooks comes last, so chance is spent only on words that
            // would be taken.
            if ((!best.empty() && !IsBetter(gain, bestGain)) || Overlooks()) return;
            best = word;
            bestGain = gain;
        };
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            if (progress.IsMet()) continue;
            for (char letter : progress.objective->text) awaited[static_cast<unsigned char>(letter)] = 1;
        }
        ThinkOfWords(letters);
        for (const Vocabulary::Word* word : words) consider(word->text, word->score);
        // The vocabulary may lack a word that is asked for, so these are considered by themselves.
        // One that is known but was overlooked gets a second chance here.
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet() || objective.type != Type::FindSpecificWord) continue;
            if (CanForm(objective.text, letters)) consider(objective.text, 0);
        }
        return best;
    }

    // Most swaps leave the letters as they are: then the same words come to mind.
    void ThinkOfWords(std::string letters) {
        // Sorted, the same letters compare equal wherever their tiles lie.
        std::ranges::sort(letters);
        if (letters == lettersOfWords) return;
        words.clear();
        vocabulary.FindWords(letters, words);
        lettersOfWords = std::move(letters);
    }

    int CountObjectives(std::string_view word) const {
        return static_cast<int>(std::ranges::count_if(game.progress.objectives.All(), [word](const auto& progress) {
            return !progress.IsMet() && LevelObjectives::DoesWordCount(*progress.objective, word);
        }));
    }

    // Works on its own copy of the letters and strikes out each one used, so a word with two N
    // needs two N on the board.
    static bool CanForm(std::string_view word, std::string letters) {
        return std::ranges::all_of(word, [&](char letter) {
            const size_t place = letters.find(letter);
            if (place == letters.npos) return false;
            letters.erase(place, 1);
            return true;
        });
    }

    // Falls back to the last swap found if none gains or all good ones were overlooked.
    SwapChoice ChooseSwap() {
        SwapChoice best;
        SwapChoice any;
        for (const SwapChoice& swap : FindSwaps(written)) {
            any = swap;
            if (swap.gain > 0 && IsBetter(swap.gain, best.gain) && !Overlooks()) best = swap;
        }
        return best.gain > 0 ? best : any;
    }

    static constexpr double gainOfObjective = 10;
    static constexpr double gainOfDueWord = 6;

    const Vocabulary& vocabulary;
    const Habits habits;
    int clumsySwaps = 0;
    std::mt19937 random;
    WrittenGame written;
    // Refers into the member above, so it must be declared after it.
    const TilePuzzleController& game = written.level;
    std::array<int, 256> helpOfLetter{};
    std::array<int, 256> awaited{};
    std::vector<const Vocabulary::Word*> words;
    std::string lettersOfWords;
};

}  // namespace

PlayedLevel PlayLevel(const LevelTemplate& level, std::string_view language, int player, Skill skill) {
    // SetUp changes the template, so it works on a copy, which lives until the game is over.
    LevelTemplate played = level;
    played.SetUp(language);
    return Player(played, language, player, skill).Play();
}

// Loads a dictionary at the first request and keeps it. Adding to a map does not move its other
// entries, so references handed out earlier stay valid.
const BuiltInWords& Dictionary(std::string_view language) {
    static std::map<std::string, BuiltInWords, std::less<>> dictionaries;
    auto found = dictionaries.find(language);
    if (found == dictionaries.end()) {
        found = dictionaries.try_emplace(std::string(language), Application::FindHome(), language).first;
    }
    return found->second;
}
