/*
 * Checks that the game doesn't start over a save that it can't read, and that a login asked for at
 * the gate waits for a fitting moment. The fixture writes a real save, and the tests lock it or
 * overwrite it with rubbish. They then go the way of a start: Preferences::Open finds the state of
 * the file, SaveGate::FirstScene chooses the scene by it, and the loaded scene shows a dialog
 * whose buttons the test presses. Opening again stands for the next start of the game.
 */
#include "app/boot/SaveGate.h"

#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>

#include "app/boot/LostSaveDialog.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/run/Scenes.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ports/SocialPort.h"
#include "tests/FramesUntil.h"
#include "tests/core/DrivenWorld.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

class SaveGateTest : public DrivenWorld {
  protected:
    SaveGateTest() {
        NotificationCenter::AddListener({this, &SaveGateTest::OnShow}, NotificationType::UI_ShowModalDialog);
        Preferences::Open(file);
        // A value to recognise the save by: if it is still 60 at the end, nothing was lost or
        // begun anew.
        Preferences::SetInt("numOfLevelsCompleted", 60);
        Preferences::Close();
    }
    ~SaveGateTest() override {
        NotificationCenter::RemoveReceiver(this);
        Preferences::Close();
        std::filesystem::remove_all(std::filesystem::path(file).parent_path());
    }
    // Keeps the dialogs' data, so that a test can press a button later by calling onOk.
    void OnShow(const Notification& note) { shown.push_back(note.Get<ModalDialogInfo>()); }

    const std::string file = std::filesystem::temp_directory_path() / Text("save_gate_", getpid()) / "preferences";
    const Log::Capture log;
    std::vector<ModalDialogInfo> shown;
};

TEST_F(SaveGateTest, StandsUntilTheSaveCanBeRead) {
    EXPECT_EQ(SaveGate::FirstScene("SplashScene"), "SplashScene");
    sqlite3* other = nullptr;
    sqlite3_open(file.c_str(), &other);
    // A second connection holds the file as another program might. The transaction is left open,
    // so the lock lasts until the connection closes. WHERE 0 matches no row, so the save itself
    // stays as it is.
    sqlite3_exec(other, "PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE; DELETE FROM preferences WHERE 0", nullptr,
                 nullptr, nullptr);
    Preferences::Open(file);
    ASSERT_EQ(SaveGate::FirstScene("SplashScene"), "SaveGateScene");
    Scenes::Load("SaveGateScene");
    Frames(1);
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0].titleKey, "save.unreadable.title");
    // OK tries again. The lock is still there, so a second dialog must follow instead of the game.
    shown[0].onOk();
    Frames(10);
    EXPECT_EQ(shown.size(), 2u) << "it is still locked";

    // Closing rolls back the open transaction and frees the file.
    sqlite3_close(other);
    shown[1].onOk();
    EXPECT_TRUE(FramesUntil([] { return Scenes::Find("SplashScene") != nullptr; }, 0.1));
    EXPECT_EQ(Preferences::GetInt("numOfLevelsCompleted"), 60);
    EXPECT_EQ(shown.size(), 2u);
}

TEST_F(SaveGateTest, TellsOfALossUntilItIsAnswered) {
    // Both the save and its copy become 5000 letters, which is no SQLite file, so neither can
    // stand in for the other.
    for (const char* ending : {"", ".copy"}) Files::Write(file + ending, std::string(5000, 'x'));
    // Two starts without an answer: seeing the dialog once isn't enough to let the game go on.
    for (int start = 0; start < 2; ++start) {
        Preferences::Open(file);
        ASSERT_EQ(SaveGate::FirstScene("SplashScene"), "SaveGateScene") << start;
        Scenes::Load("SaveGateScene");
        Frames(1);
    }
    auto* dialog = World::FindFirst<LostSaveDialog>();
    ASSERT_TRUE(dialog);
    // Beginning anew is an answer, so the next start goes straight to the splash.
    dialog->OnBeginAnewButtonMsg();
    Frames(30);
    Preferences::Open(file);
    EXPECT_EQ(SaveGate::FirstScene("SplashScene"), "SplashScene");
}

TEST_F(SaveGateTest, TellsOfALossAgainWhereTheGameEndedBeforeTheHelpCame) {
    for (const char* ending : {"", ".copy"}) Files::Write(file + ending, std::string(5000, 'x'));
    Preferences::Open(file);
    ASSERT_EQ(SaveGate::FirstScene("SplashScene"), "SaveGateScene");
    Scenes::Load("SaveGateScene");
    Frames(1);
    // Writing for help isn't an answer yet: if the game ends before help has come, the next start
    // must tell of the loss again.
    World::FindFirst<LostSaveDialog>()->OnWriteButtonMsg();
    Frames(30);
    Preferences::Open(file);
    EXPECT_EQ(SaveGate::FirstScene("SplashScene"), "SaveGateScene");
}

TEST_F(SaveGateTest, ALoginWaitsUntilThePlayerRestsOnTheMap) {
    // One object stands for both ports, the screen the player is on and the login, so the test can
    // change the one and count the other.
    struct Game : ScreenFlowPort, SocialPort {
        MenuState CurrentState() const override { return state; }
        void LogIn() override { ++logins; }
        MenuState state = MenuState::Playing;
        int logins = 0;
    } game;
    Port<ScreenFlowPort>::Register(&game);
    Port<SocialPort>::Register(&game);
    // The login is asked for while the state is Playing, and before the managers that will carry
    // it out exist. The wish has to last until they do.
    GUIManager::ShowGUI<LostSaveDialog>(SRResources::CanvasScreens::GUI_LostSaveDialog)->OnLogInButtonMsg();
    Object::Create("stats").Add<StatsManager>();
    Object::Create("chests").Add<RewardChestManager>();
    WindowsManager& windows = Object::Create("windows").Add<WindowsManager>();
    RemoteValues::LetAllRead();
    Frames(300);
    EXPECT_EQ(game.logins, 0) << "the first lesson runs";
    game.state = MenuState::ViewingMap;
    // Nothing but the state has changed since the 300 frames without a login. Now one must come,
    // and not a second in the frames after it.
    windows.CheckProcessQueuedRewards();
    Frames(10);
    EXPECT_EQ(game.logins, 1);
    // `game` is a local object, so both ports must let go of it before the test returns.
    Port<ScreenFlowPort>::Register(nullptr);
    Port<SocialPort>::Register(nullptr);
}

}  // namespace
