// The publisher's picture, which starts the application and leads to the boot scene.
#pragma once

#include <string>

#include "engine/draw/Panel.h"

class SplashScreen : public Component {
  public:
    Handle<Panel> image;
    bool showsImage = true;
    std::string nextScene = "BootScene";

    void OnStart() override;
    static void Describe(Class<SplashScreen>& c);

  private:
    Routine ShowImage();
};
