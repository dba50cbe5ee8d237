/*
 * Draws the chest and plays its life from the fall onto the beach to the open lid. Paint and Bring
 * dress it, Land drops it, AskToBeOpened loops until its caller stops it, Shake builds up, and
 * Burst opens it. Chest, lid and hand move as offsets from the places that OnCreate reads, so it
 * has to run before them. StandOpen holds the final state: Burst sets it first and lets SwingLid
 * and StepOut play into it, and called alone it skips the show.
 */
#include "play/chests/ChestView.h"

#include "core/App.h"
#include "core/tween/MyTween.h"
#include "creatures/CharacterMaskSetter.h"
#include "creatures/CreatureLook.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "ui/sound/SoundManager.h"

REGISTER(ChestView);

namespace {

constexpr float crackLight = 0.5f;
constexpr Vec2 handAway{80, -90};  // between two taps
constexpr Vec2 overLid{0, 354};    // where a friend stands
constexpr Vec2 besideChest{-396, -20};
constexpr float sizeBeside = 0.52f;

// Two gradients, one for the coats and one for the trims; a kind that names only two colours gets
// the trims given here.
struct Coat {
    unsigned above;
    unsigned below;
    unsigned trimAbove = 0xfffbe6;
    unsigned trimBelow = 0xffd777;
};

Coat CoatOf(ChestType type) {
    switch (type) {
        case ChestType::bronze:
        case ChestType::bronzeDailyReward:
        case ChestType::letterRushEngagementChest:
            return {0xffb98a, 0xb85c3c, 0xffeeda, 0xf0b888};
        case ChestType::gold:
            return {0xffe27a, 0xf59422};
        case ChestType::forCollectingAllStars:
            return {0xb79cff, 0x6a44cc};
        case ChestType::weeklyChallenge:
            return {0xffb3de, 0xc4429f};
        case ChestType::sunChest:
            return {0xffa070, 0xd83a3c};
        case ChestType::dailyChallengeReward:
            return {0x8ecbff, 0x2a68cc};
        default:
            return {0xe6ecff, 0x929dcc, 0xffffff, 0xcdd6f4};
    }
}

void Emit(const std::vector<Handle<ParticleSystem>>& systems, int count) {
    for (const auto& system : systems) system->Emit(count);
}

}  // namespace

void ChestView::Describe(Class<ChestView>& c) {
    c.Field("coats", &ChestView::coats);
    c.Field("trims", &ChestView::trims);
    c.Field("lid", &ChestView::lid);
    c.Field("open", &ChestView::open);
    c.Field("coins", &ChestView::coins);
    c.Field("friends", &ChestView::friends);
    c.Field("paws", &ChestView::paws);
    c.Field("bubble", &ChestView::bubble);
    c.Field("gleam", &ChestView::gleam);
    c.Field("crack", &ChestView::crack);
    c.Field("call", &ChestView::call);
    c.Field("hand", &ChestView::hand);
    c.Field("rings", &ChestView::rings);
    c.Field("sand", &ChestView::sand);
    c.Field("fountains", &ChestView::fountains);
}

void ChestView::Paint(ChestType type, bool holdsCoins) {
    for (const auto& part : coins) part->SetActive(holdsCoins);
    const Coat coat = CoatOf(type);
    for (const auto& part : coats) part->SetGradient(Color::FromHex(coat.above), Color::FromHex(coat.below));
    for (const auto& part : trims) part->SetGradient(Color::FromHex(coat.trimAbove), Color::FromHex(coat.trimBelow));
}

void ChestView::Bring(ChestFriend company) {
    // Without company guest stays empty, which Burst and StandOpen test before they move it.
    if (company == ChestFriend::None) return;
    constexpr float overHead = 830;
    // friends has no entry for None, so the value 1 is found at index 0.
    guest = friends[static_cast<std::size_t>(company) - 1];
    guest->SetPosition(overLid);
    guest->SetActive(true);
    bubble->SetPosition({0, overHead});
    const auto* creature = guest->GetInChildren<CharacterMaskSetter>();
    // The paws are sprites apart from the friend, so they have to take over the tone of its fur.
    const Color fur = CreatureLook::Of(creature->maskIndex, creature->TribeNumber()).tone;
    for (const Handle<Sprite>& paw : paws) {
        paw->color = fur;
        paw->Host().SetActive(true);
    }
    ShowArms(false);
}

void ChestView::ShowArms(bool isOn) {
    for (const char* arm : {"armLeft", "armRight"}) {
        // A friend without such an arm is left as it is.
        if (Object* found = guest->FindDeep(arm)) found->SetActive(isOn);
    }
}

void ChestView::OnCreate() {
    rest = Host().Position();
    lidShut = lid->Position();
    finger = hand->Position();
}

void ChestView::OnDisable() {
    if (!App::isQuitting) SoundManager::Stop(SoundEvent::TreasureHuntChestIdleLoop, 0.3f);
}

void ChestView::Land() {
    Host().SetPosition(rest + Vec2{0, 1700});
    // Runs when the fall ends, so that sound, sand and squash come together on touching down.
    const auto land = [this] {
        SoundManager::Play(SoundEvent::DropTile);
        Emit(sand, 12);
        Start(Squash());
    };
    MyTween::MoveTo(*this, rest, 0.32f,
                    {.ease = Ease::easeInQuad,
                     .OnComplete = land,
                     .useRealTime = true,
                     .coordinateSystem = CoordinateSystem::Local,
                     .alwaysArrives = true});
}

// Flat and wide, then back with a swing.
Routine ChestView::Squash() {
    constexpr float length = 0.45f;
    for (float passed = 0; passed < length; passed += Clock::UnscaledDelta()) {
        // A cosine that dies away: at the start bend is 0.18, so width is 1.126 and height 0.82;
        // about 0.14 seconds later it has swung to narrow and tall. The last factor brings it to 0
        // at the end.
        const float bend = std::cos(passed * 22) * 0.18f * (1 - passed / length);
        Host().SetScale({1 + bend * 0.7f, 1 - bend});
        co_await NextFrame();
    }
    Host().SetScale(1);
}

Routine ChestView::Hop() {
    constexpr float length = 0.3f;
    for (float passed = 0; passed < length; passed += Clock::UnscaledDelta()) {
        const float share = passed / length;
        // A parabola that peaks at 65 halfway, where the gleam reaches its full strength, 0.5 +
        // 0.5.
        Host().SetPosition(rest + Vec2{0, 260 * share * (1 - share)});
        gleam->color.a = crackLight + 2 * share * (1 - share);
        // The hand draws back while the chest is in the air, and Tap brings it in again from
        // there.
        hand->SetPosition(finger + handAway * share);
        co_await NextFrame();
    }
    Host().SetPosition(rest);
    co_await Squash();
}

Routine ChestView::AskToBeOpened() {
    SoundManager::Loop(SoundEvent::TreasureHuntChestIdleLoop, 1);
    SetAjar(true);
    // This first hop runs while call is still hidden, and leaves the hand drawn back, where Tap
    // begins.
    co_await Hop();
    co_await RealSeconds(0.2);
    call->SetActive(true);
    MyTween::ValueTo(*this, 0, 1, 0.2f, [this](float t) { call->SetScale(Eased(Ease::easeOutBack, 0.0f, 1.0f, t)); },
                     {.useRealTime = true});
    // Never ends by itself: the caller keeps the routine and stops it.
    for (;;) {
        co_await Tap();
        co_await Hop();
        co_await RealSeconds(0.5);
    }
}

Routine ChestView::Tap() {
    constexpr float length = 0.25f;
    for (float passed = 0; passed < length; passed += Clock::UnscaledDelta()) {
        hand->SetPosition(finger + handAway * (1 - passed / length));
        co_await NextFrame();
    }
    rings->Emit(1);
}

// Sets the look of the lid either way, and in both cases hides call, which AskToBeOpened shows
// again after its first hop.
void ChestView::SetAjar(bool isAjar) {
    constexpr float gap = 44, tilt = 2.5f;
    lid->SetPosition(lidShut + Vec2{0, isAjar ? gap : 0});
    lid->SetRotation(isAjar ? tilt : 0);
    crack->SetActive(isAjar);
    gleam->Host().SetActive(isAjar);
    gleam->color.a = crackLight;
    call->SetActive(false);
}

Routine ChestView::Shake() {
    constexpr float shaking = 0.5f;
    constexpr float breath = 0.2f;
    // The waiting may have been stopped in mid-hop, so the chest goes back to its place first.
    Host().SetPosition(rest);
    SetAjar(false);
    // SetAjar(false) has just put the gleam out; here it is lit again, to grow with the shaking.
    gleam->Host().SetActive(true);
    for (float passed = 0; passed < shaking + breath; passed += Clock::UnscaledDelta()) {
        const float strength = std::min(1.0f, passed / shaking);
        const float stillness = std::clamp((passed - shaking) / breath, 0.0f, 1.0f);
        Host().SetRotation(std::sin(passed * 42) * 6 * strength * (1 - stillness));
        // Ends near width 1.1 and height 0.86, the values from which SwingLid starts, so the two
        // join without a jump.
        Host().SetScale({1 + 0.1f * stillness, 1 - 0.14f * stillness});
        gleam->color.a = strength;
        co_await NextFrame();
    }
}

void ChestView::Burst() {
    SoundManager::Stop(SoundEvent::TreasureHuntChestIdleLoop, 0.3f);
    SoundManager::Play(SoundEvent::ChestOpenAndCoins);
    // Comes before the two routines, as it resets the scales and places that they then animate.
    StandOpen();
    Emit(fountains, 16);
    Start(SwingLid());
    if (guest) Start(StepOut());
}

// Past its place and back.
Routine ChestView::SwingLid() {
    constexpr float length = 0.35f;
    for (float passed = 0; passed < length; passed += Clock::UnscaledDelta()) {
        // easeOutBack goes above 1 for a while, so the open lid and the chest grow taller than
        // full size before they settle.
        const float height = Eased(Ease::easeOutBack, 0.0f, 1.0f, passed / length);
        open->SetScale({1, 0.3f + 0.7f * height});
        Host().SetScale({1.1f - 0.1f * height, 0.86f + 0.14f * height});
        co_await NextFrame();
    }
    open->SetScale(1);
    Host().SetScale(1);
}

// The friend ducks behind the chest, and cheers beside it.
Routine ChestView::StepOut() {
    constexpr float ducking = 0.18f, hopping = 0.45f;
    const Vec2 hidden{0, -60};
    guest->SetScale(1);
    for (float passed = 0; passed < ducking; passed += Clock::UnscaledDelta()) {
        guest->SetPosition(Lerp(overLid, hidden, passed / ducking));
        co_await NextFrame();
    }
    for (float passed = 0; passed < hopping; passed += Clock::UnscaledDelta()) {
        const float t = passed / hopping;
        // The added parabola lifts the hop by 125 at its middle.
        guest->SetPosition(Lerp(hidden, besideChest, t) + Vec2{0, 500 * t * (1 - t)});
        guest->SetScale(Lerp(1.0f, sizeBeside, t));
        co_await NextFrame();
    }
    StandBeside();
}

void ChestView::StandBeside() {
    guest->SetPosition(besideChest);
    guest->SetScale(sizeBeside);
    ShowArms(true);
}

void ChestView::StandOpen() {
    Host().SetPosition(rest);
    Host().SetRotation(0);
    Host().SetScale(1);
    // Puts out crack and call as well, so the open chest looks the same whichever step came
    // before.
    SetAjar(false);
    lid->SetActive(false);
    gleam->Host().SetActive(false);
    open->SetActive(true);
    open->SetScale(1);
    if (guest) StandBeside();
}
