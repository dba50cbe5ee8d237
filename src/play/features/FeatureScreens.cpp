/*
 * Turns the remote group "WindowsManager" into entries for the queue of screens and ranks each
 * kind of screen by urgency. An entry starts with its priority and daily amount; the
 * WindowsManager adds the template and the rest when a feature reports.
 */
#include "play/features/FeatureScreens.h"

#include <nlohmann/json.hpp>

#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"

Urgency UrgencyOf(FeatureScreens kind) {
    using enum FeatureScreens;
    switch (kind) {
        case BundleScreen:
        case SaleOffer:
        case PiggyBankFull:
            return Urgency::Offer;
        case RateGameScreen:
            return Urgency::Question;
        default:
            return Urgency::Event;
    }
}

std::vector<std::shared_ptr<WindowsManagerScreen>> ReadFeatureScreens() {
    std::vector<std::shared_ptr<WindowsManagerScreen>> screens;
    const Json& group = RemoteValues::Group("WindowsManager");
    for (const std::string& name : RemoteValues::Keys("WindowsManager")) {
        const std::optional<FeatureScreens> kind = FromName<FeatureScreens>(name);
        if (!kind) {
            Log::Warning("There is no feature screen \"", name, "\"");
            continue;
        }
        const auto read = [&values = group[name]](const char* key) {
            const auto found = values.is_object() ? values.find(key) : values.end();
            // A number that is missing or has a fraction gives 0, not the 1 that the struct starts
            // with. With a "ShowAmount" of 0 the WindowsManager never queues the screen, as it
            // compares it with the times shown today.
            return found != values.end() && found->is_number_integer() ? found->get<int>() : 0;
        };
        screens.push_back(std::make_shared<WindowsManagerScreen>(
            WindowsManagerScreen{.screen = *kind, .priority = read("Priority"), .cycleAmount = read("ShowAmount")}));
    }
    return screens;
}
