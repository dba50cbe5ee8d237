// What stands around the map: the footer, whose buttons lead to the screens of the main menu, the lives, and the
// buttons at the sides. The coins have a bar of their own, which dialogs need as well.
#pragma once

#include <string>
#include <vector>

#include "map/menu/NewGuiManager.h"

class MainMenuButtonSelected;
class Sprite;

class NewInfoBar : public Component {
  public:
    static constexpr Vec2 BUTTON_BIG_SIZE{224, 180};
    static constexpr int levelsForLeaderboard = 9;

    MenuScreen currentScreen = MenuScreen::Map;

    static bool KnowsLeaderboard();       // the player has come so far
    static void Open(MenuScreen screen);  // from anywhere, while the map or its neighbours show

    void OnMenuClick(const std::string& screen);
    void ShowStore(const std::string& locationTrackerParam);
    void ShowMap() { GoTo(MenuScreen::Map); }

    void OnEnable() override;
    void OnStart() override;
    void OnLateUpdate() override;
    static void Describe(Class<NewInfoBar>& c);

  private:
    void OnShow();
    void OnHide();
    void OnGameStart();
    void ShowLock();

    void GoTo(MenuScreen screen);
    void ReturnToNextLevel() const;
    void Select(MenuScreen screen);
    void ShowMapButtons(bool isOn);
    static bool ShowsLives(MenuScreen screen);
    void Arrive(MenuScreen screen);
    void SizeButtons();

    Handle<NewGuiManager> screens;
    Handle<Sprite> footerBackground;
    std::vector<Handle<MainMenuButtonSelected>> footerButtons;  // in the order of MenuScreen
    Handle<Object> Lives;                                       // also beside the letters of friends
    Handle<Object> SecondaryBar;
    Handle<Object> SideBars;
    Handle<Object> Footer;
    Handle<Object> leaderboardLockImage;

    int _showCount = 0;
    float backgroundWidthCache = 0;
    bool isFromTheRight = false;
};
