// Wakes the boot scene piece by piece, loads the game's scene behind a progress bar, and lets it begin when
// the loading creature has walked off.
#pragma once

#include <string>
#include <vector>

#include "creatures/LoadingCharacter.h"
#include "ui/widgets/ProgressBar.h"

class BootstrapLevelLoader : public Component {
  public:
    std::vector<Handle<Object>> delayedObjects;  // one a frame
    std::string startingLevelName = "GameScene";
    Handle<ProgressBar> progressSlider;
    Handle<LoadingCharacter> character;

    void OnStart() override;
    static void Describe(Class<BootstrapLevelLoader>& c);

  private:
    Routine LoadNextScene();
    void UpdateLoadingProgressBar(float progress);
};
