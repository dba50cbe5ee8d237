/*
 * Feeds the announcer scores, blasts and rests by hand and reads the texts it posts for them. No
 * world runs here: time passes only through Advance, which is when the numbers that were gathered
 * come out. Each test therefore reports its events first, then advances, then compares.
 */
#include "play/board/ScoreAnnouncer.h"

#include <gtest/gtest.h>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "ports/MessagePayloads.h"

namespace {

// Hears one type of notification and writes each as its text and x, such as "300 at 110".
struct Texts {
    explicit Texts(NotificationType type) { NotificationCenter::AddListener({this, &Texts::Hear}, type); }
    ~Texts() { NotificationCenter::RemoveReceiver(this); }
    void Hear(const Notification& note) {
        const auto info = note.Get<GameTextNotificationInfo>();
        lines.push_back(Text(info.text, " at ", info.position.x));
    }
    std::vector<std::string> lines;
};

}  // namespace

// The first move has a single score above 0 and gets no total. The second adds 300 and 800 to
// 1,100. Its middle is the mean of all three places, (110 + 120 + 520) / 3 = 250, so the blocker
// counts there although its 0 points bring no text of their own.
TEST(ScoreAnnouncer, AMoveOfSeveralScoresAnnouncesItsTotalInTheMiddle) {
    const Texts scores(NotificationType::CreateGameTextNotification);
    const Texts totals(NotificationType::CreateLastMoveTotalScoreNotification);
    ScoreAnnouncer announcer;
    announcer.boardToWorld = [](Vec2 place) { return place + Vec2{100, 0}; };
    const auto rest = [&announcer] {
        announcer.CameToRest();  // within the frame of its last match
        announcer.Advance(0.1f);
    };
    announcer.Scored({StatType::Match3, 3, 300, {10, 0}});
    announcer.Scored({StatType::Blocker, 1, 0, {20, 0}});
    rest();
    announcer.Scored({StatType::Match3, 3, 300, {10, 0}});
    announcer.Scored({StatType::Blocker, 1, 0, {20, 0}});
    announcer.Scored({StatType::Match4, 4, 800, {420, 0}});
    rest();
    EXPECT_EQ(scores.lines, (std::vector<std::string>{"300 at 110", "300 at 110", "800 at 520"}));
    EXPECT_EQ(totals.lines, std::vector<std::string>{"1,100 at 250"});
}

// The second match lies one tile off in both directions. The two become 300 + 300 = 600 at the
// place of the first, not halfway between.
TEST(ScoreAnnouncer, MatchesThatCrossBringOneNumber) {
    const Texts scores(NotificationType::CreateGameTextNotification);
    ScoreAnnouncer announcer;
    announcer.Scored({StatType::Match3, 3, 300, {0, 0}});
    announcer.Scored({StatType::Match3, 3, 300, {PuzzleGrid::tileWidth, PuzzleGrid::tileWidth}});
    announcer.Advance(0.1f);
    EXPECT_EQ(scores.lines, std::vector<std::string>{"600 at 0"});
}

TEST(ScoreAnnouncer, ABlastBringsOneNumberWhereItWentOff) {
    const Texts scores(NotificationType::CreateGameTextNotification);
    ScoreAnnouncer announcer;
    PlaceHolder cell;
    cell.gridCoord = {3, 3};
    Tile stripe;
    stripe.currentHolder = &cell;
    stripe.tileMode = TileMode::Striped;
    announcer.ActivatedSpecialTile(stripe);
    // The delay of 15 ticks and the break of 9 hold the number back: nothing is out after 0.7
    // seconds, and it is there by 0.9.
    announcer.HitByBlast(stripe, {.color = TileColor::Red, .delayTicks = 15, .breakTicks = 9});
    announcer.Scored({StatType::Stream, 7, 700, PuzzleGrid::GridToWorld(cell.gridCoord)});
    announcer.Advance(0.4f);
    // Comes 0.4 seconds later and without a place, yet joins the blast: 700 + 200 = 900, shown
    // where the stripe stood.
    announcer.Scored({StatType::Letter_A, 1, 200, {}});
    announcer.Advance(0.3f);
    EXPECT_TRUE(scores.lines.empty()) << "its last tile hasn't gone yet";
    announcer.Advance(0.2f);
    EXPECT_EQ(scores.lines, std::vector<std::string>{Text("900 at ", PuzzleGrid::GridToWorld(cell.gridCoord).x)});
}
