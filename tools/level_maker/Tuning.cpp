#include "Tuning.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Building.h"
#include "Player.h"
#include "levels/LevelValidation.h"

namespace {

constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;
constexpr int fewestMoves = 7;
constexpr int fewestMovesLater = 10;
constexpr int levelsWithCountedGoals = 10;
constexpr int mostMoves = 50;
constexpr int longestWithoutNeed = 28;
constexpr int neverWon = 1000;
constexpr int distanceOfSeeds = 1000;
constexpr double belowWhereManyWinEarly = 0.06;

template <class Value>
Value Percentile(std::vector<Value> values, double share) {
    std::ranges::sort(values);
    return values[std::min(values.size() - 1, static_cast<size_t>(share * static_cast<double>(values.size())))];
}

// At which move players of each language have won.
class Games {
  public:
    void Play(const LevelTemplate& level, int firstPlayer, int players) {
        for (size_t i = 0; i < languageCount; ++i) {
            for (int player = firstPlayer; player < firstPlayer + players; ++player) {
                const PlayedLevel game = PlayLevel(level, languages[i], player);
                movesToWin[i].push_back(game.won ? game.movesDone : neverWon);
            }
        }
    }

    int MovesFor(double winRate) const {
        std::vector<int> all;
        for (const auto& moves : movesToWin) all.insert(all.end(), moves.begin(), moves.end());
        return std::min(Percentile(all, winRate), neverWon);
    }

    double WinRate(size_t language, int moves) const {
        const auto won = std::ranges::count_if(movesToWin[language], [moves](int needed) { return needed <= moves; });
        return static_cast<double>(won) / static_cast<double>(movesToWin[language].size());
    }

    double MeanRate(int moves) const {
        double sum = 0;
        for (size_t i = 0; i < languageCount; ++i) sum += WinRate(i, moves);
        return sum / languageCount;
    }

    // Of the languages' win rates, so that a single unlucky player of few weighs little.
    double Unfairness(int moves) const {
        const double mean = MeanRate(moves);
        double sum = 0;
        double widest = 0;
        for (size_t i = 0; i < languageCount; ++i) {
            const double gap = std::abs(WinRate(i, moves) - mean);
            sum += gap * gap;
            widest = std::max(widest, gap);
        }
        return widest + std::sqrt(sum / languageCount);
    }

  private:
    std::array<std::vector<int>, languageCount> movesToWin;
};

struct Candidate {
    int seed = 0;
    int moves = 0;
    Games games;
    double fault = 0;
};

class Tuner {
  public:
    explicit Tuner(const DrawnLevel& ownDrawn) : drawn(ownDrawn), winRate(ownDrawn.wins / 100.0), aim(winRate) {}

    std::optional<TunedLevel> Tune(const LevelTemplate* present) {
        constexpr int rounds = 5;
        std::optional<TunedLevel> best;
        double leastFault = 1e9;
        if (present) {
            best = Keep(*present);
            if (best) leastFault = FaultOf(*best);
        }
        for (int round = 0; round < rounds && !(best && IsGood(*best)); ++round) {
            Prepare();
            FindLength();
            TunedLevel tuned = FindSeed(round);
            const double fault = FaultOf(tuned) + 0.1 * round;
            if (fault < leastFault) {
                leastFault = fault;
                best = tuned;
            }
            if (IsGood(tuned) || !Change(tuned.measured, round)) break;
        }
        if (!best) return best;
        const auto wins = Prove(best->level);
        if (!wins || !LevelValidation::FindFaultInContent(best->level).empty()) return std::nullopt;
        best->wins = *wins;
        best->measured = Measure(best->level);
        return best;
    }

  private:
    // Where a language alone has become unlucky, other letters may do; where many win early, a few moves less.
    std::optional<TunedLevel> Keep(const LevelTemplate& present) {
        Prepare();
        level.seed = present.seed;
        std::optional<TunedLevel> best;
        for (int fewer = 0; fewer <= present.numOfMoves / 8; ++fewer) {
            level.numOfMoves = static_cast<uint8_t>(present.numOfMoves - fewer);
            if (!BeginsQuietly(level)) break;
            TunedLevel tuned{level, drawn.goals, {}, {}};
            ChooseLetters(tuned.level);
            tuned.measured = Measure(tuned.level);
            if (!best || FaultOf(tuned) < FaultOf(*best)) best = tuned;
            if (IsGood(tuned) || tuned.measured.typicalWin >= earliestTypicalWin) break;
            aim = winRate - belowWhereManyWinEarly;
        }
        aim = winRate;
        return best;
    }

    void Prepare() {
        level = BuildLevel(drawn);
        level.bronzeThreshold = 1;
        level.silverThreshold = 2;
        level.goldThreshold = 3;
    }

    // Needed letters are dealt the later, the more moves there are: so it takes some rounds.
    void FindLength() {
        moves = 30;
        for (int round = 0; round < 4; ++round) {
            Games games;
            for (int i = 0; i < 12; ++i) {
                LevelTemplate other = level;
                other.seed = level.seed + (i + 500) * distanceOfSeeds;
                other.numOfMoves = static_cast<uint8_t>(std::min(moves * 3 / 2, 90));
                games.Play(other, i, 1);
            }
            const int found = games.MovesFor(aim);
            moves = std::min(found == neverWon ? moves * 3 / 2 : found, mostMoves);
        }
    }

    TunedLevel FindSeed(int round) {
        std::vector<Candidate> candidates;
        constexpr int seedsToTry = 70;
        for (int i = 0; i < seedsToTry; ++i) {
            LevelTemplate other = level;
            other.seed += (i + round * seedsToTry) * distanceOfSeeds;
            other.numOfMoves = static_cast<uint8_t>(moves);
            if (BeginsQuietly(other)) candidates.push_back({other.seed, moves, {}, 0});
        }
        Sift(candidates, 0, 3, 12);
        Sift(candidates, 3, 16, 3);

        TunedLevel best;
        double leastFault = 1e9;
        for (const Candidate& candidate : candidates) {
            TunedLevel tuned{At(candidate), drawn.goals, {}, {}};
            const double typicalWin = static_cast<double>(candidate.games.MovesFor(aim / 2)) / candidate.moves;
            if (typicalWin > 0.64) ChooseLetters(tuned.level);  // otherwise the goals will change
            tuned.measured = Measure(tuned.level);
            const double fault = FaultOf(tuned);
            if (fault >= leastFault) continue;
            leastFault = fault;
            best = tuned;
            if (IsGood(best)) break;
        }
        return best;
    }

    // Each language by itself comes as near to the wanted wins as it can.
    void ChooseLetters(LevelTemplate& tuned) const {
        LetterChoices chosen{};
        for (size_t language = 0; language < languageCount; ++language) {
            chosen[language] = ChooseLetters(tuned, language);
        }
        SetLetters(tuned, drawn, chosen);
    }

    // A few players sort the choices; all those of the report try the most promising ones.
    int ChooseLetters(const LevelTemplate& tuned, size_t language) const {
        constexpr int playersToTry = 30;
        constexpr double nearEnough = 0.045;
        const auto miss = [&](int choice, int firstPlayer, int players) {
            LetterChoices choices{};
            choices[language] = choice;
            LevelTemplate other = tuned;
            SetLetters(other, drawn, choices);
            int won = 0;
            for (int i = 0; i < players; ++i) won += PlayLevel(other, languages[language], firstPlayer + i).won;
            return std::abs(static_cast<double>(won) / players - aim);
        };
        std::vector<std::pair<double, int>> tried;
        std::pair<double, int> best{1, 0};
        const auto tryWithAll = [&](int choice) {
            best = std::min(best, {miss(choice, firstPlayerOfReport, playersOfReport), choice});
            return best.first <= nearEnough;
        };
        for (int choice = 0; choice < numberOfLetterChoices; ++choice) {
            tried.emplace_back(miss(choice, 100, playersToTry), choice);
            if (tried.back().first <= nearEnough && tryWithAll(choice)) return choice;
        }
        std::ranges::sort(tried);
        for (size_t i = 0; i < 4; ++i) {
            if (tried[i].first > nearEnough && tryWithAll(tried[i].second)) break;
        }
        return best.second;
    }

    LevelTemplate At(const Candidate& candidate) const {
        LevelTemplate other = level;
        other.seed = candidate.seed;
        other.numOfMoves = static_cast<uint8_t>(candidate.moves);
        return other;
    }

    // More players try each board; the fairest stay.
    void Sift(std::vector<Candidate>& candidates, int firstPlayer, int players, size_t left) const {
        for (Candidate& candidate : candidates) {
            LevelTemplate other = At(candidate);
            other.numOfMoves = static_cast<uint8_t>(candidate.moves + 3);
            candidate.games.Play(other, firstPlayer, players);
            candidate.moves =
                std::clamp(candidate.games.MovesFor(aim - 0.01), fewestMoves, std::min(moves * 4 / 3, mostMoves));
            const double missed = std::abs(candidate.games.MeanRate(candidate.moves) - aim);
            const double early =
                std::max(0.0, 0.7 - static_cast<double>(candidate.games.MovesFor(aim / 2)) / candidate.moves);
            candidate.fault = 0.5 * candidate.games.Unfairness(candidate.moves) + missed + 2 * early;
        }
        std::ranges::stable_sort(candidates, {}, &Candidate::fault);
        if (candidates.size() > left) candidates.resize(left);
    }

    bool IsGood(const TunedLevel& tuned) const {
        const bool isShort = drawn.number > levelsWithCountedGoals && tuned.level.numOfMoves < fewestMovesLater;
        return !isShort && FindBrokenRules(drawn, tuned.level, tuned.measured).empty();
    }

    double FaultOf(const TunedLevel& tuned) const {
        const Measured& measured = tuned.measured;
        const bool isShort = tuned.level.numOfMoves < fewestMovesLater;
        const int tooLong = std::max(0, tuned.level.numOfMoves - longestWithoutNeed);
        return (isShort ? 0.3 : 0) + 0.02 * tooLong + std::max(0.0, measured.Spread() - 0.12) * 2 +
               std::abs(measured.MeanWins() - winRate) + 3 * std::max(0.0, 0.68 - measured.typicalWin) +
               0.2 * measured.Spread();
    }

    // In the spirit of the drawing: what is won in passing asks for more; what takes too long, or stays unfair, for
    // less.
    bool Change(const Measured& measured, int round) {
        if (measured.MeanWins() < winRate - 0.08) return ScaleGoals(0.8);
        if (measured.typicalWin < earliestTypicalWin) aim = winRate - belowWhereManyWinEarly;
        if (measured.typicalWin < earliestTypicalWin || moves < fewestMovesLater) return ScaleGoals(1.25) || round < 2;
        const bool asksForWord = std::ranges::find(drawn.goals, LevelObjectiveType::FindSpecificWord,
                                                   &DrawnGoal::type) != drawn.goals.end();  // other seeds may be kinder
        return round < 2 || ScaleGoals(0.85) || asksForWord;
    }

    // The first ten are counted out for their lessons.
    bool ScaleGoals(double factor) {
        bool hasChanged = false;
        if (drawn.number <= levelsWithCountedGoals) return false;
        for (DrawnGoal& goal : drawn.goals) {
            if (goal.type == LevelObjectiveType::FindSpecificWord) continue;
            int count = static_cast<int>(std::lround(goal.count * factor));
            if (count == goal.count && goal.count > 1) count += factor > 1 ? 1 : -1;
            if (goal.count == 1 && factor > 1 && drawn.goals.size() == 1) count = 2;
            count = std::clamp(count, 1, 200);
            hasChanged = hasChanged || count != goal.count;
            goal.count = count;
        }
        return hasChanged;
    }

    DrawnLevel drawn;
    const double winRate;
    double aim;  // a little lower where many win early
    LevelTemplate level;
    int moves = 0;
};

int RoundDown(double score) { return std::max(1, static_cast<int>(score / 100)) * 100; }

// Many games may end alike: then three stars ask for a little more, as long as enough players reach it.
int ChooseGold(const std::vector<int>& scores) {
    constexpr double shareWithThreeStars = 0.25;
    constexpr double mostWithThreeStars = 0.38;
    constexpr double fewestWithThreeStars = 0.16;
    const auto shareFrom = [&scores](int least) {
        const auto reached = std::ranges::count_if(scores, [least](int score) { return score >= least; });
        return static_cast<double>(reached) / static_cast<double>(scores.size());
    };
    const int usual = RoundDown(Percentile(scores, 1 - shareWithThreeStars));
    if (shareFrom(usual) <= mostWithThreeStars) return usual;
    return shareFrom(usual + 100) >= fewestWithThreeStars ? usual + 100 : usual;
}

// Of good players, who stop when one has enough.
PlayedLevel FindBestGame(const LevelTemplate& level, std::string_view language, int enough) {
    constexpr int mostPlayers = 150;
    PlayedLevel best;
    for (int player = 0; player < mostPlayers && best.score < enough; ++player) {
        PlayedLevel game = PlayLevel(level, language, player, Skill::Good);
        if (game.won && game.score > best.score) best = std::move(game);
    }
    return best;
}

}  // namespace

std::optional<TunedLevel> Tune(const DrawnLevel& drawn, const LevelTemplate* present) {
    return Tuner(drawn).Tune(present);
}

std::optional<Wins> Prove(LevelTemplate& level) {
    constexpr double shareWithTwoStars = 0.62;
    level.bronzeThreshold = 1;
    level.starsForLanguages.clear();
    Wins wins;
    int least = 1'000'000;
    std::vector<StarsForLanguage> stars;
    for (size_t i = 0; i < languageCount; ++i) {
        std::vector<int> scores;
        PlayedLevel bestCasual;
        for (int player = 0; player < playersOfReport; ++player) {
            PlayedLevel game = PlayLevel(level, languages[i], firstPlayerOfReport + player);
            if (!game.won) continue;
            scores.push_back(game.score);
            least = std::min(least, game.scoreBeforeBonus);
            if (game.score > bestCasual.score) bestCasual = std::move(game);
        }
        if (scores.empty()) return std::nullopt;
        int gold = ChooseGold(scores);
        PlayedLevel best = FindBestGame(level, languages[i], gold);
        if (best.score < gold) best = std::move(bestCasual);  // good players win early and may score less
        if (best.actions.empty()) return std::nullopt;
        wins[i] = best.actions;
        least = std::min(least, best.scoreBeforeBonus);
        gold = std::min(gold, best.score);
        const int silver = std::min(Percentile(scores, 1 - shareWithTwoStars), gold - 200);
        stars.push_back({std::string(languages[i]), RoundDown(silver), RoundDown(gold)});
    }
    level.bronzeThreshold = RoundDown(0.7 * least);
    for (StarsForLanguage& own : stars) {
        own.silverThreshold = std::max(own.silverThreshold, level.bronzeThreshold + 100);
        own.goldThreshold = std::max(own.goldThreshold, own.silverThreshold + 100);
    }
    level.silverThreshold = stars[0].silverThreshold;  // what is written for English holds where nothing else is said
    level.goldThreshold = stars[0].goldThreshold;
    level.starsForLanguages.assign(stars.begin() + 1, stars.end());
    return wins;
}
