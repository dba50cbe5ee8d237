// The spinner of the older screens: a sheet that darkens them until each request to show has had its release.
#pragma once

#include "core/SingleInstance.h"
#include "engine/draw/Sprite.h"

class BlockingThrobbler : public SingleInstance<BlockingThrobbler> {
  public:
    static constexpr float FULLY_OPAQUE = 0.8f;
    static constexpr float FULLY_TRANSPARENT = 0;
    static constexpr float FADE_TIME = 0.5f;

    Handle<Sprite> sceneFader;

    void OnStart() override;
    static void Describe(Class<BlockingThrobbler>& c);

  private:
    void OnShow();
    void OnHide();

    int fade = 0;
    int count = 0;
};
