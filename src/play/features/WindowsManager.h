// The host of all that comes up by itself. Nobody opens such a screen; he tells the host what he has, and it comes
// while the player rests on the map: what he is owed at once, and of the rest little (MayCome tells how much). What had
// no turn keeps it for the next time.
//
//     WindowsManager::Instance()->AddStepAfterLevel(ShowLogin, Urgency::Question);
//     GUIManager::ShowGUIQueue(GUI_WordfestDialog, FeatureScreens::WordfestFeature);
#pragma once

#include <functional>
#include <vector>

#include "core/SingleInstance.h"
#include "play/features/FeatureScreens.h"

class Notification;

class WindowsManager : public SingleInstance<WindowsManager> {
  public:
    // Dropped where the kind waits already or was shown as often as it may be. What comes once takes the place of its
    // kind.
    void checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                      std::vector<std::any> itemChanges, FeatureTurn turn = {});
    bool DeleteFromQueue(const ResourceRef& screenTemplate);
    // A feature has begun and queued what it has. When all have, the host begins.
    void IncreaseManagersInit();

    // From anybody: opens a screen and says true, or has nothing to show. What is owed or more urgent, and what the
    // player decides, comes at once if he looks at the map. Under a name it waits only once.
    using Step = std::function<bool()>;
    void AddStepAfterLevel(Step step, Urgency urgency = Urgency::Owed, std::string_view name = {}, int screens = 1);
    // Chests may have come while the player looks at the map. After a level they are opened without this.
    void CheckProcessQueuedRewards();
    void FinishedShowingAllSunsChest() { CheckProcessQueuedRewards(); }
    void OnBackFromMainMenu();

    static bool KnowsTheGame();  // beginners play first
    static bool IsMapFree();     // the player looks at it, and nothing lies over it
    // A level is chosen: by a tap on the map, by the way on after a level, or to be played again.
    void CheckHasToShowLevelInfo();
    // The player went elsewhere: nothing more follows the last level.
    void SetNotComingFromGame();
    // A day begins: whoever looks at the map is greeted as at a start.
    void OnNewDay();

    void OnBegin() override;
    void OnStart() override;

  private:
    struct Waiting {
        Urgency urgency;
        int priority = 0;  // among those as urgent
        Step show;
        const ResourceRef* screenTemplate = nullptr;
        std::string name = {};
        int screens = 1;  // with those that follow from it
        int timesADay = 1;
    };

    Routine GoOnFromLevel(bool toNextLevel);
    Routine GreetPlayer();
    Routine ShowWhatWaits(Urgency last);
    bool ShowNext(Urgency last);
    bool MayCome(const Waiting& one) const;
    void Count(const Waiting& one);
    bool ShowFirst(Urgency last);
    void Follow(Routine next);
    void OnPlay();
    void OnLost() { hasLost = true; }
    void OnNews(const Notification& note);
    void OnLeftResults(const Notification& note);
    void OnLeftLevel();

    std::vector<std::shared_ptr<WindowsManagerScreen>>& ExistingScreens();
    bool ShowFeature(const std::shared_ptr<WindowsManagerScreen>& entry);
    void AddFeature(std::shared_ptr<WindowsManagerScreen> entry);
    Routine BeginSoon();
    void Begin();

    static constexpr int mostAtOnce = 2;  // screens: at a start chests wait, too
    static constexpr int winsBetweenInvitations = 3;

    std::vector<Waiting> waiting;
    int screensLeft = mostAtOnce;
    bool isEnough = false;  // after this level
    bool hasPlayed = false;
    bool hasLost = false;
    bool isOnWayToLevel = false;  // its dialog comes after all that waits

    std::vector<std::shared_ptr<WindowsManagerScreen>> existingScreensData;
    int managersInitCounter = 0;
    bool knowsSettings = false;
    bool hasBegun = false;

    RoutineId greeting;  // waits for the first map
    RoutineId wayOn;     // from a level
};

namespace GUIManager {

void ShowGUIQueue(const ResourceRef& screenTemplate, FeatureScreens screenType, std::vector<std::any> initValues = {},
                  FeatureTurn turn = {});
// Also closes the screen. Whether it was waiting.
bool DeleteFromQueue(const ResourceRef& screenTemplate);

}  // namespace GUIManager
