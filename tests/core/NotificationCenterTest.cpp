/*
 * Checks who hears a posted notification, in what order, and what happens when listeners change,
 * vanish or fail during delivery. An Ear subscribes one of its methods and writes its name into
 * the shared list heard; HeardOn empties that list, posts once and returns it, so a result shows
 * exactly one delivery. An optional reaction runs within the delivery and lets a test post,
 * subscribe or destroy from there. Subscriptions are shared by the whole program, so each test
 * must leave none behind.
 */
#include "core/messages/NotificationCenter.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/object/World.h"

namespace {

using enum NotificationType;
using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> heard;

// Subscriptions hold the address of the Ear. Its destructor withdraws them, so an Ear that goes
// out of scope can't be called and does not disturb the next test.
struct Ear {
    explicit Ear(std::string ownName, std::function<void(const Notification&)> ownReaction = {})
        : name(std::move(ownName)), reaction(std::move(ownReaction)) {}
    ~Ear() { NotificationCenter::RemoveReceiver(this); }

    void Hear(const Notification& note) {
        // The name is noted before the reaction runs, so names from a nested post come after it.
        heard.push_back(name);
        if (reaction) reaction(note);
    }
    void HearToo() { heard.push_back(name + " too"); }
    Listener Listening() { return {this, &Ear::Hear}; }

    std::string name;
    std::function<void(const Notification&)> reaction;
};

std::vector<std::string> HeardOn(NotificationType type) {
    heard.clear();
    NotificationCenter::Post(type);
    return heard;
}

// Pins a few numbers and names, so that inserting or renaming a type shows up here. Unknown
// numbers and names give an empty result; the name of Null is spelled in capitals.
TEST(NotificationTypeTest, NumbersAndNamesStand) {
    EXPECT_EQ(static_cast<int>(CHEAT_OPENED_SCREEN), 261);
    EXPECT_EQ(static_cast<int>(LaunchLevel), 52);
    EXPECT_EQ(NameOf(Null), "NULL");
    EXPECT_EQ(FromName<NotificationType>("NULL"), Null);
    EXPECT_EQ(FromName<NotificationType>("ViewingMap"), FromNumber<NotificationType>(130));
    EXPECT_EQ(FromNumber<NotificationType>(9999), std::nullopt);
    EXPECT_EQ(FromNumber<NotificationType>(-1), std::nullopt);
    EXPECT_EQ(FromName<NotificationType>("Nothing"), std::nullopt);
}

TEST(NotificationCenterTest, DeliversInOrderOfSubscriptionAsOftenAsSubscribed) {
    Ear a("a"), b("b");
    NotificationCenter::AddListener(a.Listening(), GameStart);
    NotificationCenter::AddListener(b.Listening(), GameStart);
    NotificationCenter::AddListener(a.Listening(), GameStart);
    // Same receiver but another method, hence a listener of its own that the removals of Hear
    // below leave alone.
    NotificationCenter::AddListener({&a, &Ear::HearToo}, GameStart);
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("a", "b", "a", "a too"));
    EXPECT_THAT(HeardOn(GamePause), IsEmpty());

    // Taking out the last equal entry turns a, b, a, a too into a, b, a too. Removing the first
    // would leave b at the front.
    NotificationCenter::RemoveListener(a.Listening(), GameStart);  // the last equal one
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("a", "b", "a too"));
    EXPECT_TRUE(NotificationCenter::IsAlreadyRegistered(a.Listening(), GameStart));
    NotificationCenter::RemoveListener(a.Listening(), GameStart);
    EXPECT_FALSE(NotificationCenter::IsAlreadyRegistered(a.Listening(), GameStart));
}

// A delivery goes to those subscribed when it began. Even removed, taken off before its turn, is
// still heard once because its Ear still exists, while late is not heard until the next post.
TEST(NotificationCenterTest, ChangesDuringADeliveryCountFromTheNextPost) {
    Ear late("late");
    Ear removed("removed");
    // Naming first in its own initialiser is fine, as the reaction uses it only when called, after
    // construction.
    Ear first("first", [&](const Notification&) {
        NotificationCenter::RemoveListener(first.Listening(), GameStart);
        NotificationCenter::RemoveListener(removed.Listening(), GameStart);
        // So many additions make growing storage move while the delivery is walking through it. Of
        // the 100 equal entries 99 go again, so late is heard once.
        for (int i = 0; i < 100; ++i) NotificationCenter::AddListener(late.Listening(), GameStart);
        for (int i = 0; i < 99; ++i) NotificationCenter::RemoveListener(late.Listening(), GameStart);
    });
    NotificationCenter::AddListener(first.Listening(), GameStart);
    NotificationCenter::AddListener(removed.Listening(), GameStart);
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("first", "removed"));
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("late"));
}

TEST(NotificationCenterTest, NestedPostsRunBeforeTheRestOfTheOuterDelivery) {
    Ear inner("inner");
    Ear outer("outer", [&](const Notification&) { NotificationCenter::Post(GamePause); });
    Ear last("last");
    NotificationCenter::AddListener(inner.Listening(), GamePause);
    NotificationCenter::AddListener(outer.Listening(), GameStart);
    NotificationCenter::AddListener(last.Listening(), GameStart);
    // The post made by outer is delivered completely before last gets its turn.
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("outer", "inner", "last"));
}

TEST(NotificationCenterTest, AReceiverThatIsGoneIsSkippedAtOnce) {
    auto victim = std::make_unique<Ear>("victim");
    Ear killer("killer", [&](const Notification&) {
        // Its entry is already off the list when the victim dies, yet the running delivery would
        // still reach it. The destructor's RemoveReceiver must therefore reach into that delivery
        // too, or it would call a freed object.
        NotificationCenter::RemoveListener(victim->Listening(), GameStart);
        victim.reset();
    });
    Ear last("last");
    NotificationCenter::AddListener(killer.Listening(), GameStart);
    NotificationCenter::AddListener(victim->Listening(), GameStart);
    NotificationCenter::AddListener(last.Listening(), GameStart);
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("killer", "last"));
}

TEST(NotificationCenterTest, ADestroyedComponentStopsListening) {
    // Has no destructor that unsubscribes, unlike Ear, so the end of the component alone must do
    // it.
    struct Ringing : Component {
        void Ring() { heard.push_back("ring"); }
    };
    Object& bell = Object::Create("bell");
    NotificationCenter::AddListener({&bell.Add<Ringing>(), &Ringing::Ring}, GameStart);
    EXPECT_THAT(HeardOn(GameStart), ElementsAre("ring"));
    // No frame passes before the next post, so listening has to end with the call itself.
    bell.Destroy();
    EXPECT_THAT(HeardOn(GameStart), IsEmpty());
    // There is no fixture here to tidy up the objects.
    World::Clear();
}

TEST(NotificationCenterTest, PayloadsAreCheckedAndAFailingListenerEndsOnlyItself) {
    std::string word;
    int number = 0;
    // The payload is text, so Get throws before number is assigned. The post logs the type's name
    // and goes on to right, and number is still 0 at the end.
    Ear wrong("wrong", [&](const Notification& note) { number = note.Get<int>(); });
    // Assigning to a std::string copies the text, which a view of the payload could not safely
    // outlast.
    Ear right("right", [&](const Notification& note) { word = note.Get<std::string_view>(); });
    NotificationCenter::AddListener(wrong.Listening(), WordMatched);
    NotificationCenter::AddListener(right.Listening(), WordMatched);

    Log::Capture log;
    NotificationCenter::Post(WordMatched, "tide");
    EXPECT_EQ(word, "tide");
    EXPECT_TRUE(log.Has("WordMatched"));
    // A literal and a std::string can both be read as a string_view.
    NotificationCenter::Post(WordMatched, std::string("isle"));
    EXPECT_EQ(word, "isle");

    NotificationCenter::logsPosts = true;
    NotificationCenter::Post(UpdatedScore, 1200);
    NotificationCenter::Post(GameStart);
    // The switch is static and would otherwise stay on for later tests.
    NotificationCenter::logsPosts = false;
    EXPECT_TRUE(log.Has("Message: UpdatedScore: 1200"));
    EXPECT_EQ(log.Lines().back(), "Message: GameStart");

    const Notification empty(WordMatched);
    EXPECT_FALSE(empty.HasData());
    EXPECT_THROW(static_cast<void>(empty.Get<std::string_view>()), WrongPayload);
    EXPECT_EQ(number, 0);
}

}  // namespace
