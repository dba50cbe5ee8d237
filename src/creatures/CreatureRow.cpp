/*
 * Lets a row of creatures hop into place one after the other, each with a tween that starts a step
 * later than the one before.
 */
#include "creatures/CreatureRow.h"

#include "core/tween/Easing.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"

REGISTER(CreatureRow);

void CreatureRow::Describe(Class<CreatureRow>& c) {
    c.Field("friends", &CreatureRow::friends);
    c.Field("delay", &CreatureRow::delay);
    c.Field("step", &CreatureRow::step);
}

void CreatureRow::OnEnable() {
    float wait = delay;
    for (const Handle<Character>& creature : friends) {
        HopOn(creature, wait);
        wait += step;
    }
}

void CreatureRow::HopTogether() {
    for (const Handle<Character>& creature : friends) creature->Hop();
}

// From behind the edge, up and onto it.
void CreatureRow::HopOn(const Handle<Character>& creature, float wait) {
    constexpr float time = 0.4f, depth = 120, height = 70;
    // Unseen until its turn comes; the tween then brings the scale back.
    creature->Host().SetScale(0);
    MyTween::ValueTo(*this, 0, 1, time,
                     [creature, home = creature->Host().Position()](float way) {
                         if (!creature) return;
                         // The jump adds up to 70 while the depth of 120 fades: the creature
                         // starts 120 below its place, is 40 above it half way, and ends exactly
                         // on it.
                         const float arc = 4 * height * way * (1 - way);
                         creature->Host().SetPosition(home + Vec2{0, arc - depth * (1 - way) * (1 - way)});
                         creature->Host().SetScale(Eased(Ease::easeOutBack, 0.2f, 1.0f, way));
                     },
                     {.delay = wait, .useRealTime = true, .alwaysArrives = true});
}
