/*
 * Checks the moving and sparkling parts of the interface by stepping a world by hand. A shaken
 * object must return to its resting place, the parts of a title must fly in each time it is shown,
 * and the effects of FXUtils must emit particles and use them up again. Frames moves the objects,
 * while particle systems advance only where StepAll is called.
 */
#include <gmock/gmock.h>

#include "engine/object/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "tests/core/DrivenWorld.h"
#include "ui/effects/FXUtils.h"
#include "ui/effects/MenuTitleAnimation.h"
#include "ui/effects/ShakeObject.h"

namespace {

class EffectsTest : public DrivenWorld {
  protected:
    Object& object = Object::Create("object");
};

TEST_F(EffectsTest, AShakenObjectComesToRestAtOnce) {
    object.SetPosition({100, 50});
    ShakeObject& shake = object.Add<ShakeObject>();
    Frames(5);
    EXPECT_NE(object.Position(), (Vec2{100, 50}));
    // Position and rotation are read without a frame in between, so the switching off itself has
    // to restore them.
    shake.SetEnabled(false);
    EXPECT_EQ(object.Position(), (Vec2{100, 50}));
    EXPECT_EQ(object.Rotation(), 0);
}

TEST_F(EffectsTest, ATitleComesTogetherWheneverItIsShown) {
    Object& title = Object::Create("title");
    // The title stays hidden until its lists are filled, so that the first showing already finds
    // them.
    title.SetActive(false);
    Object& part = Object::Create("part", &title);
    part.SetPosition({10, 20});
    MenuTitleAnimation& animation = title.Add<MenuTitleAnimation>();
    // The three lists run side by side: one index stands for a part, the place it comes from and
    // its delay in seconds.
    animation.parts = {part};
    animation.hiddenPositions = {{10, 500}};
    animation.delays = {0.3f};
    // The second round proves that the part starts from its hidden place again. Two frames are 0.2
    // s, less than the delay of 0.3 s, so it still waits at 500; after 1.2 s it has arrived.
    for (int time = 0; time < 2; ++time) {
        title.SetActive(true);
        Frames(2);
        EXPECT_EQ(part.Position(), (Vec2{10, 500}));
        Frames(10);
        EXPECT_EQ(part.Position(), (Vec2{10, 20}));
        title.SetActive(false);
    }
}

TEST_F(EffectsTest, EveryEffectShowsSomethingAndGoesAwayByItself) {
    Template::Make("parts/Effects")->SetActive(true);
    FXUtils& effects = *FXUtils::Find();
    // Only systems below the host of FXUtils are counted, so an effect that hung its particles
    // elsewhere would count as showing nothing.
    const auto particles = [&effects] {
        std::size_t count = 0;
        for (ParticleSystem* system : effects.Host().GetAllInChildren<ParticleSystem>()) count += system->Live().size();
        return count;
    };
    const std::function<void()> all[] = {[&] { effects.CreateFlareAt({}); },
                                         [&] { effects.CreateBombExplosion({}, {}); },
                                         [&] { effects.CreateBigBombExplosion({}, {}); },
                                         [&] { effects.CreateStripeEffect({}, {}, true); },
                                         [&] { effects.CreateLetterExplosion({}); },
                                         [&] { effects.CreateLetterTileBreakEffect({}); },
                                         [&] { effects.CreateLetterTileCrewEventEffect({}, {}); },
                                         [&] { effects.CreateBlockerDustEffect({}); },
                                         [&] { effects.CreateChainExplosion({}); },
                                         [&] {
                                             effects.SpawnParticles({}, {100, 100}, {});
                                         },
                                         [&] { effects.FireFireworks(0.05f, 0.1f, 0.5f); },
                                         [&] { effects.CreateBat({}); }};
    for (std::size_t i = 0; i < std::size(all); ++i) {
        all[i]();
        EXPECT_GT(particles(), 0u) << "effect " << i;
        // Three seconds have to be enough for an effect to burn out. The zero at the end matters
        // to the next effect too, since left-over particles would pass for its own.
        for (int frame = 0; frame < 30; ++frame) {
            Frames(1);
            ParticleSystem::StepAll();
        }
        EXPECT_EQ(particles(), 0u) << "effect " << i;
    }
}

}  // namespace
