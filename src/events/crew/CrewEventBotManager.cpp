/*
 * Draws four crew-mates for an iteration, keeps them in the preferences as JSON and moves their
 * letters and medals on by the minutes since the last update. CurrentBots is the way in: it gives
 * the crew in memory, else the stored one, else a fresh one, and notes the iteration in crewOf.
 * StoreData writes to the key of crewOf, so it has to come after CurrentBots. The same EachField
 * serves reading and writing.
 */
#include "events/crew/CrewEventBotManager.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "core/net/ServerTime.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "ui/text/Localization.h"

namespace {

constexpr PeriodKey storedCrew("CrewEventBots_{P}");
constexpr PeriodKey lastUpdate("CrewEventBotsUpdate_{P}");  // seconds since 1970 on the device's clock, as a text

// Calls with the name of each field and the field, in the order in which they are stored.
void EachField(auto& bot, const auto& take) {
    // These names are the stored format: under a changed name ReadCrew finds nothing and leaves
    // the field at its default.
    take("name", bot.name);
    take("first_day_letter_min", bot.first_day_letter_min);
    take("first_day_letter_max", bot.first_day_letter_max);
    take("percentage", bot.percentage);
    take("cooldown", bot.cooldown);
    take("badge_cooldown", bot.badge_cooldown);
    take("time_remain_next_badge", bot.time_remain_next_badge);
    take("inactivity_timer", bot.inactivity_timer);
    take("id", bot.id);
    take("amount_letters", bot.amount_letters);
    take("avaible_to_give_badge_timer", bot.avaible_to_give_badge_timer);
    take("image_index", bot.image_index);
    take("lastUpdateBadgeCoolDownDate", bot.lastUpdateBadgeCoolDownDate);
}

// Nothing where there is no whole crew.
std::vector<CrewEventBot> ReadCrew(const std::string& iteration) {
    const Json stored = ReadJson(QXPrefs::GetString(storedCrew.In(iteration)));
    std::vector<CrewEventBot> bots;
    if (!stored.is_object() || !stored.contains("bots")) return bots;
    for (const Json& entry : stored["bots"]) {
        EachField(bots.emplace_back(), [&entry]<class Value>(const char* name, Value& value) {
            // A missing or null field keeps its default from CrewEventBot.
            if (entry.contains(name) && !entry[name].is_null()) value = entry[name].get<Value>();
        });
    }
    return bots;
}

// Removes what it draws, so nothing comes twice from one list. The list must not be empty; the
// value is moved out before erase closes the gap.
template <class Value>
Value TakeAny(std::vector<Value>& from) {
    const auto taken = from.begin() + Random::Below(static_cast<int>(from.size()));
    Value value = std::move(*taken);
    from.erase(taken);
    return value;
}

// Both ends can come up: with 5 and 8, Below(4) adds 0 to 3. ReadBehaviors makes sure that the
// maximum isn't below the minimum.
int FirstLetters(const CrewEventData::Behavior& behavior) {
    return behavior.first_day_letter_min +
           Random::Below(behavior.first_day_letter_max - behavior.first_day_letter_min + 1);
}

}  // namespace

// Zero means that a medal can be given now, also where the date can't be read. With a timer of
// 3600 and 600 seconds passed, 3000 are left.
long long CrewEventBot::SecondsToBadge(Moment now) const {
    const auto given = ServerTime::ParseTime(lastUpdateBadgeCoolDownDate);
    if (!given) return 0;
    const long long passed = (now - *given).count();
    if (passed < 0) return 0;  // the player has flown west since
    return std::max(0LL, static_cast<long long>(avaible_to_give_badge_timer) - passed);
}

const std::vector<CrewEventBot>& CrewEventBotManager::CurrentBots(const CrewEventData& data,
                                                                  const std::string& iteration) {
    if (crewOf == iteration && !current_bots.empty()) return current_bots;
    crewOf = iteration;
    current_bots = ReadCrew(iteration);
    if (!current_bots.empty()) return current_bots;
    current_bots = NewCrew(data);
    StoreData();
    // Called only for a drawn crew, not for a loaded one, and after it is stored.
    if (OnNewCrew) OnNewCrew();
    return current_bots;
}

// Draws without putting back, so the four have different behaviours; data needs at least four, as
// ParseFromDynamicData demands. inactivity_timer stays 0, so the first update lets each catch up
// at once, while the first medal takes a full badge_cooldown.
std::vector<CrewEventBot> CrewEventBotManager::NewCrew(const CrewEventData& data) {
    constexpr int mates = 4;
    std::vector<std::string> names;
    std::vector<int> candidates(data.bots_behavior.size());
    std::ranges::generate(candidates, [next = 0]() mutable { return next++; });
    std::vector<CrewEventBot> crew;
    for (int i = 0; i < mates; ++i) {
        // A list of fewer than four names is read again when used up, and then names can repeat.
        if (names.empty()) names = RemoteValues::Split(Localization::Get("crewEvent.nicknames"));
        const int id = TakeAny(candidates);
        const CrewEventData::Behavior& behavior = data.bots_behavior[static_cast<std::size_t>(id)];
        crew.push_back({.name = TakeAny(names),
                        .first_day_letter_min = behavior.first_day_letter_min,
                        .first_day_letter_max = behavior.first_day_letter_max,
                        .percentage = behavior.percentage,
                        .cooldown = static_cast<double>(behavior.cooldown),
                        .badge_cooldown = static_cast<double>(behavior.badge_cooldown),
                        .time_remain_next_badge = static_cast<double>(behavior.badge_cooldown),
                        .id = id,
                        .amount_letters = FirstLetters(behavior),
                        .image_index = id,
                        .lastUpdateBadgeCoolDownDate = {}});
    }
    return crew;
}

int CrewEventBotManager::LettersOfAll(const CrewEventData& data, const std::string& iteration) {
    int letters = 0;
    for (const CrewEventBot& bot : CurrentBots(data, iteration)) letters += bot.amount_letters;
    return letters;
}

// However long the player was away, each catches up once and gives one medal at most.
std::vector<std::string> CrewEventBotManager::updateBots(const CrewEventData& data, const std::string& iteration,
                                                         int playersLetters, Moment now) {
    CurrentBots(data, iteration);
    const long long seconds = now.time_since_epoch().count();
    const std::string last = QXPrefs::GetString(lastUpdate.In(iteration));
    // No earlier update counts as no time passed, and so does a clock set back; 90 seconds make
    // 1.5 minutes.
    const double minutes =
        static_cast<double>(std::max(0LL, last.empty() ? 0 : seconds - std::atoll(last.c_str()))) / 60;
    std::vector<std::string> givers;
    for (CrewEventBot& bot : current_bots) {
        const int least = bot.first_day_letter_min;
        bot.inactivity_timer -= minutes;
        if (bot.inactivity_timer <= 0) {
            // Scatters around the player's share: with least 10, 200 letters and 50 percent it
            // lies between 90 and 109. The max below keeps a mate from losing letters.
            const int aim = Random::Below(2 * least) - least + playersLetters * bot.percentage / 100;
            bot.amount_letters = std::max(bot.amount_letters, aim);
            bot.inactivity_timer = bot.cooldown;
        }
        bot.time_remain_next_badge -= minutes;
        if (bot.time_remain_next_badge <= 0) {
            bot.time_remain_next_badge = bot.badge_cooldown;
            givers.push_back(bot.name);
        }
    }
    // Time and counters belong together: were only the counters kept, the next visit would take
    // the same minutes off again.
    const Preferences::Transaction together;
    QXPrefs::SetString(lastUpdate.In(iteration), Text(seconds));
    StoreData();
    return givers;
}

// Gives back a copy of the mate as it now is, unchanged while it still waits, and an empty one for
// an unknown id.
CrewEventBot CrewEventBotManager::GiveBadge(const CrewEventData& data, const std::string& iteration, int id,
                                            Moment now) {
    CurrentBots(data, iteration);
    const auto bot = std::ranges::find(current_bots, id, &CrewEventBot::id);
    if (bot == current_bots.end()) return {};
    if (bot->SecondsToBadge(now) > 0) return *bot;
    // Kept with the mate, so a wait that has begun doesn't change with new settings.
    bot->avaible_to_give_badge_timer = data.badge_cooldown;
    bot->lastUpdateBadgeCoolDownDate = ServerTime::DateToString(now);
    StoreData();
    return *bot;
}

void CrewEventBotManager::StoreData() const {
    Json bots = Json::array();
    for (const CrewEventBot& bot : current_bots) {
        EachField(bot, [&entry = bots.emplace_back(Json::object())](const char* name, const auto& value) {
            entry[name] = value;
        });
    }
    QXPrefs::SetString(storedCrew.In(crewOf), JsonText(Json{{"bots", bots}}));
    QXPrefs::Save();
}
