// A dark sheet over the older screens: nothing below it can be touched. One message takes it away, however many
// have asked for it.
#pragma once

#include "core/SingleInstance.h"
#include "engine/draw/Sprite.h"

class GameBlocker : public SingleInstance<GameBlocker> {
  public:
    static constexpr float FULLY_OPAQUE = 0.8f;
    static constexpr float FULLY_TRANSPARENT = 0;
    static constexpr float FADE_TIME = 0.5f;

    void OnStart() override;

  private:
    void OnShow();
    void OnHide();

    Handle<Sprite> sceneFader;
    int fade = 0;
};
