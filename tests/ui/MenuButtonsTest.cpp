#include <gmock/gmock.h>

#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "tests/core/DrivenWorld.h"
#include "ui/screens/TopBannerSpaceManager.h"
#include "ui/widgets/ButtonMenuTransitionEvent.h"
#include "ui/widgets/ExpandFeaturesButton.h"

namespace {

using MenuButtons = DrivenWorld;

TEST_F(MenuButtons, AButtonUnfoldsOthersAndTakesThemAlong) {
    Object& menu = Object::Create("menu");
    const auto make = [&menu](const char* name) -> UITransitions& {
        UITransitions& made = Object::CreateInactive(name, &menu).Add<UITransitions>();
        made.hiddenPosition = {0, -100};
        return made;
    };
    UITransitions& own = make("button");
    UITransitions& settings = make("settings");
    UITransitions& store = make("store");
    auto& button = own.Host().Add<ExpandFeaturesButton>();
    button.elements = {&settings, &store};
    button.doNotShowWhenPaused = {&store};
    own.Host().SetActive(true);
    Frames(1);

    own.Show();
    EXPECT_FALSE(settings.Host().IsActive());
    button.OnClick();
    EXPECT_TRUE(settings.Host().IsActive());
    EXPECT_TRUE(store.Host().IsActive());
    button.OnClick();
    Frames(7);
    EXPECT_FALSE(settings.Host().IsActive());

    Clock::HoldScale("pause", 0);
    button.OnClick();
    EXPECT_TRUE(settings.Host().IsActive());
    EXPECT_FALSE(store.Host().IsActive());
    Clock::ReleaseScale("pause");
    own.Hide();
    Frames(7);
    EXPECT_FALSE(settings.Host().IsActive());
}

TEST_F(MenuButtons, FriendsAreShownToWhoeverIsLoggedIn) {
    struct Network : SocialPort {
        Network() { Port<SocialPort>::Register(this); }
        ~Network() override { Port<SocialPort>::Register(nullptr); }
        std::string UserId() const override { return user; }
        void ShowFacebookLoginRequired() override { ++asked; }
        std::string user;
        int asked = 0;
    } network;
    struct Flow {
        ~Flow() { NotificationCenter::RemoveReceiver(this); }
        void Hear(const Notification& note) { heard.push_back(note.Get<MenuTransition>()); }
        std::vector<MenuTransition> heard;
    } flow;
    NotificationCenter::AddListener({&flow, &Flow::Hear}, NotificationType::MenuTransition);
    auto& button = Object::Create("friends").Add<ButtonMenuTransitionEventWithFacebookRequired>();
    button.transition = MenuTransition::ViewFacebookRequests;
    button.OnClick();
    EXPECT_EQ(network.asked, 1);
    EXPECT_THAT(flow.heard, testing::IsEmpty());
    network.user = "me";
    button.OnClick();
    EXPECT_EQ(network.asked, 1);
    EXPECT_THAT(flow.heard, testing::ElementsAre(MenuTransition::ViewFacebookRequests));
}

TEST_F(MenuButtons, BannersWaitForTheirSpaceAndComeOneByOne) {
    struct Hearer {
        ~Hearer() { NotificationCenter::RemoveReceiver(this); }
        void Hear(const Notification& note) { heard.emplace_back(note.Get<std::string_view>()); }
        std::vector<std::string> heard;
    } hearer;
    NotificationCenter::AddListener({&hearer, &Hearer::Hear}, NotificationType::ShowNewFacebookRequestBanner);
    auto& space = Object::Create("space").Add<TopBannerSpaceManager>();
    space.SetTopSpaceAvailable(false);
    for (const char* text : {"first", "second"}) {
        space.QueueForLater(NotificationType::ShowNewFacebookRequestBanner, std::string(text));
    }
    EXPECT_THAT(hearer.heard, testing::IsEmpty());
    space.SetTopSpaceAvailable(true);
    EXPECT_THAT(hearer.heard, testing::ElementsAre("first"));
    space.SetTopSpaceAvailable(true);
    space.SetTopSpaceAvailable(true);
    EXPECT_THAT(hearer.heard, testing::ElementsAre("first", "second"));
}

}  // namespace
