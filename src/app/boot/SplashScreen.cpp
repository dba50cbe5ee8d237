#include "app/boot/SplashScreen.h"

#include "core/tween/MyTween.h"
#include "engine/run/Scenes.h"

static const Registered<SplashScreen> registered("SplashScreen");

void SplashScreen::Describe(Class<SplashScreen>& c) {
    c.Field("image", &SplashScreen::image);
    c.Field("showsImage", &SplashScreen::showsImage);
    c.Field("nextScene", &SplashScreen::nextScene);
}

void SplashScreen::OnStart() { Start(ShowImage()); }

// The load waits for a frame's end of its own: it destroys this scene.
Routine SplashScreen::ShowImage() {
    if (showsImage && image) {
        const auto fade = [this](float alpha) { image->alpha = alpha; };
        MyTween::ValueTo(*this, 1, 0, 0.5f, fade, {.delay = 1.25f});
        co_await Seconds(1.75);
    }
    const std::shared_ptr<SceneLoad> load = Scenes::LoadInBackground(nextScene);
    load->AllowActivation();
}
