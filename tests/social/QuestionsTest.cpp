// Questions that only the developers' tools ask, against the pages that answer them.
#include "social/questions/Challenges.h"
#include "social/questions/Invites.h"
#include "social/questions/Leaderboards.h"
#include "tests/social/OnlineTest.h"

namespace {

// Asks the developers' questions over the test's server and compares the answers with a world that
// the tests partly fill directly. AnswerTo() sends a question and runs frames until the reply is
// there; an empty optional then means that nothing usable came back. Two players with an account
// and one guest are registered anew for each test of this class. The last test needs no server and
// gives page texts straight to the readers.
class QuestionsTest : public OnlineTest {
  protected:
    template <class Answer>
    std::optional<Answer> AnswerTo(Question<Answer> question) {
        const auto reply = Ask(*session, std::move(question));
        EXPECT_TRUE(FramesUntil([&] { return reply->hasCome; }));
        return reply->answer;
    }

    const std::string hana = world->Register("phone", world->LogIn("1005")).id;
    const std::string rosa = world->Register("tablet", world->LogIn("1007")).id;
    const std::string guest = world->Register("laptop", "").id;
};

TEST_F(QuestionsTest, PlayersAndTheirScoresCanBeAskedForOneByOne) {
    world->TakeScore(hana, 200, 900);
    world->TakeScore(rosa, 200, 1200);
    const auto user = AnswerTo(LoadUser(hana));
    ASSERT_TRUE(user);
    EXPECT_EQ(user->id, hana);
    EXPECT_EQ(user->name, world->FindPerson("1005")->name.substr(0, user->name.size()));
    // An empty name would pass the comparison above, which looks only at as many characters as the
    // answer has.
    EXPECT_FALSE(user->name.empty());
    EXPECT_FALSE(AnswerTo(LoadUser("nobody")));

    // The guest has no score, and that is an answer too: -1 for both and not an empty optional.
    for (const auto& [player, score, rank] : {std::tuple{hana, 900, 2}, {rosa, 1200, 1}, {guest, -1, -1}}) {
        const auto found = AnswerTo(LoadScore(player, "200"));
        ASSERT_TRUE(found);
        EXPECT_EQ(found->score, score);
        EXPECT_EQ(found->rank, rank);
    }
    const auto boards = AnswerTo(LoadLeaderboards());
    ASSERT_TRUE(boards && !boards->empty());
    EXPECT_EQ(boards->back().id, 200);
    EXPECT_EQ(boards->back().scoreType.name, "points");
}

TEST_F(QuestionsTest, AChallengeIsForThoseWhoWereAsked) {
    const auto id = AnswerTo(RegisterChallenge(hana, 500, "level 4, \"seed\" 7"));
    ASSERT_TRUE(id);
    EXPECT_FALSE(AnswerTo(RegisterChallenge("nobody", 500, "")));
    EXPECT_FALSE(AnswerTo(ReportChallengeScore(rosa, *id, 700)));
    EXPECT_EQ(AnswerTo(RegisterChallengeParticipants({{rosa, "روزا", "\"R\""}}, *id)), 1);
    EXPECT_FALSE(AnswerTo(RegisterChallengeParticipants({{rosa, "", ""}}, *id + 1)));
    EXPECT_TRUE(AnswerTo(ReportChallengeScore(rosa, *id, 700)));
    // A lower score is accepted but doesn't replace the 700, as the results below show.
    EXPECT_TRUE(AnswerTo(ReportChallengeScore(rosa, *id, 300)));

    const auto challenge = AnswerTo(LoadChallenge(*id));
    ASSERT_TRUE(challenge);
    EXPECT_EQ(challenge->user.id, hana);
    EXPECT_EQ(challenge->gameData, "level 4, \"seed\" 7");
    EXPECT_TRUE(challenge->isOpen);
    EXPECT_FALSE(AnswerTo(LoadChallenge(*id + 1)));

    const auto results = AnswerTo(LoadChallengeResults(rosa, 5));
    // There are two scores though only Rosa reported any: Hana's 500 came with the registration of
    // the challenge and ranks second.
    ASSERT_TRUE(results && results->size() == 1 && results->front().scores.size() == 2);
    EXPECT_EQ(results->front().scores[0].user.id, rosa);
    EXPECT_EQ(results->front().scores[0].score, 700);
    EXPECT_EQ(results->front().scores[1].rank, 2);
    // Having no challenges is an empty list, not a missing answer.
    EXPECT_TRUE(AnswerTo(LoadChallengeResults(guest, 5))->empty());
}

TEST_F(QuestionsTest, AnInvitationCanBeTakenBackByThoseItConcerns) {
    const auto id = AnswerTo(CreateInvite(hana, rosa, "room"));
    ASSERT_TRUE(id);
    // The guest neither sent nor received the invitation, so it stays. AnswerTo() has waited for
    // the reply, so the world can be checked right away.
    AnswerTo(DeleteInvite(guest, *id));
    EXPECT_EQ(world->invites.size(), 1u);
    AnswerTo(DeleteInvite(rosa, *id));
    EXPECT_TRUE(world->invites.empty());
}

// What the readers make of pages that aren't what they should be.
TEST(Questions, NonsenseIsNoAnswer) {
    // A reader may give up by returning nothing or by throwing; both count as not read.
    const auto isRead = [](const auto& question, const std::string& body) {
        try {
            return question.read(body).has_value();
        } catch (const std::exception&) {
            return false;
        }
    };
    const auto newChallenge = RegisterChallenge("7", 1, "");
    // Blanks around the number do no harm and 0 is a valid id; a negative number or a word is
    // none.
    for (const auto& [body, isGood] : {std::pair{"42", true}, {" 0\n", true}, {"-1", false}, {"OK", false}}) {
        EXPECT_EQ(isRead(newChallenge, body), isGood) << body;
    }
    // Several of these are valid JSON of the wrong shape, so a reader has to check what it finds
    // and not just parse it.
    for (const char* body : {"", "1", "null", "{}", "[1]", "<html></html>", R"({"id": 5})", R"([{"id": "x"}])"}) {
        EXPECT_FALSE(isRead(LoadUser("7"), body)) << body;
        EXPECT_FALSE(isRead(LoadScore("7", "1"), body)) << body;
        EXPECT_FALSE(isRead(LoadLeaderboards(), body)) << body;
        EXPECT_FALSE(isRead(LoadChallenge(1), body)) << body;
        EXPECT_FALSE(isRead(LoadChallengeResults("7", 1), body)) << body;
    }
}

}  // namespace
