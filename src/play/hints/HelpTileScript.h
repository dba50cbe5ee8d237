// Shows how the time of a letter runs out: the ring around it empties from green to red, then the letter blinks.
#pragma once

#include "engine/draw/Sprite.h"

class HelpTileScript : public Component {
  public:
    Handle<Sprite> timerSprite;
    Handle<Sprite> letterBg;

    void OnEnable() override;
    static void Describe(Class<HelpTileScript>& c);

  private:
    void Show(float timeLeft);  // as a share
    void Blink();
};
