// The help desk: what it knows of the player, and what it tells.
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/vendors/NativeSupport.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

// Writes what it is told into a string of the fixture. As it holds only a reference, the record
// can be read whatever becomes of the desk.
struct Desk : HelpDesk {
    explicit Desk(std::string& ownHeard) : heard(ownHeard) {}
    void Install(const HelpDeskAccess& access) override { heard += Text("install ", access.appId, "; "); }
    void SetUserId(const std::string& id) override { heard += Text("user ", id, "; "); }
    void SetNameAndEmail(const std::string& name, const std::string&) override { heard += Text("name ", name, "; "); }
    void SetDeviceToken(const std::string&) override {}
    void SetMetadata(const QVRecord& known) override { heard += Text("tags ", TextOf(known.Get(tagsKey)), "; "); }
    void ShowFaqs() override { heard += "faqs; "; }
    void ShowRatingAlert(const std::string& url) override { heard += Text("rate ", url, "; "); }
    void RequestNotificationCount() override { heard += "count; "; }
    void HandlePush(const QVRecord&) override { heard += "push; "; }
    std::string& heard;
};

class SupportTest : public PublisherTest {
  protected:
    // Set before a test starts the game, so that the SDK makes this desk. The destructor takes it
    // back, because the function holds a pointer to this fixture.
    SupportTest() {
        HelpDesk::makeOther = [this] { return std::make_unique<Desk>(heard); };
    }
    ~SupportTest() override { HelpDesk::makeOther = {}; }
    // Hands the record over and empties it, so each expectation covers only what came since the
    // one before.
    std::string Heard() { return std::exchange(heard, ""); }

    std::string heard;
    const Log::Capture quiet;
};

TEST_F(SupportTest, TheDeskKnowsWhoAsks) {
    StartGame().SetPlayerID("7");
    CustomerSupportManager& help = QuorvaneSDK::Support();
    help.InstallSupport();
    // The player's id was set before, and the desk learns it right after the one installation.
    EXPECT_EQ(Heard(), "install test-support-app; user 7; ") << "once";
    // Tags are a list in small letters, not a set. Adding gives vip, whale, vip; removing VIP
    // takes away one of the two, which leaves whale and vip behind the platform's own tag.
    // Removing an unknown tag does nothing.
    CustomerSupportManager::AddPlayerTags({"VIP", "Whale", "VIP"});
    CustomerSupportManager::RemovePlayerTags({"VIP", "nobody"});
    EXPECT_TRUE(help.ShowHelp());
    EXPECT_EQ(Heard(), R"(tags ["android","whale","vip"]; faqs; )");

    // Only a push whose origin is the help desk is handed on. Text that can't be read is dropped
    // without disturbing the next one.
    QuorvaneSDK::Crm().OnPushReceived(R"({"origin": "elsewhere"})");
    QuorvaneSDK::Crm().OnPushReceived("nonsense");
    QuorvaneSDK::Crm().OnPushReceived(R"({"origin": "helpdesk"})");
    EXPECT_EQ(Heard(), "push; ");
}

TEST_F(SupportTest, WhatTheDeskTellsReachesTheGame) {
    StartGame();
    CustomerSupportManager& help = QuorvaneSDK::Support();
    std::string told;
    help.OnCsNotificationCountReceived.Add([&](int count) { told += Text(count, " unread; "); });
    help.OnCsSessionBegan.Add([&](const std::string& text) { told += Text("began ", text, "; "); });
    // There is no callback yet, so this must neither fail nor be kept for the dialog opened next.
    SendToSdk("alertToRateAppAction", "success");  // nobody has asked
    help.ShowAppRatingDialog(
        "market://x", [&](AppReviewResponses response) { told += Text("answer ", static_cast<int>(response), "; "); });
    // The lines with "two" and "[" can't be understood and must leave no trace. Nobody listens for
    // the survey here, so even the readable one adds nothing to the text.
    for (const auto& [handler, text] : std::initializer_list<std::pair<const char*, const char*>>{
             {"didReceiveNotificationCount", "2"},
             {"didReceiveNotificationCount", "two"},
             {"supportSessionBegan", "a"},
             {"userCompletedCustomerSatisfactionSurvey", "{\"rating\": 5}"},
             {"userCompletedCustomerSatisfactionSurvey", "["},
             {"alertToRateAppAction", "feedback"},
             {"alertToRateAppAction", "shrug"}}) {
        SendToSdk(handler, text);
    }
    // One dialog, two answers: the callback stays in place after the first. The known word
    // "feedback" arrives as 2, the unknown "shrug" as 4.
    EXPECT_EQ(told, "2 unread; began a; answer 2; answer 4; ");
}

}  // namespace
}  // namespace Quorvane
