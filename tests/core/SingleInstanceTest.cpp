/*
 * Shows what happens when a second component of a SingleInstance type is added: it destroys its
 * own object without OnBegin, and the first stays the instance.
 */
#include "core/SingleInstance.h"

#include <gtest/gtest.h>

#include "tests/core/DrivenWorld.h"

namespace {

struct Keeper : SingleInstance<Keeper> {
    void OnBegin() override { hasBegun = true; }
    void OnDestroy() override { endings += IsTheInstance() ? "the one " : "another "; }
    bool hasBegun = false;
    // Static, as it must outlive the keepers that write to it in OnDestroy.
    static inline std::string endings;
};
REGISTER(Keeper);

}  // namespace

using SingleInstanceTest = DrivenWorld;

TEST_F(SingleInstanceTest, TheSecondOneRemovesItself) {
    Log::Capture log;
    EXPECT_EQ(Keeper::Instance(), nullptr);
    EXPECT_TRUE(log.Has("No gameObject with Keeper component exists"));

    Object& first = Object::Create("first");
    Keeper& keeper = first.Add<Keeper>();
    EXPECT_TRUE(keeper.hasBegun);
    Object& second = Object::Create("second");
    EXPECT_FALSE(second.Add<Keeper>().hasBegun);
    EXPECT_TRUE(second.IsDestroyed());
    EXPECT_TRUE(log.Has("Keeper Instance already exists on another gameObject. Destroying this gameObject second"));
    EXPECT_EQ(Keeper::Instance(), &keeper);

    // Gives the second object a frame to be destroyed in, so that its ending is written before
    // that of the first.
    Frames(1);
    first.DestroyNow();
    EXPECT_EQ(Keeper::Find(), nullptr);
    EXPECT_EQ(Keeper::endings, "another the one ") << "each knows to the end which it was";
}
