/*
 * Drives SaveWatch against a disk that takes no new data and then recovers. The fixture makes the
 * first Save fail; the test then moves Flow from playing to the map while OnShow collects the
 * dialogs that are posted. Calling their onOk or onCancel stands for the player's answer, and Free
 * lets writing succeed again.
 */
#include "core/prefs/SaveWatch.h"

#include <signal.h>
#include <sys/resource.h>
#include <unistd.h>

#include <filesystem>

#include "core/messages/NotificationCenter.h"
#include "engine/storage/Preferences.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "tests/core/DrivenWorld.h"

namespace {

struct Flow : ScreenFlowPort {
    MenuState CurrentState() const override { return state; }
    MenuState state = MenuState::Playing;
};

// On a disk that takes nothing more until Free is called.
class SaveWatchTest : public DrivenWorld {
  protected:
    SaveWatchTest() {
        Port<ScreenFlowPort>::Register(&flow);
        NotificationCenter::AddListener({this, &SaveWatchTest::OnShow}, NotificationType::UI_ShowModalDialog);
        Object::Create("watch").Add<SaveWatch>();
        Preferences::Open(folder / "preferences");
        // Writing past the limit raises SIGXFSZ, which would end the process; once that is
        // ignored, the write merely fails with an error.
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &usual);
        // Only the soft limit drops to 0. The hard one must stay, since an unprivileged process
        // could not raise it again.
        const rlimit nothing{0, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
        Preferences::SetInt("coins", 7);
        Preferences::Save();
    }
    ~SaveWatchTest() override {
        // The limit holds for the whole process, so it has to be lifted before later tests write
        // files.
        Free();
        NotificationCenter::RemoveReceiver(this);
        Port<ScreenFlowPort>::Register(nullptr);
        Preferences::Close();
        std::filesystem::remove_all(folder);
    }
    void Free() const { setrlimit(RLIMIT_FSIZE, &usual); }
    void OnShow(const Notification& note) { shown.push_back(note.Get<ModalDialogInfo>()); }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Text("save_watch_", getpid());
    const Log::Capture log;
    rlimit usual{};
    Flow flow;
    std::vector<ModalDialogInfo> shown;
};

TEST_F(SaveWatchTest, TellsOnTheMapAndSavesOnceThatGoes) {
    Frames(100);
    EXPECT_TRUE(shown.empty()) << "nobody is disturbed within a level";
    flow.state = MenuState::ViewingMap;
    Frames(100);
    ASSERT_EQ(shown.size(), 1u);
    shown[0].onOk();
    Frames(100);
    ASSERT_EQ(shown.size(), 2u) << "it still fails";
    shown[1].onCancel();
    Frames(1000);
    EXPECT_EQ(shown.size(), 2u) << "who would rather play on is left in peace";
    Free();
    Frames(100);
    EXPECT_EQ(Preferences::CurrentTrouble(), Preferences::Trouble::None);
    // Opening the file anew shows that the 7 reached the disk and not just memory.
    Preferences::Open(folder / "preferences");
    EXPECT_EQ(Preferences::GetInt("coins"), 7);
}

}  // namespace
