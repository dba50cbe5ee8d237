// The company that runs the makers' campaigns. It keeps settings that change without a release, shows messages, starts
// actions in the game, and leaves letters in an inbox on the device.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Json.h"
#include "publisher_sdk/base/QVMsgOrAction.h"

class Component;

namespace Quorvane {

struct CampaignAccess {
    std::string appId = {};
    std::string key = {};
    bool isDevelopment = false;
    std::string gameVersion = {};
    std::string language = {};
};

// Shown over the game.
struct CampaignMessage {
    std::string messageId;
    std::string messageBody;
    std::string recipientId;
    long long deliveryTimeStamp = 0;  // seconds, as for letters
};

struct CampaignLetter {
    std::string messageId;
    std::string messageData;  // JSON
    std::string title;
    std::string subtitle;
    long long deliveryTimeStamp = 0;
    std::string imageUrl;
    std::string imagePath;
    bool isRead = false;
};

class CampaignService {
  public:
    // That of the desk, unless another has been put in its place. Works as routines of the owner.
    static std::unique_ptr<CampaignService> Make(Component& owner);
    static inline std::function<std::unique_ptr<CampaignService>(Component& owner)> makeOther;

    virtual ~CampaignService() = default;

    // Whom it tells. Never within a call. After a bad start it goes on trying, and after a long time away it asks anew.
    std::function<void(bool isGood)> onStarted = [](bool) {};  // how the first attempt has ended, then each good one
    std::function<void()> onVariablesChanged = [] {};          // also after the first attempt, however that has ended
    std::function<void(const CampaignMessage&)> onMessage = [](const CampaignMessage&) {};
    std::function<void()> onMessageClosed = [] {};  // whatever the answer
    std::function<void()> onInboxChanged = [] {};

    virtual void Start(std::function<CampaignAccess()> access) = 0;  // the player may change his language
    virtual void SetPaused(bool isPaused) = 0;                       // with the game
    virtual void DefineVariable(const std::string& name, const Json& builtIn) = 0;
    virtual const Json& Variables() const = 0;  // what is defined, and all that has ever arrived, by name
    virtual void ForceContentUpdate(std::function<void()> then) = 0;

    // `run` gets the arguments of the campaign over those of the definition.
    virtual void DefineAction(const QVMsgOrAction& definition, std::function<void(const QVRecord&)> run) = 0;

    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserAttributes(const QVRecord& attributes) = 0;
    virtual void Track(const std::string& event, const QVRecord& parameters = {}) = 0;
    virtual void TrackPurchase(const std::string& event, double localPrice, const std::string& currency,
                               const QVRecord& parameters) = 0;

    virtual int UnreadLetters() const = 0;
    virtual int TotalLetters() const = 0;
    virtual void ReadLetter(const std::string& id) = 0;
    virtual void RemoveLetter(const std::string& id) = 0;
    virtual void RetrieveLetters(const std::function<void(const CampaignLetter&)>& each) = 0;
};

}  // namespace Quorvane
