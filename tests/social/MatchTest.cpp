// A match of two, with the other player and the line between them in the hands of the test.
#include <gmock/gmock.h>

#include "social/match/MultiplayerManager.h"
#include "social/questions/GetRandomOnlinePlayer.h"
#include "tests/social/OnlineTest.h"
#include "ui/text/Localization.h"

namespace {

using Quorvane::RoomInfo;
using Quorvane::RoomMemory;
using Quorvane::RoomPlayer;
using State = MultiplayerGameState;
using Event = MultiplayerGameEvent;

// Calls from the game change the state or are noted down, and nothing answers them by itself. The
// test decides when the network replies, through the methods further down, so every order of
// events can be played without waiting for a real line.
struct ScriptedRooms : Quorvane::RoomNetwork {
    explicit ScriptedRooms(Quorvane::RoomGuest& ownGuest) : guest(ownGuest) {}

    State CurrentState() const override { return state; }
    void Connect(const std::string&, const std::string&, const std::string&) override { state = State::Connecting; }
    void Disconnect() override { state = State::Disconnected; }
    void SetProperties(const Quorvane::RoomProperties& newProperties) override { properties = newProperties; }
    // Creating and joining both end in Entering. Which of the two was meant shows in the answer
    // the test gives with LetIn().
    void CreateRoom(const std::string& newName, int) override { JoinRoom(newName); }
    void JoinRoom(const std::string& newName) override {
        name = newName;
        state = State::Entering;
    }
    void LeaveRoom() override { players.clear(); }
    void RaiseEvent(int code, const std::string& content, RoomMemory memory) override {
        // A removal takes an event out of the room's memory and tells the other player nothing, so
        // it must not count as raised.
        if (memory != RoomMemory::Remove) raised.emplace_back(static_cast<Event>(code), content);
    }
    const std::vector<RoomInfo>& Rooms() const override { return rooms; }
    const std::vector<RoomPlayer>& Players() const override { return players; }

    // What the test does to the game.
    void LetConnect() {
        // The state changes before the guest is told, so that whoever asks for it during the call
        // sees the new one.
        state = State::Ready;
        guest.OnConnected();
    }
    void Fail() {
        // What the guest hears depends on the state before the failure: Connecting is a failed
        // attempt, Ready or InRoom a broken line. From Entering or Disconnected it hears nothing.
        const State before = std::exchange(state, State::Disconnected);
        if (before == State::Connecting) guest.OnFailedToConnect();
        if (before == State::Ready || before == State::InRoom) guest.OnConnectionFail();
    }
    // Takes the answer as a pointer to a member, so one method serves for a room that was created
    // and for one that was joined.
    void LetIn(void (Quorvane::RoomGuest::*answer)()) {
        state = State::InRoom;
        (guest.*answer)();
    }
    void Say(Event event, const std::string& content = {}) {
        // Events come from "7", the opponent in all these matches.
        guest.OnRaisedEvent(static_cast<int>(event), content, "7");
    }
    bool HasRaised(Event event) const {
        return std::ranges::any_of(raised, [event](const auto& one) { return one.first == event; });
    }

    Quorvane::RoomGuest& guest;
    State state = State::Disconnected;
    std::string name;
    Quorvane::RoomProperties properties;
    std::vector<RoomInfo> rooms;
    std::vector<RoomPlayer> players;
    std::vector<std::pair<Event, std::string>> raised;
};

class MatchTest : public OnlineTest {
  protected:
    using Guest = Quorvane::RoomGuest;

    // The hook is set before Begin(), so that the match gets its network from here. The match owns
    // what is made, and the plain pointer kept here is replaced whenever another one is made.
    MatchTest() {
        Quorvane::RoomNetwork::makeOther = [this](Component&, Guest& guest) {
            auto made = std::make_unique<ScriptedRooms>(guest);
            rooms = made.get();
            return made;
        };
        Begin();
    }
    // The hook is static and holds this fixture, so it must not outlive it.
    ~MatchTest() override { Quorvane::RoomNetwork::makeOther = {}; }

    // May be called several times in one test: each call starts a new game with a new match and
    // forgets the dialogs of the last. "12" is the player's own id.
    void Begin() {
        Start();
        screen.shown.clear();
        QXPrefs::SetString(SocialManager::serverIdKey, "12");
        match = &Object::Create("match").Add<MultiplayerManager>();
    }
    void Challenge() {
        // The name of the room carries the challenge: opponent 7, challenger 12, level 4, then two
        // more values and a number that differs. The other side finds its challenge by this name
        // alone.
        ASSERT_THAT(match->CreateRoom({.opponent = "7", .self = "12", .levelIndex = 4}),
                    testing::MatchesRegex("7_12_4_0_False_[0-9]+"));
        rooms->LetConnect();
        rooms->LetIn(&Guest::OnCreatedRoom);
        // With nobody but the player in the room, the match has to wait.
        rooms->players = {{"12"}};
        ASSERT_EQ(match->CurrentState(), State::WaitingForOtherPlayerToJoin);
    }
    void Play() {
        Challenge();
        rooms->players = {{"12"}, {"7"}};
        // The challenger has the first turn to send a word.
        rooms->Say(Event::AcceptedChallenge);
        ASSERT_TRUE(match->IsMyTurnToSendWord());
    }
    void BeAsked() {
        match->LookForChallenges();
        rooms->LetConnect();
        // The first room is meant for player 8 and has to be passed over. The second begins with
        // 12, the player's own id, and leads to the question.
        rooms->rooms = {{"8_7_4_0_False_1", {"7"}}, {"12_7_4_0_False_2", {"7"}}};
        rooms->guest.OnRoomsChanged();
        ASSERT_EQ(match->CurrentState(), State::ConfirmingInterest);
    }
    static void Pass(double seconds) {
        // Runs whole frames of half a second, so Pass(1) is two of them and a remainder is rounded
        // up. Small steps let timers that start during the wait run out within it.
        for (double passed = 0; passed < seconds; passed += 0.5) RunFrame(0.5);
    }
    // Empty when no dialog was shown, which is what some of the endings expect.
    std::string LastTitle() const { return screen.shown.empty() ? "" : screen.shown.back().titleKey; }

    ScriptedRooms* rooms = nullptr;
    MultiplayerManager* match = nullptr;
};

TEST_F(MatchTest, IsForWhoKnowsTheGame) {
    // The border lies between 29 and 30 completed levels, with 30 already enough.
    for (const auto& [levels, isOpen] : {std::pair{29, false}, {30, true}}) {
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, levels);
        EXPECT_EQ(MultiplayerManager::IsMultiplayerEnabled(), isOpen) << levels;
    }
}

TEST_F(MatchTest, TheLineComesBackAfterAPauseForWhoNeedsIt) {
    const auto pause = [this] {
        match->OnApplicationPause(true);
        match->OnApplicationPause(false);
    };
    match->LookForChallenges();
    rooms->LetConnect();
    pause();
    EXPECT_EQ(rooms->state, ScriptedRooms::State::Connecting) << "who looks for a challenge is found";
    // After this there is nothing left to wait for, so the second pause must not open the line
    // again.
    match->Forfeit();
    Pass(1);
    pause();
    EXPECT_EQ(rooms->state, ScriptedRooms::State::Disconnected);
}

TEST_F(MatchTest, EndsWhateverHappens) {
    struct Case {
        const char* what;
        std::function<void()> happens;
        const char* told;
        bool isWon = false;
    };
    // The steps reach the match and the rooms through the fixture when they run, not when the
    // table is built, since Begin() makes new ones for every case.
    const Case cases[] = {
        {"the other gives up", [this] { rooms->Say(Event::Forfeit); }, "multiplayer.otherForfeit.title", true},
        {"the other leaves without a word",
         [this] {
             // The other player is the last in the list, as Play() put them there.
             rooms->players.pop_back();
             rooms->guest.OnPlayersChanged();
         },
         "multiplayer.otherForfeit.title", true},
        {"the other's line breaks for good",
         [this] {
             // Still listed but not here: the other may come back, so the match isn't won until
             // the time for that has run out.
             rooms->players.back().isHere = false;
             rooms->guest.OnPlayersChanged();
             Pass(MultiplayerManager::WAIT_PLAYER_REJOIN_TIMEOUT + 1);
         },
         "multiplayer.otherForfeit.title", true},
        {"the own line breaks for good",
         [this] {
             // Every attempt to come back is broken again until the match gives up by itself.
             while (match->IsPlayingAMultiplayerGame()) {
                 rooms->Fail();
                 Pass(5);
             }
         },
         "multiplayer.roomDestroyed.title"},
        {"the own line doesn't come back after a pause",
         [this] {
             match->OnApplicationPause(true);
             match->OnApplicationPause(false);
             Pass(MultiplayerManager::WAIT_PLAYER_REJOIN_TIMEOUT + 1);
         },
         "multiplayer.roomDestroyed.title"},
        {"the room has gone meanwhile",
         [this] {
             // Time enough for a new attempt, which then connects. It is the room that refuses, so
             // a working line alone doesn't save the match.
             rooms->Fail();
             Pass(6);
             rooms->LetConnect();
             rooms->guest.OnRefusedRoom();
         },
         "multiplayer.roomDestroyed.title"},
        {"the player leaves the level",
         [this] {
             // Both notices are posted for one leaving, and the other player must be told of it
             // once.
             NotificationCenter::Post(NotificationType::AbortedGame);
             NotificationCenter::Post(NotificationType::GameLost);
             EXPECT_EQ(std::ranges::count(rooms->raised, std::pair(Event::Forfeit, std::string())), 1);
             Pass(2);
         },
         "multiplayer.youForfeit.title"},
        {"the other wins", [this] { rooms->Say(Event::OtherPlayerWon); }, ""},
        {"the player wins",
         [this] {
             NotificationCenter::Post(NotificationType::GameWon);
             EXPECT_TRUE(rooms->HasRaised(Event::OtherPlayerWon));
         },
         "", true},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        Begin();
        Play();
        one.happens();
        Pass(1);
        EXPECT_EQ(LastTitle(), one.told);
        EXPECT_EQ(match->LocalPlayerHasWon(), one.isWon);
        EXPECT_FALSE(match->IsPlayingAMultiplayerGame());
        EXPECT_EQ(rooms->state, ScriptedRooms::State::Disconnected);
        // A timer left over from the match would show a second dialog within this minute. The room
        // created afterwards shows that the ended match doesn't block the next one.
        Pass(60);
        EXPECT_LE(screen.shown.size(), 1u);  // and it stays so
        EXPECT_FALSE(match->CreateRoom({.opponent = "7", .self = "12"}).empty());
    }
}

TEST_F(MatchTest, MayNotBegin) {
    struct Case {
        const char* what;
        std::function<void()> happens;
        const char* told;
    };
    // Builds a case in which the player is asked and says yes before the given step happens. The
    // step is copied into the result, as the parameter is gone by the time the case runs.
    const auto joinUntil = [this](const std::function<void()>& happens) {
        return [this, happens] {
            BeAsked();
            screen.shown.back().onOk();
            happens();
        };
    };
    const auto challengeUntil = [this](const std::function<void()>& happens) {
        return [this, happens] {
            Challenge();
            happens();
        };
    };
    const Case cases[] = {
        {"nobody comes", challengeUntil([] { Pass(MultiplayerManager::WAIT_PLAYER_ACCEPT_TIMEOUT + 1); }),
         "multiplayer.otherPlayerGotBoredWaiting.title"},
        {"the other doesn't want to", challengeUntil([this] { rooms->Say(Event::RejectedChallenge); }),
         "multiplayer.otherPlayerGotBoredWaiting.title"},
        {"the other plays in another language", challengeUntil([this] { rooms->Say(Event::DifferentLanguagesAbort); }),
         "multiplayer.differentLanguagesError.title"},
        {"the line can't be had",
         [this] {
             match->CreateRoom({.opponent = "7", .self = "12"});
             rooms->Fail();
         },
         "multiplayer.error.title"},
        {"the server is silent",
         [this] {
             match->CreateRoom({.opponent = "7", .self = "12"});
             Pass(MultiplayerManager::WAIT_JOIN_ROOM_TIMEOUT + 1);
         },
         "multiplayer.error.title"},
        {"the player says yes too late", joinUntil([this] { rooms->guest.OnRefusedRoom(); }),
         "multiplayer.otherPlayerGotBoredWaiting.title"},
        {"the other has left in this moment", joinUntil([this] { rooms->LetIn(&Guest::OnJoinedRoom); }),
         "multiplayer.otherPlayerGotBoredWaiting.title"},
        {"the player plays in another language", joinUntil([this] {
             // The players are in place before LetIn(), so the language can be compared as soon as
             // the room is joined.
             rooms->players = {{"7", {{"language", "Klingon"}}}, {"12"}};
             rooms->LetIn(&Guest::OnJoinedRoom);
             EXPECT_TRUE(rooms->HasRaised(Event::DifferentLanguagesAbort));
         }),
         "multiplayer.differentLanguagesError.title"},
        {"the player says no",
         [this] {
             BeAsked();
             // Even a no enters the room, because the other player can be told there. No further
             // dialog follows, so the last title is still that of the question.
             screen.shown.back().onCancel();
             rooms->LetIn(&Guest::OnJoinedRoom);
             EXPECT_TRUE(rooms->HasRaised(Event::RejectedChallenge));
         },
         "multiplayer.challengePrompt.title"},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        Begin();
        one.happens();
        Pass(1);
        EXPECT_EQ(LastTitle(), one.told);
        EXPECT_FALSE(match->IsPlayingAMultiplayerGame());
        EXPECT_EQ(rooms->state, ScriptedRooms::State::Disconnected);
    }
}

TEST_F(MatchTest, WaitsForABrokenLine) {
    Play();
    const std::string room = rooms->name;
    rooms->Fail();
    // One second more than the time between two looks at the line, so that a look has noticed the
    // break and begun a new attempt.
    Pass(MatchLine::timeBetweenChecks + 1);
    ASSERT_EQ(rooms->state, ScriptedRooms::State::Connecting);
    rooms->LetConnect();
    // The same room is joined again; under another name the two would not meet.
    EXPECT_EQ(rooms->name, room);
    rooms->LetIn(&Guest::OnJoinedRoom);

    rooms->players.back().isHere = false;
    rooms->guest.OnPlayersChanged();
    // The other is away for five seconds less than allowed. The full time then passes once more
    // after the return, so the match survives only if coming back stops the clock.
    Pass(MultiplayerManager::WAIT_PLAYER_REJOIN_TIMEOUT - 5);
    rooms->players.back().isHere = true;
    rooms->guest.OnPlayersChanged();
    Pass(MultiplayerManager::WAIT_PLAYER_REJOIN_TIMEOUT);
    EXPECT_TRUE(match->IsMyTurnToSendWord());
    EXPECT_TRUE(screen.shown.empty());
}

// Neither ready nor in a room for two looks: the line is made anew.
TEST_F(MatchTest, DoesNotHangOnALineThatIsStuck) {
    match->CreateRoom({.opponent = "7", .self = "12"});
    // The line is ready and the room asked for, but nobody answers with LetIn(), so the state
    // stays at Entering.
    rooms->LetConnect();
    ASSERT_EQ(rooms->state, ScriptedRooms::State::Entering);
    Pass(2 * MatchLine::timeBetweenChecks + 1);
    EXPECT_EQ(rooms->state, ScriptedRooms::State::Connecting);
}

TEST_F(MatchTest, AWordIsDecipheredBeforeTheNextOne) {
    Play();
    // What isn't a word is refused and costs nothing: the turn stays with the player.
    EXPECT_FALSE(match->SendWord("xqz"));
    EXPECT_TRUE(match->IsMyTurnToSendWord());

    // A new match from the other side. Whoever was challenged has to decipher first and can't send
    // a word until that is done.
    Begin();
    BeAsked();
    screen.shown.back().onOk();
    rooms->players = {{"7"}, {"12"}};
    rooms->LetIn(&Guest::OnJoinedRoom);
    EXPECT_FALSE(match->SendWord("island"));
    rooms->Say(Event::DecipherWord, "island");
    rooms->Say(Event::DecipherWord, "another");  // is out of turn
    EXPECT_EQ(match->WordToDecipher(), "island");
    // A wrong guess is reported to the other player but leaves the word open, so the next guess
    // can still solve it. Solving it passes the turn to the player.
    EXPECT_FALSE(match->Decipher("letters"));
    EXPECT_TRUE(rooms->HasRaised(Event::DecipheredWordIncorrectly));
    EXPECT_TRUE(match->Decipher("island"));
    EXPECT_TRUE(rooms->HasRaised(Event::DecipheredWordCorrectly));
    EXPECT_TRUE(match->IsMyTurnToSendWord());
}

TEST_F(MatchTest, TellsHowFarTheOtherOneIs) {
    Play();
    rooms->Say(Event::ScoreUpdate, "4200");
    // Of these "1:5" alone is taken, as goal 1 at 5. The numbers 3 and -1 are no goals, "2" has no
    // value, and the last two can't be read. Asking for a goal outside the range gives 0.
    for (const char* update : {"1:5", "3:9", "-1:9", "2", "x:y", ""}) rooms->Say(Event::LevelObjectiveUpdate, update);
    // A score that isn't a number leaves the last good one, 4200, standing.
    rooms->Say(Event::ScoreUpdate, "much");
    EXPECT_EQ(match->OpponentScore(), 4200);
    for (const auto& [goal, actual] : {std::pair{0, 0}, {1, 5}, {2, 0}, {3, 0}, {-1, 0}}) {
        EXPECT_EQ(match->GetOpponentObjectiveActualValue(goal), actual) << goal;
    }
}

TEST_F(MatchTest, AnOpponentIsWhoPlaysRightNow) {
    SetOnline(true);
    ASSERT_TRUE(Settle());
    const auto ask = [this] {
        const auto reply = Ask(*session, GetRandomOnlinePlayer(session->ServerUserId(), 3));
        EXPECT_TRUE(FramesUntil([&] { return reply->hasCome; }));
        return reply->answer;
    };
    // The player is the only one around and must not be offered as their own opponent.
    EXPECT_FALSE(ask());
    const std::string id = world->Register("tablet", world->LogIn("1006")).id;
    // Being seen just now is what makes the new player count as playing. The opponent is then
    // found with both ids, the server's and the network's.
    world->ChangePlayer(id, [](Player& one) { one.seen = std::chrono::steady_clock::now(); });
    const auto opponent = ask();
    ASSERT_TRUE(opponent);
    EXPECT_EQ(opponent->id, id);
    EXPECT_EQ(opponent->facebookId, "1006");
}

}  // namespace
