// What comes up on the map by itself, in one order: soon after the start of the game and after each level first
// whatever is owed to the player, reward chests above all; where nothing was, one feature; then the level that he
// asked for. Features don't open the screens that advertise them, they queue them here:
//
//     GUIManager::ShowGUIQueue(GUI_WordfestDialog, FeatureScreens::WordfestFeature);
#pragma once

#include <deque>
#include <functional>

#include "core/SingleInstance.h"
#include "play/features/FeatureScreens.h"

class WindowsManager : public SingleInstance<WindowsManager> {
  public:
    // Dropped where the kind waits already or was shown as often as it may be.
    void checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                      std::vector<std::any> itemChanges, FeatureTurn turn = {});
    bool DeleteFromQueue(const ResourceRef& screenTemplate);
    // A feature has begun and queued what it has. When all have, the most urgent screen shows.
    void IncreaseManagersInit();

    // A step after the level, from anybody: opens a screen and says true, or has nothing to show. Each waits until
    // the screen of the one before is closed. On the map it comes at once.
    using Step = std::function<bool()>;
    void AddStepAfterLevel(Step step);
    void CheckShowLetterRush();
    // Chests may have come while the player looks at the map. After a level they are opened without this.
    void CheckProcessQueuedRewards();
    void FinishedShowingAllSunsChest() { CheckProcessQueuedRewards(); }

    // The player left the results of a level.
    void CheckShowScreensAfterClosingGame(bool pressingNextButton);
    // A level is chosen: by a tap on the map, by the way on after a level, or to be played again.
    void CheckHasToShowLevelInfo();
    // The player went elsewhere: nothing more follows the last level.
    void SetNotComingFromGame();

    void OnBegin() override;
    void OnStart() override;

  private:
    Routine GoOnFromLevel(bool toNextLevel);
    Routine PlayAgain();
    Routine GreetPlayer();
    Routine ShowWhatWaits(bool hasSeenChest);
    bool TakeNextStep();
    bool ShowNextQueueScreen();
    void Follow(Routine next);

    std::vector<std::shared_ptr<WindowsManagerScreen>>& ExistingScreens();
    Routine OrderQueueSoon();
    void OrderQueue();

    std::deque<std::shared_ptr<WindowsManagerScreen>> FeatureScreensQueue;
    std::vector<std::shared_ptr<WindowsManagerScreen>> existingScreensData;
    int managersInitCounter = 0;
    bool orderedQueue = false;

    std::deque<Step> steps;
    RoutineId greeting;  // waits for the first map
    RoutineId wayOn;     // from a level
};

namespace GUIManager {

void ShowGUIQueue(const ResourceRef& screenTemplate, FeatureScreens screenType, std::vector<std::any> initValues = {},
                  FeatureTurn turn = {});
// Also closes the screen. Whether it was waiting.
bool DeleteFromQueue(const ResourceRef& screenTemplate);

}  // namespace GUIManager
