#include "play/features/WindowsManager.h"

#include <algorithm>
#include <ranges>
#include <tuple>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/CameByItself.h"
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

bool IsOnMap() { return Port<ScreenFlowPort>::Get().IsViewingMap() && Port<MapPort>::Get().IsInFront(); }
bool IsInLevelOrResults() {
    const ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    return flow.IsInLevel() || flow.CurrentState() == MenuState::GameOver;
}
bool IsWaitingForServer() { return UIBlockingThrobbler::Find() && UIBlockingThrobbler::Find()->IsDown(); }
bool HasArrived() { return WindowsManager::IsMapFree() && Port<MapPort>::Get().HasPlayerArrived(); }

// What nobody has asked for, and nobody is owed.
bool IsInvitation(Urgency urgency) { return urgency > Urgency::Advert; }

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
    NotificationCenter::AddListener({this, &WindowsManager::OnLost}, GameLost);
    NotificationCenter::AddListener({this, &WindowsManager::CheckProcessQueuedRewards}, DialogClosed);
    NotificationCenter::AddListener({this, &WindowsManager::OnNews}, UI_TellOnMap);
    NotificationCenter::AddListener({this, &WindowsManager::OnLeftResults}, LeftResults);
    NotificationCenter::AddListener({this, &WindowsManager::OnLeftLevel}, AbortedGame);
    RemoteValues::AddReader(SettingsTurn::FeatureScreens, *this,
                            [this] { existingScreensData = ReadFeatureScreens(); });
    RemoteValues::AddReader(SettingsTurn::Host, *this, [this] {
        knowsSettings = true;
        if (hasBegun) CheckProcessQueuedRewards();  // an event that was ended has left its prizes
    });
}

void WindowsManager::OnStart() { Start(BeginSoon()); }

// ---- from a level to the next one

Routine WindowsManager::GoOnFromLevel(bool toNextLevel) {
    isEnough = RewardChestManager::Instance()->ShowChestForAllStars();
    screensLeft = mostAtOnce;
    LeaveResults(toNextLevel);
    co_await Until(HasArrived);  // the map walks the player on
    co_await Seconds(0.5);
    isOnWayToLevel = true;
    const bool hasNextLevel = toNextLevel && Port<MapPort>::Get().ChooseNextLevel();
    isOnWayToLevel = false;
    co_await ShowWhatWaits(hasLost ? Urgency::Decision : Urgency::Standing);
    if (hasNextLevel) LevelMapManager::Instance()->ShowLevelInfo();
}

Routine WindowsManager::GreetPlayer() {
    const auto isTimeForIt = [this] { return knowsSettings && HasArrived() && !wayOn.IsRunning(); };
    if (!isTimeForIt()) co_await Until(isTimeForIt);
    co_await ShowWhatWaits(Urgency::Offer);
}

bool WindowsManager::IsMapFree() {
    return IsOnMap() && Clock::Scale() > 0 && SceneFader::IsSceneClear() && !IsWaitingForServer();
}

bool WindowsManager::KnowsTheGame() { return StatsManager::NumOfLevelsCompleted() > 3; }

// The pace of all that comes by itself. What the player is owed comes at once, but a start has room for two screens. So
// has the way on from a level for gifts, and the next one brings the others. An advert comes after them. Every third
// won level brings an invitation, or the next one where that is enough already. None comes twice a day, unless the
// settings of its feature say so.
bool WindowsManager::MayCome(const Waiting& one) const {
    const bool fits = one.screens <= screensLeft;
    const bool hasRoom = hasPlayed || fits;
    if (one.urgency == Urgency::Owed) return hasRoom;
    if (one.urgency == Urgency::Gift) return fits;
    if (one.urgency == Urgency::Advert) return hasPlayed;
    if (!IsInvitation(one.urgency)) return true;
    const bool isOften = one.urgency != Urgency::Standing && CameByItself::TimesToday(one.name) >= one.timesADay;
    return hasRoom && !isEnough && !isOften && KnowsTheGame() && CameByItself::WinsSince() >= winsBetweenInvitations;
}

void WindowsManager::Count(const Waiting& one) {
    screensLeft -= one.screens;
    isEnough = isEnough || one.urgency == Urgency::Advert || (hasPlayed && one.urgency == Urgency::Gift);
    if (IsInvitation(one.urgency)) CameByItself::Remember(one.urgency, one.name);
}

// Each waits until the screen of the one before is closed.
Routine WindowsManager::ShowWhatWaits(Urgency last) {
    if (!IsMapFree()) co_await Until(IsMapFree);
    while (ShowNext(last)) co_await Until(IsMapFree);
}

// Of what is owed the chests come last: a step may have added one.
bool WindowsManager::ShowNext(Urgency last) {
    if (ShowFirst(Urgency::Gift)) return true;
    const Waiting chest{.urgency = Urgency::Owed,
                        .show = [] { return RewardChestManager::Instance()->ProcessQueuedRewards(); }};
    if (MayCome(chest) && chest.show()) {
        Count(chest);
        return true;
    }
    return ShowFirst(last);
}

// Whatever is no longer due, or can't be made, leaves its turn to the next.
bool WindowsManager::ShowFirst(Urgency last) {
    const auto order = [](const Waiting& one) {
        return std::tuple(CameByItself::HadItsTurn(one.urgency), one.urgency, CameByItself::LastTime(one.name),
                          one.priority);
    };
    const auto mayCome = [&](const Waiting& one) { return one.urgency <= last && MayCome(one); };
    while (true) {
        auto all = waiting | std::views::filter(mayCome);
        const auto first = std::ranges::min_element(all, {}, order);
        if (first == all.end()) return false;
        const Waiting next = std::move(*first);
        waiting.erase(first.base());
        if (!next.show()) continue;
        Count(next);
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

// Without results to look at.
void WindowsManager::OnLeftLevel() { Follow(ShowWhatWaits(Urgency::Decision)); }

// Whoever wants to play sees his level at once.
void WindowsManager::CheckHasToShowLevelInfo() {
    if (isOnWayToLevel) return;
    Stop(wayOn);
    LevelMapManager::Instance()->ShowLevelInfo();
}

void WindowsManager::SetNotComingFromGame() { Stop(wayOn); }

// Whoever is in the main menu or the shop then is greeted when he comes back to the map.
void WindowsManager::OnNewDay() {
    if (!hasBegun) return;
    screensLeft = mostAtOnce;
    if (IsInLevelOrResults() || wayOn.IsRunning()) return;  // the way on from there takes the gifts
    hasPlayed = isEnough = false;
    if (!greeting.IsRunning()) greeting = Start(GreetPlayer());
}

// What waits comes after this level.
void WindowsManager::OnPlay() {
    hasPlayed = true;
    hasLost = false;
    Stop(greeting);
    Stop(wayOn);
}

void WindowsManager::AddStepAfterLevel(Step step, Urgency urgency, std::string_view name, int screens) {
    if (!name.empty() && std::ranges::count(waiting, name, &Waiting::name)) return;
    waiting.push_back({.urgency = urgency, .show = std::move(step), .name = std::string(name), .screens = screens});
    if (urgency <= Urgency::Decision) CheckProcessQueuedRewards();
}

void WindowsManager::OnNews(const Notification& note) {
    const auto tell = [info = note.Get<ModalDialogInfo>()] {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog, info);
        return true;
    };
    AddStepAfterLevel(tell, note.Get<ModalDialogInfo>().isGift ? Urgency::Owed : Urgency::News);
}

void WindowsManager::CheckProcessQueuedRewards() {
    if (!IsOnMap() || greeting.IsRunning() || wayOn.IsRunning()) return;  // they take all that waits
    wayOn = Start(ShowWhatWaits(Urgency::Decision));
}

// Something may have come meanwhile. At a start the greeting takes it.
void WindowsManager::OnBackFromMainMenu() {
    if (hasBegun) CheckProcessQueuedRewards();
}

// ---- the features

// Features that are sure of what they have needn't wait for the remote values.
std::vector<std::shared_ptr<WindowsManagerScreen>>& WindowsManager::ExistingScreens() {
    if (existingScreensData.empty()) existingScreensData = ReadFeatureScreens();
    return existingScreensData;
}

void WindowsManager::checkAddFeatureScreenToQueue(const ResourceRef& screenTemplate, FeatureScreens screen,
                                                  std::vector<std::any> itemChanges, FeatureTurn turn) {
    const auto same = std::ranges::find(waiting, NameOf(screen), &Waiting::name);
    if (same != waiting.end()) {
        if (turn.once.empty()) return;
        waiting.erase(same);  // it may invite to what was replaced since
    }
    const auto known = std::ranges::find(ExistingScreens(), screen, &WindowsManagerScreen::screen);
    const auto entry =
        known != existingScreensData.end()
            ? *known
            : std::make_shared<WindowsManagerScreen>(WindowsManagerScreen{.screen = screen, .priority = turn.priority});
    if (CameByItself::TimesToday(NameOf(screen)) >= entry->cycleAmount) return;
    entry->screenTemplate = &screenTemplate;
    entry->initValues = std::move(itemChanges);
    entry->isDue = std::move(turn.isDue);
    entry->once = std::move(turn.once);
    AddFeature(entry);
}

void WindowsManager::AddFeature(std::shared_ptr<WindowsManagerScreen> entry) {
    waiting.push_back({.urgency = UrgencyOf(entry->screen),
                       .priority = entry->priority,
                       .show = [this, entry] { return ShowFeature(entry); },
                       .screenTemplate = entry->screenTemplate,
                       .name = std::string(NameOf(entry->screen)),
                       .timesADay = entry->cycleAmount});
}

bool WindowsManager::ShowFeature(const std::shared_ptr<WindowsManagerScreen>& entry) {
    const std::string invitedKey = Text("InvitedTo", NameOf(entry->screen));
    if (!entry->once.empty() && QXPrefs::GetString(invitedKey) == entry->once) return false;
    if (entry->isDue && !entry->isDue()) return false;
    UIScreenBase* screen = GUIManager::ShowGUI(*entry->screenTemplate);
    if (!screen) return false;
    if (!entry->once.empty()) QXPrefs::SetString(invitedKey, entry->once);
    screen->QueueInit(entry->initValues);
    if (CameByItself::TimesToday(NameOf(entry->screen)) + 1 < entry->cycleAmount) AddFeature(entry);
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
    if (!std::exchange(hasBegun, true) && !hasPlayed) greeting = Start(GreetPlayer());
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
