#include "play/features/WindowsManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/LevelMapManager.h"
#include "player/stats/StatsManager.h"
#include "ports/MapPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/dialogs/UIBlockingThrobbler.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SceneFader.h"

REGISTER(WindowsManager);

namespace {

constexpr const char* lastTurnKey = "LastUrgencyThatCameByItself";

bool IsOnMap() { return Port<ScreenFlowPort>::Get().IsViewingMap() && Port<MapPort>::Get().IsInFront(); }
bool IsWaitingForServer() { return UIBlockingThrobbler::Find() && UIBlockingThrobbler::Find()->IsDown(); }
bool IsMapFree() {
    return IsOnMap() && !SceneFader::IsCoveringAnything() && !ScreenStack::IsAnyOpen() && !IsWaitingForServer();
}
bool HasArrived() { return IsMapFree() && Port<MapPort>::Get().HasPlayerArrived(); }

bool IsQuestion(Urgency urgency) { return urgency == Urgency::Question || urgency == Urgency::Offer; }

// After a level there is room for one. So news, events, what we would like to have, and how the player does take turns,
// also over later runs: who plays twice a day would hear of nothing but letters.
int TurnOf(Urgency urgency) { return static_cast<int>(IsQuestion(urgency) ? Urgency::Question : urgency); }
bool HadItsTurn(Urgency urgency) {
    return urgency > Urgency::Decision && TurnOf(urgency) <= QXPrefs::GetInt(lastTurnKey);
}

void LeaveResults(bool toNextLevel) {
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    toNextLevel ? flow.OnNextLevelButtonClickedMsg() : flow.OnEndGameExitClickedMsg();
}

}  // namespace

void WindowsManager::OnBegin() {
    using enum NotificationType;
    // The endless mode posts only the latter.
    for (const auto type : {GameStart, PlayerStartedPlaying}) {
        NotificationCenter::AddListener({this, &WindowsManager::OnPlay}, type);
    }
    NotificationCenter::AddListener({this, &WindowsManager::CheckProcessQueuedRewards}, NameSetted);
    NotificationCenter::AddListener({this, &WindowsManager::OnNews}, UI_TellOnMap);
    NotificationCenter::AddListener({this, &WindowsManager::OnLeftResults}, LeftResults);
    RemoteValues::AddReader(SettingsTurn::FeatureScreens, *this,
                            [this] { existingScreensData = ReadFeatureScreens(); });
    RemoteValues::AddReader(SettingsTurn::Host, *this, [this] { knowsSettings = true; });
}

void WindowsManager::OnStart() { Start(BeginSoon()); }

// ---- from a level to the next one

Routine WindowsManager::GoOnFromLevel(bool toNextLevel) {
    const bool hasSunChest = RewardChestManager::Instance()->ShowChestForAllStars();
    LeaveResults(toNextLevel);
    co_await Until(HasArrived);  // the map walks the player on
    co_await Seconds(1);
    const bool hasNextLevel = toNextLevel && Port<MapPort>::Get().ChooseNextLevel();
    BeginCount(hasSunChest ? 0 : mostAfterLevel);
    co_await ShowWhatWaits(Urgency::Standing);
    if (hasNextLevel) LevelMapManager::Instance()->ShowLevelInfo();
}

Routine WindowsManager::PlayAgain() {
    BeginCount(mostAfterLevel);
    co_await ShowWhatWaits(Urgency::Offer);
    LevelMapManager::Instance()->ShowLevelInfo();
}

Routine WindowsManager::GreetPlayer() {
    const auto isTimeForIt = [this] { return knowsSettings && HasArrived() && !wayOn.IsRunning(); };
    if (!isTimeForIt()) co_await Until(isTimeForIt);
    co_await ShowWhatWaits(Urgency::Offer);
}

void WindowsManager::BeginCount(int most) {
    screensLeft = most;
    hasAsked = std::exchange(hasSeenVideo, false);
}

bool WindowsManager::KnowsTheGame() { return StatsManager::NumOfLevelsCompleted() > 3; }

bool WindowsManager::HasRoomFor(Urgency urgency, int screens) const {
    if (urgency <= Urgency::Asked || urgency == Urgency::Decision) return true;
    const bool fits = hasPlayed ? urgency == Urgency::Owed || screensLeft > 0 : screens <= screensLeft;
    if (urgency == Urgency::Owed) return fits;
    return fits && KnowsTheGame() && !(IsQuestion(urgency) && hasAsked);
}

void WindowsManager::Count(Urgency urgency, int screens) {
    if (urgency > Urgency::Decision) QXPrefs::SetInt(lastTurnKey, TurnOf(urgency));
    if (!hasPlayed || urgency > Urgency::Decision) screensLeft -= screens;
    hasAsked = hasAsked || IsQuestion(urgency);
}

// Each waits until the screen of the one before is closed.
Routine WindowsManager::ShowWhatWaits(Urgency last) {
    if (!IsMapFree()) co_await Until(IsMapFree);
    while (ShowNext(last)) co_await Until(IsMapFree);
}

// Of what is owed the chests come last: a step may have added one.
bool WindowsManager::ShowNext(Urgency last) {
    if (ShowFirst(Urgency::Owed)) return true;
    if (HasRoomFor(Urgency::Owed, 1) && RewardChestManager::Instance()->ProcessQueuedRewards()) {
        Count(Urgency::Owed, 1);
        return true;
    }
    return ShowFirst(last);
}

// Whatever is no longer due, or can't be made, leaves its turn to the next.
bool WindowsManager::ShowFirst(Urgency last) {
    const auto mayCome = [&](const Waiting& one) {
        return one.urgency <= last && HasRoomFor(one.urgency, one.screens);
    };
    const auto isItsTurn = [&](const Waiting& one) { return mayCome(one) && !(hasPlayed && HadItsTurn(one.urgency)); };
    while (true) {
        auto found = std::ranges::find_if(waiting, isItsTurn);
        if (found == waiting.end()) found = std::ranges::find_if(waiting, mayCome);
        if (found == waiting.end()) return false;
        const Waiting next = std::move(*found);
        waiting.erase(found);
        if (!next.show()) continue;
        Count(next.urgency, next.screens);
        return true;
    }
}

void WindowsManager::Follow(Routine next) {
    Stop(greeting);
    Stop(wayOn);
    wayOn = Start(std::move(next));
}

void WindowsManager::OnLeftResults(const Notification& note) {
    LevelMapManager::Instance()->calledFromMap = false;
    Follow(GoOnFromLevel(note.Get<bool>()));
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

void WindowsManager::OnNewDay() {
    if (!hasBegun || !IsOnMap() || wayOn.IsRunning()) return;
    hasPlayed = false;
    BeginCount(mostAtStart);
    if (!greeting.IsRunning()) greeting = Start(GreetPlayer());
}

// What waits comes after this level.
void WindowsManager::OnPlay() {
    hasPlayed = true;
    Stop(greeting);
    Stop(wayOn);
}

void WindowsManager::Add(Waiting one) {
    const auto order = [](const Waiting& entry) { return std::pair(entry.urgency, entry.priority); };
    waiting.insert(std::ranges::upper_bound(waiting, order(one), {}, order), std::move(one));
}

void WindowsManager::AddStepAfterLevel(Step step, Urgency urgency, std::string_view name, int screens) {
    if (!name.empty() && std::ranges::count(waiting, name, &Waiting::name)) return;
    Add({.urgency = urgency, .show = std::move(step), .name = std::string(name), .screens = screens});
    if (urgency <= Urgency::Decision) CheckProcessQueuedRewards();
}

void WindowsManager::OnNews(const Notification& note) {
    const auto tell = [info = note.Get<ModalDialogInfo>()] {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog, info);
        return true;
    };
    AddStepAfterLevel(tell, Urgency::News);
}

void WindowsManager::CheckProcessQueuedRewards() {
    if (!IsOnMap() || greeting.IsRunning() || wayOn.IsRunning()) return;  // they take all that waits
    wayOn = Start(ShowWhatWaits(Urgency::Decision));
}

// ---- the features

// Features that are sure of what they have needn't wait for the remote values.
std::vector<std::shared_ptr<WindowsManagerScreen>>& WindowsManager::ExistingScreens() {
    if (existingScreensData.empty()) existingScreensData = ReadFeatureScreens();
    return existingScreensData;
}

void WindowsManager::checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                                  std::vector<std::any> itemChanges, FeatureTurn turn) {
    if (std::ranges::count(waiting, screen, &Waiting::kind)) return;
    const auto known = std::ranges::find(ExistingScreens(), screen, &WindowsManagerScreen::screen);
    const auto entry =
        known != existingScreensData.end()
            ? *known
            : std::make_shared<WindowsManagerScreen>(WindowsManagerScreen{.screen = screen, .priority = turn.priority});
    if (entry->amountShowed >= entry->cycleAmount) return;
    entry->screenTemplate = &screenTemplate;
    entry->initValues = std::move(itemChanges);
    entry->isDue = std::move(turn.isDue);
    entry->once = std::move(turn.once);
    AddFeature(entry);
}

void WindowsManager::AddFeature(std::shared_ptr<WindowsManagerScreen> entry) {
    Add({.urgency = UrgencyOf(entry->screen),
         .priority = entry->priority,
         .show = [this, entry] { return ShowFeature(entry); },
         .kind = entry->screen,
         .screenTemplate = entry->screenTemplate});
}

bool WindowsManager::ShowFeature(const std::shared_ptr<WindowsManagerScreen>& entry) {
    const std::string invitedKey = Text("InvitedTo", NameOf(entry->screen));
    if (!entry->once.empty() && QXPrefs::GetString(invitedKey) == entry->once) return false;
    if (entry->isDue && !entry->isDue()) return false;
    UIScreenBase* screen = GUIManager::ShowGUI(*entry->screenTemplate);
    if (!screen) return false;
    if (!entry->once.empty()) QXPrefs::SetString(invitedKey, entry->once);
    screen->QueueInit(entry->initValues);
    if (++entry->amountShowed < entry->cycleAmount) AddFeature(entry);
    return true;
}

bool WindowsManager::DeleteFromQueue(const ResourceRef& screenTemplate) {
    return std::erase_if(waiting, [&](const Waiting& one) { return one.screenTemplate == &screenTemplate; }) > 0;
}

// Those whose feature is off may never report.
Routine WindowsManager::BeginSoon() {
    co_await Seconds(5);
    Begin();
}

void WindowsManager::IncreaseManagersInit() {
    if (++managersInitCounter + 1 >= std::ssize(ExistingScreens())) Begin();
}

void WindowsManager::Begin() {
    if (!std::exchange(hasBegun, true)) greeting = Start(GreetPlayer());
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
