#include "creatures/CreatureRow.h"

#include "core/tween/Easing.h"
#include "creatures/Character.h"
#include "engine/time/Clock.h"

REGISTER(CreatureRow);

namespace {

// Stands there in the end, also when another screen ends the hop midway: the next one begins from the same place.
struct Landing {
    Handle<Character> creature;
    Vec2 home;

    Landing(const Handle<Character>& who, Vec2 place) : creature(who), home(place) {}
    Landing(const Landing&) = delete;
    Landing& operator=(const Landing&) = delete;
    ~Landing() {
        if (!creature) return;
        creature->Host().SetPosition(home);
        creature->Host().SetScale(1);
    }
};

}  // namespace

void CreatureRow::Describe(Class<CreatureRow>& c) {
    c.Field("friends", &CreatureRow::friends);
    c.Field("delay", &CreatureRow::delay);
    c.Field("step", &CreatureRow::step);
}

void CreatureRow::OnEnable() {
    float wait = delay;
    for (const Handle<Character>& creature : friends) {
        Start(HopOn(creature, wait));
        wait += step;
    }
}

void CreatureRow::HopTogether() {
    for (const Handle<Character>& creature : friends) creature->Hop();
}

// From behind the edge, up and onto it.
Routine CreatureRow::HopOn(Handle<Character> creature, float wait) {
    constexpr float time = 0.4f, depth = 120, height = 70;
    Object& body = creature->Host();
    const Vec2 home = body.Position();
    const Landing landing(creature, home);
    body.SetScale(0);
    co_await RealSeconds(wait);
    for (float age = 0; creature && age < time; age += Clock::UnscaledDelta()) {
        const float way = age / time;
        const float arc = 4 * height * way * (1 - way);
        body.SetPosition(home + Vec2{0, -depth * (1 - way) * (1 - way) + arc});
        body.SetScale(Eased(Ease::easeOutBack, 0.2f, 1.0f, way));
        co_await NextFrame();
    }
}
