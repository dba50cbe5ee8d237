// What the phone tells while the player is away. All of it is set up anew as the game is left, and taken back as the
// player returns.
#pragma once

#include "core/SingleInstance.h"
#include "core/time/Windows.h"
#include "play/features/Feature.h"

class LocalNotificationsManager : public SingleInstance<LocalNotificationsManager> {
  public:
    // Between 9 in the evening and 9 in the morning people sleep. A deadline comes the evening before.
    static Moment AtDecentHour(Moment onTheWall, bool isDeadline);

    void CreateNotification(const Reminder& reminder);  // not where its time has passed
    void ReSetUpLocalNotifications();

    void OnStart() override;
    void OnApplicationPause(bool isPaused) override;
};
