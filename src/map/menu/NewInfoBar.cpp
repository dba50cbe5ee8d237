/*
 * Runs the bars around the main menu and decides which screen is in view. Notifications show and
 * hide it, with a count so that nested requests balance. A tap goes through OnMenuClick to GoTo,
 * which marks the footer and starts the slide, and Arrive finishes the change. currentScreen
 * therefore names the old screen until the slide has ended. The footer buttons have to stand in
 * the order of MenuScreen, as they are matched by index.
 */
#include "map/menu/NewInfoBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/TouchArea.h"
#include "engine/object/World.h"
#include "map/MapViewManager.h"
#include "map/menu/MainMenuButtonSelected.h"
#include "play/features/WindowsManager.h"
#include "play/launch/Feature.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/MessagePayloads.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/ScreenBase.h"
#include "ui/text/Localization.h"

REGISTER(NewInfoBar);

namespace {

bool IsPlaying() { return Port<ScreenFlowPort>::Get().CurrentState() == MenuState::Playing; }

bool LeadsToLeague() {
    // Stops at the first feature that answers yes; features without the function are passed over.
    return std::ranges::any_of(Features(), [](const Feature& one) { return one.leadToLeague && one.leadToLeague(); });
}

}  // namespace

void NewInfoBar::Describe(Class<NewInfoBar>& c) {
    c.Field("screens", &NewInfoBar::screens);
    c.Field("footerBackground", &NewInfoBar::footerBackground);
    c.Field("footerButtons", &NewInfoBar::footerButtons);
    c.Field("Lives", &NewInfoBar::Lives);
    c.Field("SecondaryBar", &NewInfoBar::SecondaryBar);
    c.Field("SideBars", &NewInfoBar::SideBars);
    c.Field("Footer", &NewInfoBar::Footer);
    c.Field("leaderboardLockImage", &NewInfoBar::leaderboardLockImage);
    c.Handler("OnMenuClick", &NewInfoBar::OnMenuClick);
    c.Handler("ShowStore", &NewInfoBar::ShowStore);
    c.Handler("ShowMap", &NewInfoBar::ShowMap);
}

void NewInfoBar::OnStart() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &NewInfoBar::OnShow}, ShowNewInfoBar);
    NotificationCenter::AddListener({this, &NewInfoBar::OnHide}, HideNewInfoBar);
    NotificationCenter::AddListener({this, &NewInfoBar::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &NewInfoBar::ShowLock}, RefreshMapNodes);
    // Comes after the listeners are added, as it is a notification that brings the bar back.
    Host().SetActive(false);
}

// It may have left in the middle of a slide.
void NewInfoBar::OnEnable() {
    // A slide that was cut off hasn't changed currentScreen, so this returns to the screen it
    // started from, and the footer mark follows.
    screens->JumpTo(currentScreen);
    Select(currentScreen);
}

// ---- coming and going

void NewInfoBar::OnShow() {
    // Counts every request, also while the bar is already up; OnHide takes them off one by one.
    ++_showCount;
    Host().Get<ScreenBase>()->Show();
    // During a level the bar comes without footer, map buttons and lives, whichever screen was
    // last open.
    Footer->SetActive(!IsPlaying());
    ShowMapButtons(!IsPlaying() && currentScreen == MenuScreen::Map);
    Lives->SetActive(!IsPlaying() && ShowsLives(currentScreen));
    ShowLock();
}

// The account of whoever logs in may have come further.
void NewInfoBar::ShowLock() { leaderboardLockImage->SetActive(!KnowsLeaderboard()); }

void NewInfoBar::OnHide() {
    // After two shows the first hide only lowers the count to 1; the second one really hides. A
    // hide without a show ends at 0, not below.
    if (_showCount > 1) {
        --_showCount;
        return;
    }
    _showCount = 0;
    if (Host().IsActive()) Host().Get<ScreenBase>()->Hide(false);
}

// A level ends on the map, also for whoever was invited to it on another screen.
void NewInfoBar::OnGameStart() {
    currentScreen = MenuScreen::Map;
    screens->JumpTo(currentScreen);
    if (MapViewManager* maps = MapViewManager::Find()) maps->isInFront = true;
    // The count is set to 0 before OnHide, so that it hides at once instead of taking off one of
    // several requests.
    if (std::exchange(_showCount, 0) > 0) OnHide();
}

void NewInfoBar::ShowMapButtons(bool isOn) {
    SecondaryBar->SetActive(isOn);
    SideBars->SetActive(isOn);
}

bool NewInfoBar::ShowsLives(MenuScreen screen) { return screen == MenuScreen::Map || screen == MenuScreen::News; }

// ---- from screen to screen

bool NewInfoBar::KnowsLeaderboard() { return StatsManager::NumOfLevelsCompleted() >= levelsForLeaderboard; }

void NewInfoBar::Open(MenuScreen screen) {
    auto* bar = World::FindFirst<NewInfoBar>();
    if (!bar) return;
    // The store takes its own way, since it can also be asked for when the map isn't in view.
    screen == MenuScreen::Store ? bar->ShowStore("") : bar->OnMenuClick(std::string(NameOf(screen)));
}

void NewInfoBar::OnMenuClick(const std::string& screen) {
    // A name that matches no screen leads to the map.
    GoTo(FromName<MenuScreen>(screen).value_or(MenuScreen::Map));
}

void NewInfoBar::GoTo(MenuScreen screen) {
    // A tap during a slide is dropped, not queued, so two slides can't compete for the camera.
    if (screens->IsSliding() || !Host().IsActive()) return;
    if (screen == currentScreen) return ReturnToNextLevel();
    // Refused before Select, so the footer mark stays on the present screen.
    if (screen == MenuScreen::Leaderboard && !LeadsToLeague()) return;
    Select(screen);
    // Lives go before the slide but come back only in Arrive. Between News and Map, which both
    // show them, they stay on throughout.
    if (!ShowsLives(screen)) Lives->SetActive(false);
    if (screen != MenuScreen::Map) {
        ShowMapButtons(false);
        // The map steps back as soon as the slide away from it begins, but counts as in front
        // again only when the slide to it has ended.
        if (MapViewManager* maps = MapViewManager::Find()) maps->isInFront = false;
        if (WindowsManager* windows = WindowsManager::Find()) windows->SetNotComingFromGame();
    }
    screens->SlideTo(screen, [this, screen] { Arrive(screen); });
}

// Whoever touches the map's button on the map has lost his way there.
void NewInfoBar::ReturnToNextLevel() const {
    MapViewManager* maps = MapViewManager::Find();
    // On other screens a tap on the button already selected does nothing.
    if (currentScreen == MenuScreen::Map && maps) maps->ReturnToNextLevel();
}

void NewInfoBar::Arrive(MenuScreen screen) {
    currentScreen = screen;
    Lives->SetActive(ShowsLives(screen));
    if (screen != MenuScreen::Map) return;
    ShowMapButtons(true);
    if (MapViewManager* maps = MapViewManager::Find()) maps->isInFront = true;
    // Queued rewards are looked at last, when the map's buttons are back and it is marked as in
    // front.
    if (WindowsManager* windows = WindowsManager::Find()) windows->CheckProcessQueuedRewards();
}

void NewInfoBar::ShowStore(const std::string& locationTrackerParam) {
    if (!locationTrackerParam.empty()) {
        Analytics::Get().SendEvent(
            "iap.storeopen",
            {{"location", locationTrackerParam}, {"action", "open"}, {"bundle_id", std::vector<std::string>()}});
    }
    // The slide to the store needs the map state; elsewhere a notification asks for currency
    // instead.
    if (Port<ScreenFlowPort>::Get().IsViewingMap()) return GoTo(MenuScreen::Store);
    NotificationCenter::Post(NotificationType::NeedsMoreVirtualCurrency,
                             NeedsMoreVirtualCurrencyInfo{"InfoBar", 0, ""});
}

// ---- the footer

void NewInfoBar::Select(MenuScreen screen) {
    for (std::size_t i = 0; i < footerButtons.size(); ++i) {
        footerButtons[i]->SetSelected(i == static_cast<std::size_t>(screen));
    }
}

void NewInfoBar::OnLateUpdate() { SizeButtons(); }

// The map's button has its own width; the others share what is left.
void NewInfoBar::SizeButtons() {
    const float width = Host().GetInParents<UiFrame>()->Size().x;
    // Called every late update, so it returns early until the width or the reading direction
    // changes.
    if (width == backgroundWidthCache && isFromTheRight == Localization::ReadsFromTheRight()) return;
    backgroundWidthCache = width;
    isFromTheRight = Localization::ReadsFromTheRight();
    footerBackground->size.x = width;

    // Were the big button 280 wide on a screen of 1080, the others would get 800 / 4 = 200 each.
    // Truncating keeps widths whole, and the few units left over are split between both ends by
    // centring the row.
    const float other = std::trunc((width - BUTTON_BIG_SIZE.x) * 0.25f);
    float edge = -(BUTTON_BIG_SIZE.x + 4 * other) / 2;
    for (std::size_t i = 0; i < footerButtons.size(); ++i) {
        const float size = i == static_cast<std::size_t>(MenuScreen::Map) ? BUTTON_BIG_SIZE.x : other;
        Object& button = footerButtons[i]->Host();
        // In that example the row starts at -540 and the middles are -440, -240, 0, 240 and 440.
        const float middle = edge + size / 2;
        // Only the middle changes sign when read from the right; the order of the loop and the
        // running edge stay the same.
        button.SetPosition({isFromTheRight ? -middle : middle, button.Position().y});
        button.Get<TouchArea>()->size = {size, BUTTON_BIG_SIZE.y};
        edge += size;
    }
}
