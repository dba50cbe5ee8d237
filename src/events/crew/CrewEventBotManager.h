// Four made-up crew-mates for each crew. They are no other players: their letters follow those of the player, by the
// time that has passed between his visits to the map, and now and then one gives him a medal.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/time/Windows.h"
#include "events/crew/CrewEventData.h"

// Stored under the names of its fields.
struct CrewEventBot {
    std::string name;
    int first_day_letter_min = 0;
    int first_day_letter_max = 0;
    int percentage = 0;
    double cooldown = 0;  // minutes, as the next three
    double badge_cooldown = 0;
    double time_remain_next_badge = 0;
    double inactivity_timer = 0;
    int id = 0;
    int amount_letters = 0;
    double avaible_to_give_badge_timer = 0;  // seconds, from the date below on
    int image_index = 0;
    std::string lastUpdateBadgeCoolDownDate;

    // Until the player can give it a medal again.
    long long SecondsToBadge(Moment now) const;
};

class CrewEventBotManager {
  public:
    std::function<void()> OnNewCrew;

    // Of the iteration; who isn't known yet is drawn, named and stored.
    const std::vector<CrewEventBot>& CurrentBots(const CrewEventData& data, const std::string& iteration);
    int LettersOfAll(const CrewEventData& data, const std::string& iteration);
    // Gives the names of those who sent the player a medal.
    std::vector<std::string> updateBots(const CrewEventData& data, const std::string& iteration, int playersLetters,
                                        Moment now);
    CrewEventBot GiveBadge(const CrewEventData& data, const std::string& iteration, int id, Moment now);

  private:
    static std::vector<CrewEventBot> NewCrew(const CrewEventData& data);
    void StoreData() const;

    std::string crewOf;  // the iteration
    std::vector<CrewEventBot> current_bots;
};
