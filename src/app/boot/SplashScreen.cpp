/*
 * Keeps a picture over the change of scenes while the next one loads. OnStart begins the load
 * whether or not there is a picture; ShowImage takes the picture away later, and hidesAll tells
 * others when it covers everything.
 */
#include "app/boot/SplashScreen.h"

#include "core/tween/MyTween.h"
#include "engine/run/Scenes.h"

REGISTER(SplashScreen);

void SplashScreen::Describe(Class<SplashScreen>& c) {
    c.Field("image", &SplashScreen::image);
    c.Field("cover", &SplashScreen::cover);
    c.Field("showsImage", &SplashScreen::showsImage);
    c.Field("nextScene", &SplashScreen::nextScene);
}

void SplashScreen::OnStart() {
    if (showsImage && image) {
        // Otherwise the picture would go with this scene.
        Host().Persist();
        hidesAll = true;
        Start(ShowImage());
    }
    // The load waits for a frame of its own: it destroys this scene.
    Scenes::LoadInBackground(nextScene)->AllowActivation();
}

Routine SplashScreen::ShowImage() {
    co_await Seconds(VISIBLE_TIME);
    // Off before the fade, as the scene shows through from then on; the picture is gone after 1.25
    // + 0.5 = 1.75 seconds.
    hidesAll = false;
    image->isTouchable = false;
    if (cover) cover->SetActive(false);
    const auto fade = [this](float alpha) { image->alpha = alpha; };
    MyTween::ValueTo(*this, 1, 0, FADE_TIME, fade, {.OnComplete = [this] { Destroy(); }});
}
