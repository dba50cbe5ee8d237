#include "play/features/WindowsManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "play/launch/LevelMapManager.h"
#include "player/stats/StatsManager.h"
#include "ports/LetterEventsPort.h"
#include "ports/Port.h"
#include "ports/RewardChestPort.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/GUIManager.h"

static const Registered<WindowsManager> registered("WindowsManager");

namespace {

bool KnowsTheGame() {
    const StatsManager* stats = StatsManager::Find();
    return stats && stats->NumOfLevelsCompleted() > 3;
}

bool IsOnMap() { return Port<ScreenFlowPort>::Get().IsViewingMap(); }

}  // namespace

void WindowsManager::OnBegin() {
    using enum NotificationType;
    // The endless mode posts only the latter.
    for (const auto type : {GameStart, PlayerStartedPlaying}) {
        NotificationCenter::AddListener({this, &WindowsManager::OnPlay}, type);
    }
    NotificationCenter::AddListener({this, &WindowsManager::CheckPendingActions}, ViewingMap);
    NotificationCenter::AddListener({this, &WindowsManager::OnNameSetted}, NameSetted);
}

void WindowsManager::OnStart() { Start(OrderQueueSoon()); }

// ---- the features

// Read when the first feature asks: by then the remote values have had their time to arrive.
std::vector<std::shared_ptr<WindowsManagerScreen>>& WindowsManager::ExistingScreens() {
    if (existingScreensData.empty()) existingScreensData = ReadFeatureScreens();
    return existingScreensData;
}

void WindowsManager::checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                                  std::vector<std::any> itemChanges) {
    const auto find = [screen](auto& screens) {
        return std::ranges::find(screens, screen, &WindowsManagerScreen::screen);
    };
    if (find(FeatureScreensQueue) != FeatureScreensQueue.end()) return;
    const auto known = find(ExistingScreens());
    const auto entry = known != existingScreensData.end()
                           ? *known
                           : std::make_shared<WindowsManagerScreen>(WindowsManagerScreen{.screen = screen});
    if (entry->amountShowed >= entry->cycleAmount) return;
    entry->screenTemplate = &screenTemplate;
    entry->initValues = std::move(itemChanges);
    FeatureScreensQueue.push_back(entry);
}

bool WindowsManager::DeleteFromQueue(const ResourceRef& screenTemplate) {
    return std::erase_if(FeatureScreensQueue,
                         [&](const auto& entry) { return entry->screenTemplate == &screenTemplate; }) > 0;
}

// Those whose feature is off may never report.
Routine WindowsManager::OrderQueueSoon() {
    co_await Seconds(5);
    OrderQueue();
}

void WindowsManager::IncreaseManagersInit() {
    if (++managersInitCounter + 1 >= std::ssize(ExistingScreens())) OrderQueue();
}

void WindowsManager::OrderQueue() {
    if (std::exchange(orderedQueue, true)) return;
    std::ranges::stable_sort(FeatureScreensQueue, {}, &WindowsManagerScreen::priority);
    if (IsOnMap() && UIScreenBase::NumOfDialogs() == 0) ShowNextQueueScreen();
}

void WindowsManager::ShowNextQueueScreen() {
    if (FeatureScreensQueue.empty() || !KnowsTheGame()) return ShowLevelInfo();
    const auto next = FeatureScreensQueue.front();
    FeatureScreensQueue.pop_front();
    UIScreenBase* screen = GUIManager::ShowGUI(*next->screenTemplate);
    if (!screen) return ShowLevelInfo();
    screen->QueueInit(next->initValues);
    if (++next->amountShowed < next->cycleAmount) FeatureScreensQueue.push_back(next);

    busyPerformingMandatoryAction = true;
    const Listener listener(this, &WindowsManager::OnDialogClosed);
    if (NotificationCenter::IsAlreadyRegistered(listener, NotificationType::DialogClosed)) return;
    NotificationCenter::AddListener(listener, NotificationType::DialogClosed);
}

// The one that closes still counts; others may have opened on top of the feature's.
void WindowsManager::OnDialogClosed() {
    if (UIScreenBase::NumOfDialogs() > 1) return;
    NotificationCenter::RemoveListener({this, &WindowsManager::OnDialogClosed}, NotificationType::DialogClosed);
    busyPerformingMandatoryAction = false;
    ShowLevelInfo();
}

void WindowsManager::ShowLevelInfo() {
    if (std::exchange(isLevelInfoDue, false)) LevelMapManager::Instance()->ShowLevelInfo();
}

// ---- after a level

void WindowsManager::OnPlay() {
    comingFromLevel = true;
    pendingMandatoryActions.clear();
    busyPerformingMandatoryAction = false;
    performedMandatoryActionAfterLevel = false;
    isLevelInfoDue = false;
}

void WindowsManager::SetNotComingFromGame() {
    comingFromLevel = false;
    isLevelInfoDue = false;
}

void WindowsManager::CheckShowScreensAfterClosingGame(bool pressingNextButton) {
    LevelMapManager* levels = LevelMapManager::Instance();
    levels->movesToNextLevel = pressingNextButton;
    showingSunsChest = levels->CheckHasToShowChestDialog();
    if (showingSunsChest) performedMandatoryActionAfterLevel = true;
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    pressingNextButton ? flow.OnNextLevelButtonClickedMsg() : flow.OnEndGameExitClickedMsg();
}

void WindowsManager::CheckHasToShowLevelInfo() {
    const bool isTapped = LevelMapManager::Instance()->calledFromMap;
    isLevelInfoDue = isTapped || comingFromLevel;
    if (showingSunsChest) return;
    if (isTapped) return ShowLevelInfo();
    AddPendingAction([this] { CheckProcessQueuedRewards(); });
}

void WindowsManager::FinishedShowingAllSunsChest() {
    showingSunsChest = false;
    busyPerformingMandatoryAction = false;
    AddPendingAction([this] { CheckProcessQueuedRewards(); });
}

void WindowsManager::OnNameSetted() {
    if (!comingFromLevel) return;
    busyPerformingMandatoryAction = false;
    AddPendingAction([this] { CheckProcessQueuedRewards(); });
}

void WindowsManager::CheckShowLetterRush() {
    AddPendingAction([] { Port<LetterRushPort>::Get().ShowEngagementChestAfterGameWon(); });
}

void WindowsManager::AddPendingAction(std::function<void()> action) {
    pendingMandatoryActions.push_back(std::move(action));
    CheckPendingActions();
}

// A step that shows nothing makes room for the next one.
void WindowsManager::CheckPendingActions() {
    while (!busyPerformingMandatoryAction && !pendingMandatoryActions.empty() && IsOnMap()) {
        const std::function<void()> action = std::move(pendingMandatoryActions.front());
        pendingMandatoryActions.pop_front();
        action();
    }
}

void WindowsManager::CheckProcessQueuedRewards() {
    busyPerformingMandatoryAction = comingFromLevel && Port<RewardChestPort>::Get().ProcessQueuedRewards();
    if (busyPerformingMandatoryAction) {
        performedMandatoryActionAfterLevel = true;
    } else if (comingFromLevel) {
        performedMandatoryActionAfterLevel ? ShowLevelInfo() : ShowNextQueueScreen();
    }
}

// ---- for the features

void GUIManager::ShowGUIQueue(const ResourceRef& screenTemplate, FeatureScreens screenType,
                              std::vector<std::any> initValues) {
    WindowsManager* windows = WindowsManager::Instance();
    if (windows) windows->checkAddFeatureScreenToQueue(screenTemplate, screenType, std::move(initValues));
}

bool GUIManager::DeleteFromQueue(const ResourceRef& screenTemplate) {
    DisableGUI(screenTemplate);
    WindowsManager* windows = WindowsManager::Find();
    return windows && windows->DeleteFromQueue(screenTemplate);
}
