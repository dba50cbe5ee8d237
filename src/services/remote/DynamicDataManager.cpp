#include "services/remote/DynamicDataManager.h"

#include "core/settings/RemoteValues.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Campaigns.h"

REGISTER(DynamicDataManager);

using Quorvane::QuorvaneSDK;

void DynamicDataManager::OnBegin() {
    RemoteValues::ReturnToBuiltIn();
    QuorvaneSDK::Crm().OnResourcesChanged.Add(Quorvane::WhileAlive(*this, [this] { OnVariablesChanged(); }));
}

void DynamicDataManager::OnVariablesChanged() {
    RemoteValues::Take(QuorvaneSDK::Crm().Resources());
    RemoteValues::LetAllRead();
}
