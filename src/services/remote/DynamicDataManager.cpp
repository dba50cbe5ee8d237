/*
 * Feeds the CRM's resources into RemoteValues, those at hand in OnBegin and later ones through a
 * routine that each change starts anew. The first change is read by all without waiting; after
 * that the news go ahead and the rest waits until the map is free.
 */
#include "services/remote/DynamicDataManager.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "core/settings/RemoteValues.h"
#include "play/features/WindowsManager.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "services/news/NewsFeedManager.h"

REGISTER(DynamicDataManager);

using Quorvane::QuorvaneSDK;

void DynamicDataManager::OnBegin() {
    RemoteValues::ReturnToBuiltIn();
    RemoteValues::Take(QuorvaneSDK::Crm().Resources());
    QuorvaneSDK::Crm().OnResourcesChanged.Add(Quorvane::WhileAlive(*this, [this] { OnVariablesChanged(); }));
}

void DynamicDataManager::OnVariablesChanged() {
    // A change still waiting for the map is given up for the newer one, so only one routine waits
    // at a time.
    Stop(change);
    change = Start(TakeSettings());
}

// They change no price and no rule: whoever is on their page sees them at once.
void DynamicDataManager::TakeNews() {
    const Json& groups = QuorvaneSDK::Crm().Resources();
    const auto news = groups.find(NewsFeedManager::settings);
    if (news == groups.end()) return;
    RemoteValues::Replace(NewsFeedManager::settings, *news);
    RemoteValues::LetReadAgain(SettingsTurn::News);
}

Routine DynamicDataManager::TakeSettings() {
    if (std::exchange(hasSettings, true)) {
        TakeNews();
        co_await Until(WindowsManager::IsMapFree);
    }
    // Asks for the resources after the wait, so what is taken is the state of that moment.
    RemoteValues::Take(QuorvaneSDK::Crm().Resources());
    RemoteValues::LetAllRead();
}
