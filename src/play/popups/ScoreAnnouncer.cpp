/*
 * Posts a number for each gain that brings points and adds all gains of a move up in lastMove.
 * When the board comes to rest, the sum goes out as a total, provided that at least two numbers
 * were announced.
 */
#include "play/popups/ScoreAnnouncer.h"

#include <utility>

#include "board/ScoreTable.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "ports/MessagePayloads.h"
#include "ui/text/Localization.h"

// The last level may have been left in the middle of a move.
void ScoreAnnouncer::EnteredState(TilePuzzleStateID state) {
    if (state == TilePuzzleStateID::PrefillTiles) lastMove = {};
}

void ScoreAnnouncer::Scored(const ScoreGain& gain) {
    const Letters& letters = Letters::Of(Localization::Language());
    NotificationCenter::Post(NotificationType::UpdatedStatTypeScore,
                             ScoreTable::GetStatTypeScore(gain.statType, gain.tileCount, letters));

    const Vec2 position = boardToWorld ? boardToWorld(gain.position) : gain.position;
    // A gain of nothing shows no number, yet its position still counts towards the middle below.
    if (gain.points != 0) {
        NotificationCenter::Post(NotificationType::CreateGameTextNotification,
                                 GameTextNotificationInfo{Text(gain.points), position});
        ++lastMove.numOfAnnounced;
    }
    lastMove.score += gain.points;
    lastMove.sumOfPositions += position;
    ++lastMove.numOfScores;
}

void ScoreAnnouncer::CameToRest() {
    // Emptied before the early return, so a move without a total doesn't leak into the next.
    const Move move = std::exchange(lastMove, {});
    if (move.numOfAnnounced <= 1) return;
    // Never divides by zero, as every announced gain is also counted in numOfScores.
    const Vec2 middle = move.sumOfPositions / static_cast<float>(move.numOfScores);
    NotificationCenter::Post(NotificationType::CreateLastMoveTotalScoreNotification,
                             GameTextNotificationInfo{Text(move.score), middle});
}
