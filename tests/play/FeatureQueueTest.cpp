// What comes up on the map by itself, with stand-ins for the features and their screens.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/time/Clock.h"
#include "play/chests/RewardChestManager.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/MapPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/UIModalDialog.h"
#include "ui/screens/GUIManager.h"

using enum NotificationType;
using enum FeatureScreens;

namespace {

// These references share one template path and differ in name. Shown() reports that name, so the
// tests can tell apart screens that are otherwise the same.
const ResourceRef bundle{"bundle", "CanvasScreens/GUI_SettingsDialog"};
const ResourceRef wordfest{"wordfest", "CanvasScreens/GUI_SettingsDialog"};
const ResourceRef piggyBank{"piggyBank", "CanvasScreens/GUI_SettingsDialog"};
const ResourceRef letter{"letter", "CanvasScreens/GUI_SettingsDialog"};
const ResourceRef place{"place", "CanvasScreens/GUI_SettingsDialog"};
const ResourceRef missing{"missing", "CanvasScreens/missing"};

// Either way out of the results puts the state back on the map, where queued screens may appear.
struct Flow : ScreenFlow {
    void OnNextLevelButtonClickedMsg() override { state = MenuState::ViewingMap; }
    void OnEndGameExitClickedMsg() override { state = MenuState::ViewingMap; }
};

// Registered as the map's port for as long as it lives, and unregistered on destruction so that no
// pointer to it is left behind.
struct Map : MapPort {
    Map() { Port<MapPort>::Register(this); }
    ~Map() override { Port<MapPort>::Register(nullptr); }
    bool HasPlayerArrived() const override { return hasArrived; }
    bool ChooseNextLevel() override {
        // Answers as the map would, by selecting a node. This is how the level dialog comes up at
        // the end of a chain of screens.
        NotificationCenter::Post(UI_SelectedMapNode, 5);
        return true;
    }
    bool IsInFront() const override { return isInFront; }
    bool hasArrived = true;
    bool isInFront = true;
};

// Frames last 0.1 s.
class FeatureQueue : public PlayerTest {
  protected:
    FeatureQueue() {
        Object::Create("stats").Add<StatsManager>();
        Object::Create("messages").Add<ModalDialogsManager>();
        Object::Create("chests").Add<RewardChestManager>();
        Object::Create("launcher").Add<LevelLauncher>();
        levels = &Object::Create("levels").Add<LevelMapManager>();
        windows = &Object::Create("windows").Add<WindowsManager>();
        RemoteValues::LetAllRead();
        // Four completed levels are enough for invitations to come. With three, as the test for
        // beginners sets up, only the next level is offered.
        NotificationCenter::Post(NumOfLevelsCompleted, 4);
        StatsManager::Find()->SetTotalWins(4);
    }
    // Remote values outlive a single test, and one test replaces some of them.
    ~FeatureQueue() override { RemoteValues::ReturnToBuiltIn(); }

    // Each chest gets a new id, so two wins are two entries among what is owed.
    static void WinChest() { RewardChestManager::Win(Owed::NewId("chest"), {}); }

    // Each is asked for at every opening of the map.
    void Advertise() {
        // The order here differs from the one in which they show: wordfest, bundle, piggyBank. The
        // tests thereby prove that the kind decides and not who asked first.
        GUIManager::ShowGUIQueue(piggyBank, PiggyBankFeature);
        GUIManager::ShowGUIQueue(wordfest, WordfestFeature);
        GUIManager::ShowGUIQueue(bundle, BundleScreen);
    }
    // Adds the wins to the total at once, so that one call can stand for several won levels; zero
    // means a loss. It stops at the results, and a test goes on from there with LeaveResults or by
    // setting the state itself.
    void Play(int wins) {
        flow.state = MenuState::Playing;
        NotificationCenter::Post(PlayerStartedPlaying);
        StatsManager::Find()->SetTotalWins(StatsManager::Find()->TotalWins() + wins);
        if (wins == 0) NotificationCenter::Post(GameLost);
        flow.state = MenuState::GameOver;
    }
    void LeaveResults(bool toNextLevel) {
        NotificationCenter::Post(LeftResults, toNextLevel);
        Frames(15);
    }
    // The third level since the last invitation is won.
    void PlayAndGoOn(int wins = 3) {
        Play(wins);
        LeaveResults(true);
    }
    static UIScreenBase* Current() { return dynamic_cast<UIScreenBase*>(ScreenStack::Newer().current.Get()); }
    // Gives an empty string when nothing is open or when what is current is no UIScreenBase.
    static std::string Shown() { return Current() ? std::string(Current()->originTemplate->name) : ""; }
    // Closes what is open, waits 1.5 s and returns the name of whatever came up next, so
    // successive calls read as the sequence of screens. With nothing open it only waits.
    static std::string Close() {
        if (Current()) Current()->CloseScreen();
        Frames(15);
        return Shown();
    }

    const Log::Capture quiet;
    Flow flow;
    Map map;
    LevelMapManager* levels = nullptr;
    WindowsManager* windows = nullptr;
};

TEST_F(FeatureQueue, TheMostUrgentShowsSoonAfterTheStart) {
    Advertise();
    // After 4.5 s nothing may show yet, and after 5.5 s it must, so the pause after a start ends
    // between the two.
    Frames(45);
    EXPECT_EQ(Shown(), "");
    Frames(10);
    EXPECT_EQ(Shown(), "wordfest");
    EXPECT_EQ(Close(), "") << "one is enough";
}

TEST_F(FeatureQueue, ItShowsAtOnceWhenAllFeaturesHaveBegun) {
    Advertise();
    // Six of seven features have reported and nothing shows. The seventh report opens the screen
    // within the call itself, as no frame passes before the check.
    for (int feature = 0; feature < 6; ++feature) windows->IncreaseManagersInit();
    EXPECT_EQ(Shown(), "");
    windows->IncreaseManagersInit();
    EXPECT_EQ(Shown(), "wordfest");
}

TEST_F(FeatureQueue, EveryThirdWonLevelInvitesAndNobodyTwiceADay) {
    // Wins one level and returns the invitation that came before the level dialog, or an empty
    // string if the dialog came straight away. The last Close shuts the dialog, so the next call
    // starts from a bare map.
    const auto won = [this] {
        Advertise();
        PlayAndGoOn(1);
        const std::string seen = Shown();
        if (seen != "GUI_LevelInfoDialog") EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
        Close();
        return seen == "GUI_LevelInfoDialog" ? "" : seen;
    };
    std::vector<std::string> seen;
    for (int level = 0; level < 13; ++level) seen.push_back(won());
    // Invitations come with the first, fourth, seventh and tenth win. The bundle fills two of
    // these turns, the others one each, so the thirteenth win finds nothing left for this day.
    EXPECT_THAT(seen,
                testing::ElementsAre("wordfest", "", "", "bundle", "", "", "piggyBank", "", "", "bundle", "", "", ""))
        << "only the settings of the bundles say twice";
    Clock::Advance(24 * 3600);
    EXPECT_EQ(won(), "wordfest") << "the game was left open over midnight";
}

TEST_F(FeatureQueue, AfterALossComesOnlyWhatIsOwedAndWhoPlaysAgainSeesHisLevelAtOnce) {
    Advertise();
    Play(0);
    WinChest();
    // The state is set by hand and LeftResults isn't posted: the player goes straight to a level
    // from the map. The chest has to wait until that level's dialog is closed.
    flow.state = MenuState::ViewingMap;
    NotificationCenter::Post(UI_SelectedMapNode, 5);
    EXPECT_EQ(Shown(), "GUI_LevelInfoDialog");
    World::FindFirst<UILevelInfoDialog>()->OnClickCloseScreen();
    Frames(15);
    EXPECT_EQ(Shown(), "GUI_ChestRewardDialog") << "of this level";
    // The advertised features stay away after a loss, though they are still queued.
    EXPECT_EQ(Close(), "");

    WinChest();
    Play(0);
    LeaveResults(false);
    EXPECT_EQ(Shown(), "GUI_ChestRewardDialog");
    EXPECT_EQ(Close(), "");
}

TEST_F(FeatureQueue, AnAdvertComesAfterAllThatIsOwedAndIsEnough) {
    // A step reports whether it really put up a screen, so that the queue knows whether to wait
    // for it or to go on.
    const auto play = [] { return GUIManager::ShowGUI(letter) != nullptr; };
    Advertise();
    windows->AddStepAfterLevel(play, Urgency::Advert);
    Frames(60);
    EXPECT_EQ(Shown(), "wordfest") << "only between levels";
    Close();
    WinChest();
    PlayAndGoOn();
    // The chest is owed and precedes the advert. The advert then stands in for the invitation, so
    // the bundle and piggyBank, still queued, don't follow it.
    EXPECT_EQ(Shown(), "GUI_ChestRewardDialog");
    EXPECT_EQ(Close(), "letter");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, BeginnersSeeOnlyTheirNextLevel) {
    StatsManager::Find()->ResetForNewPlayer();
    // One level fewer than in the fixture. Even three further wins bring no invitation then.
    NotificationCenter::Post(NumOfLevelsCompleted, 3);
    Advertise();
    Frames(60);
    EXPECT_EQ(Shown(), "");
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, AScreenThatCannotBeMadeKeepsNobodyFromTheNextLevel) {
    GUIManager::ShowGUIQueue(missing, CrewEventFeature);
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, OfTheRemoteValuesOnlyKnownKindsCount) {
    // Covers an unknown kind, a number where an object belongs and an amount of zero. Of these
    // entries only wordfest gets a turn, and only one, so the second round of wins leads straight
    // to the level.
    RemoteValues::Replace("WindowsManager", ParseJson(R"({"Balloon": {"Priority": 1, "ShowAmount": 9},
        "WordfestFeature": {"Priority": 1, "ShowAmount": 1}, "BundleScreen": 7, "PiggyBankFeature": {"ShowAmount": 0}})"));
    // The values were already let out for reading in the constructor, so the replacement needs a
    // new reading.
    RemoteValues::LetReadAgain(SettingsTurn::FeatureScreens);
    Advertise();
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "wordfest");
    Close();
    Close();
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, ChestsComeFirstAndTakeNobodysTurn) {
    Advertise();
    WinChest();
    WinChest();
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "GUI_ChestRewardDialog");
    // Asking again while a chest is on screen must not open a second one: both are still owed
    // until the first is closed.
    windows->CheckProcessQueuedRewards();
    EXPECT_EQ(Owed::Open().size(), 2u);
    EXPECT_EQ(Close(), "GUI_ChestRewardDialog");
    EXPECT_EQ(Owed::Open().size(), 1u) << "one at a time";
    EXPECT_EQ(Close(), "wordfest");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, AStartShowsTwoScreensAndAllThatIsOwedComesAfterALevel) {
    const auto gift = [] { return GUIManager::ShowGUI(wordfest) != nullptr; };
    WinChest();
    // The 2 is the number of screens this step takes up. It fills the two that a start allows, so
    // the chest and the piggyBank step wait for the end of a level.
    windows->AddStepAfterLevel(gift, Urgency::Gift, "calendar", 2);
    windows->AddStepAfterLevel([] { return GUIManager::ShowGUI(piggyBank) != nullptr; });
    Frames(60);
    EXPECT_EQ(Shown(), "wordfest");
    EXPECT_EQ(Close(), "") << "its second screen follows";
    // What is asked for opens within the call, even though the start has used up its screens.
    windows->AddStepAfterLevel([] { return GUIManager::ShowGUI(bundle) != nullptr; }, Urgency::Asked);
    EXPECT_EQ(Shown(), "bundle") << "what the player asks for comes always";
    EXPECT_EQ(Close(), "");
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "piggyBank");
    EXPECT_EQ(Close(), "GUI_ChestRewardDialog");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, OfGiftsALevelBringsTwoScreensAndNoInvitationWithThem) {
    Play(3);
    GUIManager::ShowGUIQueue(bundle, BundleScreen);
    // The lambda keeps a copy of the pointer, because it runs long after the loop. The pointed-to
    // references are constants of this file and stay valid.
    for (const ResourceRef* gift : {&letter, &place, &piggyBank}) {
        windows->AddStepAfterLevel([gift] { return GUIManager::ShowGUI(*gift) != nullptr; }, Urgency::Gift);
    }
    LeaveResults(true);
    // Two gifts fill this level, the third moves to the next, and the bundle comes only after a
    // level without gifts.
    EXPECT_EQ(Shown(), "letter");
    EXPECT_EQ(Close(), "place");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
    Close();
    PlayAndGoOn(1);
    EXPECT_EQ(Shown(), "piggyBank");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
    Close();
    PlayAndGoOn(1);
    EXPECT_EQ(Shown(), "bundle");
}

TEST_F(FeatureQueue, StepsFromAnybodyComeBeforeTheChestsAndHoldUpNobodyWhenTheyShowNothing) {
    // Lets the pause after the start run out with nothing queued, so that it plays no part in what
    // follows.
    Frames(60);
    GUIManager::ShowGUIQueue(bundle, BundleScreen);
    Play(3);
    // A step that returns false shows nothing, and the next one gets its turn in the same go.
    windows->AddStepAfterLevel([] { return false; });
    // The chest is won only while the steps are already running, and must still find its place
    // after the wordfest screen and before the invitation.
    windows->AddStepAfterLevel([] {
        WinChest();
        return GUIManager::ShowGUI(wordfest) != nullptr;
    });
    EXPECT_EQ(Shown(), "") << "a level is played";
    LeaveResults(true);
    EXPECT_EQ(Shown(), "wordfest");
    EXPECT_EQ(Close(), "GUI_ChestRewardDialog");
    EXPECT_EQ(Close(), "bundle");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
    Close();
    // No level has to be played first: the player is on the map and no screen is open.
    windows->AddStepAfterLevel([] { return GUIManager::ShowGUI(wordfest) != nullptr; });
    EXPECT_EQ(Shown(), "wordfest") << "on the map at once";
}

TEST_F(FeatureQueue, TheWayOnWaitsForThePlayerToArriveAndEndsWhenHeGoesElsewhere) {
    WinChest();
    // Until the player arrives even an owed chest is held back, and then everything follows in its
    // usual order.
    map.hasArrived = false;
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "");
    map.hasArrived = true;
    Frames(15);
    EXPECT_EQ(Shown(), "GUI_ChestRewardDialog");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
    Close();

    map.hasArrived = false;
    PlayAndGoOn();
    // This cancels the way on. The later arrival must bring up neither an invitation nor the level
    // dialog.
    windows->SetNotComingFromGame();
    map.hasArrived = true;
    Frames(30);
    EXPECT_EQ(Shown(), "");
}

TEST_F(FeatureQueue, WhoClosesTheResultsSeesWhatWaitsButNoLevel) {
    GUIManager::ShowGUIQueue(wordfest, WordfestFeature);
    Play(3);
    // With false the waiting invitation still shows, but the chain ends there without a level
    // dialog.
    LeaveResults(false);
    EXPECT_EQ(Shown(), "wordfest");
    EXPECT_EQ(Close(), "");
}

TEST_F(FeatureQueue, WhatIsReadyBeforeTheMapShowsWithIt) {
    flow.state = MenuState::MainMenu;
    Advertise();
    // Eight seconds are longer than the pause after a start, so only the menu keeps the screens
    // back. Once the map is viewed and in front, a single frame is enough.
    Frames(80);
    EXPECT_EQ(Shown(), "");
    flow.state = MenuState::ViewingMap;
    map.isInFront = false;
    Frames(1);
    EXPECT_EQ(Shown(), "") << "the player looks at the shop";
    map.isInFront = true;
    Frames(1);
    EXPECT_EQ(Shown(), "wordfest");
}

TEST_F(FeatureQueue, WhatHadNoTurnKeepsItAndTheGameAsItIsComesFirst) {
    const auto show = [this](const char* name, Urgency urgency) {
        // Only the pointer is copied, which suffices because the names are string literals. The
        // step posts a message instead of opening a screen, so it reports true itself.
        const auto tell = [name] {
            NotificationCenter::Post(UI_ShowModalDialog, ModalDialogInfo{.titleKey = name});
            return true;
        };
        windows->AddStepAfterLevel(tell, urgency);
    };
    // Returns the title of the open message and confirms it, or "nothing" if there is none, so
    // that a missing message fails a comparison instead of crashing.
    const auto answer = [] {
        auto* dialog = World::FindFirst<UIModalDialog>();
        if (!dialog) return std::string("nothing");
        const std::string title = dialog->Host().FindChild("panel/top/ribbon/title")->Get<Label>()->text;
        dialog->OnOKClickedButtonMsg();
        Frames(15);
        return title;
    };
    // Added from the least to the most urgent, so the expected order can't come from the order of
    // adding. The two questions have the same urgency and keep theirs.
    show("log in", Urgency::Question);
    show("your email", Urgency::Question);
    show("an outage", Urgency::News);
    show("a new game", Urgency::Update);
    Frames(60);
    for (const char* expected : {"a new game", "an outage", "nothing"}) EXPECT_EQ(answer(), expected);
    for (const char* expected : {"log in", "your email"}) {
        PlayAndGoOn();
        EXPECT_EQ(answer(), expected);
        // Confirming the question led on to the level dialog, which this Close shuts.
        EXPECT_EQ(Close(), "");
    }
}

TEST_F(FeatureQueue, AfterLevelsNewsEventsOffersAndThePlaceTakeTurnsAlsoInTheNextRun) {
    const auto open = [] { return GUIManager::ShowGUI(letter) != nullptr; };
    const auto openPlace = [] { return GUIManager::ShowGUI(place) != nullptr; };
    std::vector<std::string> seen;
    for (int day = 0; day < 3; ++day) {
        // More news than there are levels in a day. The other kinds must get their turns although
        // news is still waiting.
        for (int i = 0; i < 4; ++i) windows->AddStepAfterLevel(open, Urgency::News);
        GUIManager::ShowGUIQueue(wordfest, WordfestFeature);
        GUIManager::ShowGUIQueue(bundle, BundleScreen);
        windows->AddStepAfterLevel(openPlace, Urgency::Standing);
        for (int level = 0; level < 2; ++level) {
            PlayAndGoOn();
            seen.push_back(Shown());
            Close();
            Close();
        }
        Clock::Advance(24 * 3600);
        // A new manager stands for the next run. Whose turn is next has to survive this: day two
        // goes on with the bundle and the place instead of starting over with news.
        windows->Host().Destroy();
        Frames(1);
        windows = &Object::Create("windows").Add<WindowsManager>();
    }
    EXPECT_THAT(seen, testing::ElementsAre("letter", "wordfest", "bundle", "place", "letter", "wordfest"));
}

TEST_F(FeatureQueue, ANewDayGreetsWhoeverLooksAtTheMapOrComesBackToIt) {
    const auto open = [] { return GUIManager::ShowGUI(letter) != nullptr; };
    for (int i = 0; i < 9; ++i) windows->AddStepAfterLevel(open, Urgency::News);
    Frames(60);
    // Each pass checks the greeting that the pass before it prepared; the first checks the start.
    // A new day during Playing is the last case, so its result is checked after the loop.
    for (const auto state : {MenuState::ViewingMap, MenuState::MainMenu, MenuState::Playing}) {
        EXPECT_EQ(Shown(), "letter");
        EXPECT_EQ(Close(), "");
        Play(3);
        flow.state = state;
        windows->OnNewDay();
        flow.state = MenuState::ViewingMap;
        Frames(15);
    }
    EXPECT_EQ(Shown(), "") << "in a level nothing changes";
}

TEST_F(FeatureQueue, WhoeverLeavesALevelThatWasOpenOverMidnightGetsTheGiftsOfTheDay) {
    const auto open = [] { return GUIManager::ShowGUI(letter) != nullptr; };
    for (int i = 0; i < 3; ++i) windows->AddStepAfterLevel(open, Urgency::Gift, "", 1);
    Frames(60);
    // The first Close brings the second gift and the second one brings nothing, although a third
    // is waiting.
    for (int i = 0; i < 2; ++i) Close();
    EXPECT_EQ(Shown(), "") << "two are enough at a start";
    flow.state = MenuState::Playing;
    NotificationCenter::Post(PlayerStartedPlaying);
    // The day changes while a level is open. The third gift comes neither then nor right after the
    // abort, but once the map is viewed again.
    windows->OnNewDay();
    NotificationCenter::Post(AbortedGame);
    Frames(15);
    EXPECT_EQ(Shown(), "");
    flow.state = MenuState::ViewingMap;
    Frames(15);
    EXPECT_EQ(Shown(), "letter");
}

TEST_F(FeatureQueue, WhatThePlayerOpensTakesNobodysTurnAndWhatHasANameWaitsOnce) {
    const auto show = [] { return GUIManager::ShowGUI(wordfest) != nullptr; };
    // The same name three times leaves one entry. After it has been shown, the next turn therefore
    // goes to the piggyBank.
    for (int view = 0; view < 3; ++view) windows->AddStepAfterLevel(show, Urgency::News, "follow us");
    GUIManager::ShowGUIQueue(piggyBank, PiggyBankFeature);
    for (int tap = 0; tap < 3; ++tap) {
        // Opened directly and not through the queue, so it neither uses up a turn nor draws a
        // queued screen after it.
        GUIManager::ShowGUI(bundle);
        EXPECT_EQ(Close(), "");
    }
    Frames(60);
    EXPECT_EQ(Shown(), "wordfest");
    EXPECT_EQ(Close(), "");
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "piggyBank");
}

TEST_F(FeatureQueue, AnInvitationComesOnceUnderItsNameAlsoInLaterRuns) {
    for (const char* expected : {"wordfest", ""}) {
        // The name is remembered beyond the life of the manager: the second pass has a new one,
        // asks under the same name and gets nothing.
        GUIManager::ShowGUIQueue(wordfest, WordfestFeature, {}, {.once = "the fair of March"});
        Frames(60);
        EXPECT_EQ(Shown(), expected);
        Close();
        Play(3);
        flow.state = MenuState::ViewingMap;
        windows->Host().Destroy();  // the next run
        Frames(1);
        windows = &Object::Create("windows").Add<WindowsManager>();
    }
}

TEST_F(FeatureQueue, WhoeverIsInvitedToTheFairThatReplacedAnotherIsntInvitedAgain) {
    const auto invite = [](const char* fair) {
        GUIManager::ShowGUIQueue(wordfest, WordfestFeature, {}, {.once = fair});
    };
    invite("the fair of March");
    // The second fair takes the place of the first in the queue, so the screen shown counts as the
    // invitation to April.
    invite("the fair of April");
    Frames(60);
    EXPECT_EQ(Shown(), "wordfest");
    Close();
    // A day later the daily limit no longer explains why nothing shows; the remembered name does.
    Clock::Advance(24 * 3600);
    invite("the fair of April");
    PlayAndGoOn();
    EXPECT_EQ(Shown(), "GUI_LevelInfoDialog");
}

TEST_F(FeatureQueue, AScreenIsAskedWhetherItIsDueAndNewKindsHaveTheirPlace) {
    bool isDue = true;
    GUIManager::ShowGUIQueue(piggyBank, RateGameScreen, {}, {.priority = 4});
    GUIManager::ShowGUIQueue(wordfest, WordfestFeature);
    // The condition is asked when the turn comes, not when the screen is queued: it was true then
    // and is false by the time a level is won. It refers to the local variable, which has to
    // outlive the queue's questions.
    GUIManager::ShowGUIQueue(bundle, BundleScreen, {}, {.isDue = [&isDue] { return isDue; }});
    isDue = false;
    for (const char* expected : {"wordfest", "piggyBank"}) {
        PlayAndGoOn();
        EXPECT_EQ(Shown(), expected);
        Close();
        Close();
    }
}

TEST_F(FeatureQueue, AMessageOverAFeatureGivesItBackBeforeTheNextLevel) {
    GUIManager::ShowGUIQueue(wordfest, WordfestFeature);
    PlayAndGoOn();
    ASSERT_EQ(Shown(), "wordfest");
    NotificationCenter::Post(UI_ShowModalDialog, ModalDialogInfo{.titleKey = "a", .textKey = "b"});
    Frames(15);
    ASSERT_EQ(Shown(), "GUI_ModalDialog");
    // Confirming the message must return to the covered feature and not count as its end. The
    // level dialog follows only when the feature itself is closed.
    World::FindFirst<UIModalDialog>()->OnOKClickedButtonMsg();
    Frames(15);
    EXPECT_EQ(Shown(), "wordfest");
    EXPECT_EQ(Close(), "GUI_LevelInfoDialog");
    EXPECT_EQ(Close(), "");
}

TEST_F(FeatureQueue, WhoTapsALevelSeesItAtOnce) {
    GUIManager::ShowGUIQueue(wordfest, WordfestFeature);
    PlayAndGoOn();
    Close();
    Close();
    // Marks the selection as a tap on the map. The dialog is expected without a frame in between.
    levels->calledFromMap = true;
    NotificationCenter::Post(UI_SelectedMapNode, 3);
    EXPECT_EQ(Shown(), "GUI_LevelInfoDialog");
}

}  // namespace
