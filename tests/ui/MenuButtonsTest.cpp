#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "tests/core/DrivenWorld.h"
#include "ui/widgets/ButtonMenuTransitionEvent.h"

namespace {

using MenuButtons = DrivenWorld;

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

}  // namespace
