/*
 * Moves the parts of the jar. Show stores the state and sets its pose, and the routines take their
 * resting lid, pupils and cracks from that state. Live idles from OnEnable until Burst stops it,
 * while landing, hits, the burst and the shaking are started from outside. OnCreate has to come
 * first, as it notes the places that the movements start from and return to. Time is unscaled
 * throughout, so the jar also moves while the game's clock stands still.
 */
#include "store/piggybank/CoinJar.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/MyTween.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "ui/sound/SoundManager.h"

REGISTER(CoinJar);

namespace {

using enum PiggyBankState;

// The pupils are an offset from their rest, but the lid is an absolute position. The cracks are a
// number: that many are shown, counted from the first.
struct Pose {
    Image face;
    Vec2 pupils;  // away from where a calm jar has them
    Vec2 lid;
    float lidAngle;
    std::size_t cracks;
    bool leftArmUp, rightArmUp;
};

Pose PoseOf(PiggyBankState state) {
    switch (state) {
        case UNBREAKABLE:
            return {"jarCalm", {}, {0, 520}, 0, 0, false, false};
        case BREAKABLE:
            return {"jarHappy", {4, 18}, {-10, 578}, -6, 1, false, true};
        // The full states, with or without a discount, share this pose.
        default:
            return {"jarStrained", {0, 20}, {6, 626}, 7, 2, true, true};
    }
}

void Emit(const std::vector<Handle<ParticleSystem>>& systems, int count) {
    for (const auto& system : systems) system->Emit(count);
}

}  // namespace

void CoinJar::Describe(Class<CoinJar>& c) {
    c.Field("figure", &CoinJar::figure);
    c.Field("face", &CoinJar::face);
    c.Field("pupils", &CoinJar::pupils);
    c.Field("cracks", &CoinJar::cracks);
    c.Field("coins", &CoinJar::coins);
    c.Field("lid", &CoinJar::lid);
    c.Field("armsDown", &CoinJar::armsDown);
    c.Field("armsUp", &CoinJar::armsUp);
    c.Field("hands", &CoinJar::hands);
    c.Field("excess", &CoinJar::excess);
    c.Field("rattle", &CoinJar::rattle);
    c.Field("steam", &CoinJar::steam);
    c.Field("escaping", &CoinJar::escaping);
    c.Field("dust", &CoinJar::dust);
    c.Field("shards", &CoinJar::shards);
    c.Field("heap", &CoinJar::heap);
    c.Field("flash", &CoinJar::flash);
    c.Field("fountains", &CoinJar::fountains);
}

void CoinJar::OnCreate() {
    // Noted once, before anything has moved. Later positions are worked out from these and not
    // from the current ones, so repeated landings and glances can't add up to a drift.
    place = Host().Position();
    for (const auto& pupil : pupils) pupilsAtRest.push_back(pupil->Position());
}

// Another screen may have covered it while it trembled, or its lid was in the air.
void CoinJar::OnEnable() {
    Show(state);
    figure->SetScale(1);
    figure->SetRotation(0);
    rattle->SetActive(false);
    life = Start(Live());
}

void CoinJar::Show(PiggyBankState newState) {
    state = newState;
    const Pose pose = PoseOf(state);
    face->image = pose.face;
    LookUp(1);
    lid->SetPosition(pose.lid);
    lid->SetRotation(pose.lidAngle);
    for (std::size_t i = 0; i < cracks.size(); ++i) cracks[i]->SetActive(i < pose.cracks);
    coins->SetActive(state != UNBREAKABLE);
    coins->SetPosition({0, state == BREAKABLE ? 534.0f : 550.0f});
    const bool isUp[] = {pose.leftArmUp, pose.rightArmUp};
    for (std::size_t side : {0u, 1u}) {
        armsDown[side]->SetActive(!isUp[side]);
        for (Object* part : {armsUp[side].Get(), hands[side].Get()}) {
            part->SetActive(isUp[side]);
            // The raised arms follow the lid, measured from its height in the strained pose: a lid
            // at 626 leaves them at 0, one at 578 lowers them by 48.
            part->SetPosition({0, pose.lid.y - 626});
        }
    }
    // Relies on the order of the states: the discount ones must come after FULL. Live compares in
    // the same way.
    excess->SetActive(state >= FULL);
}

// 1: where its pose has them, 0: straight on.
void CoinJar::LookUp(float share) {
    const Vec2 away = PoseOf(state).pupils * share;
    for (std::size_t i = 0; i < pupils.size(); ++i) pupils[i]->SetPosition(pupilsAtRest[i] + away);
}

// ---- alone

// A full one can hardly hold itself; one that may be broken lifts its lid now and then; a calm one looks around.
Routine CoinJar::Live() {
    for (;;) {
        co_await RealSeconds(1.8);
        // The state is read anew on each turn, so a call of Show changes the behaviour without a
        // new start of the routine.
        if (state >= FULL) {
            Emit(steam, 4);
            escaping->Emit(1);
            co_await Tremble(0.5f, 1.6f);
        } else if (state == BREAKABLE) {
            escaping->Emit(1);
            const Vec2 rest = PoseOf(state).lid;
            for (float age = 0; age < 0.4f; age += Clock::UnscaledDelta()) {
                // Half a sine wave: 60 up after 0.2 seconds and down again at 0.4.
                lid->SetPosition(rest + Vec2{0, 60 * std::sin(std::numbers::pi_v<float> * age / 0.4f)});
                co_await NextFrame();
            }
            // The last frame seldom falls on the exact end, so the lid is put back by hand.
            lid->SetPosition(rest);
        } else {
            for (const float side : {-14.0f, 14.0f, 0.0f}) {
                for (std::size_t i = 0; i < pupils.size(); ++i) pupils[i]->SetPosition(pupilsAtRest[i] + Vec2{side, 0});
                co_await RealSeconds(0.5);
            }
        }
    }
}

Routine CoinJar::Tremble(float seconds, float degrees) {
    rattle->SetActive(true);
    for (float age = 0; age < seconds; age += Clock::UnscaledDelta()) {
        // Full strength for the first three quarters, then fading to nothing: of 0.5 seconds, it
        // is still 1 at 0.375 and a half at about 0.44.
        const float strength = std::min(1.0f, 4 * (1 - age / seconds));
        figure->SetRotation(std::sin(age * 60) * degrees * strength);
        co_await NextFrame();
    }
    figure->SetRotation(0);
    rattle->SetActive(false);
}

void CoinJar::Land() {
    // Starts 1500 above its place and falls there; dust, sound and squash wait for the arrival.
    Host().SetPosition(place + Vec2{0, 1500});
    const auto land = [this] {
        SoundManager::Play(SoundEvent::DropTile);
        dust->Emit(16);
        Start(Squash());
    };
    MyTween::MoveTo(*this, place, 0.3f,
                    {.ease = Ease::easeInQuad,
                     .OnComplete = land,
                     .useRealTime = true,
                     .coordinateSystem = CoordinateSystem::Local,
                     .alwaysArrives = true});
}

// Flat and wide, then back with a swing. The lid jumps and is caught.
Routine CoinJar::Squash() {
    constexpr float length = 0.5f, jump = 110;
    const Vec2 rest = PoseOf(state).lid;
    for (float age = 0; age < length; age += Clock::UnscaledDelta()) {
        const float share = age / length;
        // Begins at 0.16, which makes the jar 0.84 high and about 1.11 wide, then swings around 0
        // ever more weakly.
        const float bend = std::cos(age * 22) * 0.16f * (1 - share);
        figure->SetScale({1 + bend * 0.7f, 1 - bend});
        // A parabola that is 0 at both ends and reaches the whole jump of 110 halfway.
        lid->SetPosition(rest + Vec2{0, 4 * jump * share * (1 - share)});
        co_await NextFrame();
    }
    figure->SetScale(1);
    lid->SetPosition(rest);
}

// ---- broken

void CoinJar::Hit(int hitsSoFar) {
    SoundManager::Play(SoundEvent::RemoveBlocker);
    // Adds to the cracks of the pose: a full jar has 2, so the first hit shows 3 and the third 5,
    // as far as there are cracks to show.
    const std::size_t open = PoseOf(state).cracks + static_cast<std::size_t>(hitsSoFar);
    for (std::size_t i = 0; i < cracks.size(); ++i) cracks[i]->SetActive(i < open);
    escaping->Emit(2 + hitsSoFar);
    Emit(steam, 2);
    // Each hit leaves the jar a little larger: the third jumps to 1.22 and settles at 1.12, where
    // Burst takes over.
    const float size = 1 + 0.04f * static_cast<float>(hitsSoFar);
    MyTween::ValueTo(*this, size + 0.1f, size, 0.35f, [this](float scale) { figure->SetScale(scale); },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
    Start(Tremble(0.35f, 3));
}

Routine CoinJar::Burst() {
    constexpr float swelling = 0.7f;
    // Otherwise the idle loop would go on puffing steam and trembling during the burst and after
    // it.
    Stop(life);
    rattle->SetActive(true);
    flash->Host().SetActive(true);
    for (float age = 0; age < swelling; age += Clock::UnscaledDelta()) {
        const float share = age / swelling;
        figure->SetRotation(std::sin(age * 70) * 4 * share);
        // Starts from the size after three hits, so there is no jump, and swells to 1.24.
        figure->SetScale(1.12f + 0.12f * share * share);
        flash->color.a = share * share;
        co_await NextFrame();
    }
    rattle->SetActive(false);
    // The flash is near its brightest here and covers the change from jar to heap.
    figure->SetActive(false);
    heap->SetActive(true);
    SoundManager::Play(SoundEvent::ChestOpenAndCoins);
    Emit(fountains, 22);
    // Runs on its own, so whoever waits for Burst goes on after the flash has faded, 0.5 seconds,
    // while the shards still fly for 1.1.
    Start(ThrowShards());
    MyTween::ValueTo(*this, 0.5f, 1, 0.35f, [this](float size) { heap->SetScale(size); },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
    for (float age = 0; age < 0.5f; age += Clock::UnscaledDelta()) {
        flash->color.a = 1 - age / 0.5f;
        co_await NextFrame();
    }
    flash->Host().SetActive(false);
}

// Outwards from the middle of the body, turning, and down.
Routine CoinJar::ThrowShards() {
    constexpr float length = 1.1f, gravity = 2600;
    constexpr Vec2 middle{0, 245};
    std::vector<Vec2> places;
    for (const auto& shard : shards) {
        shard->SetActive(true);
        places.push_back(shard->Position());
    }
    for (float age = 0; age < length; age += Clock::UnscaledDelta()) {
        for (std::size_t i = 0; i < shards.size(); ++i) {
            const Vec2 speed = (places[i] - middle) * 4.2f + Vec2{0, 620};
            // Worked out from the start and the age, so the path doesn't depend on the frame rate.
            // A shard 100 to the right of the middle has moved 210 to the right after half a
            // second and is 15 below its start: 310 up, 325 down.
            shards[i]->SetPosition(places[i] + speed * age - Vec2{0, gravity * age * age / 2});
            shards[i]->SetRotation(age * (i % 2 == 0 ? 260.0f : -320.0f));
        }
        co_await NextFrame();
    }
    for (const auto& shard : shards) shard->SetActive(false);
}

void CoinJar::HandOut() {
    // Burst's own swelling of the heap takes 0.35 seconds and is over before that routine ends, so
    // the two don't pull at the scale together if this is called afterwards.
    MyTween::ValueTo(*this, 1, 0, 1.6f, [this](float size) { heap->SetScale(size); },
                     {.delay = 0.3f, .ease = Ease::easeInQuad, .useRealTime = true});
}

// Whole, but empty: what was in it is lost.
Routine CoinJar::Rattle() {
    constexpr float length = 1.3f;
    for (float age = 0, next = 0.2f; age < length; age += Clock::UnscaledDelta()) {
        figure->SetRotation(std::sin(age * 16) * 15 * std::min(1.0f, 4 * (1 - age / length)));
        figure->SetPosition({0, 60 * std::abs(std::sin(age * 8))});
        // Coins fall at about 0.2, 0.45, 0.7, 0.95 and 1.2 seconds, five times in all at an
        // ordinary frame rate.
        if (age > next) {
            next += 0.25f;
            escaping->Emit(2);
            SoundManager::Play(SoundEvent::CoinLoop);
        }
        co_await NextFrame();
    }
    figure->SetRotation(0);
    figure->SetPosition({});
    // Also changes the state, so the idle loop goes on as that of a calm jar.
    Show(UNBREAKABLE);
}
