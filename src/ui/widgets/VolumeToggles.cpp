/*
 * Switches sound effects or music between silent and full. VolumeToggle holds the course of a
 * click, and its two subclasses tell it which volume is meant. The state lives in SoundManager;
 * the buttons read it from there and keep no copy.
 */
#include "ui/widgets/VolumeToggles.h"

#include "engine/base/Text.h"
#include "ports/AnalyticsPort.h"
#include "ui/sound/SoundManager.h"

REGISTER(SoundToggle);
REGISTER(MusicToggle);

void VolumeToggle::OnStart() {
    if (const SoundManager* sounds = SoundManager::Instance()) SetEnabledState(Volume(*sounds) == 1);
}

void VolumeToggle::OnClick() {
    SoundManager* sounds = SoundManager::Instance();
    // Without a manager the look stays as it is and no event is sent.
    if (!sounds) return;
    const bool isOn = Volume(*sounds) == 0;
    SetVolume(*sounds, isOn ? 1.0f : 0.0f);
    SetEnabledState(isOn);
    // Reports the state after the click, not the one before it.
    Analytics::Get().SendEvent(Text(AnalyticsName(), isOn ? "On" : "Off"), {{"after_plays", levelsPlayed()}});
}

void VolumeToggle::Describe(Class<VolumeToggle>& c) {
    // Brings in the fields for the looks, which the subclasses include in turn through this class.
    c.Include<ToggleButton>();
    c.Handler("OnClick", &VolumeToggle::OnClick);
}

float SoundToggle::Volume(const SoundManager& sounds) const { return sounds.SfxVolume(); }
void SoundToggle::SetVolume(SoundManager& sounds, float volume) { sounds.SetSfxVolume(volume); }

float MusicToggle::Volume(const SoundManager& sounds) const { return sounds.MusicVolume(); }
void MusicToggle::SetVolume(SoundManager& sounds, float volume) { sounds.SetMusicVolume(volume); }
