// Stands in for the company on a desk: the game's own page with questions and answers. Nobody is there to write to.
#pragma once

#include "publisher_sdk/vendors/HelpDesk.h"

namespace Quorvane {

class LocalHelpDesk : public HelpDesk {
  public:
    // Shows the page, and tells when it is closed.
    static inline std::function<void(std::function<void()> onClosed)> showFaqs;

    void Install(const HelpDeskAccess&) override {}
    void SetUserId(const std::string&) override {}
    void SetNameAndEmail(const std::string&, const std::string&) override {}
    void SetDeviceToken(const std::string&) override {}
    void SetMetadata(const QVRecord& metadata) override;

    void ShowFaqs() override;
    void ShowRatingAlert(const std::string& reviewUrl) override;
    void RequestNotificationCount() override;
    void HandlePush(const QVRecord&) override {}
};

}  // namespace Quorvane
