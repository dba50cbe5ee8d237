// Components that play a sound chosen in the template: when their object is enabled, or clicked.
#pragma once

#include "engine/object/ClassInfo.h"
#include "ui/sound/SoundEvent.h"

class PlaySound : public Component {
  public:
    SoundEvent soundEvent = SoundEvent::Null;
    float delay = 0;

    void OnEnable() override;
    static void Describe(Class<PlaySound>& c);
};

class ReproduceSound : public Component {
  public:
    SoundEvent event_sound = SoundEvent::Null;

    void OnEnable() override;
    static void Describe(Class<ReproduceSound>& c);
};

// For buttons of the newer screens.
class UIClickSound : public Component {
  public:
    SoundEvent sound = SoundEvent::ButtonClick;

    void OnClick();
    static void Describe(Class<UIClickSound>& c);
};

// For anything touchable of the older screens.
class PlayUISound : public Component {
  public:
    SoundEvent soundEvent = SoundEvent::Null;

    void OnClick();
    static void Describe(Class<PlayUISound>& c);
};
