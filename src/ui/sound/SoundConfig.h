// How each sound effect plays. The numbers come from assets/sounds/events.json.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/sound/SoundClip.h"
#include "ui/sound/SoundEvent.h"

enum class SoundCategory : int { None, SFX, UI, Letters };

template <>
inline constexpr EnumMember<SoundCategory> enumMembers<SoundCategory>[] = {{SoundCategory::None, "None"},
                                                                           {SoundCategory::SFX, "SFX"},
                                                                           {SoundCategory::UI, "UI"},
                                                                           {SoundCategory::Letters, "Letters"}};

struct SoundConfig {
    SoundEvent soundEvent = SoundEvent::Null;
    bool isReference = false;  // plays as another event does, on a channel of its own
    SoundEvent reference = SoundEvent::Null;
    float volume = 1;
    float pitch = 1;
    std::vector<ClipRef> randomClips = {};
    bool hasLookedForClips = false;
    SoundCategory soundCategory = SoundCategory::SFX;
    double lastTimePlayed = 0;  // in frames; 0: never
    int lastClipIndexPlayed = 0;

    bool CanHaveClips() const;
    // Rarely the one that was drawn last; none without clips.
    ClipRef DrawClip();
};

struct SoundTable {
    std::array<SoundConfig, soundEventCount> soundConfigs;
    std::array<float, 4> categoryVolume;
};

// What the file doesn't tell, or can't, stays at its default; faults are logged.
SoundTable ReadSoundTable(const std::string& path);
