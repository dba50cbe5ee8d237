// What the makers' campaigns bring into the game: settings, messages, pushes and actions.
//
//     QuorvaneSDK::Crm().OnResourcesChanged.Add(WhileAlive(*this, [this] { TakeSettings(); }));
//     QuorvaneSDK::Crm().OnDeepLinkDefaultActionGotoScreen.Add([](const std::string& screen) { ... });
#pragma once

#include <optional>
#include <string>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/Once.h"
#include "publisher_sdk/base/Subscribers.h"
#include "publisher_sdk/vendors/CampaignService.h"

namespace Quorvane {

class Campaigns : public Component {
  public:
    // How the start has ended. What follows from a good one waits for it, after a bad one until the server answers.
    IBinOnce<>& CrmInitialized() { return crmInitialized; }
    void InitializeCrm();

    // The settings as they are now: from the server, or kept since an earlier run. Told after the start has ended,
    // online or not, after each forced update, and when others have come.
    const Json& Resources() const { return service->Variables(); }
    Subscribers<> OnResourcesChanged;

    // Of the pictures that the settings name; a name goes at its end. It holds a key: never log it.
    std::string FileAddress() const;

    void SetCrmUserId(const std::string& id);
    void SetPlayerProperty(const std::string& name, const QVValue& value) { SetPlayerProperties({{name, value}}); }
    void SetPlayerProperties(const QVRecord& playerInfo);
    void EnablePush();  // asks the player

    static void SuppressNotifications(bool isSuppressed);
    static bool IsNotificationSuppressionOn();

    // Over the game, from its display to the action that ends it.
    bool IsDisplayingIAM = false;
    Subscribers<CampaignMessage> OnMessageDisplayed;
    Subscribers<> OnMessageClosed;

    // Nothing where the payload is no object.
    Subscribers<std::optional<QVRecord>> OnPushNotificationReceived;
    Subscribers<std::optional<QVRecord>> OnPushNotificationOpened;

    // What campaigns can ask for. Where nobody listens, the shop sells the product and the device opens the address.
    Subscribers<std::string> OnDeepLinkDefaultActionGotoScreen;
    Subscribers<std::string, std::string> OnDeepLinkDefaultActionPurchaseItem;  // product, offer
    Subscribers<std::string, std::string, int> OnDeepLinkDefaultActionGift;     // kind, name, count
    Subscribers<std::string> OnDeepLinkDefaultActionQVOpenURL;
    Subscribers<std::string> OnDeepLinkCustom;

    // Copies the settings into the state "ops", which travels with events.
    void CreateOpsState();

    CampaignService& Service() { return *service; }

    void OnCreate() override;
    void OnApplicationPause(bool isPaused) override { service->SetPaused(isPaused); }
    void OnPushReceived(const std::string& jsonPayload);  // from the phone
    void OnPushOpened(const std::string& jsonPayload);
    static void Describe(Class<Campaigns>& c) {
        c.Handler("OnPushReceived", &Campaigns::OnPushReceived);
        c.Handler("OnPushOpened", &Campaigns::OnPushOpened);
    }

  private:
    void DefineAction(QVMsgOrAction definition);
    void DefineDeepLinkActions();
    void DefineServiceActions();
    void OnActionContextResponse(const std::string& actionName);

    BinOnce<> crmInitialized;
    std::unique_ptr<CampaignService> service;
};

}  // namespace Quorvane
