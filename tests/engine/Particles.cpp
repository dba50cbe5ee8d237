/*
 * Tests the particle system by emitting a few particles, stepping the clock by hand and reading
 * the live ones back. Step begins a frame of a given length and then steps all systems, so lives
 * and positions can be worked out exactly. One system is made anew for each test, and the World is
 * cleared afterwards.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"

namespace {

class Particles : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        system = &Object::Create("sparks").Add<ParticleSystem>();
        // Without a direction particles stay where they are emitted unless a test gives them a
        // velocity.
        system->direction = {0, 0};
    }
    void TearDown() override { World::Clear(); }

    static void Step(float seconds) {
        Clock::BeginFrame(seconds);
        ParticleSystem::StepAll();
    }

    ParticleSystem* system = nullptr;
};

TEST_F(Particles, ExactlyAsManyAsAskedForStayWhereTheyWereEmitted) {
    system->Host().SetPosition({50, 0});
    system->Emit(30);
    system->Host().SetPosition({900, 0});
    Step(0.5f);
    ASSERT_EQ(system->Live().size(), 30u);
    // Particles count in their own measure, where the host's 50 is 100. Moving the host to 900
    // after the emission must not change it.
    EXPECT_FLOAT_EQ(system->Live()[0].position.x, 100);
    EXPECT_FLOAT_EQ(system->Live()[0].life, 0.5f);
    Step(0.5f);
    // A life of one second: half is left after the first step and nothing after the second.
    EXPECT_TRUE(system->Live().empty());
}

TEST_F(Particles, ASystemLiesWhereItEmitsWhetherItsParticlesFollowOrNot) {
    system->Host().SetPosition({50, 0});
    system->area = {20, 10};
    for (const bool isAttached : {false, true}) {
        system->isAttached = isAttached;
        EXPECT_EQ(system->Place() * system->Bounds().Center(), system->Host().WorldPosition());
    }
}

TEST_F(Particles, CodeReadsAndChangesThemTheOldestFirst) {
    system->Emit(1);
    Step(0.25f);
    system->Emit(1);
    EXPECT_LT(system->Live()[0].life, system->Live()[1].life);
    system->Live()[0].velocity = {0, 400};
    Step(0.25f);
    // 400 a second for a quarter of a second makes 100, while the younger one has no velocity and
    // stays.
    EXPECT_FLOAT_EQ(system->Live()[0].position.y, 100);
    EXPECT_FLOAT_EQ(system->Live()[1].position.y, 0);
}

TEST_F(Particles, EmissionKeepsItsRateAndCanBeAdvancedWhileTheGameStands) {
    system->rate = 10;
    // Long enough that none dies during the test, so the count of live ones is the count of
    // emitted ones.
    system->life = {100, 100};
    ParticleSystem& below = Object::Create("below", &system->Host()).Add<ParticleSystem>();
    below.rate = 20;
    below.life = {100, 100};
    Clock::HoldScale("pause", 0);
    for (int i = 0; i < 30; ++i) Step(0.1f);
    EXPECT_EQ(system->Live().size(), 0u);
    system->Advance(2.05f);
    // 10 a second for 2.05 seconds is 20.5, of which 20 are whole. The system below is advanced
    // along with its parent and gets 20 * 2.05 = 41, although the clock stands still.
    EXPECT_EQ(system->Live().size(), 20u);
    EXPECT_EQ(below.Live().size(), 41u);
    system->Stop();
    system->Advance(1);
    EXPECT_EQ(system->Live().size(), 20u);
    // The hold belongs to the shared clock and would stop the particles of later tests.
    Clock::ReleaseScale("pause");
}

}  // namespace
