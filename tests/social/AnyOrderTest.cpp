// Connection, logins, wins, starts and answers in any order. `ONLINE_ORDERS=1000 ./test -R AnyOrder` tries so many.
#include <cstdlib>
#include <random>

#include "tests/social/OnlineTest.h"

namespace {

// Whose journey a score belongs to: a guest's becomes that of the next account.
struct WonScore {
    std::string person;
    int node;
    int score;
};

class AnyOrderTest : public OnlineTest {
  protected:
    int Draw(int below) { return static_cast<int>(random() % static_cast<unsigned>(below)); }

    void DoAnything() {
        switch (Draw(12)) {
            case 0:
                SetOnline(false);
                break;
            case 1:
            case 2:
                SetOnline(true);
                break;
            case 3:
            case 4:
                answer = static_cast<Card::End>(std::max(0, Draw(5) - 2));
                LogInAs(Text(1001 + Draw(7)));
                break;
            case 5:
                session->LogOut();
                break;
            case 6:
                Start();
                break;
            case 7:
                LeaveForAMoment();
                break;
            case 8: {
                const char* pages[] = {"/SocialPlatform/", "/socialnetwork/",
                                       "/SocialPlatform/DbScripts_2_15/ReportScore.php"};
                const DevFault faults[] = {DevFault::Broken, DevFault::Wrong, DevFault::Nonsense};
                server.Order(pages[Draw(3)], faults[Draw(3)], 1 + Draw(3));
                break;
            }
            default:
                WinNext();
        }
        // At once the next one, or soon, or when all is done.
        const int patience[] = {0, Draw(40), isOnline ? 400 : 5};
        for (int frames = patience[Draw(3)]; frames > 0 && !(frames > 40 && HasSettled()); --frames) {
            AnswerQuestions();
            RunFrame(0.01);
            usleep(50);
        }
    }
    void WinNext() {
        const int next =
            std::min(NodesHere(), MapArithmetic::GATE_NODE_INDEX - 1);  // with the gate a level comes double
        const int node = Draw(3) ? next : Draw(next + 1);
        Win(node, ++lastScore);
        won.push_back({FacebookHelper::PreviousFBId(), node, lastScore});
    }
    void AnswerQuestions() {
        for (const ModalDialogInfo& info : std::exchange(screen.shown, {})) {
            if (info.titleKey == "facebook.twoJourneys.title") Draw(2) ? info.onOk() : info.onCancel();
        }
    }
    // At last everything works, and everybody has said what they want. An answer that was spoilt on its way before may
    // still arrive, and counts as one more failure. A server that knew less of the way is told on the first connection;
    // the next one brings what it knew better.
    bool ComeToRest() {
        server.CancelOrders();
        answer = Card::End::Agreed;
        for (int attempt = 0, good = 0; attempt < 6; ++attempt) {
            SetOnline(false);
            SetOnline(true);
            const auto hasFailed = [this] {
                const auto isMissing = [](OnlineStep failed) { return failed != OnlineStep::LogInAgain; };
                return std::ranges::any_of(steps->Facts().failed, isMissing) || (HasSettled() && sync->HasSyncFailed());
            };
            FramesUntil([&] {
                AnswerQuestions();
                return HasSettled() || hasFailed();
            });
            good = HasSettled() && !hasFailed() ? good + 1 : 0;
            if (good == 2) return true;
        }
        return false;
    }

    void Check() {
        const auto player = world->FindPlayer(SocialManager::ServerUserId());
        ASSERT_TRUE(player);
        // The server may know of a login that broke off, and take the guest for somebody.
        if (!FacebookHelper::PreviousFBId().empty()) {
            EXPECT_EQ(player->facebookId, FacebookHelper::PreviousFBId());
        }
        if (session->IsLoggedIn()) {
            EXPECT_EQ(session->UserId(), FacebookHelper::PreviousFBId());
            EXPECT_NE(identity->FriendIds(), "");
        }
        EXPECT_EQ(player->LastNode() + 1, NodesHere());
        for (const auto& [node, score] : player->scores) EXPECT_EQ(stats->GetBestScoreForLeaderBoard(node), score);

        const std::vector<Player> players = world->Players();
        for (const WonScore& one : won) {
            const auto holds = [&one](const Player& other) {
                const auto score = other.scores.find(one.node);
                const bool isTheirs = one.person.empty() || one.person == other.facebookId;
                return isTheirs && score != other.scores.end() && score->second >= one.score;
            };
            EXPECT_TRUE(std::ranges::any_of(players, holds)) << one.person << " has lost level " << one.node + 1;
        }
    }

    std::mt19937 random;
    std::vector<WonScore> won;
    int lastScore = 10'000;
};

TEST_F(AnyOrderTest, EndsInTheSamePlace) {
    const char* wanted = std::getenv("ONLINE_ORDERS");
    const char* first = std::getenv("ONLINE_FIRST_ORDER");
    const int orders = wanted ? std::atoi(wanted) : 100;
    for (int order = first ? std::atoi(first) : 0; order < orders && !HasFailure(); ++order) {
        SCOPED_TRACE(Text("order ", order));
        random.seed(static_cast<unsigned>(order));
        won.clear();
        screen.shown.clear();
        isOnline = false;
        StartOn(Text("device", order));
        for (int i = 5 + Draw(15); i > 0; --i) DoAnything();
        ASSERT_TRUE(ComeToRest());
        Check();
    }
}

}  // namespace
