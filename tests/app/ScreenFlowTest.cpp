/*
 * Drives the menu through notifications and button handlers, then checks the state it reaches, the
 * messages sent and the lives left. The fixture's three ways to begin build on each other: Begin
 * sets up managers, progress and menu, BeginOnMap waits until the map is open, and BeginInLevel
 * also fills the pools and launches. Time moves on through Frames, so frame counts stand for
 * tenths of a second. messages.Take() hands over what was recorded and empties the log, so a test
 * takes before the step it wants to look at alone.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

#include "app/flow/MenuManager.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/chests/RewardChestManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/WindowsManager.h"
#include "play/hud/PauseButton.h"
#include "play/launch/GamePause.h"
#include "play/launch/LevelLauncher.h"
#include "play/story/StoryBoard.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "tests/app/MessageLog.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"

namespace {

using enum NotificationType;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;

// With the level's managers, and neither map nor board. Frames last 0.1 s.
class ScreenFlowTest : public PlayerTest {
  protected:
    // The order matters: managers, dictionary, progress and chosen level are in place before the
    // menu is added, and the one frame at the end lets it start with them. The number of completed
    // levels decides the opening: 0 gives a newcomer's first run, the default of 4 leads to the
    // map.
    void Begin(int levelsCompleted = 4) {
        Object& managers = Object::Create("level managers");
        stats = &managers.Add<StatsManager>();
        launcher = &managers.Add<LevelLauncher>();
        words = &managers.Add<WordMatcher>();
        WaitForDictionary();
        NotificationCenter::Post(NumOfLevelsCompleted, levelsCompleted);
        ChooseLevel(4);
        Object& cover = Object::Create("fader");
        cover.Add<Sprite>();
        cover.Add<SceneFader>();
        menu = &Object::Create("menu").Add<MenuManager>();
        Frames(1);
    }
    // Twenty frames are two seconds, enough for the opening to end on the map. The log is emptied
    // last, so that tests see no messages from the opening.
    void BeginOnMap() {
        Begin();
        Frames(20);
        ASSERT_EQ(menu->CurrentState(), MenuState::ViewingMap);
        messages.Take();
    }
    // The pools are reported ready before the button is clicked, so the launch has nothing to wait
    // for. Taking the messages here uses up this launch: a "LaunchLevel" found later in a test is
    // a second one.
    void BeginInLevel() {
        BeginOnMap();
        Post(PrePoolingReady);
        Post(PlayLevelButtonClicked);
        Frames(20);
        ASSERT_THAT(messages.Take(), Contains("LaunchLevel"));
    }
    void Post(NotificationType type) { NotificationCenter::Post(type); }
    // The launcher selects by leader board id, while the tests think in level indices, so the
    // index is converted first.
    void ChooseLevel(int index) { launcher->SelectLevel(MapArithmetic::GetLeaderBoardIdForLevelIndex(index)); }
    // Dictionaries are read on a worker, in its own time.
    void WaitForDictionary() {
        // Ends on either outcome, loaded or missing, and gives up after 5000 rounds of at least 1
        // ms. The frames in between last only 0.001 s, so that waiting for the worker hardly moves
        // the game's clock: even all rounds together make 5 s.
        for (int i = 0; i < 5000 && !words->IsDictionaryLoaded() && !words->HasNoDictionary(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frames(1, 0.001);
        }
    }
    // The dictionary is looked up relative to the working directory, so reading it from the
    // temporary folder finds none. The old directory comes back only after the worker has
    // finished; restored earlier, it could let the worker find the file after all.
    void LoseDictionary() {
        const auto home = std::filesystem::current_path();
        std::filesystem::current_path(std::filesystem::temp_directory_path());
        words->InitialiseWordDictionary();
        WaitForDictionary();
        std::filesystem::current_path(home);
        ASSERT_TRUE(words->HasNoDictionary());
    }

    StatsManager* stats = nullptr;
    LevelLauncher* launcher = nullptr;
    WordMatcher* words = nullptr;
    MessageLog messages;
    MenuManager* menu = nullptr;
};

TEST_F(ScreenFlowTest, AFirstRunGoesStraightIntoTheFirstLevel) {
    Begin(0);
    EXPECT_THAT(messages.Take(), IsSupersetOf({"HideInfoBar", "MenuStarted"}));
    EXPECT_EQ(menu->CurrentState(), MenuState::MainMenu);
    // Narrows down the moment: nothing is selected after 0.4 s, but the node is after 0.6 s. The
    // player can see the main menu for a moment before the level is picked for him.
    Frames(4);
    EXPECT_THAT(messages.Take(), Not(Contains("UI_SelectedMapNode")));
    Frames(2);
    EXPECT_THAT(messages.Take(), ElementsAre("UI_SelectedMapNode"));
    Post(PrePoolingReady);
    Post(PlayLevelButtonClicked);
    EXPECT_EQ(menu->CurrentState(), MenuState::Playing);
    Frames(20);
    // The first level opens with its story, which holds back the launch until it is skipped.
    World::FindFirst<StoryBoard>()->OnSkipButtonActionMsg();
    Frames(10);
    EXPECT_THAT(messages.Take(), IsSupersetOf({"HideInfoBar", "HideNewInfoBar", "LaunchLevel"}));
    EXPECT_EQ(lives->Lives(), 5) << "until it is won, the first level is free";
}

TEST_F(ScreenFlowTest, TheFirstLevelWaitsUntilTheNewcomerHasReadAMessage) {
    // Shown before Begin, so that the message is already open when the menu starts.
    UIScreenBase* message = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_SettingsDialog);
    ASSERT_TRUE(message);
    Begin(0);
    // Three seconds are well beyond the 0.6 s after which a first run otherwise selects its node,
    // so it is the open message that holds it back.
    Frames(30);
    EXPECT_THAT(messages.Take(), Not(Contains("UI_SelectedMapNode")));
    EXPECT_FALSE(SceneFader::IsCoveringAnything()) << "he couldn't read it";
    message->CloseScreen();
    Frames(15);
    EXPECT_THAT(messages.Take(), Contains("UI_SelectedMapNode"));
}

TEST_F(ScreenFlowTest, LaterRunsOpenOnTheMapAndABackLeadsToTheMenu) {
    BeginOnMap();
    EXPECT_TRUE(Port<ScreenFlowPort>::Get().IsViewingMap());
    menu->OnBackButtonClickedMsg();
    Frames(10);
    EXPECT_EQ(menu->CurrentState(), MenuState::MainMenu);
}

TEST_F(ScreenFlowTest, WhatCameInTheMainMenuShowsOnTheWayBackToTheMap) {
    BeginOnMap();
    Object& host = Object::Create("host");
    host.Add<RewardChestManager>();
    auto& windows = host.Add<WindowsManager>();
    RemoteValues::LetAllRead();
    Frames(60);
    menu->OnBackButtonClickedMsg();
    Frames(10);
    // Set by the step itself, through the reference it captures. The step is added while the main
    // menu is open, has to stay unused for a second there, and runs once the map is back.
    bool isShown = false;
    windows.AddStepAfterLevel([&isShown] { return isShown = true; }, Urgency::Update);
    Frames(10);
    EXPECT_FALSE(isShown);
    menu->OnMainMenuPlayButtonClickedMsg();
    Frames(30);
    EXPECT_TRUE(isShown);
}

TEST_F(ScreenFlowTest, ALevelStartsBehindTheFadeOnceThePoolsAreFilled) {
    BeginOnMap();
    Post(PlayLevelButtonClicked);
    // The throbber appears only if the wait goes on: not within 0.9 s of the click, but by 1.9 s.
    Frames(9);
    EXPECT_THAT(messages.Take(), Not(Contains("UI_ShowBlockingThrobbler")));
    Frames(10);
    EXPECT_THAT(messages.Take(), ElementsAre("UI_ShowBlockingThrobbler"));
    // Reading starts afresh, so the level now lacks both words and pools. When the pools are
    // ready, the post is heard alone: the launch still waits for the words and comes in the frame
    // after they are there, with the throbber hidden first.
    words->InitialiseWordDictionary();
    Post(PrePoolingReady);
    EXPECT_THAT(messages.Take(), ElementsAre("PrePoolingReady"));
    WaitForDictionary();
    Frames(1);
    EXPECT_THAT(messages.Take(), ElementsAre("UI_HideBlockingThrobbler", "LaunchLevel"));
}

TEST_F(ScreenFlowTest, TheCloudsPartBeforeTheLevelBegins) {
    BeginOnMap();
    Post(PrePoolingReady);
    Post(PlayLevelButtonClicked);
    const Color& sky = SceneFader::Instance()->Host().Get<Sprite>()->color;
    // The frame in which the cover closes is not fixed, so this steps until alpha is exactly 1,
    // for ten frames at most. From there the order is checked: after 0.3 s the cover is partly
    // clear and nothing is launched, and 0.4 s later the level is.
    for (int i = 0; i < 10 && sky.a < 1; ++i) Frames(1);
    ASSERT_EQ(sky.a, 1);
    Frames(3);
    EXPECT_LT(sky.a, 1);
    EXPECT_THAT(messages.Take(), Not(Contains("LaunchLevel")));
    Frames(4);
    EXPECT_THAT(messages.Take(), Contains("LaunchLevel"));
}

TEST_F(ScreenFlowTest, ATribesFirstLevelWaitsForItsStory) {
    BeginOnMap();
    Post(PrePoolingReady);
    ChooseLevel(210);
    Post(PlayLevelButtonClicked);
    // The pools are ready and three seconds pass, so only the story can still hold back the
    // launch.
    Frames(30);
    EXPECT_THAT(messages.Take(), Not(Contains("LaunchLevel")));
    World::FindFirst<StoryBoard>()->OnSkipButtonActionMsg();
    Frames(10);
    EXPECT_THAT(messages.Take(), IsSupersetOf({"StoryBoardFinished", "LaunchLevel"}));
}

TEST_F(ScreenFlowTest, WhatCantBePlayedEndsOnTheMapWithAMessageAndCostsNoLife) {
    BeginOnMap();
    const Log::Capture quiet;
    LoseDictionary();
    Post(PlayLevelButtonClicked);
    Frames(20);
    EXPECT_THAT(messages.Take(), IsSupersetOf({"UI_HideBlockingThrobbler", "UI_ShowModalDialog"}));
    EXPECT_EQ(menu->CurrentState(), MenuState::ViewingMap);

    WaitForDictionary();
    Post(PrePoolingReady);
    // A second reason to fail: the words are no longer the matter, but no level can be played at
    // this index. Both attempts must end on the map, and the five lives are counted after both.
    ChooseLevel(100000);
    Post(PlayLevelButtonClicked);
    Frames(20);
    const auto heard = messages.Take();
    EXPECT_THAT(heard, Contains("UI_ShowModalDialog"));
    EXPECT_THAT(heard, Not(Contains("LaunchLevel")));
    EXPECT_EQ(menu->CurrentState(), MenuState::ViewingMap);
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(ScreenFlowTest, WhatWasChosenForALevelThatCantBePlayedComesBack) {
    constexpr auto gem = VorlandexInventoryItem::beginWithGem;
    inventory->AddToItem("test", gem, 1);
    BeginOnMap();
    const Log::Capture quiet;
    LoseDictionary();
    inventory->ToggleEquip(gem);
    Post(PlayLevelButtonClicked);
    // Uses up the equipped gem as a start does, before the frames in which the start fails. The
    // count must then return from 0 to 1, and the gem must not stay equipped for the next level.
    inventory->ConsumeEquipItems(false);
    Frames(20);
    EXPECT_EQ(menu->CurrentState(), MenuState::ViewingMap);
    EXPECT_EQ(inventory->GetItemCount(gem), 1);
    EXPECT_TRUE(inventory->Equipped().empty());
}

TEST_F(ScreenFlowTest, AnEndlessGameWithoutWordsLeavesTheLevelsAlone) {
    // Created before Begin, so that it is there when the number of completed levels is posted.
    auto& endless = Object::Create("endless").Add<EndlessModeManager>();
    Begin(EndlessModeManager::LEVEL_NUMBER_WHEN_TO_ENABLE);
    Frames(20);
    const Log::Capture quiet;
    LoseDictionary();
    endless.Play();
    Post(PlayLevelButtonClicked);
    Frames(20);
    EXPECT_EQ(menu->CurrentState(), MenuState::ViewingMap);
    // The mode is asked of the class, not of one game, so a failed start has to reset it or the
    // next ordinary level would inherit it.
    EXPECT_FALSE(EndlessModeManager::IsPlayingEndlessMode()) << "the next level would begin as one";
}

TEST_F(ScreenFlowTest, ALevelLeftWhileItWaitsForItsWordsStaysLeft) {
    BeginOnMap();
    Post(PlayLevelButtonClicked);
    Frames(20);
    EXPECT_THAT(messages.Take(), Contains("UI_ShowBlockingThrobbler"));
    menu->AbortGame(MenuTransition::ExitToMap);
    // The pools arrive after the player has left. Aborting must have dropped the waiting start, or
    // this post would launch it.
    Post(PrePoolingReady);
    Frames(5);
    EXPECT_THAT(messages.Take(), Not(Contains("LaunchLevel")));
}

TEST_F(ScreenFlowTest, PausingAndGoingOnNeitherCostsALifeNorStartsAgain) {
    BeginInLevel();
    menu->OnPauseButtonClickedMsg();
    EXPECT_TRUE(GUIManager::IsScreenOpen(SRResources::CanvasScreens::GUI_LevelInfoDialog));
    menu->OnContinueButtonClickedMsg();
    Frames(20);
    EXPECT_EQ(menu->CurrentState(), MenuState::Playing);
    EXPECT_THAT(messages.Take(), Not(Contains("LaunchLevel")));
    // Starting took one of the five lives; pausing and going on must take no other.
    EXPECT_EQ(lives->Lives(), 4);

    menu->OnPauseButtonClickedMsg();
    // A win reported while the game is paused must not move the menu out of its pause.
    Post(GameWon);
    EXPECT_EQ(menu->CurrentState(), MenuState::Paused);
}

TEST_F(ScreenFlowTest, AfterALevelTheReplayReopensItsNodeOnTheMap) {
    BeginInLevel();
    // Names the node that the replay has to open again.
    NotificationCenter::Post(UI_SelectedMapNode, 4);
    Post(GameLost);
    Post(BoardDoorClosed);
    EXPECT_EQ(menu->CurrentState(), MenuState::GameOver);
    EXPECT_EQ(stats->GetNumLostForLevel(4), 1);
    messages.Take();
    menu->OnReplayButtonClickedMsg();
    // The whole list in its order: the game over screen is left first, then the node is selected,
    // and the bars come last, each message once.
    EXPECT_THAT(messages.Take(),
                ElementsAre("LeftGameOverScreen", "UI_SelectedMapNode", "ShowInfoBar", "ShowNewInfoBar"));
}

// The map answers the first node with the start of its level, inside the map's own entry.
TEST_F(ScreenFlowTest, ReplayingTheFirstLevelShowsNoBarsOverTheBoard) {
    // Registers itself for as long as it lives and must be removed before it goes, since the
    // listener holds its address. Play posts the click while the node's message is still being
    // delivered, so the menu is already Playing when its entry into the map continues; the rest of
    // that entry must then leave the bars hidden.
    struct FirstNode {
        FirstNode() { NotificationCenter::AddListener({this, &FirstNode::Play}, UI_SelectedMapNode); }
        ~FirstNode() { NotificationCenter::RemoveReceiver(this); }
        void Play() { NotificationCenter::Post(PlayLevelButtonClicked); }
    };
    BeginInLevel();
    Post(GameLost);
    // Created only now, so that it answers the node selected by the replay and not those from the
    // beginning.
    const FirstNode firstNode;
    messages.Take();
    menu->OnReplayButtonClickedMsg();
    EXPECT_EQ(menu->CurrentState(), MenuState::Playing);
    EXPECT_THAT(messages.Take(), Not(Contains("ShowInfoBar")));
}

TEST_F(ScreenFlowTest, WithoutLivesReplayingWaitsForThePurchaseOnce) {
    BeginInLevel();
    Post(GameLost);
    while (lives->Lives() > 0) lives->ConsumeLife(true);
    menu->OnReplayButtonClickedMsg();
    EXPECT_THAT(messages.Take(), Contains("DialogOpened"));
    EXPECT_EQ(menu->CurrentState(), MenuState::GameOver);
    // The purchase carries out the replay that was waiting. The second post finds nothing waiting
    // any more and must change nothing.
    Post(BoughtLives);
    EXPECT_EQ(menu->CurrentState(), MenuState::ViewingMap);
    Post(BoughtLives);
    EXPECT_EQ(menu->CurrentState(), MenuState::ViewingMap);
}

TEST_F(ScreenFlowTest, LeavingALevelTellsItsEndBeforeItIsRemoved) {
    BeginInLevel();
    menu->OnPauseButtonClickedMsg();
    messages.Take();
    menu->OnExitToMapClickedMsg();
    // Nothing is told at once, because the level is given up behind the fade. Within 0.7 s the end
    // is told, and "KillLevel" comes after "AbortedGame" and "GameLost", so that listeners can
    // still look at the level when they hear of its end.
    EXPECT_THAT(messages.Take(), IsEmpty());
    Frames(7);
    EXPECT_THAT(messages.Take(), ElementsAre("AbortedGame", "GameLost", "KillLevel", "ShowInfoBar", "ShowNewInfoBar"));

    // Pictures of the map that arrive after the next start don't uncover it.
    Post(PlayLevelButtonClicked);
    Frames(8);
    Post(RestoredAtlases);
    Frames(1);
    EXPECT_TRUE(SceneFader::Instance()->Host().IsActive());
    Frames(10);
    EXPECT_THAT(messages.Take(), Contains("LaunchLevel"));
}

TEST_F(ScreenFlowTest, ACallWhileALevelIsGivenUpDoesNotPauseIt) {
    BeginInLevel();
    auto& button = Object::Create("pause").Add<PauseButton>();
    Post(PlayerStartedPlaying);
    // Shows first that a call does pause a running level, so that the same call having no effect
    // below is due to the restart and not to the setup.
    button.OnApplicationPause(true);
    EXPECT_EQ(menu->CurrentState(), MenuState::Paused);
    menu->OnContinueButtonClickedMsg();
    menu->OnRestartButtonClickedMsg();
    // Two frames into the fade of the restart, with the old level still there.
    Frames(2);
    button.OnApplicationPause(true);
    EXPECT_EQ(menu->CurrentState(), MenuState::Playing);
}

TEST_F(ScreenFlowTest, ACallWhileADialogHoldsTheLevelDoesNotPauseItAgain) {
    BeginInLevel();
    auto& button = Object::Create("pause").Add<PauseButton>();
    Post(PlayerStartedPlaying);
    // Holds the pause until the test ends. Both ways to the pause menu, the call and the button,
    // must respect it.
    const GamePause::Scope dialog("dialog");
    button.OnApplicationPause(true);
    button.OnPauseClickedMsg();  // by a finger that was there before the dialog
    EXPECT_EQ(menu->CurrentState(), MenuState::Playing);
}

TEST_F(ScreenFlowTest, WhoIsCalledAwayFromAQuestionComesBackToIt) {
    BeginInLevel();
    auto& button = Object::Create("pause").Add<PauseButton>();
    Post(PlayerStartedPlaying);
    // The open question already stops the player, so the call must not lay the pause menu over it.
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_ModalDialog);
    button.OnApplicationPause(true);
    EXPECT_EQ(menu->CurrentState(), MenuState::Playing);
}

TEST_F(ScreenFlowTest, WhoMeetsTheLastGoalBehindTheCloudsHasWon) {
    // Other tests do without a board; this one needs a real level, so that LevelView::Current()
    // has something to win.
    Template::Make("play/Level")->SetActive(true);
    BeginInLevel();
    menu->OnExitToMapClickedMsg();
    Frames(2);
    // The win comes 0.2 s after the player asked to leave, while the fade is still closing. It has
    // to call off the exit: the level is not killed, and the cover goes away again.
    LevelView::Current()->Level()->ending.ThrowOffBoard(TilePuzzleTransition::WinGame);
    Frames(10);
    EXPECT_THAT(messages.Take(), Not(Contains("KillLevel")));
    EXPECT_FALSE(SceneFader::Instance()->Host().IsActive());
}

TEST_F(ScreenFlowTest, ALevelLeftWhileItStartsIsNotLaunched) {
    BeginOnMap();
    Post(PrePoolingReady);
    Post(PlayLevelButtonClicked);
    // Leaves 0.3 s into the fade. The pools are ready, so only the abort can stop the launch, and
    // the cover must not remain over the map.
    Frames(3);
    menu->AbortGame(MenuTransition::ExitToMap);
    Frames(30);
    EXPECT_THAT(messages.Take(), Not(Contains("LaunchLevel")));
    EXPECT_FALSE(SceneFader::Instance()->Host().IsActive());
}

TEST_F(ScreenFlowTest, ModalMessagesThatMadeRoomComeBackAFrameLater) {
    Begin();
    messages.Take();
    // The answer must not come inside this post, only in the next frame, so the first Take sees
    // the request alone.
    NotificationCenter::Post(UI_DequeueModalDialog, ModalDialogInfo{.titleKey = "title"});
    EXPECT_THAT(messages.Take(), ElementsAre("UI_DequeueModalDialog"));
    Frames(1);
    EXPECT_THAT(messages.Take(), ElementsAre("UI_ShowModalDialog"));
}

}  // namespace
