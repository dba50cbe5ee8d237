/*
 * Tests the life of objects and components: when their callbacks run, what handles read after a
 * destruction, and how copies, messages, errors and changes of parent behave. Most tests attach a
 * Witness, whose callbacks write the object's name and the step into one shared list. A test then
 * runs frames or changes objects and compares what it takes out of that list with the order it
 * expects. The World is cleared after each test.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

namespace {

// Shared by all witnesses, so the order across objects can be compared and not only that within
// one.
std::vector<std::string> events;

// Writes down every step that it is called for.
struct Witness : Component {
    std::string label;
    // Switches the object off from within its own OnCreate, in the middle of the activation that
    // called it.
    bool hidesItself = false;
    Handle<Witness> friendOf;
    // Counts messages rather than noting them, so they don't mix with the list of steps.
    int heard = 0;

    void Note(std::string_view step) const { events.push_back(Host().Name() + " " + std::string(step)); }
    void OnCreate() override {
        Note("create");
        if (hidesItself) Host().SetActive(false);
    }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void Hear() { ++heard; }

    // Makes the members known by name: Send and Broadcast find Hear as "HearMsg", and the
    // reference goes by "friend", a word that C++ keeps for itself.
    static void Describe(Class<Witness>& c) {
        c.Field("label", &Witness::label);
        c.Field("hidesItself", &Witness::hidesItself);
        c.Field("friend", &Witness::friendOf);
        c.Handler("HearMsg", &Witness::Hear);
    }
};
REGISTER(Witness);

class Objects : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        // Clearing the World after the test before may have made witnesses write again, so the
        // list is emptied here as well.
        events.clear();
    }
    void TearDown() override { World::Clear(); }

    // Empties the list as it hands it over, so each check sees only what happened since the last
    // one.
    static std::vector<std::string> Taken() { return std::exchange(events, {}); }
    using Events = std::vector<std::string>;
};

TEST_F(Objects, AllCreationsRunBeforeAnyStartAndStartsBeforeTheFirstStep) {
    Object& scene = Object::CreateInactive("scene");
    Object& a = Object::Create("a", &scene);
    a.Add<Witness>();
    Object::Create("b", &scene).Add<Witness>();
    // Under an inactive parent not even OnCreate runs.
    EXPECT_EQ(Taken(), Events{});

    scene.SetActive(true);
    // Activation creates and enables one object after the other, and starts wait for the next
    // frame. So a start can rely on the creation of everything in the scene, b included.
    EXPECT_EQ(Taken(), (Events{"a create", "a enable", "b create", "b enable"}));
    RunFrame();
    EXPECT_EQ(Taken(), (Events{"a start", "b start", "a update", "b update"}));

    a.SetActive(false);
    EXPECT_EQ(Taken(), Events{"a disable"});
    a.SetActive(true);
    EXPECT_EQ(Taken(), Events{"a enable"}) << "creation and start run once";
}

TEST_F(Objects, AThingThatHidesItselfAsItIsCreatedIsCreatedWithAllItsComponents) {
    Object& hidden = Object::CreateInactive("hidden");
    hidden.Add<Witness>().hidesItself = true;
    hidden.Add<Witness>();
    hidden.SetActive(true);
    RunFrame();
    // The second component is still created after the first has hidden the object, but neither is
    // enabled, started or updated.
    EXPECT_EQ(Taken(), (Events{"hidden create", "hidden create"}));
    EXPECT_FALSE(hidden.IsActive());
}

TEST_F(Objects, HandlesReadEmptyFromTheCallOnButTheObjectLivesToTheEndOfTheFrame) {
    struct Bomb : Component {
        Handle<Object> target;
        bool wasEmptyAtOnce = false;
        bool hadParentStill = false;
        void OnUpdate() override {
            // Empty in tests after the first frame, when the target has been destroyed.
            if (!target) return;
            // The reference is taken first, because the handle reads empty as soon as Destroy
            // returns while the object itself is still there.
            Object& doomed = *target;
            doomed.Destroy();
            wasEmptyAtOnce = !target;
            // The target was created without a parent and yet has one here, so objects at the top
            // also hang on something until they are gone.
            hadParentStill = doomed.Parent() != nullptr;
        }
    };
    Object& target = Object::Create("target");
    Object::Create("child", &target).Add<Witness>();
    Bomb& bomb = Object::Create("bomb").Add<Bomb>();
    bomb.target = target;
    RunFrame();
    EXPECT_TRUE(bomb.wasEmptyAtOnce);
    EXPECT_TRUE(bomb.hadParentStill);
    // The child goes with its parent: disable and destroy come within the same frame, after the
    // update that it still received.
    EXPECT_EQ(Taken(), (Events{"child create", "child enable", "child start", "child update", "child disable",
                               "child destroy"}));
    EXPECT_EQ(World::Find("target", Search::All), nullptr);
}

TEST_F(Objects, ACopyIsDeepAndItsReferencesPointIntoTheCopy) {
    Object& original = Object::CreateInactive("original");
    Witness& first = Object::Create("first", &original).Add<Witness>();
    Witness& second = Object::Create("second", &original).Add<Witness>();
    Witness& outsider = Object::Create("outsider").Add<Witness>();
    // Changed after the component was made, so the copy has to take the present value and not the
    // one it began with.
    first.label = "changed since it was loaded";
    // One reference stays within what is copied and the other leads out of it. The first must lead
    // to the copied second, the other to the same outsider as before.
    first.friendOf = second;
    second.friendOf = outsider;

    Object& copy = original.Copy();
    const Witness* firstCopy = copy.FindChild("first")->Get<Witness>();
    const Witness* secondCopy = copy.FindChild("second")->Get<Witness>();
    EXPECT_EQ(firstCopy->label, first.label);
    EXPECT_EQ(firstCopy->friendOf.Get(), secondCopy);
    EXPECT_EQ(secondCopy->friendOf.Get(), &outsider);
}

TEST_F(Objects, NamedMessagesReachEveryComponentThatKnowsThem) {
    Object& parent = Object::Create("parent");
    Witness& above = parent.Add<Witness>();
    Witness& below = Object::Create("child", &parent).Add<Witness>();
    EXPECT_TRUE(parent.Send("HearMsg"));
    EXPECT_FALSE(parent.Send("NobodyKnowsMsg"));
    parent.Broadcast("HearMsg");
    // Send reaches the object's own components and Broadcast its children too, so the parent has
    // heard two messages and the child one. Send also tells whether anyone knew the message.
    EXPECT_EQ(above.heard, 2);
    EXPECT_EQ(below.heard, 1);
}

TEST_F(Objects, AnErrorInOneCallbackIsLoggedAndTheOthersGoOn) {
    struct Clumsy : Component {
        void OnUpdate() override { throw std::runtime_error("dropped the vase"); }
        void OnApplicationPause(bool) override { throw std::runtime_error("fell asleep at once"); }
    };
    // Created before the calm one, so its error comes first in the frame and the update after it
    // shows that the frame went on.
    Object::Create("clumsy").Add<Clumsy>();
    Object::Create("calm").Add<Witness>();
    const Log::Capture log;
    RunFrame();
    EXPECT_TRUE(log.Has("\"clumsy\" failed: dropped the vase"));
    EXPECT_EQ(events.back(), "calm update");
    World::Tell(&Component::OnApplicationPause, true);
    EXPECT_TRUE(log.Has("fell asleep at once"));
}

TEST_F(Objects, AnObjectKeepsItsPlaceInTheWorldWhenAsked) {
    Object& turned = Object::Create("turned");
    turned.SetPosition({100, 50});
    turned.SetRotation(90);
    turned.SetScale(2);
    Object& child = Object::Create("child");
    child.SetPosition({100, 70});
    // The child lies 20 above the parent. Turned back by 90 degrees that is 20 to the right, and
    // halved for the scale of 2 it becomes 10, while its own rotation becomes 0 - 90 = -90.
    child.SetParent(&turned, Keep::WorldPlace);
    EXPECT_NEAR(child.WorldPosition().x, 100, 1e-3);
    EXPECT_NEAR(child.WorldPosition().y, 70, 1e-3);
    EXPECT_NEAR(child.Position().x, 10, 1e-3);
    EXPECT_NEAR(child.Rotation(), -90, 1e-3);
    turned.SetPosition({0, 0});
    // The same offset of 20 from the parent's new place at 0.
    EXPECT_NEAR(child.WorldPosition().y, 20, 1e-3) << "a moved parent takes its children along";
}

TEST_F(Objects, WhatIsDestroyedInItsSleepNeverWakes) {
    Object& shelf = Object::CreateInactive("shelf");
    Object& vase = Object::Create("vase", &shelf);
    vase.Add<Witness>();
    vase.Destroy();
    shelf.SetActive(true);
    RunFrame();
    // It was never created, so it gets no destroy either.
    EXPECT_EQ(Taken(), Events{});
}

TEST_F(Objects, OneMayEndOthersAtOnceWhileAllAreStepped) {
    struct Sweeper : Component {
        std::vector<Handle<Object>> rubbish;
        void OnUpdate() override {
            for (const Handle<Object>& object : rubbish) object->DestroyNow();
            // The handles read empty from now on and must not be followed in the next frame.
            rubbish.clear();
        }
    };
    // Made first, so it is stepped before the papers and removes them while the World is still on
    // its way through the components.
    Sweeper& sweeper = Object::Create("sweeper").Add<Sweeper>();
    Object* papers[3];
    for (Object*& paper : papers) {
        paper = &Object::Create("paper");
        paper->Add<Witness>();
    }
    Object::Create("bin").Add<Witness>();
    RunFrame();
    // Drops what the first frame wrote, in which everything was created, started and updated once.
    Taken();
    sweeper.rubbish.assign(std::begin(papers), std::end(papers));
    RunFrame();
    // The bin comes right after the removed papers. It must be neither skipped because the row has
    // become shorter nor stepped twice.
    EXPECT_EQ(std::ranges::count(Taken(), "bin update"), 1);
}

}  // namespace
