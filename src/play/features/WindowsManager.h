// What comes up on the map by itself. Features don't open the screens that advertise them: they queue them here,
//
//     GUIManager::ShowGUIQueue(GUI_WordfestDialog, FeatureScreens::WordfestFeature);
//
// and one shows soon after the start of the game, then at most one after each level: reward chests first, then a
// feature, then the next level's dialog.
#pragma once

#include <deque>
#include <functional>

#include "core/SingleInstance.h"
#include "play/features/FeatureScreens.h"

class WindowsManager : public SingleInstance<WindowsManager> {
  public:
    // Dropped where the kind waits already or was shown as often as it may be.
    void checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                      std::vector<std::any> itemChanges);
    bool DeleteFromQueue(const ResourceRef& screenTemplate);
    // A feature has begun and queued what it has. When all have, the most urgent screen shows.
    void IncreaseManagersInit();

    // The player left the results of a level.
    void CheckShowScreensAfterClosingGame(bool pressingNextButton);
    // A level is chosen: its dialog opens at once for a tap on the map, else after all that waits for its turn.
    void CheckHasToShowLevelInfo();
    // The player went elsewhere: nothing more follows the last level.
    void SetNotComingFromGame();

    // A reward chest was closed.
    void CheckProcessQueuedRewards();
    void FinishedShowingAllSunsChest();
    void CheckShowLetterRush();

    void OnBegin() override;
    void OnStart() override;

  private:
    void OnPlay();
    void OnNameSetted();
    void OnDialogClosed();

    std::vector<std::shared_ptr<WindowsManagerScreen>>& ExistingScreens();
    Routine OrderQueueSoon();
    void OrderQueue();
    void ShowNextQueueScreen();
    void ShowLevelInfo();

    void AddPendingAction(std::function<void()> action);
    void CheckPendingActions();

    std::deque<std::shared_ptr<WindowsManagerScreen>> FeatureScreensQueue;
    std::vector<std::shared_ptr<WindowsManagerScreen>> existingScreensData;
    int managersInitCounter = 0;
    bool orderedQueue = false;

    // One after the other, on the map.
    std::deque<std::function<void()>> pendingMandatoryActions;
    bool busyPerformingMandatoryAction = false;  // a chest or a feature is on the screen
    bool comingFromLevel = false;
    bool performedMandatoryActionAfterLevel = false;  // a chest has shown: no feature on top
    bool showingSunsChest = false;
    bool isLevelInfoDue = false;  // one dialog for each choice of a level
};

namespace GUIManager {

void ShowGUIQueue(const ResourceRef& screenTemplate, FeatureScreens screenType, std::vector<std::any> initValues = {});
// Also closes the screen. Whether it was waiting.
bool DeleteFromQueue(const ResourceRef& screenTemplate);

}  // namespace GUIManager
