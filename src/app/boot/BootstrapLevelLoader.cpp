/*
 * Runs the boot scene as one routine that OnStart begins: wake the delayed objects, load the
 * starting scene, then let it take over. The scene is held back until the last step, so the
 * character's walk decides when the change happens.
 */
#include "app/boot/BootstrapLevelLoader.h"

#include "app/boot/SplashScreen.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/run/Scenes.h"

REGISTER(BootstrapLevelLoader);

void BootstrapLevelLoader::Describe(Class<BootstrapLevelLoader>& c) {
    c.Field("delayedObjects", &BootstrapLevelLoader::delayedObjects);
    c.Field("startingLevelName", &BootstrapLevelLoader::startingLevelName);
    c.Field("progressSlider", &BootstrapLevelLoader::progressSlider);
    c.Field("character", &BootstrapLevelLoader::character);
}

void BootstrapLevelLoader::OnStart() {
    QXPrefs::SetInt("NumBoots", QXPrefs::GetInt("NumBoots") + 1);  // the next save takes it along
    Start(LoadNextScene());
}

Routine BootstrapLevelLoader::LoadNextScene() {
    co_await NextFrame();
    for (std::size_t i = 0; i < delayedObjects.size(); ++i) {
        // An empty handle is skipped but still costs its frame: three entries take three frames,
        // filled or not.
        if (delayedObjects[i]) delayedObjects[i]->SetActive(true);
        co_await NextFrame();
    }

    constexpr float loaded = 0.9f;  // where a held scene waits for its activation
    const std::shared_ptr<SceneLoad> load = Scenes::LoadInBackground(startingLevelName);
    while (load->Progress() < loaded) {
        // Ends the routine for good: neither the activation nor Remove follows.
        if (load->Stage() == SceneLoad::State::Failed) co_return;  // the log says why
        // Scaled to the holding point, so a progress of 0.45 shows as half a bar.
        UpdateLoadingProgressBar(load->Progress() / loaded);
        co_await NextFrame();
    }
    UpdateLoadingProgressBar(1);

    // What follows holds the load, not this loader, which ends here.
    const auto begin = [load] { load->AllowActivation(); };
    // Behind the splash picture, or without a character, there is no walk to watch and the scene
    // may begin at once.
    const bool isSeen = character && !SplashScreen::HidesAll();
    isSeen ? character->WalkXTo(25, begin) : begin();
    Remove();
}

void BootstrapLevelLoader::UpdateLoadingProgressBar(float progress) {
    if (progressSlider) progressSlider->SetValue(progress);
}
