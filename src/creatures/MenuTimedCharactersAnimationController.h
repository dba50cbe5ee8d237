// The menu's show: creatures walk in, dance by the music's clock, and leave before the tune begins again.
#pragma once

#include <string>
#include <vector>

#include "creatures/MenuCharacter.h"
#include "engine/sound/SoundChannel.h"

class Notification;

struct MenuCharacterTiming {
    float time = 0;  // seconds from the start of the music
    std::string animation;
    std::string onCompleteAnimation;  // follows it
};
bool Read(const Json& json, MenuCharacterTiming& value, FieldContext& context);

class MenuTimedCharactersAnimationController : public Component {
  public:
    std::vector<Handle<MenuCharacter>> characters;
    std::string menuMusicClip = "MenuTheme";
    std::vector<MenuCharacterTiming> timings;  // by time

    // The player goes on: whoever is there jumps.
    void HopTogether();

    void OnCreate() override;
    void OnDisable() override { StopAll(); }
    static void Describe(Class<MenuTimedCharactersAnimationController>& c);

  private:
    void OnStartedMusic(const Notification& note);
    // The music loops by itself; each round of it is a cycle.
    Routine Show(const SoundChannel* channel);
    void Animate(const MenuCharacterTiming& timing);
};
