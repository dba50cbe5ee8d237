/*
 * Drives the game's start, from the boot scene or the splash to the game scene, with small scenes
 * that the tests write themselves. The fixture builds a temporary folder with a boot scene, a game
 * scene and the usual creatures, and points Template at it for as long as a test runs. The tests
 * then load a scene or send a message and count frames: fixed numbers where the order of steps
 * matters, FramesUntil where loading takes its own time. What must disappear is held by handles,
 * which turn false when their object is gone.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "app/boot/BootstrapLevelLoader.h"
#include "app/boot/CheckForOBB.h"
#include "core/prefs/QXPrefs.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/run/Scenes.h"
#include "tests/FramesUntil.h"
#include "tests/core/DrivenWorld.h"

namespace {

class BootTest : public DrivenWorld {
  protected:
    BootTest() {
        QXPrefs::DeleteAll();
        std::filesystem::create_directories(folder + "/scenes");
        // The line before also made the parent folder, without which this copy couldn't create its
        // target.
        std::filesystem::copy(usualFolder + "/creatures", folder + "/creatures");
        Template::SetFolder(folder);
        WriteScene("BootScene", R"({"components": [{"type": "BootstrapLevelLoader",
            "delayedObjects": ["first", "", "third"], "progressSlider": "bar", "character": "creature"}],
            "children": [{"name": "first", "active": false}, {"name": "third", "active": false},
                         {"name": "bar", "components": [{"type": "Sprite", "size": [100, 10]}, {"type": "ProgressBar"}]},
                         {"use": "creatures/LoadingCreature"}]})");
        WriteScene("GameScene", R"({"name": "menu"})");
    }
    ~BootTest() override {
        Template::SetFolder(usualFolder);
        std::filesystem::remove_all(folder);
    }

    void WriteScene(const std::string& name, const std::string& content) const {
        std::ofstream(folder + "/scenes/" + name + ".json") << content;
    }
    // Initialised before the constructor's body points Template elsewhere, so that the destructor
    // can put the usual folder back.
    const std::string usualFolder = Template::Folder();
    const std::string folder = testing::TempDir() + "boot";
};

TEST_F(BootTest, WakesThePartsOneAFrameThenLoadsAndWaitsForTheWalk) {
    Object* boot = Scenes::Load("BootScene");
    ASSERT_NE(boot, nullptr);
    const BootstrapLevelLoader* loader = boot->GetInChildren<BootstrapLevelLoader>();
    // Copied out of the loader before any frame runs, since the loader itself goes with the boot
    // scene.
    const Handle<Object> first = loader->delayedObjects[0];
    const Handle<Object> third = loader->delayedObjects[2];
    const Handle<LoadingCharacter> creature = loader->character;
    const Handle<ProgressBar> bar = loader->progressSlider;

    Frames(1);
    EXPECT_FALSE(first->IsActive());
    Frames(1);
    EXPECT_TRUE(first->IsActive());
    // The empty entry between the two takes a frame of its own: the first part wakes in frame 2,
    // nothing in frame 3, the third in frame 4.
    Frames(1);
    EXPECT_FALSE(third->IsActive());
    Frames(1);
    EXPECT_TRUE(third->IsActive());
    EXPECT_EQ(QXPrefs::GetInt("NumBoots"), 1);

    ASSERT_TRUE(FramesUntil([&] { return bar->Value() == 1; }, 0.05));
    // A full bar means that the game is loaded, not that it is shown: it stays inactive until the
    // creature has gone.
    EXPECT_FALSE(Scenes::Find("GameScene")->IsActive());
    EXPECT_TRUE(creature);
    EXPECT_TRUE(FramesUntil([&] { return !creature; }, 0.05));
    EXPECT_TRUE(Scenes::Find("GameScene")->IsActive());
    EXPECT_EQ(Scenes::Find("BootScene"), nullptr);
}

TEST_F(BootTest, TheGameIsReadyWhenTheSplashFades) {
    WriteScene("SplashScene", R"({"name": "splash", "components": [{"type": "SplashScreen", "image": "picture"}],
        "children": [{"name": "picture", "components": [{"type": "Panel"}]}]})");
    const Handle<Panel> picture = Scenes::Load("SplashScene")->GetInChildren<Panel>();
    const auto isGameActive = [] { return Scenes::Find("GameScene") && Scenes::Find("GameScene")->IsActive(); };
    // Tiny frames let the loading finish while hardly any game time passes: FramesUntil runs at
    // most 10,000 frames here, which is one second on the driven clock. So the picture must still
    // be opaque afterwards.
    EXPECT_TRUE(FramesUntil(isGameActive, 0.0001));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->alpha, 1);
    Frames(20);
    EXPECT_FALSE(picture);
}

TEST_F(BootTest, LargeFilesThatComeApartAreFetchedFirst) {
    struct Store : ExpansionFiles {
        bool isFetched = false;
        int questions = 0;
        bool AreNeeded() override { return true; }
        std::optional<std::string> Folder() override { return "files"; }
        // Questions count only once the fetch has begun, because && stops before the increment.
        // The first three then get false and the fourth true, as if the download took a while.
        bool HasMainFile(const std::string&) override { return isFetched && ++questions > 3; }
        void Fetch() override { isFetched = true; }
    } store;
    Port<ExpansionFiles>::Register(&store);
    auto& check = Object::Create("check").Add<CheckForOBB>();
    check.nextScene = "GameScene";
    check.ContinueAfterSplashScreenMsg();
    // The message doesn't fetch at once: after 14 frames nothing has been asked for, after 24 it
    // has.
    Frames(14);
    EXPECT_FALSE(store.isFetched);
    Frames(10);
    EXPECT_TRUE(store.isFetched);
    EXPECT_FALSE(Scenes::Find("GameScene"));
    EXPECT_TRUE(FramesUntil([] { return Scenes::Find("GameScene") != nullptr; }, 0.05));
    // The port holds the address of a local object, so it must be cleared before that goes. The
    // checks above are EXPECT, which carry on after a failure and let this line run.
    Port<ExpansionFiles>::Register(nullptr);
}

}  // namespace
