/*
 * Finds moves, seed, goals and stars with which a drawn level is won about as often as wanted, by
 * letting simulated players play it. Tune first tries to keep the present level. Where that is not
 * good, up to three rounds fit the goals, estimate the moves over many seeds, sift up to 30 boards
 * and settle the moves on the few that stay. Between rounds the Tuner changes its own copy of the
 * drawing, from which Prepare builds the level again. Stars come last, since they rest on games
 * played with the final moves and seed; Prove runs this last step alone.
 */
#include "Tuning.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>
#include <utility>

#include "Building.h"
#include "Player.h"
#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "levels/LevelValidation.h"

namespace {

constexpr int fewestMovesLater = 10;
constexpr int levelsWithCountedGoals = 10;
constexpr int mostMoves = 50;
constexpr int longestWithoutNeed = 30;
// Larger than any number of moves played here, so a lost game sorts behind all won ones and counts
// as lost at every limit that is asked for.
constexpr int neverWon = 1000;
// The seeds of a level are its number plus multiples of this. Level 12 tries 12, 1012, 2012 and so
// on, so levels with numbers below 1000 share none.
constexpr int distanceOfSeeds = 1000;
constexpr double belowWhereManyWinEarly = 0.06;

using Moves = std::array<int, languageCount>;

double MeanOf(const Moves& moves) {
    return std::reduce(moves.begin(), moves.end()) / static_cast<double>(languageCount);
}

void SetMoves(LevelTemplate& level, const Moves& moves) {
    level.numOfMoves = static_cast<uint8_t>(moves[0]);  // English
    level.movesForLanguages.clear();
    // Only languages that differ from the first get an entry: moves of 20, 20 and 23 would leave
    // one, for the third.
    for (size_t i = 1; i < languageCount; ++i) {
        if (moves[i] != moves[0]) {
            level.movesForLanguages.push_back({std::string(languages[i]), static_cast<uint8_t>(moves[i])});
        }
    }
}

// The same in every language.
void SetMoves(LevelTemplate& level, int moves) {
    level.numOfMoves = static_cast<uint8_t>(moves);
    level.movesForLanguages.clear();
}

// At which move players of a language have won.
class Lengths {
  public:
    // Adds to the games already counted, so a later call with other players widens the sample:
    // players 0 to 9 and then 10 to 39 make 40 results.
    void Play(const LevelTemplate& level, std::string_view language, Crowd players) {
        for (int player = players.first; player < players.first + players.size; ++player) {
            const PlayedLevel game = PlayLevel(level, language, player);
            movesToWin.push_back(game.won ? game.movesDone : neverWon);
        }
    }

    // Gives neverWon where too few players win to reach the rate; callers have to expect that.
    int MovesFor(double winRate) const { return Percentile(movesToWin, winRate); }

    // Needs at least one game, or it would divide by zero. Wins after 12 and 15 moves and one loss
    // give 2/3 at 15 moves, but 1/3 at 14.
    double WinRate(int moves) const {
        const auto won = std::ranges::count_if(movesToWin, [moves](int needed) { return needed <= moves; });
        return static_cast<double>(won) / static_cast<double>(movesToWin.size());
    }

    int NearestTo(double winRate, int fewest, int most) const {
        const auto miss = [&](int moves) { return std::abs(WinRate(moves) - winRate); };
        // Of equally near numbers the smallest is taken, since min returns the first. The range
        // must not be empty, so fewest may not exceed most.
        return std::ranges::min(std::views::iota(fewest, most + 1), {}, miss);
    }

  private:
    std::vector<int> movesToWin;
};

struct Candidate {
    int seed = 0;
    Moves moves{};
    std::array<Lengths, languageCount> lengths;
    double fault = 0;
};

// 1299 becomes 1200. Anything below 200 becomes 100, even a negative score, so a threshold is
// never 0.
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
    // If half of the winners reach a usual gold of 2000, that is too many. Gold becomes 2100 if a
    // fifth still reach that, but stays at 2000 if only a tenth do.
    const int usual = RoundDown(Percentile(scores, 1 - shareWithThreeStars));
    if (shareFrom(usual) <= mostWithThreeStars) return usual;
    return shareFrom(usual + 100) >= fewestWithThreeStars ? usual + 100 : usual;
}

// Nothing won where a word or a move no longer counts.
PlayedLevel PlayAgain(const LevelTemplate& level, std::string_view language, const std::string& actions) {
    // SetUp fits the level to one language, so it works on a copy. The game points to this copy,
    // which has to live as long as the game.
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
    // A recorded game that already has enough is returned without anybody playing. Otherwise it is
    // the one to beat, and after the last player the best so far is returned even if it falls
    // short.
    for (int player = 0; player < mostPlayers && best.score < enough; ++player) {
        PlayedLevel game = PlayLevel(level, language, player, Skill::Good);
        if (game.won && game.score > best.score) best = std::move(game);
    }
    return best;
}

// One star for winning, three for one good win in four, two halfway between.
std::optional<Wins> SetStars(LevelTemplate& level, Games games, const Wins& recorded) {
    constexpr double shareWithTwoStars = 0.62;
    level.starsForLanguages.clear();
    Wins wins;
    int least = 1'000'000;
    std::vector<StarsForLanguage> stars;
    for (size_t i = 0; i < languageCount; ++i) {
        std::vector<int> scores;
        PlayedLevel bestCasual;
        for (PlayedLevel& game : games[i]) {
            if (!game.won) continue;
            scores.push_back(game.score);
            // Taken before the bonus, so that bronze does not depend on moves left over. It has to
            // be read before the game may be moved away below.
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
        // The gap is kept before rounding: with gold at 1500, silver is 1300 at most.
        const int silver = std::min(Percentile(scores, 1 - shareWithTwoStars), gold - 200);
        stars.push_back({std::string(languages[i]), RoundDown(silver), RoundDown(gold)});
    }
    // A lowest win of 1450 gives 1015, so bronze is 1000. A silver of 900 is then raised to 1100,
    // and a gold of 1100 to 1200: the three always rise by at least 100.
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

// How many moves the goals need in each language follows from many seeds. Then one is chosen on which about these moves
// bring the wanted wins: a board that needs far fewer lives from what lies ready on it, and is lost with the first
// other swap.
class Tuner {
  public:
    // The aim starts from winRate, so winRate has to be declared before it. A drawing that wants
    // 95 wins in a hundred is tuned for 0.92.
    explicit Tuner(const DrawnLevel& ownDrawn)
        : drawn(ownDrawn), winRate(std::min(ownDrawn.wins / 100.0, highestAim)), aim(winRate) {}

    std::optional<TunedLevel> Tune(const LevelTemplate* present, const Wins& recorded) {
        constexpr int rounds = 3;
        std::optional<TunedLevel> best;
        if (present) best = Keep(*present);
        // A present level that is good ends the search before it begins, and the drawing keeps its
        // numbers.
        for (int round = 0; round < rounds && !(best && IsGood(*best)); ++round) {
            FitGoals();
            const std::optional<TunedLevel> tuned = FindSeed(SeedsOf(round));
            // The best of all rounds carries its own copy of the drawing, so later changes to the
            // goals don't touch it.
            if (tuned && (!best || FaultOf(*tuned) < FaultOf(*best))) best = tuned;
            if ((tuned && IsGood(*tuned)) || !Change(tuned ? tuned->measured : Measured(), round)) break;
        }
        if (!best) return best;
        // Hands the games over, so nothing after this may use best->games. The check of the
        // content follows because the thresholds are only placeholders until here.
        const auto wins = SetStars(best->level, std::move(best->games), recorded);
        if (!wins || !LevelValidation::FindFaultInContent(best->level).empty()) return std::nullopt;
        best->wins = *wins;
        return best;
    }

  private:
    void Prepare() {
        level = BuildLevel(drawn);
        // The lowest rising values, which hold the place until SetStars has scores to go by.
        level.bronzeThreshold = 1;
        level.silverThreshold = 2;
        level.goldThreshold = 3;
        asksForLetters = std::ranges::any_of(
            level.objectives, [](const LevelObjective& objective) { return !objective.texts.English().empty(); });
    }

    // Where the drawing is the same, its moves and seed may need little.
    std::optional<TunedLevel> Keep(const LevelTemplate& present) {
        Prepare();
        const auto isSameCell = [](const PlaceHolderInfo& a, const PlaceHolderInfo& b) {
            return a.placeHolderType == b.placeHolderType && a.isChained == b.isChained;
        };
        const bool isSame = level.objectives == present.objectives &&
                            level.tileDistribution == present.tileDistribution &&
                            std::ranges::equal(level.placeHolders, present.placeHolders, isSameCell);
        if (!isSame) return std::nullopt;
        for (size_t i = 0; i < languageCount; ++i) {
            // SetUp puts the moves of the language into numOfMoves, so each language starts from
            // what it has at present.
            LevelTemplate played = present;
            played.SetUp(languages[i]);
            moves[i] = played.numOfMoves;
        }
        // A single seed is not sifted: its fault stays 0, and it goes straight on to Settle.
        return FindSeed({present.seed});
    }

    // To neither a handful of moves nor half an evening. Specials have to be made: their colour falls more often,
    // before fewer are asked for.
    void FitGoals() {
        constexpr int mostChanges = 6;
        for (int i = 0; i < mostChanges; ++i) {
            Prepare();
            FindLength();
            const double length = MeanOf(moves);
            // Too long a level first gets more of the colours it needs, and only then smaller
            // goals. Prepare and FindLength run again after each change, because both depend on
            // the drawing.
            const bool hasChanged = length > longestWithoutNeed ? DealMoreForSpecials() || ScaleGoals(0.8)
                                                                : length < fewestMovesLater && ScaleGoals(1.25);
            if (!hasChanged) return;
        }
    }

    // Needed letters are dealt the later, the more moves there are: so it takes some rounds.
    void FindLength() {
        moves.fill(30);
        for (int seeds : {20, 40, 80}) {
            for (size_t language = 0; language < languageCount; ++language) {
                Lengths lengths;
                for (int i = 0; i < seeds; ++i) {
                    LevelTemplate other = level;
                    // Each game has another seed and another player. The offset of 500 steps is
                    // well beyond the 90 steps that SeedsOf can use in three rounds.
                    other.seed = level.seed + (i + 500) * distanceOfSeeds;
                    // Half as many moves again let slower wins be seen: an estimate of 30 is
                    // played with 45.
                    SetMoves(other, std::min(moves[language] * 3 / 2, 90));
                    lengths.Play(other, languages[language], {i, 1});
                }
                const int found = lengths.MovesFor(aim);
                // Where too few win, the estimate itself grows by half, from 30 to 45, and the
                // next, larger sample tries again; it stops at 50.
                moves[language] = std::min(found == neverWon ? moves[language] * 3 / 2 : found, mostMoves);
            }
        }
    }

    std::vector<int> SeedsOf(int round) const {
        std::vector<int> seeds(30);
        for (int i = 0; i < std::ssize(seeds); ++i) {
            // Each round goes on where the last one ended: level 12 has seeds 12 to 29012 in the
            // first and starts the second at 30012.
            seeds[i] = drawn.number + (i + round * static_cast<int>(seeds.size())) * distanceOfSeeds;
        }
        return seeds;
    }

    // Nothing where the moves serve on none of them.
    std::optional<TunedLevel> FindSeed(const std::vector<int>& seeds) const {
        std::vector<Candidate> candidates;
        for (int seed : seeds) {
            candidates.push_back({seed, moves, {}, 0});
            // Checked before any games are played, as the sifting is what costs time.
            if (!BeginsQuietly(At(candidates.back()))) candidates.pop_back();
        }
        if (candidates.size() > 1) {
            // Ten players are enough to drop the worst boards. Thirty more join them on the eight
            // that stay, so the last three are chosen from 40 games in each language.
            Sift(candidates, {0, 10}, 8);
            Sift(candidates, {10, 30}, 3);
        }

        constexpr double hopeless = 0.4;
        std::optional<TunedLevel> best;
        for (Candidate& candidate : candidates) {
            if (candidate.fault > hopeless) continue;
            // The moves have to be settled before the tasters play, or the measures would belong
            // to another level than the one returned.
            for (size_t language = 0; language < languageCount; ++language) Settle(candidate, language);
            TunedLevel tuned{At(candidate), drawn, PlayAll(At(candidate), tasters), {}, {}};
            tuned.measured = Measure(tuned.level, tuned.games);
            if (!best || FaultOf(tuned) < FaultOf(*best)) best = tuned;
            // The candidates stand in the order of their faults, so the first good one ends the
            // search and spares the costly games on the others.
            if (IsGood(*best)) break;
        }
        return best;
    }

    LevelTemplate At(const Candidate& candidate) const {
        LevelTemplate other = level;
        other.seed = candidate.seed;
        SetMoves(other, candidate.moves);
        return other;
    }

    // A board may be a little kinder or harder than others.
    int FewestMoves(size_t language) const { return std::max(1, moves[language] * 3 / 4); }
    // An estimate of 20 allows 15 to 26 moves.
    int MostMoves(size_t language) const { return std::min(moves[language] * 5 / 4 + 1, mostMoves); }

    // More players try each board; those on which the moves serve best stay.
    void Sift(std::vector<Candidate>& candidates, Crowd players, size_t left) const {
        for (Candidate& candidate : candidates) {
            double missed = 0;
            double early = 0;
            for (size_t i = 0; i < languageCount; ++i) {
                Lengths& lengths = candidate.lengths[i];
                LevelTemplate other = At(candidate);
                // Played with the most moves allowed, so that one set of games tells the win rate
                // for every smaller number as well.
                SetMoves(other, MostMoves(i));
                lengths.Play(other, languages[i], players);
                candidate.moves[i] = lengths.NearestTo(aim, FewestMoves(i), MostMoves(i));
                missed += std::abs(lengths.WinRate(candidate.moves[i]) - aim) / languageCount;
                // The part of the moves after which half of the wanted wins are in. With an aim of
                // 0.8, if 0.4 of the players have won after 16 of 20 moves, this is 0.8.
                early += static_cast<double>(lengths.MovesFor(aim / 2)) / candidate.moves[i] / languageCount;
            }
            // Wins that come too early weigh double, since more goals or fewer moves would be
            // needed to mend them.
            candidate.fault = missed + 2 * std::max(0.0, earliestTypicalWin + 0.03 - early);
        }
        // Stable, so that boards with equal faults keep the order of their seeds.
        std::ranges::stable_sort(candidates, {}, &Candidate::fault);
        if (candidates.size() > left) candidates.resize(left);
    }

    // With fewer moves, letters that a goal needs are dealt earlier: then fewer still may do.
    void Settle(Candidate& candidate, size_t language) const {
        // Numbered far from the players of Sift, so that a board isn't judged by those it was
        // chosen for.
        constexpr Crowd players{10'000, 700};
        int& chosen = candidate.moves[language];
        chosen = MostMoves(language);
        for (int before = 0; before != chosen;) {
            LevelTemplate other = At(candidate);
            SetMoves(other, chosen);
            Lengths lengths;
            lengths.Play(other, languages[language], players);
            // The old choice is the upper limit, so the moves can only fall and the loop must end:
            // 26, 22, 21 and again 21 would stop it. The lower limit gives way once the choice is
            // below it, which keeps the range from being empty.
            before = std::exchange(chosen, lengths.NearestTo(aim, std::min(FewestMoves(language), chosen), chosen));
            // Without needed letters the deal doesn't hang on the moves, so one pass tells all.
            if (!asksForLetters) break;
        }
    }

    bool IsGood(const TunedLevel& tuned) const {
        // The first ten levels may be short: their goals are fixed and can't be raised to make
        // them longer.
        const bool isShort = drawn.number > levelsWithCountedGoals && tuned.measured.moves < fewestMovesLater;
        return !isShort && FindBrokenRules(drawn, tuned.level, tuned.measured, toleranceOfTuning).empty();
    }

    // A sum for comparing levels, with 0 as the ideal. Excess beyond a limit weighs more than the
    // plain distance from the wanted wins: 35 moves add 0.1, and a mean of wins 0.05 off adds
    // 0.05. It measures against winRate and not aim, so that rounds with different aims can be
    // compared.
    double FaultOf(const TunedLevel& tuned) const {
        const Measured& measured = tuned.measured;
        const bool isShort = measured.moves < fewestMovesLater;
        const double tooLong = std::max(0.0, measured.moves - longestWithoutNeed);
        return (isShort ? 0.3 : 0) + 0.02 * tooLong + std::max(0.0, measured.Spread() - 0.11) * 2 +
               std::max(0.0, measured.lostByClumsiness - 0.15) * 2 + std::abs(measured.MeanWins() - winRate) +
               3 * std::max(0.0, earliestTypicalWin + 0.01 - measured.typicalWin) + 0.2 * measured.Spread();
    }

    // In the spirit of the drawing: what is won in passing asks for more; what stays a matter of luck, or unfair, for
    // less.
    bool Change(const Measured& measured, int round) {
        // True asks for another round, be it with changed goals or only with the next seeds.
        // Unfairness is looked at first, because more of the right colour may cure it without
        // smaller goals.
        if (measured.lostByClumsiness > 0.15 && DealMoreForSpecials()) return true;
        if (measured.MeanWins() < winRate - 0.08 || measured.lostByClumsiness > 0.15) return ScaleGoals(0.8);
        // Counted from winRate each time, so a second round with early wins doesn't lower the aim
        // further.
        if (measured.typicalWin < earliestTypicalWin) aim = winRate - belowWhereManyWinEarly;
        if (measured.typicalWin < earliestTypicalWin || MeanOf(moves) < fewestMovesLater)
            return ScaleGoals(1.25) || round < 2;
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
            // A goal without a colour of its own, or with one that isn't among the drawn colours,
            // raises the first colour instead; the list may therefore not be empty. The reference
            // changes the drawing itself, which takes effect with the next Prepare.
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
            // Rounding may undo a small step: 2 * 0.8 is 1.6 and rounds back to 2, so it is pushed
            // on to 1. A count of 1 can't shrink, and once all are there the result is false.
            if (count == goal.count && goal.count > 1) count += factor > 1 ? 1 : -1;
            // 1 * 1.25 rounds to 1, so a single goal is doubled by hand; beside other goals it
            // stays at 1 and those grow.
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
    bool asksForLetters = false;
    Moves moves{};  // that the goals need on any board
};

}  // namespace

std::optional<TunedLevel> Tune(const DrawnLevel& drawn, const LevelTemplate* present, const Wins& recorded) {
    return Tuner(drawn).Tune(present, recorded);
}

// Changes only the thresholds of the level; its moves and seed stay as they are.
std::optional<Wins> Prove(LevelTemplate& level, const Wins& recorded) {
    level.bronzeThreshold = 1;
    return SetStars(level, PlayAll(level, tasters), recorded);
}
