/*
 * Gathers the running level's figures from the board's callbacks and posts notices for what is to
 * be shown. Each gain goes into the count for its kind, the running total and the current move,
 * which CameToRest closes. Words are kept as comma-separated lists, and a word's points are the
 * growth of the total between two callbacks. Begin has to come first, as it wipes what the last
 * level left.
 */
#include "play/stats/LevelStats.h"

#include <utility>

#include "board/ScoreTable.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "levels/Letters.h"
#include "ports/MessagePayloads.h"
#include "ui/text/Localization.h"

namespace {

void AppendToList(std::string& list, std::string_view entry) {
    if (!list.empty()) list += ',';
    list += entry;
}

}  // namespace

void LevelStats::Begin(int starsBefore) {
    Clear();
    lastGameStars = starsBefore;
    levelTimeStart = Clock::RealNow();
}

// The tier is known, and the board placed, before the level starts.
void LevelStats::Clear() {
    // Everything goes back to its default by way of a fresh object, so a new field is reset too
    // unless it is carried over here.
    LevelStats fresh;
    fresh.boardToWorld = std::move(boardToWorld);
    fresh.winStreakTier = winStreakTier;
    *this = std::move(fresh);
}

int LevelStats::GetStatsFor(StatType statType) const {
    auto found = scoringCalls.find(statType);
    return found == scoringCalls.end() ? 0 : found->second;
}

double LevelStats::GetLevelDuration() const { return Clock::RealNow() - levelTimeStart; }

void LevelStats::Scored(const ScoreGain& gain) {
    ++scoringCalls[gain.statType];
    score += gain.points;
    const Letters& letters = Letters::Of(Localization::Language());
    NotificationCenter::Post(NotificationType::UpdatedStatTypeScore,
                             ScoreTable::GetStatTypeScore(gain.statType, gain.tileCount, letters));

    const Vec2 position = boardToWorld ? boardToWorld(gain.position) : gain.position;
    // A gain of zero shows no text, yet it still counts in the move's middle below.
    if (gain.points != 0) {
        NotificationCenter::Post(NotificationType::CreateGameTextNotification,
                                 GameTextNotificationInfo{Text(gain.points), position});
    }
    lastMove.score += gain.points;
    lastMove.sumOfPositions += position;
    ++lastMove.numOfScores;
}

void LevelStats::CameToRest() {
    // Taking the move out empties it for the next one. Gains of 30 at x 100 and 50 at x 300 post
    // 80 at x 200; a lone gain posts no total.
    const Move move = std::exchange(lastMove, {});
    if (move.numOfScores <= 1) return;
    const Vec2 middle = move.sumOfPositions / static_cast<float>(move.numOfScores);
    NotificationCenter::Post(NotificationType::CreateLastMoveTotalScoreNotification,
                             GameTextNotificationInfo{Text(move.score), middle});
}

// The letters of a word score one by one until it is matched.
void LevelStats::WordAccepted(std::string_view word) {
    ++wordsFormed;
    AppendToList(wordsSpelled, word);
    // The mark for WordMatched: with 200 points here and 260 there, the word's entry is 60.
    scoreBeforeWord = score;
}

void LevelStats::WordMatched(std::string_view) { AppendToList(wordsSpelledScores, Text(score - scoreBeforeWord)); }

void LevelStats::WordDoesNotExist(std::string_view word) { AppendToList(wordsSpelledIncorrectly, word); }

void LevelStats::Reached(LevelMoment moment) {
    if (moment == LevelMoment::Shuffling) ++numReshuffles;
    if (moment == LevelMoment::ObjectivesMet) scoreBeforeAnimation = score;
}
