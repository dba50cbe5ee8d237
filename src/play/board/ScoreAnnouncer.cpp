/*
 * Gathers the gains of a level into the numbers shown on the board. Scored sorts each gain:
 * letters of an accepted word are announced at once, gains during a blast are added to it, and
 * matches wait for Advance so that close ones can merge. Advance runs after the ticks of a frame
 * and also counts down the blast. CameToRest announces what is still open and then the total of
 * the move.
 */
#include "play/board/ScoreAnnouncer.h"

#include <algorithm>
#include <utility>

#include "board/ScoreTable.h"
#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "levels/Letters.h"
#include "play/board/BoardLayout.h"
#include "ports/MessagePayloads.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

namespace {

constexpr float secondsBetweenBolts = 0.35f;  // at most, also before the first one

}  // namespace

// The last level may have been left in the middle of a move.
void ScoreAnnouncer::EnteredState(TilePuzzleStateID state) {
    if (state != TilePuzzleStateID::PrefillTiles) return;
    lastMove = {};
    isWordFlying = false;
    blast.reset();
    matches.clear();
    freshLetters.clear();
}

void ScoreAnnouncer::Advance(float seconds) {
    AnnounceMatches();
    // Each hit can put the end off, so the sum appears only once the blast has been quiet long
    // enough.
    if (blast && (blast->secondsLeft -= seconds) <= 0) AnnounceBlast();
}

// ---- blasts

// Where there is none, it begins there.
void ScoreAnnouncer::BlastGoesOn(GridVector cell, float seconds) {
    if (!blast) {
        blast = Blast{{0, PuzzleGrid::GridToWorld(cell)}};
        // Matches still waiting go into the blast's sum, and the exchange empties the list so that
        // they aren't announced a second time.
        for (const Sum& match : std::exchange(matches, {})) blast->points += match.points;  // they set it off
    }
    // A hit can lengthen the wait but not shorten it: with 0.35 seconds left, one of 0.1 changes
    // nothing.
    blast->secondsLeft = std::max(blast->secondsLeft, seconds);
    blast->place.y = std::max(blast->place.y, PuzzleGrid::GridToWorld(cell).y);  // above all that it hits
}

void ScoreAnnouncer::ActivatedSpecialTile(const Tile& tile) {
    BlastGoesOn(tile.currentHolder->gridCoord, tile.tileMode == TileMode::SuperBomb ? secondsBetweenBolts : 0);
}

void ScoreAnnouncer::HitByBlast(const Tile& tile, const BlastHit& hit) {
    const double seconds = (hit.delayTicks + hit.breakTicks) * TilePuzzleController::tickSeconds;
    BlastGoesOn(tile.currentHolder->gridCoord, static_cast<float>(seconds));
}

void ScoreAnnouncer::LightningStruck(const Tile* from, GridVector cell) {
    if (from) BlastGoesOn(cell, secondsBetweenBolts);
}

void ScoreAnnouncer::AnnounceBlast() {
    const Blast ended = *std::exchange(blast, std::nullopt);
    // A blast that brought no points ends without a number.
    if (ended.points != 0) Announce(ended);
}

// ---- numbers

void ScoreAnnouncer::BecameLetter(const Tile& tile) { freshLetters.push_back(tile.currentHolder->gridCoord); }

// Two that cross, or lie side by side, are one to who looks.
void ScoreAnnouncer::AddMatch(const Sum& match) {
    // Centres one tile width apart merge, those two widths apart don't.
    constexpr float near = 2 * PuzzleGrid::tileWidth;
    const auto isNear = [&match](const Sum& other) { return (other.place - match.place).Length() < near; };
    const auto neighbour = std::ranges::find_if(matches, isNear);
    if (neighbour == matches.end()) return matches.push_back(match);
    neighbour->points += match.points;
    // Keeps the column of the earlier match and the height of the upper one.
    neighbour->place = {neighbour->place.x, std::max(neighbour->place.y, match.place.y)};
}

// What was made there stays in sight.
Vec2 ScoreAnnouncer::TopOfMatch(Vec2 middle) const {
    const auto cell = BoardLayout::CellAt(BoardLayout::FromRules(middle));
    const auto isFresh = [this](GridVector at) { return std::ranges::find(freshLetters, at) != freshLetters.end(); };
    if (!cell) return middle;
    // Climbs from the middle over fresh letters without a gap: with the match in row 3 and new
    // letters in rows 4 and 5, the number starts at row 5. A middle outside the board is left as
    // it is.
    GridVector top = *cell;
    while (isFresh(top + GridVector{0, 1})) ++top.y;
    return {middle.x, PuzzleGrid::GridToWorld(top).y};
}

void ScoreAnnouncer::AnnounceMatches() {
    for (const Sum& match : matches) Announce({match.points, TopOfMatch(match.place)});
    matches.clear();
    // Letters count as fresh only until the matches they came with are announced.
    freshLetters.clear();
}

void ScoreAnnouncer::Scored(const ScoreGain& gain) {
    const Letters& letters = Letters::Of(Localization::Language());
    NotificationCenter::Post(NotificationType::UpdatedStatTypeScore,
                             ScoreTable::GetStatTypeScore(gain.statType, gain.tileCount, letters));
    // Gains of zero are counted here too. They weigh in the middle of the move, though no number
    // is shown for them.
    lastMove.score += gain.points;
    lastMove.sumOfPositions += ToWorld(gain.position);
    ++lastMove.numOfScores;
    if (gain.points == 0) return;

    const Sum sum{gain.points, gain.position};
    // This and the test for Match5 rely on the order of StatType. The word is asked about first,
    // so its letters keep their own numbers even during a blast.
    const bool isOfWord = isWordFlying && gain.statType >= StatType::Letter_A;
    if (isOfWord) {
        Announce(sum, true);
    } else if (blast) {
        blast->points += gain.points;
    } else if (gain.statType <= StatType::Match5) {
        AddMatch(sum);
    } else {
        Announce(sum);
    }
}

void ScoreAnnouncer::Announce(const Sum& sum, bool isOfWord) {
    ++lastMove.numOfAnnounced;
    NotificationCenter::Post(NotificationType::CreateGameTextNotification,
                             GameTextNotificationInfo{GroupedDigits(sum.points), ToWorld(sum.place), isOfWord});
}

void ScoreAnnouncer::CameToRest() {
    // What is still open must be announced first, since it counts towards numOfAnnounced below.
    AnnounceMatches();
    if (blast) AnnounceBlast();
    const Move move = std::exchange(lastMove, {});
    // A single number already is the total. Gains of 60, 0 and 40 announced apart make two
    // numbers, so a total of 100 follows.
    if (move.numOfAnnounced <= 1) return;
    // The positions were summed in world space, so the middle needs no further conversion. Two
    // announced numbers imply at least one gain, so this doesn't divide by zero.
    const Vec2 middle = move.sumOfPositions / static_cast<float>(move.numOfScores);
    NotificationCenter::Post(NotificationType::CreateLastMoveTotalScoreNotification,
                             GameTextNotificationInfo{GroupedDigits(move.score), middle, move.hasWord});
}
