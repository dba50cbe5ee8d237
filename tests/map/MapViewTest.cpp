// The map as a player meets it, with stand-ins for the game server and the friends.
#include <gtest/gtest.h>

#include <filesystem>
#include <utility>

#include "core/App.h"
#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/settings/RemoteValues.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/run/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "levels/CompressedBlock.h"
#include "levels/MapArithmetic.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "map/PinchPan.h"
#include "map/avatars/MapAvatars.h"
#include "map/island/IslandSelector.h"
#include "map/island/RandomLevelClick.h"
#include "map/view/CurrentMapViewManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/levels/LevelsManager.h"
#include "player/levels/LevelsUpdate.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScorePort.h"
#include "ports/SocialPort.h"
#include "tests/ScreenFlow.h"
#include "ui/screens/SceneFader.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

// Plays both ports in one object and answers within the call, so a test sees the effect of a query
// at once. It keeps the last score sent for each node and counts the pushes. With mapStatus left
// empty a query gets an empty reply.
struct Server : SocialPort, ScorePort {
    std::map<int, int> saved;
    int pushes = 0;
    std::string mapStatus;
    void LoadMapStatus(const std::function<void(const std::string&)>& then) override { then(mapStatus); }
    void SaveOfflineScore(int node, int score) override { saved[node] = score; }
    void PushOfflineScoresToServer() override { ++pushes; }
    void GetFacebookProfilePicture(const std::string& userId, const TakePicture& take) override {
        // One user id stands for a friend whose picture can't be had; the others get the same
        // picture.
        take(userId != "withoutPicture", "star");
    }
};

class MapViewTest : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        Window::SetSize({1080, 1920});
        // Emptied before the managers are made, as they take up what an earlier run has stored.
        Preferences::DeleteAll();
        Port<SocialPort>::Register(&server);
        Port<ScorePort>::Register(&server);
        stats = &Object::Create("stats").Add<StatsManager>();
        maps = &Object::Create("maps").Add<MapViewManager>();
        sync = &Object::Create("sync").Add<MapSync>();
    }
    void TearDown() override {
        // The tests open the maps 1 to 3, and their scenes go before the world is cleared.
        for (int map = 1; map <= 3; ++map) Scenes::Unload(Text("Map", map, "Scene"));
        World::Clear();
        // The ports point into the fixture, which is about to be destroyed, so they must not keep
        // the address.
        Port<SocialPort>::Register(nullptr);
        Port<ScorePort>::Register(nullptr);
        // Both counts are shared by the whole program and grow in the tests of updates; without
        // this the following tests would start with more levels and islands.
        GameConstants::NUM_OF_LEVELS = 510;
        GameConstants::NUM_OF_ISLANDS = 46;
    }

    // Sets the progress without any walk of the avatar, which is why tests call it before they
    // open a map. A win that is to be seen on the map is posted by the test itself while the view
    // is hidden.
    void Win(int levels) {
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, levels);
        // Levels and nodes part ways at the gate, which is node 40 and no level: 39 wins lead to
        // node 39, but 40 wins to node 41 and 250 to node 251.
        maps->Progress().UnlockUpTo(MapArithmetic::GetLeaderBoardIdForLevelIndex(levels));
        maps->Progress().SetNextLevelNodeIndexToPlay(maps->Progress().LastUnlockedNodeIndex());
    }
    // Gives the new scene 0.1 s to load before it is searched. The result belongs to that scene
    // and is gone once the map is unloaded.
    CurrentMapViewManager& Open(int map = 1) {
        maps->ShowMap(map);
        Pass(0.1);
        return *Scenes::Find(Text("Map", map, "Scene"))->GetInChildren<CurrentMapViewManager>(Search::All);
    }
    static void Pass(double seconds) {
        // Rounds up to whole frames, so even 0.01 s runs one.
        for (double gone = 0; gone < seconds; gone += 1.0 / 30) RunFrame();
    }
    // Writes a reply like the server's: State(2, 100) gives {"myScores":[100,100],"friends":[]}.
    // The scores stand in the order of the nodes, from 0 on, and the friends are put in as they
    // are given.
    static std::string State(int scores, int score, const std::string& friends = {}) {
        std::string list;
        for (int i = 0; i < scores; ++i) list += (i ? "," : "") + std::to_string(score);
        return R"({"myScores":[)" + list + R"(],"friends":[)" + friends + "]}";
    }

    Server server;
    StatsManager* stats = nullptr;
    MapViewManager* maps = nullptr;
    MapSync* sync = nullptr;
};

TEST_F(MapViewTest, AWonLevelLeadsToTheNextAndFromAnIslandsLastToTheNextIsland) {
    Win(3);
    CurrentMapViewManager& view = Open();
    for (const int won : {4, 5}) {
        // Plays the return from a level: the win is counted while the map is hidden, and the map
        // shows the way to the next node when it comes back.
        view.Host().SetActive(false);
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, won);
        view.Host().SetActive(true);
        // Progress moves with the avatar and not with the count of wins, so it still stands one
        // behind here.
        EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), won - 1) << "before the way is shown";
        const Vec2 before = view.avatars->Player().Host().Position();
        Pass(8);
        EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), won);
        EXPECT_EQ(maps->Progress().NextLevelNodeIndexToPlay(), won);
        EXPECT_GT((view.avatars->Player().Host().Position() - before).Length(), 100);
    }
    // With five levels won the avatar stands on the second island, which must be open by then,
    // while the third stays closed.
    EXPECT_FALSE(view.islandsAnchor->Children()[1]->Get<IslandSelector>()->IsIslandLocked());
    EXPECT_TRUE(view.islandsAnchor->Children()[2]->Get<IslandSelector>()->IsIslandLocked());
}

TEST_F(MapViewTest, TheNextMapComesWhenCloudsHideThisOne) {
    // The clouds have to be there and active before the change of maps, since the change waits for
    // them.
    SceneFader& clouds = *Template::Make("parts/SceneFader")->Get<SceneFader>();
    clouds.Host().SetActive(true);
    Win(3);
    CurrentMapViewManager& view = Open();
    Pass(1);
    view.OnGoNextMapButtonMsg();
    // After 0.4 s the clouds are still closing, so the old map must not be gone yet, or the player
    // would see it vanish. By 1.9 s the maps are exchanged and the clouds have left.
    Pass(0.4);
    EXPECT_TRUE(Scenes::Find("Map1Scene"));
    Pass(1.5);
    EXPECT_FALSE(Scenes::Find("Map1Scene"));
    EXPECT_TRUE(Scenes::Find("Map2Scene"));
    EXPECT_FALSE(clouds.Host().IsActive()) << "the way is free again";
}

TEST_F(MapViewTest, AKeyWinsTheNextLevelForWhoeverBuildsTheGame) {
    Win(3);
    Open();
    Input::Post({.kind = WindowEvent::Kind::KeyDown, .position = {}, .text = "G"});
    // The key is posted once. The first round hands it out and runs a single frame, the second
    // gives the avatar 5 s to walk; a count of 4 shows that one press wins one level.
    for (const double seconds : {0.01, 5.0}) {
        Input::Step();
        Pass(seconds);
    }
    EXPECT_EQ(stats->NumOfLevelsCompleted(), App::isDeveloperBuild ? 4 : 3);
    EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), App::isDeveloperBuild ? 4 : 3);
}

TEST_F(MapViewTest, TheMenusThemeGoesOnSoftly) {
    struct Ear {
        int changes = 0;
        const SoundChannel* channel = nullptr;
        void OnStartedMusic(const Notification& note) {
            // The exchange stores the new channel and returns the one before, so a message that
            // names the same channel again isn't counted. The first channel counts, as it replaces
            // null.
            if (std::exchange(channel, note.Get<const SoundChannel*>()) != channel) ++changes;
        }
    } ear;
    NotificationCenter::AddListener({&ear, &Ear::OnStartedMusic}, NotificationType::StartedMusic);
    auto& music = Object::Create("music").Add<MusicManager>();
    music.downloadableTracks = {};
    Pass(0.1);
    music.PlayMenuMusic(0);
    CurrentMapViewManager& view = Open();
    Pass(1.2);
    // The theme was already playing when the map opened, and the map has to take over its channel
    // instead of starting another.
    EXPECT_EQ(ear.changes, 1) << "doesn't begin anew";
    // What reaches the ear is the product of both values, so it doesn't matter which of them does
    // the softening.
    const auto heard = [&ear] { return ear.channel->Volume() * ear.channel->Level(); };
    EXPECT_NEAR(heard(), 0.4f * music.menuMusicVolume, 0.01f);

    // Back from a level, where other music played, and then from a screen that hid the map.
    music.PlayGameMusic();
    for (int i = 0; i < 2; ++i) {
        view.Host().SetActive(false);
        view.Host().SetActive(true);
        Pass(1.2);
        EXPECT_NEAR(heard(), 0.4f * music.menuMusicVolume, 0.01f);
    }
    // The menu theme, the game music and the return to the theme make three. The second round
    // hides and shows the map while the theme plays on, which adds nothing.
    EXPECT_EQ(ear.changes, 3);
    // The listener lives in this function, so it has to be taken off the list before it goes.
    NotificationCenter::RemoveReceiver(&ear);
}

TEST_F(MapViewTest, ThePlayerArrivesWithTheCameraAndChoosesWhereHeStands) {
    // Listens as long as it exists and keeps the last node chosen; -1 means that none has been.
    struct Choice {
        Choice() { NotificationCenter::AddListener({this, &Choice::Hear}, NotificationType::UI_SelectedMapNode); }
        ~Choice() { NotificationCenter::RemoveReceiver(this); }
        void Hear(const Notification& note) { node = note.Get<int>(); }
        int node = -1;
    } choice;
    Win(1);
    CurrentMapViewManager& view = Open();
    EXPECT_FALSE(maps->HasPlayerArrived()) << "a map that opens is flown over first";
    Pass(3.5);
    EXPECT_TRUE(maps->HasPlayerArrived());
    view.Host().SetActive(false);
    // Hiding the map takes the arrival back, so nothing can be chosen until the avatar has come to
    // rest again.
    EXPECT_FALSE(maps->HasPlayerArrived());
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 2);
    view.Host().SetActive(true);
    // One second is too short for the walk to the new node, four seconds in all are enough.
    Pass(1);
    EXPECT_FALSE(maps->HasPlayerArrived());
    Pass(3);
    EXPECT_TRUE(maps->HasPlayerArrived());
    EXPECT_TRUE(maps->ChooseNextLevel());
    EXPECT_EQ(choice.node, 2);

    // Whoever has played an old level again is invited to the newest all the same.
    maps->ChooseLevel(0);
    maps->ChooseLevelToPlay();
    EXPECT_EQ(choice.node, 2);
}

TEST_F(MapViewTest, OnlyBehindTheLastLevelThePlayerHearsThatMoreWillCome) {
    struct Hearer {
        ~Hearer() { NotificationCenter::RemoveReceiver(this); }
        void HearEnd() { ++ends; }
        void HearChoice(const Notification& note) { chosen = note.Get<int>(); }
        int ends = 0;
        int chosen = 0;
    } hearer;
    NotificationCenter::AddListener({&hearer, &Hearer::HearEnd}, NotificationType::ShowWorkInProgress);
    NotificationCenter::AddListener({&hearer, &Hearer::HearChoice}, NotificationType::UI_SelectedMapNode);
    LevelLauncher& launcher = Object::Create("launcher").Add<LevelLauncher>();
    Win(510);
    CurrentMapViewManager& view = Open(3);
    // Wins one node again with the map hidden, returns to it and tries to go on. The result tells
    // whether there was a level to go on to.
    const auto winAgainAndGoOn = [&](int node) {
        view.Host().SetActive(false);
        launcher.SelectLevel(node);
        NotificationCenter::Post(NotificationType::GameWon);
        view.Host().SetActive(true);
        Pass(2);
        return maps->ChooseNextLevel();
    };
    // The gate shifts the nodes by one, so 510 is the node of the last level: from 509 the way
    // leads there, and behind 510 there is just the message.
    EXPECT_TRUE(winAgainAndGoOn(509));
    EXPECT_EQ(hearer.chosen, 510);
    EXPECT_EQ(hearer.ends, 0);
    EXPECT_FALSE(winAgainAndGoOn(510));
    EXPECT_EQ(hearer.ends, 1);

    // Invited to play, he gets a level all the same, each time.
    for (int i = 0; i < 2; ++i) {
        // Reset in each round, so that a level left from the round before can't pass for a new
        // one.
        hearer.chosen = 0;
        maps->ChooseLevelToPlay();
        EXPECT_TRUE(hearer.chosen > 0 && maps->isPlayingRandomLevel);
    }
    // The invitation picks a random level instead of telling once more that the end is reached.
    EXPECT_EQ(hearer.ends, 1);
}

TEST_F(MapViewTest, NothingStopsTheAvatarOnItsWay) {
    Win(4);
    CurrentMapViewManager& view = Open();
    view.Host().SetActive(false);
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 5);
    view.Host().SetActive(true);
    // Halfway through the walk. The three calls below all touch the avatars or the islands: a
    // reply that knows fewer levels, a logout and a look for new islands. None may leave the
    // progress at the old node.
    Pass(1.5);
    sync->OnMapResponse(State(3, 100));
    NotificationCenter::Post(NotificationType::FB_LoggedOut);
    view.RevealAnyNewIslands();
    Pass(8);
    EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), 5);
}

TEST_F(MapViewTest, TheGateIsPassedInOneStep) {
    Win(39);
    CurrentMapViewManager& view = Open();
    view.Host().SetActive(false);
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 40);
    view.Host().SetActive(true);
    Pass(9);
    // Node 40 is the gate, so the avatar goes from 39 over it to 41 and doesn't wait for another
    // win. Level number 41 is the first behind it.
    EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), 41);
    EXPECT_EQ(maps->Progress().LastUnlockedLevelNumber(), 41);
}

TEST_F(MapViewTest, ThePlayerFindsBackToHisLevelAndSeesItsWholeIsland) {
    for (const int won : {182, 246, 383}) {
        Win(won);
        const int map = MapArithmetic::GetMapForLevelIndex(won);
        CurrentMapViewManager& view = Open(map);
        Pass(4);
        const Rect start = view.camera->Seen();
        // The view holds the islands of its own map, so those of the maps before are taken off the
        // index.
        const int island = MapArithmetic::GetIslandIndexForLevel(won) - MapArithmetic::GetIslandsBeforeMap(map);
        const auto* home = view.islandsAnchor->Children()[static_cast<std::size_t>(island)]->Get<IslandSelector>();
        // Holding two opposite corners is enough for a rectangle to hold all the land.
        EXPECT_TRUE(start.Contains(home->Land().min) && start.Contains(home->Land().max)) << won;
        // Gives the camera a second and allows less than one unit of difference, as a movement
        // needn't end on the exact number.
        const auto isBack = [&] {
            Pass(1);
            return (view.camera->Seen().Center() - start.Center()).Length() < 1;
        };

        maps->OnZoomOutButtonClicked();
        Pass(1);
        maps->OnZoomInButtonClicked();
        EXPECT_TRUE(isBack()) << won;
        // Puts the camera far from the level without any movement, so that it has a real way back.
        view.camera->MoveInstantly(0.8f, {0, 9000});
        maps->ReturnToNextLevel();
        EXPECT_TRUE(isBack()) << won;
    }
}

TEST_F(MapViewTest, OnlyWhatIsNearTheScreenIsAlive) {
    CurrentMapViewManager& view = Open();
    for (const float height : {0.0f, 9000.0f, 21000.0f}) {
        // Three heights, from the foot of the map far upwards, to show that islands are woken as
        // well as put to rest.
        view.camera->MoveInstantly(0.8f, {0, height});
        Pass(0.1);
        const auto islands = view.islandsAnchor->Children();
        const auto alive = std::ranges::count_if(islands, [](const Object* island) { return island->IsActive(); });
        EXPECT_GE(alive, 1) << height;
        EXPECT_LE(alive, 8) << height;
    }
}

TEST_F(MapViewTest, FriendsStandWhereTheyAreAndBesideEachOther) {
    CurrentMapViewManager& view = Open();
    // Two friends share level 1, the third is far ahead, and the fourth has no facebookId and so
    // gets no avatar.
    sync->OnMapResponse(State(0, 0, R"({"id":"1","facebookId":"a","level":1},{"id":"2","facebookId":"b","level":1},
                                       {"id":"3","facebookId":"withoutPicture","level":300},{"id":"4","level":2})"));
    // An avatar that is absent or inactive gives the zero vector, which serves as the sign for
    // "not here".
    const auto placeOf = [&](const char* name) {
        const Object* avatar = view.avatars->Host().FindChild(name);
        return avatar && avatar->IsActive() ? avatar->Position() : Vec2{};
    };
    EXPECT_NE(placeOf("a"), Vec2{});
    // The second friend on a node is shifted by 15 in both directions, so that the first one stays
    // visible.
    EXPECT_EQ(placeOf("b"), (placeOf("a") + Vec2{15, 15}));
    EXPECT_EQ(placeOf("withoutPicture"), Vec2{}) << "is on another map";
    EXPECT_EQ(view.avatars->Avatars().size(), 3u) << "the player and two friends";
}

TEST_F(MapViewTest, AFriendWhoHasWonAllStandsAtTheLastLevel) {
    CurrentMapViewManager& view = Open(3);
    // The friend's level is the last one there is, so no further node exists where the avatar
    // could wait.
    sync->OnMapResponse(State(0, 0, R"({"id":"1","facebookId":"a","level":510})"));
    const Object* avatar = view.avatars->Host().FindChild("a");
    ASSERT_TRUE(avatar);
    EXPECT_TRUE(avatar->IsActive());
}

TEST_F(MapViewTest, ANewDeviceTakesOverWhatTheServerKnows) {
    CurrentMapViewManager& view = Open();
    sync->OnMapResponse(State(45, 9000));
    // The 45 scores belong to the nodes 0 to 44, and node 40 among them is the gate, which leaves
    // 44 levels. The next one to play has the number 45.
    EXPECT_EQ(stats->NumOfLevelsCompleted(), 44) << "the gate is no level";
    EXPECT_EQ(maps->Progress().LastUnlockedLevelNumber(), 45);
    EXPECT_EQ(stats->GetBestScoreForLeaderBoard(12), 9000);
    EXPECT_TRUE(view.avatars->Player().Host().IsActive());
}

TEST_F(MapViewTest, ANewDeviceGoesOnAtTheMapWhereThePlayerWas) {
    // Pairs on both sides of each border: node 210 is still on the first map and 211 on the
    // second, 375 on the second and 376 on the third. The number of scores is also the next open
    // node.
    for (const auto& [scores, map] : {std::pair{210, 1}, {211, 2}, {375, 2}, {376, 3}}) {
        sync->OnMapResponse(State(scores, 9000));
        EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), scores);
        EXPECT_EQ(maps->Progress().CurrentMapNumber(), map);
    }
}

TEST_F(MapViewTest, AServerThatStopsAtTheGateIsToldThatItIsOpen) {
    // 40 scores cover the nodes 0 to 39, everything before the gate. The game opens the gate by
    // itself and reports it with an entry for node 40, and that must be the one thing it saves.
    sync->OnMapResponse(State(40, 9000));
    EXPECT_EQ(maps->Progress().LastUnlockedLevelNumber(), 41);
    EXPECT_EQ(server.saved, (std::map<int, int>{{40, 3}}));
}

TEST_F(MapViewTest, ANewPlayerBeginsOnTheFirstMap) {
    Win(400);
    Open(3);
    stats->ResetForNewPlayer();
    maps->ResetForNewPlayer();
    Pass(0.1);
    // Nobody has called ShowMap here: the reset itself has to lead from the third map back to the
    // first. The assertion guards the search in the scene below.
    ASSERT_TRUE(Scenes::Find("Map1Scene"));
    const auto* view = Scenes::Find("Map1Scene")->GetInChildren<CurrentMapViewManager>();
    EXPECT_TRUE(view->avatars->Player().Host().IsActive());
    EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), 0);
}

TEST_F(MapViewTest, NoAnswerOfTheServerTakesProgressBack) {
    Win(20);
    for (int node = 0; node < 20; ++node) stats->SetBestScoreForLeaderBoard(node, 500);
    // The stored status is filled from the function given, so all 20 nodes start with the same 500
    // as the statistics.
    maps->Progress().RecordWin(19, [](int) { return 500; });
    Open();
    // From no reply at all, over text that isn't JSON and an object without scores, to valid
    // replies with no scores or with fewer and lower ones. After each of them the node, the wins
    // and the stored scores must be the same.
    for (const std::string& reply :
         {std::string(), std::string("<html>"), std::string("{}"), State(0, 0), State(12, 100)}) {
        sync->OnMapResponse(reply);
        EXPECT_EQ(maps->Progress().LastUnlockedNodeIndex(), 20) << reply;
        EXPECT_EQ(stats->NumOfLevelsCompleted(), 20) << reply;
        EXPECT_EQ(maps->Progress().CachedStatus().myScores.size(), 20u) << reply;
    }
    EXPECT_EQ(server.saved.size(), 20u) << "it is told what it doesn't know";
    // Two of the five replies lead to a push, so a reply that can't be used doesn't set one off.
    EXPECT_EQ(server.pushes, 2);
}

TEST_F(MapViewTest, AFriendWhoWasInvitedAndPlaysCountsOnce) {
    Preferences::SetText("FbInviteExcludeIds", "x,a,y");
    // The same reply comes twice: the first takes the friend out of the list, the second finds
    // nothing more to remove, and the ids on both sides stay.
    for (int i = 0; i < 2; ++i) sync->OnMapResponse(State(0, 0, R"({"id":"1","facebookId":"a","level":1})"));
    EXPECT_EQ(Preferences::GetText("FbInviteExcludeIds"), "x,y");
}

TEST_F(MapViewTest, WhoHasWonAllThrowsADieForALevelAndStaysWhereHeIs) {
    LevelLauncher& launcher = Object::Create("launcher").Add<LevelLauncher>();
    for (const int won : {509, 510}) {
        Win(won);
        CurrentMapViewManager& view = Open(3);
        // Switched off and on again so that it takes up the new number of wins.
        view.endOfMap->SetActive(false);
        view.endOfMap->SetActive(true);
        const int next = maps->Progress().NextLevelNodeIndexToPlay();
        // A low level as the starting point: an index of 149 or more can then come from a throw
        // alone.
        launcher.SelectLevel(3);
        // The choice is random, so it is repeated to make a level below the limit likely to show.
        for (int throws = 0; throws < 20; ++throws) {
            view.endOfMap->GetInChildren<RandomLevelClick>()->OnClick();
            // With 509 wins there is still a level to play, so the die does nothing. With all 510
            // won it picks one.
            EXPECT_EQ(maps->isPlayingRandomLevel, won == 510);
            EXPECT_EQ(launcher.CurrentLevelIndex() >= 149, won == 510);
        }
        NotificationCenter::Post(NotificationType::GameWon);
        // After a random level the avatar's place stays. With 509 wins level 3 was chosen in the
        // ordinary way, so winning it moves the next node.
        EXPECT_EQ(maps->Progress().NextLevelNodeIndexToPlay() == next, won == 510);
    }
}

TEST_F(MapViewTest, TheEndlessModeLeavesThePlayerWhereHeIs) {
    Win(7);
    Object::Create("endless").Add<EndlessModeManager>().Play();
    // The endless mode reports its level through the same message as a node of the map, and the
    // map must not take that index for a place to go to.
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, EndlessModeManager::LEVEL_INDEX_FOR_ENDLESS_MODE);
    EXPECT_EQ(maps->Progress().NextLevelNodeIndexToPlay(), 7);
}

TEST_F(MapViewTest, ANewStartShowsTheFurthestLevelWhereverThePlayerWentBefore) {
    Win(250);
    maps->ChooseLevel(3);
    maps->ShowMap(1);
    // Acts as a restart: the old manager is gone and the new one has nothing but what was stored.
    // The fixture's pointer has to follow, as the old one is dead.
    maps->Host().DestroyNow();
    maps = &Object::Create("maps").Add<MapViewManager>();
    // The stored choice is read first, and the first frames replace it with the furthest node,
    // 251, which lies on the second map.
    EXPECT_EQ(maps->Progress().NextLevelNodeIndexToPlay(), 3);
    Pass(0.1);
    EXPECT_EQ(maps->Progress().NextLevelNodeIndexToPlay(), 251);
    EXPECT_EQ(maps->Progress().CurrentMapNumber(), 2);
}

TEST_F(MapViewTest, AServerThatFailsIsToldOfOnceAndOnlyWhileItDoes) {
    const ScreenFlow flow;
    struct Ear {
        ~Ear() { NotificationCenter::RemoveReceiver(this); }
        void Hear() { ++messages; }
        int messages = 0;
    } ear;
    NotificationCenter::AddListener({&ear, &Ear::Hear}, NotificationType::UI_ShowModalDialog);
    auto& network = Object::Create("network").Add<ConnectivityPollManager>();
    Object::Create("chests").Add<RewardChestManager>();
    Win(4);
    stats->SetTotalWins(4);
    Open();
    // Ends the manager's own polling, so the connection is whatever the test says, here a good
    // one.
    network.StopAll();
    network.hasPing(true);
    // In the first round a proper reply follows two failures, and no message may come. In the
    // second all three fail, and one message comes for the three of them. The count runs on over
    // both rounds, so the round that expects 0 has to be first.
    for (const bool isOver : {true, false}) {
        const Handle<WindowsManager> windows = Object::Create("windows").Add<WindowsManager>();
        RemoteValues::LetAllRead();
        for (const char* page : {"<html>", "<html>", isOver ? R"({"myScores":[]})" : "<html>"}) {
            server.mapStatus = page;
            sync->QueryServer();
        }
        Pass(8);
        EXPECT_EQ(ear.messages, isOver ? 0 : 1);
        windows->Host().DestroyNow();
        // The values apply to the whole program, so each round puts them back.
        RemoteValues::ReturnToBuiltIn();
    }
    for (int ping = 0; ping < 3; ++ping) network.hasPing(false);
}

TEST_F(MapViewTest, AnUpdateLeadsOnWhoeverHasWonAll) {
    LevelsManager& levels = LevelsManager::Instance();
    // Updates are written to a folder, so the test uses a temporary one and removes it at the end.
    levels.SetDataFolder(testing::TempDir() + "map_view");
    // Makes an update for the indices from "from" up to but without "to", in the packed form that
    // the manager reads. Each new level is a copy of level 7, as its content doesn't matter here.
    const auto update = [&levels](int from, int to) {
        std::vector<UpdatedLevel> added;
        for (int index = from; index < to; ++index) added.push_back({index, levels.GetLevel(7)});
        levels.UpdateFrom(CompressedBlock::Store(LevelsUpdate::Write(added)));
    };
    Win(509);
    CurrentMapViewManager& view = Open(3);
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 510);
    // Adds the indices 510 and 511, the levels with the numbers 511 and 512. They begin island 47,
    // whose further nodes have to stay hidden.
    update(510, 512);
    Pass(9);
    EXPECT_EQ(GameConstants::NUM_OF_ISLANDS, 47) << "an island that is not full yet";
    EXPECT_EQ(maps->Progress().LastUnlockedLevelNumber(), 511);
    const Object& island = *view.islandsAnchor->Children().back();
    EXPECT_TRUE(island.FindDeep("Level_0512")->IsActive());
    EXPECT_FALSE(island.FindDeep("Level_0513")->IsActive());

    // The next one fills it, while the player looks elsewhere.
    view.camera->MoveInstantly(0.8f, {0, 3000});
    const Rect seen = view.camera->Seen();
    update(512, 525);
    Pass(1);
    EXPECT_EQ(GameConstants::NUM_OF_ISLANDS, 47);
    // The island that gains levels is out of sight, so the camera has no reason to leave the place
    // the player has chosen.
    EXPECT_EQ(view.camera->Seen(), seen);

    // After the next start the game counts from its own levels again, the player from those that he has seen.
    struct Ear {
        ~Ear() { NotificationCenter::RemoveReceiver(this); }
        void Hear(const Notification& note) { title = note.Get<ModalDialogInfo>().titleKey; }
        std::string title;
    } ear;
    NotificationCenter::AddListener({&ear, &Ear::Hear}, NotificationType::UI_ShowModalDialog);
    // A new start would set this count back to the built-in levels. The player has already seen
    // those up to 525, so he is told of 528 - 525 = 3 new ones and not of 528 - 510 = 18.
    GameConstants::NUM_OF_LEVELS = 510;
    update(525, 528);
    Pass(1);
    EXPECT_EQ(ear.title, StringExtension::ArabicFix(Format(Localization::Get("levelsAdded.title"), {"3"})));
    std::filesystem::remove_all(testing::TempDir() + "map_view");
}

TEST_F(MapViewTest, AnUpdateRevealsWholeIslandsBehindTheLastOne) {
    Win(509);
    CurrentMapViewManager& view = Open(3);
    const float heightBefore = view.camera->height;
    const std::size_t before = view.islandsAnchor->Children().size();
    // The argument is an index counted from 0, so 47 means 48 islands, two more than the 46 there
    // were.
    view.RevealTillIsland(47);
    Pass(0.1);
    EXPECT_EQ(GameConstants::NUM_OF_ISLANDS, 48);
    EXPECT_EQ(view.islandsAnchor->Children().size(), before + 2);
    // The camera's range has to grow with the islands, or the player couldn't reach the new ones
    // at the top.
    EXPECT_GT(view.camera->height, heightBefore + 1500);
}

}  // namespace
