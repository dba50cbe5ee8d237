/*
 * Checks screens built from templates in a real World: a blocker and a progress dialog driven by
 * posted notifications, and root dialogs driven through WindowManager. A test makes the object,
 * switches it on, posts or calls, and then lets frames run, since opening and closing take time.
 * The world, both screen stacks, the preferences and the texts are shared by the whole process, so
 * TearDown empties them for the next test.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "devtools/trials/OperationInProgressDialog.h"
#include "devtools/trials/WindowManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/text/Localization.h"

namespace {

struct Page : UIScreenBase {
    void ShowData() override {}
};

class OlderScreens : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        QXPrefs::SetString("Language", "English");
        Localization::Unload();
    }
    void TearDown() override {
        World::Clear();
        ScreenStack::Newer().Reset();
        ScreenStack::Older().Reset();
        QXPrefs::DeleteAll();
        Localization::Unload();
    }
    // Counts a frame as a thirtieth of a second, so Wait(3) runs about 90 frames.
    static void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 30) RunFrame();
    }
    // As a member it is made before SetUp and destroyed after TearDown, so it spans both.
    const Log::Capture quiet;
};

TEST_F(OlderScreens, OneMessageTakesTheBlockerAwayHoweverManyAskedForIt) {
    Object& blocker = *Template::Make("older/GameBlocker", &World::SceneRoot());
    blocker.SetActive(true);
    RunFrame();
    NotificationCenter::Post(NotificationType::UI_ShowGameBlocker);
    NotificationCenter::Post(NotificationType::UI_ShowGameBlocker);
    Wait(0.6);
    EXPECT_TRUE(blocker.IsActive());
    // Two requests to show stand against one to hide: the blocker must not count them.
    NotificationCenter::Post(NotificationType::UI_HideGameBlocker);
    Wait(0.6);
    EXPECT_FALSE(blocker.IsActive());
}

TEST_F(OlderScreens, AnOperationCountsDownAndCanBeCancelledOnce) {
    Object& dialog = *Template::Make("older/OperationInProgress", &World::SceneRoot());
    dialog.SetActive(true);
    // Switching it on does not leave it showing. Only the notification below brings it up.
    EXPECT_FALSE(dialog.IsActive());
    int cancelled = 0;
    NotificationCenter::Post(
        NotificationType::UI_ShowOperationInProgressDialog,
        OperationInProgressDialogInfo{
            .titleKey = "button.ok", .textKey = "", .onCancel = [&cancelled] { ++cancelled; }, .timeOut = 2.6f});
    EXPECT_TRUE(dialog.IsActive());
    RunFrame();
    const Label& seconds = *dialog.FindDeep("seconds")->Get<Label>();
    EXPECT_EQ(seconds.text, "3");
    // Three seconds outlast the timeOut of 2.6, so the label is empty by then, yet onCancel has
    // not been called.
    Wait(3);
    EXPECT_EQ(seconds.text, "");
    EXPECT_TRUE(dialog.IsActive()) << "the end of the count ends nothing else";
    dialog.Send("OnCloseClickedButtonMsg");
    // The dialog is still closing when the second click arrives, and that click must not call
    // onCancel again.
    dialog.Send("OnCloseClickedButtonMsg");
    EXPECT_EQ(cancelled, 1);
    Wait(1.2);
    EXPECT_FALSE(dialog.IsActive());
}

TEST_F(OlderScreens, RootDialogsAreMadeOnceAndClosedLikeOthers) {
    static const ResourceRef notice("InternetRequirement", "older/InternetRequirement");
    static const ResourceRef missing("Missing", "older/Missing");
    EXPECT_EQ(WindowManager::GetUI(notice), nullptr) << "nothing can hold it yet";
    Object& layer = Object::Create("layer");
    // The layer parent is given by name, "panel", and has to match the child described beside it.
    // Its Panel later takes the depth that is passed to Show.
    Object& windows =
        *Template::MakeFrom(Json{{"components", {{{"type", "WindowManager"}, {"enabledLayerParent", "panel"}}}},
                                 {"children", {{{"name", "panel"}, {"components", {{{"type", "Panel"}}}}}}}},
                            "windows", &layer);
    windows.SetActive(true);
    EXPECT_EQ(WindowManager::GetUI(missing), nullptr);

    UIScreenBase& below = Object::CreateInactive("below").Add<Page>();
    below.Open();
    int shown = 0;
    WindowManager::Show(notice, 7, [&shown] { ++shown; });
    WindowManager::Show(notice, 7, [&shown] { ++shown; });
    EXPECT_EQ(shown, 1) << "it shows already";
    EXPECT_EQ(windows.FindChild("panel")->Get<Panel>()->depth, 7);
    // A handle rather than a reference, because it turns false once the dialog is destroyed, which
    // the end of the test relies on.
    const Handle<ScreenBase> dialog = WindowManager::GetUI(notice);
    Wait(1.2);
    EXPECT_TRUE(dialog->Host().IsActive());
    // The dialog closes the page beneath it while it shows, and hiding the dialog opens that page
    // again.
    EXPECT_FALSE(below.IsOpen());
    WindowManager::Hide(notice, true, true);
    Wait(1.2);
    EXPECT_FALSE(dialog);
    EXPECT_TRUE(below.IsOpen());
}

}  // namespace
