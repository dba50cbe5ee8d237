/*
 * Checks that an outcome is set only once, that handlers added before or after it run once each,
 * and that a handler tied to a component falls silent when the component is gone. The tests note
 * the calls in a list or a counter and compare that, order included. Handlers run directly inside
 * the call that completes or raises, or inside the one that adds them late, so no frames are
 * needed.
 */
#include "publisher_sdk/base/Once.h"

#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "publisher_sdk/base/Subscribers.h"

namespace Quorvane {
namespace {

using Calls = std::vector<std::string>;

TEST(OnceTest, TheFirstOutcomeCountsAndEachIsCalledOnceInOrder) {
    Calls calls;
    Once<std::string> once;
    // The outcome already stands while this runs, so the handler added here is called on the spot,
    // before "second", and the nested Complete changes nothing.
    once.OnCompleted([&](const std::string& result) {
        calls.push_back("first " + result);
        once.OnCompleted([&] { calls.push_back("from within"); });
        once.Complete("again");
    });
    once.OnCompleted([&] { calls.push_back("second"); });
    EXPECT_FALSE(once.Completed());
    once.Complete("done");
    once.Complete("later");
    once.OnCompleted([&](const std::string& result) { calls.push_back("late " + result); });
    EXPECT_EQ(calls, (Calls{"first done", "from within", "second", "late done"}));
    EXPECT_TRUE(Once<>::PreCompleted()->Completed());

    Once<std::string> bound;
    bound.Bind(once);
    EXPECT_EQ(bound.Result(), "done");
}

TEST(OnceTest, AFailureIsNoSuccess) {
    Calls calls;
    BinOnce<int, std::string> good;
    BinOnce<int, std::string> bad;
    // Mapped before there is an outcome: 3 later becomes 6, while a failure passes through without
    // the function being called.
    const auto doubledGood = good.MapOnTrue([](int value) { return 2 * value; });
    const auto doubledBad = bad.MapOnTrue([](int value) { return 2 * value; });
    for (BinOnce<int, std::string>* once : {&good, &bad}) {
        once->OnTrue([&](int value) { calls.push_back(std::to_string(value)); });
        once->OnFalse([&](const std::string& why) { calls.push_back(why); });
    }
    good.CompleteTrue(3);
    good.CompleteFalse("too late");
    bad.CompleteFalse("no network");
    bad.CompleteTrue(4);
    EXPECT_EQ(calls, (Calls{"3", "no network"}));
    EXPECT_FALSE(good.False());
    EXPECT_TRUE(bad.False());
    doubledGood->OnTrue([&](int value) { calls.push_back(std::to_string(value)); });
    EXPECT_EQ(calls.back(), "6");
    EXPECT_TRUE(doubledBad->False());
}

TEST(OnceTest, NobodyIsCalledAfterTheirEnd) {
    struct Listener : Component {};
    int calls = 0;
    Once<> once;
    Subscribers<int> subscribers;
    Listener& listener = Object::Create("listener").Add<Listener>();
    once.OnCompleted(WhileAlive(listener, [&] { ++calls; }));
    subscribers.Add(WhileAlive(listener, [&](int) { ++calls; }));
    // Removes itself while Raise is still going through the list, which must not disturb the other
    // subscriber.
    const int itself = subscribers.Add([&](int) { subscribers.Remove(itself); });
    subscribers.Raise(1);
    EXPECT_EQ(calls, 1);
    World::Clear();
    once.Complete();
    subscribers.Raise(2);
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace Quorvane
