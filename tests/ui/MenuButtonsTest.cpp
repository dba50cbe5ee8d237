#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "engine/input/Button.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "tests/core/DrivenWorld.h"
#include "ui/widgets/ButtonMenuTransitionEvent.h"
#include "ui/widgets/DisableButtonOnClick.h"

namespace {

using MenuButtons = DrivenWorld;

TEST_F(MenuButtons, FriendsAreShownToWhoeverIsLoggedIn) {
    struct Network : SocialPort {
        // The port holds a plain pointer to this local object, so the destructor has to take it
        // back before the object is gone.
        Network() { Port<SocialPort>::Register(this); }
        ~Network() override { Port<SocialPort>::Register(nullptr); }
        std::string UserId() const override { return user; }
        void ShowFacebookLoginRequired() override { ++asked; }
        std::string user;
        int asked = 0;
    } network;
    struct Flow {
        // The listener is known by its address and must be removed before it leaves the scope.
        ~Flow() { NotificationCenter::RemoveReceiver(this); }
        void Hear(const Notification& note) { heard.push_back(note.Get<MenuTransition>()); }
        std::vector<MenuTransition> heard;
    } flow;
    NotificationCenter::AddListener({&flow, &Flow::Hear}, NotificationType::MenuTransition);
    auto& button = Object::Create("friends").Add<ButtonMenuTransitionEventWithFacebookRequired>();
    button.transition = MenuTransition::ViewFacebookRequests;
    button.OnClick();
    // Without a user the tap only asks for a login. The transition isn't kept for later: after the
    // login it takes another tap.
    EXPECT_EQ(network.asked, 1);
    EXPECT_THAT(flow.heard, testing::IsEmpty());
    network.user = "me";
    button.OnClick();
    EXPECT_EQ(network.asked, 1);
    EXPECT_THAT(flow.heard, testing::ElementsAre(MenuTransition::ViewFacebookRequests));
}

// Each is out of reach for a moment, whichever was tapped, and comes back also when it was hidden meanwhile.
TEST_F(MenuButtons, AreNotHitTwice) {
    const auto make = [](const char* name) -> DisableButtonOnClick& {
        Object& object = Object::Create(name);
        object.Add<Button>();
        return object.Add<DisableButtonOnClick>();
    };
    DisableButtonOnClick& tapped = make("tapped");
    DisableButtonOnClick& other = make("other");
    EXPECT_FALSE(tapped.IsRunning());
    tapped.Host().Get<Button>()->Click();
    // Only one was tapped, yet both wait.
    EXPECT_TRUE(tapped.IsRunning() && other.IsRunning());
    other.Host().SetActive(false);
    other.Host().SetActive(true);
    EXPECT_FALSE(other.IsRunning());
    // After 0.2 s the wait still runs, after 0.4 s it is over.
    Frames(2);
    EXPECT_TRUE(tapped.IsRunning());
    Frames(2);
    EXPECT_FALSE(tapped.IsRunning());
}

}  // namespace
