// The switches for sound effects and for music.
#pragma once

#include <functional>

#include "ui/widgets/ToggleButton.h"

class SoundManager;

// The common part of both switches. A subclass supplies access to its volume and the start of its
// event name; OnStart and OnClick work through these alone.
class VolumeToggle : public ToggleButton {
  public:
    // One function for all the switches, called anew for each event. It may be replaced, but not
    // by an empty one: calling that throws.
    static inline std::function<int()> levelsPlayed = [] { return 0; };  // for the report

    void OnStart() override;
    void OnClick();
    static void Describe(Class<VolumeToggle>& c);

  protected:
    virtual float Volume(const SoundManager& sounds) const = 0;
    virtual void SetVolume(SoundManager& sounds, float volume) = 0;
    // Has to end in a space, since "On" or "Off" follows directly, as in "Sound Toggled On".
    virtual const char* AnalyticsName() const = 0;
};

class SoundToggle : public VolumeToggle {
  public:
    static void Describe(Class<SoundToggle>& c) { c.Include<VolumeToggle>(); }

  private:
    float Volume(const SoundManager& sounds) const override;
    void SetVolume(SoundManager& sounds, float volume) override;
    const char* AnalyticsName() const override { return "Sound Toggled "; }
};

class MusicToggle : public VolumeToggle {
  public:
    static void Describe(Class<MusicToggle>& c) { c.Include<VolumeToggle>(); }

  private:
    float Volume(const SoundManager& sounds) const override;
    void SetVolume(SoundManager& sounds, float volume) override;
    const char* AnalyticsName() const override { return "Music Toggled "; }
};
