// What advertisers hear, and when the phone may speak up.
#include <filesystem>
#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/time/PlayerDay.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "play/launch/Feature.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/vendors/AttributionService.h"
#include "publisher_sdk/vendors/LocalSupport.h"
#include "services/analytics/AchievementsHelper.h"
#include "services/analytics/AnalyticsHelper.h"
#include "services/reminders/LocalNotificationsManager.h"
#include "tests/core/InBerlin.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

namespace {

using Quorvane::AttributionEvent;
using Quorvane::QuorvaneSDK;
using std::chrono::days;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

// Dereferences the parse result without a check, so the text must be a well-formed time. A typo
// here is undefined behaviour, not a failed expectation.
Moment At(std::string_view text) { return *ServerTime::ParseTime(text); }

class AnalyticsTest : public PlayerTest {
  protected:
    AnalyticsTest() {
        KeepPreferencesInAFile();
        Files::SetDataFolder(folder);
        Quorvane::QuorvaneSDKConfig::LoadFromResources();
        // The factory captures this, so it may not outlive the fixture; the destructor empties it
        // before anything else. It has to be in place before Begin, where the services are
        // created.
        Quorvane::AttributionService::makeOther = [this](Component&) { return std::make_unique<Advertisers>(*this); };
    }
    ~AnalyticsTest() override {
        Quorvane::AttributionService::makeOther = {};
        Quorvane::QuorvaneSDKConfig::Use({});
        Features().clear();
        World::Clear();
        Files::SetDataFolder({});
    }

    struct Advertisers : Quorvane::AttributionService {
        explicit Advertisers(AnalyticsTest& ownTest) : test(ownTest) {}
        void Start(const Quorvane::AttributionSetup&) override {}
        std::string DeviceId() const override { return "device"; }
        void Track(const AttributionEvent& event) override { test.attributed.push_back(event); }
        // Only a reference, so an Advertisers object must be gone before the fixture's members
        // are.
        AnalyticsTest& test;
    };

    // Kept out of the constructor because several tests must set Features or the clock first.
    // Consent is stored before the managers are added, so they find it when they start, and the
    // two frames let them run before the test goes on.
    void Begin() {
        StartGame();
        Quorvane::ConsentHelper::Data().SetValue(true);
        Object& managers = Object::Create("services");
        managers.Add<StatsManager>();
        analytics = &managers.Add<AnalyticsHelper>();
        managers.Add<LocalNotificationsManager>();
        Frames(2);
    }
    // Gives the first field of that name, or the word "none" if there is no such field. A field
    // whose value is really "none" would look the same.
    static std::string ParameterOf(const AttributionEvent& event, std::string_view name) {
        for (const HttpField& field : event.parameters) {
            if (field.name == name) return field.value;
        }
        return "none";
    }

    // Null until Begin has run. The component belongs to the object it was added to, so nothing is
    // deleted here.
    AnalyticsHelper* analytics = nullptr;
    std::vector<AttributionEvent> attributed;
    // Members are destroyed after the destructor's body, so the log is still captured while the
    // world is being cleared.
    const Log::Capture quiet;
};

TEST_F(AnalyticsTest, AdvertisersHearOfGreatMomentsWithWhatTheyKnowOfThePlayer) {
    Begin();
    QuorvaneSDK::States()["user"].Set("user_id_googleplay", "a b");
    // Drops what was tracked during the start, so that the indices below count only the events of
    // this test.
    attributed.clear();
    analytics->SendAttributionEvent("powerUpUsed", {{"item", "a b"}, {"qvdid", "mine"}});
    analytics->SendLevelAttribution(5);
    // A name without an attribution event behind it adds nothing, which is why three calls leave
    // two entries.
    analytics->SendAttributionEvent("unheardOf", {});
    // An ASSERT, because the lines below index into the vector and must not run if it is shorter.
    ASSERT_EQ(attributed.size(), 2u);
    EXPECT_EQ(ParameterOf(attributed[0], "item"), "a%20b");
    EXPECT_EQ(ParameterOf(attributed[0], "qvdid"), "mine");
    // The first escaping turns "a b" into "a%20b", and the second turns the percent sign into
    // "%25", which gives "a%2520b". The event's own parameters above are escaped once.
    EXPECT_EQ(ParameterOf(attributed[0], "googleplay_id"), "a%2520b") << "what all have in common is escaped twice";
    EXPECT_EQ(ParameterOf(attributed[0], "server_time"), "none") << "nobody has told it yet";
    // The level is reported one lower than the argument: 5 goes in, "4" comes out.
    EXPECT_EQ(ParameterOf(attributed[1], "Level"), "4");
}

TEST_F(AnalyticsTest, ThePlayersStateTellsWhatFeaturesReport) {
    // Set before Begin, so the services find both features when they start. The first adds a
    // property of its own to the player's state, the second describes a running event that lands
    // in the "lte" state.
    Features() = {{.name = "streak", .report = [](AnalyticsProperties& all) { all.emplace_back("winstreak_tier", 2); }},
                  {.name = "rush", .running = [] {
                       return std::optional(RunningEvent{"letter rush", "12", At("2030-01-01T00:00:00"), {}});
                   }}};
    Begin();
    inventory->AddToItem("a test", VorlandexInventoryItem::joker, 2);
    analytics->SendEvent("now");
    // Turns a state into text whatever its type, so the number 2 compares equal to "2" and lists
    // appear as JSON.
    const auto value = [](const char* state, const char* key) {
        return Quorvane::TextOf(QuorvaneSDK::States().Value(state, key));
    };
    EXPECT_EQ(value("player", "winstreak_tier"), "2");
    EXPECT_EQ(value("lte", "lte_name"), "[\"letter rush\"]");
    EXPECT_EQ(value("lte", "lte_start_time"), "[\"2030-01-01T00:00:00\"]");
    // Compared with the inventory itself and not with 2, so jokers the player already had do no
    // harm.
    EXPECT_EQ(value("inventory", "joker"), Text(inventory->GetItemCount(VorlandexInventoryItem::joker)));
}

TEST_F(AnalyticsTest, NobodyIsWokenUp) {
    struct Case {
        const char *due, *told, *toldOfADeadline;
    };
    // Each row holds the wanted time, the time for an ordinary reminder and the time for a
    // deadline. Night pushes an ordinary one forward to nine and a deadline back to 21:00: 22:15
    // becomes 09:00 tomorrow or 21:00 today, and 02:00 becomes 09:00 today or 21:00 the evening
    // before. 20:30 and exactly 09:00 stay as they are.
    for (const auto& [due, told, deadline] : {Case{"2030-03-05T20:30:00", "2030-03-05T20:30:00", "2030-03-05T20:30:00"},
                                              {"2030-03-05T22:15:00", "2030-03-06T09:00:00", "2030-03-05T21:00:00"},
                                              {"2030-03-05T02:00:00", "2030-03-05T09:00:00", "2030-03-04T21:00:00"},
                                              {"2030-03-05T09:00:00", "2030-03-05T09:00:00", "2030-03-05T09:00:00"}}) {
        EXPECT_EQ(LocalNotificationsManager::AtDecentHour(At(due), false), At(told));
        EXPECT_EQ(LocalNotificationsManager::AtDecentHour(At(due), true), At(deadline));
    }
}

TEST_F(AnalyticsTest, RemindersStandWhileThePlayerIsAway) {
    Features() = {{.name = "rush", .remind = [] {
                       return std::vector<Reminder>{{.when = NowUtc() - hours(1), .text = "too late"},
                                                    {.when = NowUtc() + hours(2), .text = "soon"}};
                   }}};
    // Noon keeps the reminder due in two hours at 14:00, well within the hours that are left
    // alone.
    Clock::SetUtc(At("2030-03-05T12:00:00"));
    Begin();
    // With a life gone there is something to refill, which gives the reminder about full lives a
    // reason to exist.
    lives->ConsumeLife(true);
    // A file that cannot be read gives an empty string, so the "[]\n" expected at the end proves
    // that an emptied list was written.
    const auto waiting = [] { return Files::Read(Quorvane::LocalSupport::NotificationsFile()).value_or(""); };
    World::Tell(&Component::OnApplicationPause, true);
    // Pausing twice in a row must replace the list and not add to it; otherwise there would be
    // more than four entries.
    World::Tell(&Component::OnApplicationPause, true);
    const std::string all = waiting();
    // Counts opening braces as entries, which holds as long as an entry has no object inside it.
    EXPECT_EQ(std::ranges::count(all, '{'), 4) << all;
    EXPECT_NE(all.find(Localization::Get("lifeBank.notification.filledUp")), all.npos);
    EXPECT_NE(all.find("soon"), all.npos);
    World::Tell(&Component::OnApplicationPause, false);
    EXPECT_EQ(waiting(), "[]\n");
}

// The phone counts seconds, and people go to bed by the clock.
TEST_F(AnalyticsTest, RemindersComeAtTheirHourAlsoAfterClocksHaveChanged) {
    // In Berlin both nights change the clocks. In March 19:00 UTC is 20:00, and 24 hours later it
    // is 21:00 in summer time; in October 18:00 UTC is 20:00, and 21:00 in winter time is 26 hours
    // away.
    for (const auto& [now, hoursUntilBedtime] : {std::pair{"2027-03-27T19:00:00", 24}, {"2027-10-30T18:00:00", 26}}) {
        const InBerlin berlin(At(now));  // 20:00, and 21:00 on the next day is bedtime
        const Moment bedtime = At(now) + hours(hoursUntilBedtime);
        Features() = {{.name = "rush", .remind = [bedtime] {
                           // Due at 22:15 local time, and as a deadline it must move back to
                           // 21:00, which is the moment in bedtime. With the offset of the day
                           // before it would be an hour off.
                           return std::vector<Reminder>{
                               {.when = bedtime + minutes(75), .text = "last minute", .isDeadline = true}};
                       }}};
        Begin();
        World::Tell(&Component::OnApplicationPause, true);
        const std::string all = Files::Read(Quorvane::LocalSupport::NotificationsFile()).value_or("");
        EXPECT_NE(all.find(Text(bedtime.time_since_epoch().count())), all.npos) << all;
        // Empties the list again, so the next round cannot find a number left by this one.
        World::Tell(&Component::OnApplicationPause, false);
    }
}

TEST_F(AnalyticsTest, NobodyIsRemindedOfADailyGiftBeforeItIsThere) {
    Clock::DriveByHand(At("2030-03-05T22:30:00"), hours(2));
    // The first clock reads 00:30 on 6 March local time, and asking for today lets the player's
    // day begin there. The second reads 19:30 on 5 March, although four hours have passed: the
    // local date has gone backwards.
    PlayerDay::Today();
    Clock::DriveByHand(At("2030-03-06T02:30:00"), -hours(7));  // the evening before
    Begin();
    // Taken from the player's day and not from local midnight, as the two differ after the
    // journey.
    const Moment gift = NowUtc() + seconds(PlayerDay::SecondsLeft());
    World::Tell(&Component::OnApplicationPause, true);
    int reminders = 0;
    for (const Json& one : ReadJson(Files::Read(Quorvane::LocalSupport::NotificationsFile()).value_or(""))) {
        if (one["title"] != Localization::Get("dailyReward.title")) continue;
        ++reminders;
        EXPECT_GE(one["due"].get<long long>(), gift.time_since_epoch().count());
    }
    // Without this count, a list with no gift reminder in it would pass the loop unnoticed.
    EXPECT_EQ(reminders, 1);
}

TEST_F(AnalyticsTest, APhoneReminderIsOneAMorningAndNeverTheSameTwice) {
    const auto at = [](int day, int hour) {
        return Moment(std::chrono::sys_days(std::chrono::year{2030} / 3 / day) + std::chrono::hours(hour));
    };
    // On the 4th "hearts" moves from 3:00 to 9:00, "gift" gives way to 17:00, and "ship" finds no
    // place. The second "flame" is dropped for its text. On the 7th the deadline keeps 10:00 and
    // "fair" goes to 17:00, while "over by five" is left out, since 17:00 would be past its 12:00.
    // On the 8th "wave", free to come at any hour, takes 10:00 and leaves 16:00 to "tide".
    const std::vector<Reminder> told =
        LocalNotificationsManager::Choose({{.when = at(4, 3), .text = "hearts"},
                                           {.when = at(4, 9), .text = "gift"},
                                           {.when = at(4, 2), .text = "ship"},
                                           {.when = at(5, 9), .text = "flame"},
                                           {.when = at(6, 9), .text = "flame"},
                                           {.when = at(7, 12), .text = "fair"},
                                           {.when = at(7, 10), .text = "last day", .isDeadline = true},
                                           {.when = at(7, 12), .text = "over by five", .isDeadline = true},
                                           {.when = at(8, 16), .text = "tide"},
                                           {.when = at(8, 18), .text = "wave", .isForAnyHour = true}});
    std::string heard;
    for (const Reminder& one : told) {
        // Splits the moment into its day and the whole hours since midnight, so the result can be
        // compared as one readable line, order included.
        const auto day = std::chrono::floor<std::chrono::days>(one.when);
        heard += Text(static_cast<unsigned>(std::chrono::year_month_day(day).day()), "/",
                      (one.when - day) / std::chrono::hours(1), " ", one.text, ", ");
    }
    EXPECT_EQ(heard, "4/9 hearts, 4/17 gift, 5/9 flame, 7/10 last day, 7/17 fair, 8/10 wave, 8/16 tide, ");
}

TEST_F(AnalyticsTest, WhatCameWhileTheGameWasOpenIsShownOnTheMap) {
    Begin();
    QuorvaneSDK::Crm().OnPushReceived(R"({"message": "Hello!"})");
    // Text that is not JSON must leave the waiting message alone and add none of its own.
    QuorvaneSDK::Crm().OnPushReceived("nonsense");
    struct Screen {
        std::vector<ModalDialogInfo> shown;
        void Show(const Notification& note) { shown.push_back(note.Get<ModalDialogInfo>()); }
    } screen;
    NotificationCenter::AddListener({&screen, &Screen::Show}, NotificationType::UI_TellOnMap);
    NotificationCenter::Post(NotificationType::ViewingMap);
    // The second visit to the map must not show the message again, even though it is still stored.
    NotificationCenter::Post(NotificationType::ViewingMap);
    ASSERT_EQ(screen.shown.size(), 1u);
    EXPECT_EQ(screen.shown[0].textKey, "HELLO!");
    EXPECT_TRUE(Preferences::Has("CachedPushNotification")) << "the game may end before it has been read";
    // Closing the dialog is what removes the stored message; showing it is not enough.
    screen.shown[0].onCancel();
    EXPECT_FALSE(Preferences::Has("CachedPushNotification"));
    QuorvaneSDK::Crm().OnPushReceived(R"({"message": "Hello!"})");
    NotificationCenter::Post(NotificationType::ViewingMap);
    EXPECT_EQ(screen.shown.size(), 2u) << "the same words, but sent anew";
    // The listener points to a local object, so it has to be removed before the test returns.
    NotificationCenter::RemoveReceiver(&screen);
}

TEST_F(AnalyticsTest, FeatsAreCountedUpToTheirTarget) {
    Object::Create("feats").Add<AchievementsHelper>();
    const auto count = [](Achievement feat) { return AchievementsHelper::CountOf(feat); };
    // Five more than the target of 25, to show that the count stops there.
    for (int i = 0; i < 30; ++i) NotificationCenter::Post(NotificationType::ActivatedBombTile);
    EXPECT_EQ(count(Achievement::BOMBOLA), 25);
    EXPECT_TRUE(AchievementsHelper::IsReached(Achievement::BOMBOLA));
    NotificationCenter::Post(NotificationType::PreWordMatched, std::string_view("ninechars"));
    EXPECT_EQ(count(Achievement::NINE_LETTER), 1);
    EXPECT_EQ(count(Achievement::TWELVE_LETTER), 0);
    EXPECT_FALSE(AchievementsHelper::IsReached(Achievement::SPELLED_PELLIMOS));
    NotificationCenter::Post(NotificationType::PreWordMatched, std::string_view("pellimos"));
    EXPECT_TRUE(AchievementsHelper::IsReached(Achievement::SPELLED_PELLIMOS));
    // Null stands for nothing happening between click and finish, so that round counts. In the
    // other round the cancellation comes first, and the finish after it must not count: two
    // rounds, one feat.
    for (const NotificationType end : {NotificationType::Null, NotificationType::CancelledPowerUp}) {
        NotificationCenter::Post(NotificationType::ClickedOnInGamePowerUp);
        NotificationCenter::Post(end);
        NotificationCenter::Post(NotificationType::FinishedInGamePowerUp);
    }
    EXPECT_EQ(count(Achievement::SUPER_POWERS), 1);
}

}  // namespace
