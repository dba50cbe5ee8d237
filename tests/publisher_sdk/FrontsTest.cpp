// Campaigns, links and the inbox.
#include "engine/base/Json.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/DeepLinks.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "publisher_sdk/states/QVStateStore.h"
#include "publisher_sdk/vendors/LocalCampaigns.h"
#include "publisher_sdk/vendors/LocalSupport.h"
#include "publisher_sdk/vendors/NativeSupport.h"
#include "tests/Damager.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

// Lets the publisher take its campaign documents from the folder "net" inside the data folder. A
// test puts them there with Send before a start or an absence, then runs frames until the game has
// acted on them.
class FrontsTest : public PublisherTest {
  protected:
    FrontsTest() { publisher->campaignFolder = folder + "/net"; }
    void Send(const char* file, const Json& content) const {
        Files::Write(Text(folder, "/net/", file, ".json"), JsonText(content));
    }
    // Completed says only that the start has an outcome, so this also holds after a start that
    // failed. A test that depends on a good start has to look at False() besides.
    static bool HaveCampaignsStarted() { return QuorvaneSDK::Crm().CrmInitialized().Completed(); }
    // The data folder is kept, so the new run finds what the last one stored. A failed assertion
    // in here leaves only this helper, not the test that called it.
    void RestartUntilStarted() {
        EndGame();
        StartGame();
        ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
        RunFrame();
    }
    // The clock is driven by hand, so an absence costs no real time: 20 minutes move it by 1200
    // seconds between the pause and the return.
    static void GoAwayFor(int minutes) {
        World::Tell(&Component::OnApplicationPause, true);
        Clock::Advance(minutes * 60);
        World::Tell(&Component::OnApplicationPause, false);
    }
    const Log::Capture quiet;
};

TEST_F(FrontsTest, CampaignsActOncePerPlayer) {
    Send("actions", Json::array({{{"id", "a"}, {"name", "Goto Screen"}, {"arguments", {{"screen", "shop"}}}},
                                 {{"id", "b"},
                                  {"name", "Gift"},
                                  {"arguments", {{"item_name", "joker"}, {"item_count", "many"}}},
                                  {"message", {{"title", "Hello"}, {"text", "A gift"}}}},
                                 {{"id", "c"}, {"name", "Unheard of"}},
                                 "nonsense"}));
    std::vector<std::string> heard;
    const auto start = [&] {
        EndGame();
        StartGame();
        Campaigns& crm = QuorvaneSDK::Crm();
        crm.OnDeepLinkDefaultActionGotoScreen.Add([&](const std::string& screen) { heard.push_back(screen); });
        crm.OnDeepLinkDefaultActionGift.Add(
            [&](const std::string&, const std::string& name, int count) { heard.push_back(Text(name, " ", count)); });
        crm.OnMessageDisplayed.Add([&](const CampaignMessage& message) { heard.push_back(message.messageBody); });
        crm.OnMessageClosed.Add([&] { heard.push_back("closed"); });
        ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    };
    start();
    // The message of b opens before its gift is handed out and closes after it, and the count
    // "many", being no number, arrives as 0. The unknown name of c and the bare string add nothing
    // and do not stop the others.
    EXPECT_EQ(heard, (std::vector<std::string>{"shop", "A gift", "joker 0", "closed"}));
    start();
    EXPECT_EQ(heard.size(), 4u);
}

// Whoever ends the game before has missed nothing.
TEST_F(FrontsTest, WhatNoMessageAnnouncesAwaitsItsTurn) {
    Send("actions", Json::array({{{"id", "a"}, {"name", "Goto Screen"}, {"arguments", {{"screen", "shop"}}}}}));
    std::function<void()> turn;
    // Holds back an action without a message until the test calls it. Run 0 ends without that
    // call, so run 1 is handed the action again; there it is called, and run 2 is handed nothing.
    LocalCampaigns::awaitTurn = [&turn](auto run) { turn = std::move(run); };
    std::vector<std::string> heard;
    for (int run = 0; run < 3; ++run) {
        RestartUntilStarted();
        QuorvaneSDK::Crm().OnDeepLinkDefaultActionGotoScreen.Add([&](const auto& screen) { heard.push_back(screen); });
        EXPECT_EQ(turn != nullptr, run < 2);
        if (run == 1) turn();
        turn = {};
    }
    EXPECT_EQ(heard, std::vector<std::string>{"shop"});
    // The hook is static and the lambda in it refers to a local of this test, so it has to be
    // replaced before that local is gone.
    LocalCampaigns::awaitTurn = [](const auto& run) { run(); };
}

// EnablePush is called before the outcome is known and has to wait for it. After the wrong answer
// no dialog follows; after the restart the same call takes effect at once, without another frame.
TEST_F(FrontsTest, WhatWaitsForTheCampaignsFollowsAGoodStartOnly) {
    server.Order("/publisher/campaigns", DevFault::Wrong);
    StartGame();
    Campaigns& crm = QuorvaneSDK::Crm();
    int changes = 0;
    crm.OnResourcesChanged.Add([&] { ++changes; });
    crm.EnablePush();
    ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    EXPECT_TRUE(crm.CrmInitialized().False());
    EXPECT_EQ(changes, 1) << "the game begins with the settings that it has";
    EXPECT_TRUE(Told("push_showdialog").empty());

    RestartUntilStarted();
    QuorvaneSDK::Crm().EnablePush();
    EXPECT_EQ(Told("push_showdialog").size(), 1u);
}

// Three changes are counted: the failed start with the settings at hand, the later good answer,
// and the answer after 20 minutes away. The absence of 5 minutes must add none.
TEST_F(FrontsTest, WhatAStartHasMissedFollowsAndALongAbsenceAsksAnew) {
    const Json text = {{"English", "A gift"}, {"French", "Un cadeau"}};
    Send("actions", Json::array({{{"id", "a"}, {"name", "Gift"}, {"message", {{"text", text}}}}}));
    Send("inbox", Json::array({{{"messageId", "1"}, {"title", "Sorry"}, {"subtitle", ""}}}));
    std::vector<std::string> questions;
    int changes = 0;
    // This never answers, so the first question stays open to the end of the test and no second
    // one may join it.
    LocalSupport::showAlert = [&](const auto& question, const auto&) { questions.push_back(question.message); };
    server.Order("/publisher/campaigns", DevFault::Broken);
    StartGame();
    Campaigns& crm = QuorvaneSDK::Crm();
    crm.OnResourcesChanged.Add([&] { ++changes; });
    bool isInTouch = false;
    crm.CrmInitialized().OnTrue([&] { isInTouch = true; });
    ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    EXPECT_FALSE(isInTouch);
    QuorvaneSDK::States()["user"].Set("user_language_code", "French");
    ASSERT_TRUE(FramesUntil([&] { return isInTouch && changes == 2; }));
    EXPECT_EQ(QuorvaneSDK::Inbox().GetUnreadMessagesCount(), 1);

    for (const int minutes : {5, 20}) {
        // The value tells which absence fetched it. Had the 5 minutes asked anew, the count would
        // have reached 3 with "5" already, and the 20 minutes would have made it 4.
        Send("groups/items", {{"Items", {{"joker", Text(minutes)}}}});
        GoAwayFor(minutes);
        for (int i = 0; i < 20; ++i) RunFrame();
    }
    ASSERT_TRUE(FramesUntil([&] { return changes == 3; }));
    EXPECT_EQ(crm.Resources()["Items"]["joker"], "20");
    EXPECT_EQ(questions, std::vector<std::string>{"Un cadeau"}) << "the first one is still open";
    LocalSupport::showAlert = {};
}

TEST_F(FrontsTest, WhoLeavesDuringTheFirstQuestionDoesNotComeBackToItsAnswer) {
    server.Order("/publisher/campaigns", DevFault::Silent);
    StartGame();
    const auto isAsked = [this] {
        // The absence must begin only once the first question has reached the server, or the test
        // would show nothing about a question that is still open.
        return std::ranges::count(server.Requests(), "/publisher/campaigns", &DevRequest::path) == 1;
    };
    ASSERT_TRUE(FramesUntil(isAsked));
    GoAwayFor(20);
    ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    EXPECT_FALSE(QuorvaneSDK::Crm().CrmInitialized().False());
}

TEST_F(FrontsTest, WhatACampaignSellsIsBoughtAlsoWhereNobodyListens) {
    const auto sale = [](const char* event) {
        return Json{{"id", event}, {"event", event}, {"name", "Purchase Item"}, {"arguments", {{"sku", "coins_1"}}}};
    };
    Send("actions", Json::array({sale("too early"), sale("open")}));
    StartGame();
    ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    std::vector<std::string> answers;
    Purchasing& shop = QuorvaneSDK::Shop();
    shop.OnProductPurchaseSuccess.Add([&](const ShopPurchase& purchase) { answers.push_back(purchase.product); });
    shop.OnProductPurchaseFailed.Add([&](const std::string&, const std::string& why) { answers.push_back(why); });
    QuorvaneSDK::Crm().Service().Track("too early");
    for (int i = 0; i < 3; ++i) RunFrame();
    // The shop knows no products yet, so this sale brings neither a success nor a failure. The
    // single answer at the end comes from the second event.
    EXPECT_TRUE(answers.empty());
    shop.InitPurchasing({{.ReferenceName = "coins_1", .AndroidId = "coins_1"}});
    ASSERT_TRUE(FramesUntil([&] { return shop.PuchasingAvailable(); }));
    QuorvaneSDK::Crm().Service().Track("open");
    EXPECT_TRUE(FramesUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(answers, std::vector<std::string>{"coins_1"});
}

TEST_F(FrontsTest, CampaignsOpenNoAddressesButThoseOfTheWebTheStoreAndTheGame) {
    StartGame();
    const QuorvaneSDKConfig::Links& links = QuorvaneSDK::Instance().AppConfig()->links;
    for (const char* url : {"https://a.example/x", "market://details?id=x", "islesofletters://shop"}) {
        EXPECT_TRUE(links.MayOpen(url)) << url;
    }
    for (const char* url : {"http://a.example", "file:///etc/passwd", "javascript:1", "", "://x", "intent://x"}) {
        EXPECT_FALSE(links.MayOpen(url)) << url;
    }
}

struct LinkCase {
    const char* url;
    // Single spaces join the fields, so an empty one leaves two spaces in a row, as between gift
    // and the props of the second case.
    std::string parts;  // scheme, route, domain, action, props, code
};

TEST_F(FrontsTest, LinksAreTakenApart) {
    QuorvaneSDKConfig config = *QuorvaneSDKConfig::Find();
    config.links = {.appScheme = "myapp", .shortLinkHost = "s.example", .trackerKey = "trk", .deepLinkKey = "deep"};
    QuorvaneSDKConfig::Use(config);
    // The domain is the first step of the route, and the action is the last if there are several.
    // Of a repeated key the later value counts, a value ends at a second equals sign, and a key
    // without one is dropped. The short link gives way to the link packed in "deep", while its
    // path xy9 becomes the code. A bare word in small letters is a code too, the same word in
    // capitals is not.
    for (const auto& [url, parts] : std::initializer_list<LinkCase>{
             {"myapp://shop/offers/42?x=1&y=2", R"(myapp shop/offers/42 shop 42 {"x":"1","y":"2"} )"},
             {"myapp://gift?link_code=ab12&z=3", R"(myapp gift gift  {"link_code":"ab12","z":"3"} ab12)"},
             {"myapp://a/?k=1&&k=2&b=c=d&lone", R"(myapp a/ a  {"k":"2","b":"c"} )"},
             {"https://s.example/xy9?deep=myapp%3A%2F%2Fhome%2Fa%3Fq%3D1", R"(myapp home/a home a {"q":"1"} xy9)"},
             {"https://w.example/?trk=t1&x=2", R"(https w.example/ w.example  {"trk":"t1","x":"2"} t1)"},
             {"abc123", "abc123    {} abc123"},
             {"ABC123", "ABC123    {} "},
             {"mailto:x?a=1", R"(mailto    {"a":"1"} )"},
             {"://?", "//?    {} "},
             {"", "    {} "}}) {
        const QVDeepLink link(LinkSource::Direct, url);
        EXPECT_EQ(Text(link.Scheme, " ", link.Route, " ", link.Domain, " ", link.Action, " ", link.Props.ToJson(), " ",
                       link.code),
                  parts)
            << url;
    }
    // No result is compared: whatever the bytes are, building the link has to return without a
    // crash or an exception.
    DamageManyTimes(500, [](Damager& damager) {
        const std::string_view url = "https://s.example/xy9?deep=myapp%3A%2F%2Fhome%3Fq%3D1&link_code=5|direct";
        const Bytes bytes = damager.Damage(Bytes(url.begin(), url.end()));
        QVDeepLink(LinkSource::Unknown, std::string(bytes.begin(), bytes.end()));
    });
}

TEST_F(FrontsTest, LinksWaitForTheCampaignsAndThenForSomebodyWhoFollowsThem) {
    StartGame();
    DeepLinks& links = QuorvaneSDK::Links();
    // What follows the bar is cut off only if it names a source. Deferred does, while the 2 in the
    // next link does not and stays in the address.
    SendToSdk("HandleDeepLinkExternal", "myapp://home|Deferred");
    SendToSdk("HandleDeepLinkExternal", "myapp://x?a=1|2");
    SendToSdk("HandleDeepLinkExternal", "myapp://x?link_code=7|direct");
    EXPECT_TRUE(links.LatestDeepLinks.empty());
    ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    ASSERT_EQ(links.LatestDeepLinks.size(), 2u) << "a code needs nobody";
    EXPECT_EQ(links.LatestDeepLinks[0]->Source, LinkSource::Deferred);
    EXPECT_EQ(links.LatestDeepLinks[1]->RawURL, "myapp://x?a=1|2") << "the bar belongs to the link";

    // A copy of the entry is held, so that both calls below mean the same link although the list
    // changes between them.
    const DeepLinks::Link first = links.LatestDeepLinks[0];
    links.ConsumeDeepLink(first);
    links.ConsumeDeepLink(first);
    links.OnDeepLink = [](const QVDeepLink& link) { return link.Domain == "home"; };
    links.HandleDeepLink("myapp://home", LinkSource::Internal);
    links.HandleDeepLink("myapp://elsewhere", LinkSource::Internal);
    // Of the two links the consumed one is gone. The handler follows home, which is not kept, and
    // declines elsewhere, which is: 2 - 1 + 1 = 2.
    EXPECT_EQ(links.LatestDeepLinks.size(), 2u);
    ASSERT_TRUE(FramesUntil([&] { return Arrived("link_received").size() == 5; }));
    ASSERT_TRUE(FramesUntil([&] { return Arrived("link_consumed").size() == 3; }));
}

TEST_F(FrontsTest, LettersComeOnceAndStayAwayWhenThrownAway) {
    // The last two share an id, and only the first of them is taken. Unreadable messageData costs
    // a letter its data but not its place in the inbox.
    Send("inbox", Json::array({{{"messageId", "1"},
                                {"messageData", {{"reward_id_1", "coins"}}},
                                {"title", {{"English", "Sorry"}, {"Arabic", "عذرًا"}}},
                                {"subtitle", {{"English", "Take this"}}}},
                               {{"messageId", "2"}, {"messageData", "["}, {"title", "Plain"}, {"subtitle", ""}},
                               {{"messageId", "2"}, {"title", "Again"}, {"subtitle", ""}}}));
    StartGame();
    int unread = -1;
    AppInbox* inbox = &QuorvaneSDK::Inbox();
    inbox->OnInboxChanged.Add([&](int count) { unread = count; });
    ASSERT_TRUE(FramesUntil([&] { return unread == 2; }));
    ASSERT_EQ(inbox->InboxMessages().size(), 2u);
    EXPECT_EQ(inbox->InboxMessages()[0].Title, "عذرًا") << "the desk speaks Arabic";
    EXPECT_EQ(TextOf(inbox->InboxMessages()[0].MessageData->Get("reward_id_1")), "coins");
    EXPECT_FALSE(inbox->InboxMessages()[1].MessageData);
    inbox->ReadMessage("2");
    // The server goes on offering both letters, so after the restart only what the device has
    // stored can keep letter 1 away and letter 2 read.
    inbox->DeleteMessage(inbox->InboxMessages()[0].MessageId);

    RestartUntilStarted();
    inbox = &QuorvaneSDK::Inbox();
    ASSERT_EQ(inbox->InboxMessages().size(), 1u);
    EXPECT_TRUE(inbox->InboxMessages()[0].IsRead);
    EXPECT_EQ(inbox->GetUnreadMessagesCount(), 0);
}

TEST_F(FrontsTest, DamagedDocumentsAndStatesHarmNobody) {
    StartGame();
    ASSERT_TRUE(FramesUntil(HaveCampaignsStarted));
    const std::string file = folder + "/campaigns.json";
    const std::string stored = *Files::Read(file);
    DamageManyTimes(100, [&](Damager& damager) {
        // Each round damages the sound contents from above, so damage does not add up. EndGame
        // drops the objects of the last run, and the game is not started again: the two calls
        // after it must cope without that.
        const Bytes bytes = damager.Damage(Bytes(stored.begin(), stored.end()));
        Files::Write(file, std::string(bytes.begin(), bytes.end()));
        EndGame();
        QuorvaneSDK::Inbox().OnInboxUpdate();
        EXPECT_TRUE(QuorvaneSDK::Crm().Resources().is_object());
    });
}

}  // namespace
}  // namespace Quorvane
