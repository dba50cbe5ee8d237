/*
 * Opens, covers and closes real screens through GUIManager, to see when showing a screen reuses
 * the one that exists, when it fills it again and when it makes another.
 */
#include "ui/screens/GUIManager.h"

#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/text/Label.h"
#include "tests/core/DrivenWorld.h"
#include "ui/screens/SRResources.h"

namespace {

using SRResources::CanvasScreens::GUI_ModalDialog;
using SRResources::CanvasScreens::GUI_SettingsDialog;

class GUIManagerTest : public DrivenWorld {
  protected:
    GUIManagerTest() { screen = GUIManager::ShowGUI(GUI_SettingsDialog); }
    ~GUIManagerTest() override {
        GUIManager::DisableGUI(GUI_SettingsDialog);
        GUIManager::DisableGUI(GUI_ModalDialog);
        QXPrefs::DeleteAll();
    }
    // The same one, and whether it filled itself anew.
    bool ShowFills() {
        // The label is emptied first, so any text in it afterwards was written by this call to
        // ShowGUI. If the screen was open already, nothing fills it and the label stays empty.
        std::string& filled = screen->Host().FindDeep("version")->FindChild("number")->Get<Label>()->text;
        filled.clear();
        EXPECT_EQ(GUIManager::ShowGUI(GUI_SettingsDialog), screen.Get());
        return !filled.empty();
    }

    Handle<UIScreenBase> screen;
    const Log::Capture log;
};

TEST_F(GUIManagerTest, OpensWhatIsHiddenOrOnItsWayOut) {
    EXPECT_FALSE(ShowFills()) << "it is open";
    // After one frame the settings are still on their way out, after twenty they are hidden. Both
    // must lead back to the same screen, filled anew.
    for (const int framesHidden : {1, 20}) {
        UIScreenBase* above = GUIManager::ShowGUI(GUI_ModalDialog);
        Frames(framesHidden);
        EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_SettingsDialog)) << "it waits below";
        EXPECT_TRUE(ShowFills());
        Frames(20);
        EXPECT_TRUE(screen->IsOpen());
        EXPECT_FALSE(above->IsOpen());
        GUIManager::DisableGUI(GUI_ModalDialog);
    }
}

TEST_F(GUIManagerTest, AClosedScreenIsMadeAnew) {
    screen->CloseScreen();
    const UIScreenBase* next = GUIManager::ShowGUI(GUI_SettingsDialog);
    EXPECT_NE(next, screen.Get()) << "the other still slides away";
    Frames(20);
    EXPECT_TRUE(next->IsOpen());
    // The handle outlives the closed screen and turns empty once that is destroyed.
    EXPECT_FALSE(screen);

    static const ResourceRef missing("CanvasScreens/GUI_Missing");
    EXPECT_EQ(GUIManager::ShowGUI(missing), nullptr);
    EXPECT_FALSE(GUIManager::IsScreenOpen(missing));
}

}  // namespace
