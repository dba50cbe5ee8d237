// Once a start, when the settings tell what is on, all features may greet the player, and one of those that offer
// something for the day shows it: the first by the remote group "Startup Interstitials Priority", which knows them by
// name. Their screens wait in the WindowsManager until the map is free. A day that begins while the game is open is
// greeted in the same way.
#pragma once

#include <chrono>
#include <string>
#include <string_view>

#include "core/SingleInstance.h"

class DailyMessagesManager : public SingleInstance<DailyMessagesManager> {
  public:
    void CheckForDailyMessages();
    static void ShowDailyDialogs(int daysUnplayed);

    // Days of the player (PlayerDay), "2024-3-5".
    static std::string GetTodaysDate();
    static std::string GetLastTimeOpenedDate();  // today in the first run
    static int GetDaysDiff(std::string_view lastOpened, std::string_view today);

    void OnBegin() override;
    void OnUpdate() override;

  private:
    std::chrono::sys_days greetedDay = {};  // none before the settings have come
    long long lastLook = 0;                 // at the calendar: once a second is enough
};
