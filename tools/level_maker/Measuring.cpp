/*
 * Judges a level by letting a crowd play it in every language and comparing the outcome with the
 * drawing. PlayAll collects the games, Measure condenses them into shares and medians, and
 * FindBrokenRules puts each missed limit into words, so an empty list means that the level passes.
 * Games, wins and stars are all indexed in the order of languages, and that index is their only
 * link to a language.
 */
#include "Measuring.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Requests.h"
#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "engine/base/Text.h"

namespace {

// The limits are shares, not percents. Tolerance stretches the spread, the miss and the loss by
// clumsiness; the bounds on wins in normal levels stay fixed.
constexpr double widestSpread = 0.15;
constexpr double widestMiss = 0.08;  // of the wins as drawn
constexpr double mostLostByClumsiness = 0.2;
constexpr double fewestWins = 0.55;  // of normal levels
constexpr double mostWins = 0.95;    // but of the very first, which everybody may win
constexpr int levelsWithoutRareLetters = 100;

int CountStartLetters(const LevelTemplate& level, std::string_view language) {
    return static_cast<int>(std::ranges::count_if(
        level.placeHolders, [language](const PlaceHolderInfo& cell) { return !cell.startAsLetter[language].empty(); }));
}

std::string Percent(double share) { return Text(std::lround(100 * share)); }

}  // namespace

// Each language counts the same, so this is the mean of shares already taken per language.
double Measured::MeanWins() const { return std::reduce(wins.begin(), wins.end()) / languageCount; }

double Measured::Spread() const {
    const auto [least, most] = std::ranges::minmax(wins);
    return most - least;
}

// Every language gets the same player numbers, from first to first + size - 1. The crowd must not
// be empty, because Measure gives each game an equal part of the whole.
Games PlayAll(const LevelTemplate& level, Crowd players) {
    Games games;
    for (size_t i = 0; i < languageCount; ++i) {
        for (int player = players.first; player < players.first + players.size; ++player) {
            games[i].push_back(PlayLevel(level, languages[i], player));
        }
    }
    return games;
}

Measured Measure(const LevelTemplate& level, const Games& games) {
    Measured measured;
    std::vector<double> lengths;  // of the wins, as shares of the moves
    std::vector<int> movesLeft;
    for (size_t i = 0; i < languageCount; ++i) {
        LevelTemplate played = level;
        // The template is set up per language on a copy, and the moves and star thresholds used
        // below are read from that copy.
        played.SetUp(languages[i]);
        measured.moves += static_cast<double>(played.numOfMoves) / languageCount;
        const double share = 1 / static_cast<double>(games[i].size());
        for (const PlayedLevel& game : games[i]) {
            if (!game.won) continue;
            measured.wins[i] += share;
            // Expects half of the players to begin clumsily; the factor 2 turns each half into a
            // whole. Of 100 games, 40 careful and 30 clumsy wins are win rates of 0.8 and 0.6, and
            // (40 - 30) * 2 * 0.01 gives their difference, 0.2.
            measured.lostByClumsiness += (game.beganClumsily ? -2 : 2) * share / languageCount;
            lengths.push_back(static_cast<double>(game.movesDone) / played.numOfMoves);
            movesLeft.push_back(played.numOfMoves - game.movesDone);
            const StarType stars = played.GetStarTypeFromScore(game.score);
            measured.golds[i] += stars == StarType::Gold ? share : 0;
            measured.silvers[i] += stars == StarType::Silver ? share : 0;
        }
        // Stars become shares of the wins instead of all games. A language without a win would
        // divide by zero, so the divisor is at least one game's share, which changes nothing once
        // a game is won.
        const double wins = std::max(measured.wins[i], share);
        measured.golds[i] /= wins;
        measured.silvers[i] /= wins;
    }
    // Without any win there is no median to take, and the two fields keep their defaults.
    if (lengths.empty()) return measured;
    measured.typicalWin = Percentile(lengths, 0.5);
    measured.movesLeft = Percentile(movesLeft, 0.5);
    return measured;
}

// New tiles must not match by themselves while the player follows a lesson.
bool IsTaughtAsWritten(const LevelTemplate& level, std::string_view language) {
    return WrittenGame::IsTaughtAsWritten({.level = &level, .language = language, .words = &Dictionary(language)});
}

// Looks at a new game before the first move, in each language: a score, a special tile or a number
// of letters other than that set on the cells means the opening did something by itself. A level
// with a tutorial is judged by its lesson instead.
bool BeginsQuietly(const LevelTemplate& level) {
    return std::ranges::all_of(languages, [&level](std::string_view language) {
        LevelTemplate played = level;
        played.SetUp(language);
        if (played.tutorial) return IsTaughtAsWritten(played, language);
        const WrittenGame game({.level = &played, .language = language, .words = &Dictionary(language)});
        return game.level.progress.Score() == 0 && game.level.grid.GetSpecialTileCount() == 0 &&
               game.level.grid.GetNumOfLettersOnBoard() == CountStartLetters(level, language);
    });
}

std::vector<std::string> FindBrokenRules(const DrawnLevel& drawn, const LevelTemplate& level, const Measured& measured,
                                         double tolerance) {
    std::vector<std::string> broken;
    if (!BeginsQuietly(level)) broken.emplace_back("does not begin quietly");
    const double wanted = drawn.wins / 100.0;
    const double wins = measured.MeanWins();
    // Hard levels are spared the general bounds but must still come close to the wins drawn. With
    // 70 drawn and tolerance 1, a level passes from 0.62 to 0.78.
    const bool isOutside = !drawn.isHard && (wins < fewestWins || (wins > mostWins && drawn.number > 1));
    if (isOutside || std::abs(wins - wanted) > widestMiss * tolerance) {
        broken.push_back(Text("won by ", Percent(wins), " instead of ", drawn.wins));
    }
    if (measured.lostByClumsiness > mostLostByClumsiness * tolerance) {
        broken.push_back(Text("two clumsy swaps cost ", Percent(measured.lostByClumsiness)));
    }
    if (measured.Spread() > widestSpread * tolerance) {
        const auto [least, most] = std::ranges::minmax_element(measured.wins);
        // The distance from the start of wins is the index of the language, so the message names
        // the hardest language and the easiest.
        broken.push_back(Text(languages[least - measured.wins.begin()], ' ', Percent(*least), ", ",
                              languages[most - measured.wins.begin()], ' ', Percent(*most)));
    }
    if (measured.typicalWin < earliestTypicalWin) {
        broken.push_back(Text("typically won after ", Percent(measured.typicalWin), " % of the moves"));
    }
    if (drawn.number <= levelsWithoutRareLetters && drawn.dealsRareLetters) broken.emplace_back("deals rare letters");
    return broken;
}
