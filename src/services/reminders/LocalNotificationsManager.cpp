/*
 * Schedules the phone's local notifications when the application is paused and clears them when it
 * resumes or starts. On a pause All gathers the reminders in wall time, those whose decent hour
 * has passed are dropped, Choose spreads the rest over half days, and each one chosen is scheduled
 * by its delay in seconds. AtDecentHour serves both the dropping and the choosing, so the two
 * agree on when a reminder would be heard.
 */
#include "services/reminders/LocalNotificationsManager.h"

#include <algorithm>
#include <map>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/time/PlayerDay.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "player/inventory/LiveManager.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "ui/text/Localization.h"

REGISTER(LocalNotificationsManager);

namespace NativeUtils = Quorvane::NativeUtils;
using std::chrono::days;
using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

namespace {

constexpr hours morning(9);
constexpr hours evening(21);

// Between 9:00 and 19:59 of that day, and not before.
Moment SomeDaytimeFrom(Moment onTheWall) {
    const Moment daytime = floor<days>(onTheWall) + morning + hours(Random::Below(11)) + minutes(Random::Below(60));
    // Matters when the given moment is later than the drawn one: from 15:00 with 11:20 drawn it
    // stays 15:00. A moment of 21:30 is later than any draw, and is left for AtDecentHour to move.
    return std::max(onTheWall, daytime);
}

void TakeBackAll() {
    NativeUtils::ClearAllLocalNotifications();
    NativeUtils::CancelAllLocalNotifications();
}

}  // namespace

Moment LocalNotificationsManager::AtDecentHour(Moment onTheWall, bool isDeadline) {
    const Moment midnight = floor<days>(onTheWall);
    const seconds time = onTheWall - midnight;
    // At 22:30 a deadline moves back to 21:00 the same day, and anything else on to 9:00 the next
    // day. Exactly 21:00 already counts as night.
    if (time >= evening) return isDeadline ? midnight + evening : midnight + days(1) + morning;
    // At 3:00 a deadline moves back to 21:00 of the day before, and anything else waits until 9:00
    // the same day. Exactly 9:00 is left as it is.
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

// A morning and an evening have room for one each. Who finds both taken stays away, and so does a sentence that would
// be heard twice in a row.
std::vector<Reminder> LocalNotificationsManager::Choose(std::vector<Reminder> reminders) {
    constexpr hours early(10), afternoon(14), late(17);
    std::map<Moment, Reminder> taken;  // by the half of a day
    // Deadlines pick their halves first. The partition is stable, so within each group the
    // caller's order still decides who is more useful.
    std::ranges::stable_partition(reminders, &Reminder::isDeadline);
    for (Reminder& one : reminders) {
        one.when = AtDecentHour(one.when, one.isDeadline);
        const Moment day = floor<days>(one.when);
        const bool isMorning = one.when < day + afternoon;
        Moment half = isMorning ? day : day + afternoon;
        // From a taken morning anything but a deadline moves to 17:00 the same day, since a
        // deadline must not be told later. From a taken later half only those for any hour move,
        // back to 10:00. So of two plain reminders at 9:30 and 11:00 the first keeps its time and
        // the second is heard at 17:00.
        if (taken.contains(half) && (isMorning ? !one.isDeadline : one.isForAnyHour)) {
            one.when = day + (isMorning ? late : early);
            half = isMorning ? day + afternoon : day;
        }
        // Does nothing if the half is still taken: the earlier one keeps it and this one is
        // dropped.
        taken.try_emplace(half, std::move(one));
    }
    std::vector<Reminder> chosen;
    // The map is sorted by half day, so this runs in order of time. A text equal to the last one
    // kept is left out, even if days lie between them.
    for (auto& [time, one] : taken) {
        if (chosen.empty() || chosen.back().text != one.text) chosen.push_back(std::move(one));
    }
    return chosen;
}

std::vector<Reminder> LocalNotificationsManager::All() {
    const Moment now = NowOnTheWall();
    // In turn, so that nobody hears the same each day.
    const auto say = [turn = now.time_since_epoch() / days(1)](const std::string& key, int sentences) {
        // Counts days on the wall since the epoch. With 3 sentences, day 20000 leaves a remainder
        // of 2 and gives number 3, so 3 is appended to the key; number 1 is the bare key.
        const auto number = turn % sentences + 1;
        return Localization::Get(number == 1 ? key : Text(key, number));
    };
    std::vector<Reminder> all;
    const LiveManager* lives = LiveManager::Find();
    if (lives && !lives->IsFull()) {
        // With 3 of 5 lives and 1800 seconds for each, the reminder falls 3600 seconds from now.
        const int missing = lives->MaxRechargeableLives() - lives->Lives();
        all.push_back({.when = now + missing * seconds(lives->LifeReplenishTimeInSeconds()),
                       .text = say("lifeBank.notification.filledUp", 2),
                       .title = Localization::Get("needsToBuyPowerUpPack.title.lives")});
    }
    const Moment nextGift = ToWall(NowUtc() + seconds(PlayerDay::SecondsLeft()));  // after a flight not just tomorrow
    all.push_back({.when = SomeDaytimeFrom(nextGift),
                   .text = say("reminder.dailyReward", 3),
                   .title = Localization::Get("dailyReward.title"),
                   .isForAnyHour = true});
    all.push_back({.when = SomeDaytimeFrom(floor<days>(now) + days(3)),
                   .text = say("reminder.comeback", 3),
                   .isForAnyHour = true});
    for (const Feature& feature : Features()) {
        if (!feature.remind) continue;
        for (Reminder& reminder : feature.remind()) {
            // The rest of the list is already in wall time, and AtDecentHour can only judge
            // morning and evening on that clock.
            reminder.when = ToWall(reminder.when);
            all.push_back(std::move(reminder));
        }
    }
    return all;
}

void LocalNotificationsManager::ReSetUpLocalNotifications() {
    // Comes before the check for suppression, so that nothing set up earlier stays while
    // suppression is on.
    TakeBackAll();
    if (Quorvane::Campaigns::IsNotificationSuppressionOn()) return;
    const Moment now = NowOnTheWall();
    std::vector<Reminder> all = All();
    // Judged by the hour at which it would be heard: at 22:00 a deadline of 3:00 tomorrow is too
    // late, as its hour was 21:00 today. This must precede Choose, or a reminder already past
    // could take the half of one still to come.
    std::erase_if(all, [now](const Reminder& one) { return AtDecentHour(one.when, one.isDeadline) <= now; });
    for (const Reminder& one : Choose(std::move(all))) {
        // A reminder without a title, such as the one for coming back, gets the general one.
        NativeUtils::ScheduleLocalNotification(
            one.title.empty() ? Localization::Get("pushNotification.title") : one.title, one.text,
            static_cast<int>(SecondsUntilWall(one.when)));
    }
    NotificationCenter::Post(NotificationType::ResetLocalNotifications);
}
