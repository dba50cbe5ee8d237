#include "Tuning.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Building.h"
#include "Player.h"
#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "levels/LevelValidation.h"

namespace {

constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;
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
    void Play(const LevelTemplate& level, Crowd players) {
        for (size_t i = 0; i < languageCount; ++i) {
            for (int player = players.first; player < players.first + players.size; ++player) {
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

// The moves follow from many seeds. Then one is chosen on which these moves bring the wanted wins: a board that needs
// far fewer lives from what lies ready on it, and is lost with the first other swap.
class Tuner {
  public:
    explicit Tuner(const DrawnLevel& ownDrawn)
        : drawn(ownDrawn), winRate(std::min(ownDrawn.wins / 100.0, highestAim)), aim(winRate) {}

    std::optional<TunedLevel> Tune(const LevelTemplate* present) {
        constexpr int rounds = 2;
        std::optional<TunedLevel> best;
        if (present) best = FindSeed({present->seed});
        for (int round = 0; round < rounds && !(best && IsGood(*best)); ++round) {
            const std::optional<TunedLevel> tuned = FindSeed(SeedsOf(round));
            if (tuned && (!best || FaultOf(*tuned) < FaultOf(*best))) best = tuned;
            if ((tuned && IsGood(*tuned)) || !Change(tuned ? tuned->measured : Measured(), round)) break;
        }
        if (!best) return best;
        const auto wins = Prove(best->level);
        if (!wins || !LevelValidation::FindFaultInContent(best->level).empty()) return std::nullopt;
        best->wins = *wins;
        return best;
    }

  private:
    void Prepare() {
        level = BuildLevel(drawn);
        level.bronzeThreshold = 1;
        level.silverThreshold = 2;
        level.goldThreshold = 3;
    }

    // To neither a handful of moves nor half an evening. Specials have to be made: their colour falls more often,
    // before fewer are asked for.
    void FitGoals() {
        constexpr int mostChanges = 6;
        for (int i = 0; i < mostChanges; ++i) {
            Prepare();
            FindLength();
            const bool hasChanged = moves > longestWithoutNeed ? DealMoreForSpecials() || ScaleGoals(0.8)
                                                               : moves < fewestMovesLater && ScaleGoals(1.25);
            if (!hasChanged) return;
        }
    }

    // Needed letters are dealt the later, the more moves there are: so it takes some rounds.
    void FindLength() {
        moves = 30;
        for (int seeds : {8, 12, 16, 32}) {
            Games games;
            for (int i = 0; i < seeds; ++i) {
                LevelTemplate other = level;
                other.seed = level.seed + (i + 500) * distanceOfSeeds;
                other.numOfMoves = static_cast<uint8_t>(std::min(moves * 3 / 2, 90));
                games.Play(other, {i, 1});
            }
            const int found = games.MovesFor(aim);
            moves = std::min(found == neverWon ? moves * 3 / 2 : found, mostMoves);
        }
    }

    std::vector<int> SeedsOf(int round) const {
        std::vector<int> seeds(40);
        for (int i = 0; i < std::ssize(seeds); ++i) {
            seeds[i] = drawn.number + (i + round * static_cast<int>(seeds.size())) * distanceOfSeeds;
        }
        return seeds;
    }

    // Nothing where the moves serve on none of them.
    std::optional<TunedLevel> FindSeed(const std::vector<int>& seeds) {
        FitGoals();
        std::vector<Candidate> candidates;
        for (int seed : seeds) {
            candidates.push_back({seed, moves, {}, 0});
            if (!BeginsQuietly(At(candidates.back()))) candidates.pop_back();
        }
        Sift(candidates, {0, 4}, 8);
        Sift(candidates, {4, 16}, 2);

        constexpr double hopeless = 0.4;
        std::optional<TunedLevel> best;
        for (const Candidate& candidate : candidates) {
            if (candidate.fault > hopeless) continue;
            TunedLevel tuned{At(candidate), drawn, {}, {}};
            ChooseLetters(tuned.level);
            tuned.measured = Measure(tuned.level, tasters);
            if (!best || FaultOf(tuned) < FaultOf(*best)) best = tuned;
            if (IsGood(*best)) break;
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

    // A few players sort out, others confirm.
    int ChooseLetters(const LevelTemplate& tuned, size_t language) const {
        constexpr double nearEnough = 0.05;
        const auto miss = [&](int choice, Crowd players) {
            LetterChoices choices{};
            choices[language] = choice;
            LevelTemplate other = tuned;
            SetLetters(other, drawn, choices);
            int won = 0;
            for (int i = 0; i < players.size; ++i) won += PlayLevel(other, languages[language], players.first + i).won;
            return std::abs(static_cast<double>(won) / players.size - aim);
        };
        constexpr double notConfirmed = 1;  // still better than none
        std::pair<double, int> best{2 * notConfirmed, 0};
        for (int choice = 0; choice < numberOfLetterChoices && best.first > nearEnough; ++choice) {
            const double missed = miss(choice, {100, 40});
            const bool isPromising = missed < 2 * nearEnough;
            best = std::min(best, {isPromising ? miss(choice, {200, 120}) : notConfirmed + missed, choice});
        }
        return best.second;
    }

    LevelTemplate At(const Candidate& candidate) const {
        LevelTemplate other = level;
        other.seed = candidate.seed;
        other.numOfMoves = static_cast<uint8_t>(candidate.moves);
        return other;
    }

    // More players try each board; those on which the moves serve best stay.
    void Sift(std::vector<Candidate>& candidates, Crowd players, size_t left) const {
        for (Candidate& candidate : candidates) {
            LevelTemplate other = At(candidate);
            other.numOfMoves = static_cast<uint8_t>(moves * 5 / 4 + 1);
            candidate.games.Play(other, players);
            candidate.moves = std::clamp(candidate.games.MovesFor(aim - 0.01), moves * 4 / 5, moves * 6 / 5);
            const double missed = std::abs(candidate.games.MeanRate(candidate.moves) - aim);
            const double early =
                std::max(0.0, earliestTypicalWin + 0.03 -
                                  static_cast<double>(candidate.games.MovesFor(aim / 2)) / candidate.moves);
            candidate.fault = 0.5 * candidate.games.Unfairness(candidate.moves) + missed + 2 * early;
        }
        std::ranges::stable_sort(candidates, {}, &Candidate::fault);
        if (candidates.size() > left) candidates.resize(left);
    }

    bool IsGood(const TunedLevel& tuned) const {
        const bool isShort = drawn.number > levelsWithCountedGoals && tuned.level.numOfMoves < fewestMovesLater;
        return !isShort && FindBrokenRules(drawn, tuned.level, tuned.measured, toleranceOfTuning).empty();
    }

    double FaultOf(const TunedLevel& tuned) const {
        const Measured& measured = tuned.measured;
        const bool isShort = tuned.level.numOfMoves < fewestMovesLater;
        const int tooLong = std::max(0, tuned.level.numOfMoves - longestWithoutNeed);
        return (isShort ? 0.3 : 0) + 0.02 * tooLong + std::max(0.0, measured.Spread() - 0.11) * 2 +
               std::max(0.0, measured.lostByClumsiness - 0.15) * 2 + std::abs(measured.MeanWins() - winRate) +
               3 * std::max(0.0, earliestTypicalWin + 0.01 - measured.typicalWin) + 0.2 * measured.Spread();
    }

    // In the spirit of the drawing: what is won in passing asks for more; what stays a matter of luck, or unfair, for
    // less.
    bool Change(const Measured& measured, int round) {
        if (measured.lostByClumsiness > 0.15 && DealMoreForSpecials()) return true;
        if (measured.MeanWins() < winRate - 0.08 || measured.lostByClumsiness > 0.15) return ScaleGoals(0.8);
        if (measured.typicalWin < earliestTypicalWin) aim = winRate - belowWhereManyWinEarly;
        if (measured.typicalWin < earliestTypicalWin || moves < fewestMovesLater) return ScaleGoals(1.25) || round < 2;
        const bool asksForWord = std::ranges::find(drawn.goals, LevelObjectiveType::FindSpecificWord,
                                                   &DrawnGoal::type) != drawn.goals.end();  // other seeds may be kinder
        return round < 2 || ScaleGoals(0.85) || asksForWord;
    }

    bool DealMoreForSpecials() {
        using enum LevelObjectiveType;
        constexpr int mostWeight = 4;
        bool hasChanged = false;
        for (const DrawnGoal& goal : drawn.goals) {
            const bool hasColour = goal.type == ActivateStreamTiles || goal.type == ActivateBombTiles;
            if (!hasColour && goal.type != ActivateGemTiles) continue;
            const auto own = std::ranges::find(drawn.colours, goal.colour, &DrawnColour::colour);
            DrawnColour& colour = hasColour && own != drawn.colours.end() ? *own : drawn.colours.front();
            if (colour.weight >= mostWeight) continue;
            ++colour.weight;
            hasChanged = true;
        }
        return hasChanged;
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

    static constexpr double highestAim = 0.92;
    static constexpr double toleranceOfTuning = 0.8;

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

// Nothing won where a word or a move no longer counts.
PlayedLevel PlayAgain(const LevelTemplate& level, std::string_view language, const std::string& actions) {
    LevelTemplate played = level;
    played.SetUp(language);
    WrittenGame game({.level = &played, .language = language, .words = &Dictionary(language)});
    if (actions.empty() || !game.DoAll(actions) || !game.Result() || !game.Result()->won) return {};
    const LevelResult& result = *game.Result();
    return {true, result.movesDone, result.scoreBeforeBonus, result.score, actions};
}

// Of good players, who stop when one has enough.
PlayedLevel FindBestGame(const LevelTemplate& level, std::string_view language, int enough, PlayedLevel best) {
    constexpr int mostPlayers = 150;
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

std::optional<Wins> Prove(LevelTemplate& level, const Wins& recorded) {
    constexpr double shareWithTwoStars = 0.62;
    level.bronzeThreshold = 1;
    level.starsForLanguages.clear();
    Wins wins;
    int least = 1'000'000;
    std::vector<StarsForLanguage> stars;
    for (size_t i = 0; i < languageCount; ++i) {
        std::vector<int> scores;
        PlayedLevel bestCasual;
        for (int player = tasters.first; player < tasters.first + tasters.size; ++player) {
            PlayedLevel game = PlayLevel(level, languages[i], player);
            if (!game.won) continue;
            scores.push_back(game.score);
            least = std::min(least, game.scoreBeforeBonus);
            if (game.score > bestCasual.score) bestCasual = std::move(game);
        }
        if (scores.empty()) return std::nullopt;
        int gold = ChooseGold(scores);
        PlayedLevel best = FindBestGame(level, languages[i], gold, PlayAgain(level, languages[i], recorded[i]));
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
