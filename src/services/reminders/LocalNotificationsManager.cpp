#include "services/reminders/LocalNotificationsManager.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "player/inventory/LiveManager.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "ui/text/Localization.h"

static const Registered<LocalNotificationsManager> registered("LocalNotificationsManager");

namespace NativeUtils = Quorvane::NativeUtils;
using std::chrono::days;
using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

namespace {

constexpr hours morning(9);
constexpr hours evening(21);

Moment ToUtc(Moment onTheWall) { return onTheWall - Clock::LocalOffset(); }

// Between 9:00 and 19:59 of the player's day.
Moment SomeDaytimeIn(days ahead) {
    return ToUtc(floor<days>(NowOnTheWall()) + ahead + morning + hours(Random::Below(11)) + minutes(Random::Below(60)));
}

void TakeBackAll() {
    NativeUtils::ClearAllLocalNotifications();
    NativeUtils::CancelAllLocalNotifications();
}

}  // namespace

Moment LocalNotificationsManager::AtDecentHour(Moment onTheWall, bool isDeadline) {
    const Moment midnight = floor<days>(onTheWall);
    const seconds time = onTheWall - midnight;
    if (time >= evening) return isDeadline ? midnight + evening : midnight + days(1) + morning;
    if (time < morning) return isDeadline ? midnight - days(1) + evening : midnight + morning;
    return onTheWall;
}

void LocalNotificationsManager::OnStart() {
    TakeBackAll();
    NativeUtils::SetCustomNotificationIconResource("ic_launcher");
    NativeUtils::SetCustomLocalNotificationSoundResource("oohlala");
}

void LocalNotificationsManager::OnApplicationPause(bool isPaused) {
    isPaused ? ReSetUpLocalNotifications() : TakeBackAll();
}

void LocalNotificationsManager::CreateNotification(const Reminder& reminder) {
    const Moment onTheWall = AtDecentHour(reminder.when + Clock::LocalOffset(), reminder.isDeadline);
    const seconds delay = ToUtc(onTheWall) - NowUtc();
    if (delay <= seconds(0)) return;
    NativeUtils::ScheduleLocalNotification(reminder.title.empty() ? reminder.text : reminder.title, reminder.text,
                                           static_cast<int>(delay.count()));
}

void LocalNotificationsManager::ReSetUpLocalNotifications() {
    TakeBackAll();
    if (Quorvane::Campaigns::IsNotificationSuppressionOn()) return;
    CreateNotification({.when = SomeDaytimeIn(days(3)), .text = Localization::Get("reminder.comeback")});
    CreateNotification({.when = SomeDaytimeIn(days(1)), .text = Localization::Get("reminder.dailyReward")});
    const LiveManager* lives = LiveManager::Find();
    if (lives && !lives->IsFull()) {
        const int missing = lives->MaxRechargeableLives() - lives->Lives();
        CreateNotification({.when = NowUtc() + missing * seconds(lives->LifeReplenishTimeInSeconds()),
                            .text = Localization::Get("lifeBank.notification.filledUp")});
    }
    for (const Feature& feature : Features()) {
        if (!feature.remind) continue;
        for (const Reminder& reminder : feature.remind()) CreateNotification(reminder);
    }
    NotificationCenter::Post(NotificationType::ResetLocalNotifications);
}
