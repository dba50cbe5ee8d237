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

// For buttons of the newer screens.
class UIClickSound : public Component {
  public:
    SoundEvent sound = SoundEvent::ButtonClick;

    void OnClick();
    static void Describe(Class<UIClickSound>& c);
};

