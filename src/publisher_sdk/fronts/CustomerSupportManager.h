// Help for players: pages with questions and answers, and people who write back.
//
//     CustomerSupportManager& help = QuorvaneSDK::Support();
//     CustomerSupportManager::AddPlayerTags({"VIP"});
//     help.ShowHelp();
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/Subscribers.h"
#include "publisher_sdk/vendors/HelpDesk.h"

namespace Quorvane {

enum class AppReviewResponses { Closed, Fail, Feedback, Success, Other };

class CustomerSupportManager : public Component {
  public:
    void InstallSupport();
    bool Installed() const { return help != nullptr; }
    void SetPlayerID(const std::string& id);

    bool ShowHelp();  // false where it isn't installed
    void GetNotificationCount();
    void ShowAppRatingDialog(const std::string& reviewUrl, std::function<void(AppReviewResponses)> responseHandler);

    // What people there see beside the player's name.
    static void AddPlayerTags(const std::vector<std::string>& tags);
    static void RemovePlayerTags(const std::vector<std::string>& tags);  // one of each
    void UpdateMetaData();

    Subscribers<int> OnCsNotificationCountReceived;
    Subscribers<std::string> OnCsSessionBegan;
    Subscribers<std::string> OnCsSessionEnded;

    void OnCreate() override;
    static void Describe(Class<CustomerSupportManager>& c);

  private:
    void OnPushReceived(const std::optional<QVRecord>& pushData);
    void Track(std::string_view action);

    // From the help desk.
    void TakeNotificationCount(const std::string& count);
    void TakeSessionBegan(const std::string& text);
    void TakeSessionEnded(const std::string& text);
    void TakeConversationStarted(const std::string&) { Track("conversation_started"); }
    void TakeReply(const std::string&) { Track("conversation_reply"); }
    void TakeSurvey(const std::string& answers);
    void TakeRating(const std::string& action);

    static inline std::vector<std::string> playerTags;
    std::unique_ptr<HelpDesk> help;
    std::function<void(AppReviewResponses)> reviewResponseHandler;
};

}  // namespace Quorvane
