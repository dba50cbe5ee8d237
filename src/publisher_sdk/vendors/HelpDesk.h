// The company behind the help pages, where players also write to people. It answers with messages by name to the object
// "QuorvaneSDK", as the phone does: SendToSdk("didReceiveNotificationCount", "2").
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "publisher_sdk/base/QVRecord.h"

namespace Quorvane {

struct HelpDeskAccess {
    std::string apiKey = {};
    std::string domain = {};
    std::string appId = {};
};

class HelpDesk {
  public:
    static constexpr const char* origin = "helpdesk";  // names its pushes
    static constexpr const char* tagsKey = "tags";     // where the player's tags stand among what is known of him

    // That of the desk, unless another has been put in its place.
    static std::unique_ptr<HelpDesk> Make();
    static inline std::function<std::unique_ptr<HelpDesk>()> makeOther;

    virtual ~HelpDesk() = default;

    virtual void Install(const HelpDeskAccess& access) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetNameAndEmail(const std::string& name, const std::string& email) = 0;
    virtual void SetDeviceToken(const std::string& token) = 0;  // for pushes
    virtual void SetMetadata(const QVRecord& metadata) = 0;     // what people there see of the player

    virtual void ShowFaqs() = 0;
    virtual void ShowRatingAlert(const std::string& reviewUrl) = 0;
    virtual void RequestNotificationCount() = 0;  // of answers that nobody has read
    virtual void HandlePush(const QVRecord& push) = 0;
};

}  // namespace Quorvane
