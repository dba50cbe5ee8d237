#include "services/remote/DynamicDataManager.h"

#include <utility>

#include "core/settings/RemoteValues.h"
#include "play/features/WindowsManager.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Campaigns.h"

REGISTER(DynamicDataManager);

using Quorvane::QuorvaneSDK;

void DynamicDataManager::OnBegin() {
    RemoteValues::ReturnToBuiltIn();
    RemoteValues::Take(QuorvaneSDK::Crm().Resources());
    QuorvaneSDK::Crm().OnResourcesChanged.Add(Quorvane::WhileAlive(*this, [this] { OnVariablesChanged(); }));
}

void DynamicDataManager::OnVariablesChanged() {
    Stop(change);
    change = Start(TakeSettings());
}

Routine DynamicDataManager::TakeSettings() {
    if (std::exchange(hasSettings, true)) co_await Until(WindowsManager::IsMapFree);
    RemoteValues::Take(QuorvaneSDK::Crm().Resources());
    RemoteValues::LetAllRead();
}
