/*
 * Checks the components that templates use for sound: the toggle that switches the music volume
 * and the ones that play a sound on a click or on being shown. The fixture creates the
 * SoundManager and announces the menu before each test. Volumes are read back from the manager,
 * and analytics events from a recorder that stands in the port for the length of a test.
 */
#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "engine/input/Button.h"
#include "ports/AnalyticsPort.h"
#include "tests/core/DrivenWorld.h"
#include "ui/sound/PlaySound.h"
#include "ui/sound/SoundManager.h"
#include "ui/widgets/VolumeToggles.h"

namespace {

struct Recorder : AnalyticsPort {
    Recorder() { Analytics::Register(this); }
    ~Recorder() override { Analytics::Register(nullptr); }
    void SendEvent(std::string_view name, const AnalyticsProperties& properties, const EconomyChange&) override {
        // Expects the first property to be an int; an event without one would throw here.
        events += Text(name, " ", std::get<int>(properties.at(0).second), "; ");
    }
    std::string events;
};

class SoundComponentsTest : public DrivenWorld {
  protected:
    SoundComponentsTest() {
        QXPrefs::DeleteAll();
        sounds = &Object::Create("sounds").Add<SoundManager>();
        NotificationCenter::Post(NotificationType::MenuStarted);
        Frames(1);
    }
    SoundManager* sounds;
};

TEST_F(SoundComponentsTest, TheSwitchesTurnVolumesOffAndOn) {
    Recorder recorder;
    // Fixes the number of levels that the toggle sends along, the 7 in the events below.
    VolumeToggle::levelsPlayed = [] { return 7; };
    sounds->SetMusicVolume(0.4f);
    Object& object = Object::Create("switches");
    Object& on = Object::Create("on", &object);
    Object& off = Object::Create("off", &object);
    Button& button = object.Add<Button>();
    auto& music = object.Add<MusicToggle>();
    music.enabledSprite = on;
    music.disabledSprite = off;
    Frames(1);
    EXPECT_FALSE(on.IsActive()) << "only the full volume shows as on";
    // A volume of 0.4 shows as off but is not silent, so the first click goes to 0. The second
    // goes to full volume and not back to 0.4.
    button.Click();
    EXPECT_EQ(sounds->MusicVolume(), 0);
    EXPECT_TRUE(off.IsActive());
    button.Click();
    EXPECT_EQ(sounds->MusicVolume(), 1);
    EXPECT_TRUE(on.IsActive());
    EXPECT_EQ(sounds->SfxVolume(), 1);
    EXPECT_EQ(recorder.events, "Music Toggled Off 7; Music Toggled On 7; ");
}

TEST_F(SoundComponentsTest, TemplatesPlaySoundsOnClickAndWhenShown) {
    Object& object = Object::CreateInactive("button");
    Button& button = object.Add<Button>();
    object.Add<UIClickSound>();
    auto& shown = object.Add<PlaySound>();
    // Set while the object is still inactive, as the sound is started by activation.
    shown.soundEvent = SoundEvent::PanelIn;
    shown.delay = 0.25f;
    object.SetActive(true);
    EXPECT_FALSE(SoundManager::IsPlaying(SoundEvent::PanelIn));
    // Three frames are enough to pass the delay of 0.25.
    Frames(3);
    EXPECT_TRUE(SoundManager::IsPlaying(SoundEvent::PanelIn));
    button.isInteractable = false;
    button.Click();
    EXPECT_FALSE(SoundManager::IsPlaying(SoundEvent::ButtonClick));
    button.isInteractable = true;
    button.Click();
    EXPECT_TRUE(SoundManager::IsPlaying(SoundEvent::ButtonClick));
}

}  // namespace
