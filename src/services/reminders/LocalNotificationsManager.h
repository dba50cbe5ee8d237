// What the phone tells while the player is away: one thing a morning, the most useful, and little else. All of it is
// set up anew as the game is left, and taken back as the player returns.
#pragma once

#include "core/SingleInstance.h"
#include "core/time/Windows.h"
#include "play/launch/Feature.h"

class LocalNotificationsManager : public SingleInstance<LocalNotificationsManager> {
  public:
    // Between 9 in the evening and 9 in the morning people sleep. A deadline comes the evening before.
    static Moment AtDecentHour(Moment onTheWall, bool isDeadline);

    // What of it is told, in order of time. `when` is on the wall; those named first are more useful.
    static std::vector<Reminder> Choose(std::vector<Reminder> reminders);
    void ReSetUpLocalNotifications();

    void OnStart() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    static std::vector<Reminder> All();
};
