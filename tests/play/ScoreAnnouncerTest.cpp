#include "play/popups/ScoreAnnouncer.h"

#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "ports/MessagePayloads.h"

namespace {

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

TEST(ScoreAnnouncer, AMoveOfSeveralScoresAnnouncesItsTotalInTheMiddle) {
    const Texts scores(NotificationType::CreateGameTextNotification);
    const Texts totals(NotificationType::CreateLastMoveTotalScoreNotification);
    ScoreAnnouncer announcer;
    announcer.boardToWorld = [](Vec2 place) { return place + Vec2{100, 0}; };
    announcer.Scored({StatType::Match3, 3, 300, {10, 0}});
    announcer.Scored({StatType::Blocker, 1, 0, {20, 0}});
    announcer.CameToRest();
    announcer.Scored({StatType::Match3, 3, 300, {10, 0}});
    announcer.Scored({StatType::Blocker, 1, 0, {20, 0}});
    announcer.Scored({StatType::Match4, 4, 800, {60, 0}});
    announcer.CameToRest();
    EXPECT_EQ(scores.lines, (std::vector<std::string>{"300 at 110", "300 at 110", "800 at 160"}));
    EXPECT_EQ(totals.lines, std::vector<std::string>{"1100 at 130"});
}
