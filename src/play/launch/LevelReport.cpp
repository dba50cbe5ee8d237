/*
 * Builds the lists of properties that LevelLauncher sends when a level starts and when it is
 * decided. The start is described from the template alone, the end from the play and its
 * statistics. Both name the score as objective 1, so the level's own objectives count from 2. The
 * helpers append to the caller's list and keep no state; the launcher adds the action afterwards.
 */
#include "play/launch/LevelReport.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace {

// Special tiles, alone and together.
constexpr std::pair<const char*, StatType> specialTiles[] = {{"bomb", StatType::Bomb},
                                                             {"bomb_gem_combo", StatType::BombGemCombo},
                                                             {"double_bomb_combo", StatType::DoubleBombCombo},
                                                             {"double_gem_combo", StatType::DoubleGemCombo},
                                                             {"double_stream_combo", StatType::DoubleStreamCombo},
                                                             {"gem", StatType::Gem},
                                                             {"stream", StatType::Stream},
                                                             {"stream_bomb_combo", StatType::StreamBombCombo},
                                                             {"stream_gem_combo", StatType::StreamGemCombo}};

const char* KindOfTime(const LevelTemplate& level) {
    if (!level.areLettersTimed) return "NON_TIMED_TILES";
    // The blocker flag matters only for timed letters; the line above has already dealt with the
    // others.
    return level.timedLettersBecomeBlockers ? "TIMED_BLOCKERS" : "TIMED_TILES";
}

const char* Outcome(bool isMet) { return isMet ? "WIN" : "LOSS"; }

void AddObjectives(AnalyticsProperties& report, const PlayedLevel& play) {
    report.emplace_back("objective_1", "score");
    // Measured by the bronze threshold, not by result.won: a lost level with enough points still
    // reports WIN for its score.
    report.emplace_back("obj_1_outcome", Outcome(play.result.score >= play.level.bronzeThreshold));
    for (std::size_t i = 0; i < play.result.objectives.size(); ++i) {
        const ObjectiveResult& one = play.result.objectives[i];
        // The first entry, i = 0, becomes objective_2 and obj_2_outcome. StartOfGame has to number
        // the same way, or the two reports of a level no longer match.
        report.emplace_back(Text("objective_", i + 2), std::string(NameOf(one.objective.type)));
        // Zero or less remaining counts as met, so collecting more than was asked is still a win.
        report.emplace_back(Text("obj_", i + 2, "_outcome"), Outcome(one.remaining <= 0));
    }
}

void AddWords(AnalyticsProperties& report, const LevelStatistics& statistics) {
    std::vector<std::string> scores;
    // The scores go out as text: 12 and 30 become "12" and "30".
    for (const int score : statistics.wordsSpelledScores) scores.push_back(Text(score));
    report.emplace_back("words_spelled", statistics.wordsSpelled);
    report.emplace_back("words_spelled_incorrectly", statistics.wordsSpelledIncorrectly);
    report.emplace_back("words_score", std::move(scores));
}

void AddTiles(AnalyticsProperties& report, const LevelStatistics& statistics) {
    int used = 0;
    for (const auto& [name, type] : specialTiles) {
        report.emplace_back(name, statistics.GetStatsFor(type));
        // Two bombs and one gem make three items used. The plain matches reported below don't
        // count towards it.
        used += statistics.GetStatsFor(type);
    }
    report.emplace_back("number_of_reshuffels", statistics.reshuffles);
    report.emplace_back("number_of_items_used", used);
    report.emplace_back("match3", statistics.GetStatsFor(StatType::Match3));
    report.emplace_back("match4", statistics.GetStatsFor(StatType::Match4));
    report.emplace_back("match5", statistics.GetStatsFor(StatType::Match5));
    report.emplace_back("gold_letters_earned", statistics.goldenLettersEarned);
}

}  // namespace

AnalyticsProperties LevelReport::StartOfGame(const LevelTemplate& level) {
    AnalyticsProperties report = {{"objective_1", "score"}};
    for (std::size_t i = 0; i < level.objectives.size(); ++i) {
        report.emplace_back(Text("objective_", i + 2), std::string(NameOf(level.objectives[i].type)));
    }
    report.emplace_back("timed_tiles", KindOfTime(level));
    report.emplace_back("num_colors", static_cast<int>(level.tileDistribution.size()));
    report.emplace_back("moves_start", level.numOfMoves);
    return report;
}

AnalyticsProperties LevelReport::EndOfGame(const PlayedLevel& play) {
    const LevelResult& result = play.result;
    AnalyticsProperties report = {{"score", result.score}, {"score_gameplay", result.scoreBeforeBonus}};
    // Left out, not sent as 0, after a loss or a win without a new star. close_loss is likewise
    // present only after a loss.
    if (result.won && play.NewStars() > 0) report.emplace_back("suns_earned", play.NewStars());
    AddObjectives(report, play);
    if (!result.won) report.emplace_back("close_loss", play.isCloseLoss);
    report.emplace_back("level_time", static_cast<int>(play.seconds));
    report.emplace_back("timed_tiles", KindOfTime(play.level));
    report.emplace_back("letters_spawned", result.statistics.lettersSpawned);
    report.emplace_back("words_formed", static_cast<int>(result.statistics.wordsSpelled.size()));
    report.emplace_back("num_colors", static_cast<int>(play.level.tileDistribution.size()));
    // This is the index from 0: the level that the attribution event in RecordWin calls 5 is 4
    // here.
    report.emplace_back("level", play.levelIndex);
    AddWords(report, result.statistics);
    AddTiles(report, result.statistics);
    report.emplace_back("moves_used", result.movesDone);
    report.emplace_back("moves_start", play.level.numOfMoves);
    report.emplace_back("during_king_of_the_hill", false);
    // These are appended last and replace nothing: a name already in the list would simply stand
    // there twice.
    report.insert(report.end(), play.reports.begin(), play.reports.end());
    return report;
}
