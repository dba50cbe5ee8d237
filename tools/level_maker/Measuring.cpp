#include "Measuring.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Player.h"
#include "Requests.h"
#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "engine/base/Text.h"

namespace {

constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;

constexpr double widestSpread = 0.15;
constexpr double widestMiss = 0.08;  // of the wins as drawn
constexpr int levelsWithoutRareLetters = 100;

int CountStartLetters(const LevelTemplate& level, std::string_view language) {
    return static_cast<int>(std::ranges::count_if(
        level.placeHolders, [language](const PlaceHolderInfo& cell) { return !cell.startAsLetter[language].empty(); }));
}

std::string Percent(double share) { return Text(std::lround(100 * share)); }

}  // namespace

double Measured::MeanWins() const { return std::reduce(wins.begin(), wins.end()) / languageCount; }

double Measured::Spread() const {
    const auto [least, most] = std::ranges::minmax(wins);
    return most - least;
}

Measured Measure(const LevelTemplate& level) {
    Measured measured;
    std::vector<int> movesToWin;
    for (size_t i = 0; i < languageCount; ++i) {
        LevelTemplate played = level;
        played.SetUp(languages[i]);
        double won = 0;
        for (int player = 0; player < playersOfReport; ++player) {
            const PlayedLevel game = PlayLevel(level, languages[i], firstPlayerOfReport + player);
            if (!game.won) continue;
            ++won;
            movesToWin.push_back(game.movesDone);
            const StarType stars = played.GetStarTypeFromScore(game.score);
            measured.golds[i] += stars == StarType::Gold;
            measured.silvers[i] += stars == StarType::Silver;
        }
        measured.wins[i] = won / playersOfReport;
        measured.golds[i] /= std::max(won, 1.0);
        measured.silvers[i] /= std::max(won, 1.0);
    }
    if (movesToWin.empty()) return measured;
    const auto middle = movesToWin.begin() + std::ssize(movesToWin) / 2;
    std::ranges::nth_element(movesToWin, middle);
    measured.typicalWin = static_cast<double>(*middle) / level.numOfMoves;
    measured.movesLeft = level.numOfMoves - *middle;
    return measured;
}

// New tiles must not match by themselves while the player follows a lesson.
bool IsTaughtAsWritten(const LevelTemplate& level, std::string_view language) {
    return WrittenGame::IsTaughtAsWritten({.level = &level, .language = language, .words = &Dictionary(language)});
}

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

std::vector<std::string> FindBrokenRules(const DrawnLevel& drawn, const LevelTemplate& level,
                                         const Measured& measured) {
    std::vector<std::string> broken;
    if (!BeginsQuietly(level)) broken.emplace_back("does not begin quietly");
    const double wanted = drawn.wins / 100.0;
    if (std::abs(measured.MeanWins() - wanted) > widestMiss) {
        broken.push_back(Text("won by ", Percent(measured.MeanWins()), " instead of ", drawn.wins));
    }
    if (measured.Spread() > widestSpread) {
        const auto [least, most] = std::ranges::minmax_element(measured.wins);
        broken.push_back(Text(languages[least - measured.wins.begin()], ' ', Percent(*least), ", ",
                              languages[most - measured.wins.begin()], ' ', Percent(*most)));
    }
    if (measured.typicalWin < earliestTypicalWin) {
        broken.push_back(Text("typically won after ", Percent(measured.typicalWin), " % of the moves"));
    }
    if (drawn.number <= levelsWithoutRareLetters && drawn.dealsRareLetters) broken.emplace_back("deals rare letters");
    return broken;
}
