// The publisher's picture. The game wakes and loads behind it.
#pragma once

#include <string>

#include "engine/draw/Panel.h"

class SplashScreen : public Component {
  public:
    static constexpr float VISIBLE_TIME = 1.25f;
    static constexpr float FADE_TIME = 0.5f;

    Handle<Panel> image;
    Handle<Object> cover;  // spares the drawing of what nobody sees yet
    bool showsImage = true;
    std::string nextScene = "BootScene";

    // What happens now is seen by nobody.
    static bool HidesAll() { return hidesAll; }

    void OnStart() override;
    void OnDestroy() override { hidesAll = false; }
    static void Describe(Class<SplashScreen>& c);

  private:
    Routine ShowImage();

    static inline bool hidesAll = false;
};
