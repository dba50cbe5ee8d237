#include "play/features/WindowsManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "play/chests/RewardChestManager.h"
#include "play/launch/LevelMapManager.h"
#include "player/stats/StatsManager.h"
#include "ports/LetterEventsPort.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/GUIManager.h"

static const Registered<WindowsManager> registered("WindowsManager");

namespace {

bool KnowsTheGame() {
    const StatsManager* stats = StatsManager::Find();
    return stats && stats->NumOfLevelsCompleted() > 3;
}

bool IsOnMap() { return Port<ScreenFlowPort>::Get().IsViewingMap() && Port<MapPort>::Get().IsInFront(); }
bool IsMapFree() { return IsOnMap() && !ScreenStack::IsAnyOpen(); }
bool HasArrived() { return IsMapFree() && Port<MapPort>::Get().HasPlayerArrived(); }

void LeaveResults(bool toNextLevel) {
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    toNextLevel ? flow.OnNextLevelButtonClickedMsg() : flow.OnEndGameExitClickedMsg();
}

}  // namespace

void WindowsManager::OnBegin() {
    using enum NotificationType;
    // The endless mode posts only the latter.
    for (const auto type : {GameStart, PlayerStartedPlaying}) {
        NotificationCenter::AddListener({this, &WindowsManager::SetNotComingFromGame}, type);
    }
    NotificationCenter::AddListener({this, &WindowsManager::CheckProcessQueuedRewards}, NameSetted);
}

void WindowsManager::OnStart() { Start(OrderQueueSoon()); }

// ---- from a level to the next one

Routine WindowsManager::GoOnFromLevel(bool toNextLevel) {
    const bool hasSunChest = RewardChestManager::Instance()->ShowChestForAllStars();
    LeaveResults(toNextLevel);
    co_await Until(HasArrived);  // the map walks the player on
    co_await Seconds(1);
    const bool hasNextLevel = toNextLevel && Port<MapPort>::Get().ChooseNextLevel();
    co_await ShowWhatWaits(hasSunChest);
    if (hasNextLevel) LevelMapManager::Instance()->ShowLevelInfo();
}

Routine WindowsManager::PlayAgain() {
    co_await ShowWhatWaits(false);
    LevelMapManager::Instance()->ShowLevelInfo();
}

Routine WindowsManager::GreetPlayer() {
    const auto isTimeForIt = [this] { return HasArrived() && !wayOn.IsRunning(); };
    if (!isTimeForIt()) co_await Until(isTimeForIt);
    co_await ShowWhatWaits(false);
}

// A feature only where nothing else has shown.
Routine WindowsManager::ShowWhatWaits(bool hasSeenChest) {
    if (!IsMapFree()) co_await Until(IsMapFree);
    bool hasSeenSomething = hasSeenChest;
    while (TakeNextStep()) {
        hasSeenSomething = true;
        co_await Until(IsMapFree);
    }
    if (!hasSeenSomething && ShowNextQueueScreen()) co_await Until(IsMapFree);
}

// The queued chests come last: a step may have added one.
bool WindowsManager::TakeNextStep() {
    while (!steps.empty()) {
        const Step step = std::move(steps.front());
        steps.pop_front();
        if (step()) return true;
    }
    return RewardChestManager::Instance()->ProcessQueuedRewards();
}

void WindowsManager::Follow(Routine next) {
    Stop(greeting);
    Stop(wayOn);
    wayOn = Start(std::move(next));
}

void WindowsManager::CheckShowScreensAfterClosingGame(bool pressingNextButton) {
    LevelMapManager::Instance()->calledFromMap = false;
    Follow(GoOnFromLevel(pressingNextButton));
}

void WindowsManager::CheckHasToShowLevelInfo() {
    if (LevelMapManager::Instance()->calledFromMap) {
        Stop(wayOn);
        LevelMapManager::Instance()->ShowLevelInfo();
    } else if (!wayOn.IsRunning()) {
        Follow(PlayAgain());
    }
}

void WindowsManager::SetNotComingFromGame() { Stop(wayOn); }

void WindowsManager::AddStepAfterLevel(Step step) {
    steps.push_back(std::move(step));
    CheckProcessQueuedRewards();
}

void WindowsManager::CheckShowLetterRush() {
    AddStepAfterLevel([] {
        Port<LetterRushPort>::Get().ShowEngagementChestAfterGameWon();
        return ScreenStack::IsAnyOpen();
    });
}

void WindowsManager::CheckProcessQueuedRewards() {
    if (!IsOnMap() || greeting.IsRunning() || wayOn.IsRunning()) return;  // they take all that waits
    constexpr bool withoutFeature = true;
    wayOn = Start(ShowWhatWaits(withoutFeature));
}

// ---- the features

// Read when the first feature asks: by then the remote values have had their time to arrive.
std::vector<std::shared_ptr<WindowsManagerScreen>>& WindowsManager::ExistingScreens() {
    if (existingScreensData.empty()) existingScreensData = ReadFeatureScreens();
    return existingScreensData;
}

void WindowsManager::checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                                  std::vector<std::any> itemChanges, FeatureTurn turn) {
    const auto find = [screen](auto& screens) {
        return std::ranges::find(screens, screen, &WindowsManagerScreen::screen);
    };
    if (find(FeatureScreensQueue) != FeatureScreensQueue.end()) return;
    const auto known = find(ExistingScreens());
    const auto entry =
        known != existingScreensData.end()
            ? *known
            : std::make_shared<WindowsManagerScreen>(WindowsManagerScreen{.screen = screen, .priority = turn.priority});
    if (entry->amountShowed >= entry->cycleAmount) return;
    entry->screenTemplate = &screenTemplate;
    entry->initValues = std::move(itemChanges);
    entry->isDue = std::move(turn.isDue);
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
    greeting = Start(GreetPlayer());
}

// Whatever is no longer due, or can't be made, leaves its turn to the next.
bool WindowsManager::ShowNextQueueScreen() {
    while (KnowsTheGame() && !FeatureScreensQueue.empty()) {
        const auto next = FeatureScreensQueue.front();
        FeatureScreensQueue.pop_front();
        if (next->isDue && !next->isDue()) continue;
        UIScreenBase* screen = GUIManager::ShowGUI(*next->screenTemplate);
        if (!screen) continue;
        screen->QueueInit(next->initValues);
        if (++next->amountShowed < next->cycleAmount) FeatureScreensQueue.push_back(next);
        return true;
    }
    return false;
}

// ---- for the features

void GUIManager::ShowGUIQueue(const ResourceRef& screenTemplate, FeatureScreens screenType,
                              std::vector<std::any> initValues, FeatureTurn turn) {
    WindowsManager* windows = WindowsManager::Instance();
    if (!windows) return;
    windows->checkAddFeatureScreenToQueue(screenTemplate, screenType, std::move(initValues), std::move(turn));
}

bool GUIManager::DeleteFromQueue(const ResourceRef& screenTemplate) {
    DisableGUI(screenTemplate);
    WindowsManager* windows = WindowsManager::Find();
    return windows && windows->DeleteFromQueue(screenTemplate);
}
