/*
 * Shows one prize and brings it out of the chest. SetPrize stores the prize and fills picture and
 * amount; after that it either stands still through StandAt or comes flying through FlyTo, which
 * ends in StandAt and CountUpTo. Movement runs on unscaled time, so a slowed or paused game clock
 * doesn't hold it up.
 */
#include "play/chests/ChestPrize.h"

#include "core/tween/MyTween.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "player/inventory/Items.h"
#include "ui/sound/SoundManager.h"

REGISTER(ChestPrize);

void ChestPrize::Describe(Class<ChestPrize>& c) {
    c.Field("icon", &ChestPrize::icon);
    c.Field("amount", &ChestPrize::amount);
    c.Field("pill", &ChestPrize::pill);
    c.Field("trail", &ChestPrize::trail);
}

void ChestPrize::SetPrize(ChestPrizeData newPrize) {
    prize = newPrize;
    icon->image = Items::GetSpriteName(prize.item);
    ShowCount(prize.count);
}

void ChestPrize::ShowCount(int count) { amount->SetText(Items::AmountOf({prize.item, count}, "+")); }

void ChestPrize::StandAt(Vec2 place, float scale) {
    Host().SetPosition(place);
    Host().SetScale(scale);
    pill->SetScale(1);
    if (trail) trail->Stop();
}

Routine ChestPrize::FlyTo(Vec2 place, float scale, std::size_t number) {
    constexpr float flight = 0.5f;
    const Vec2 start = Host().Position();
    // Middle point of a quadratic curve: 70% of the way across and 260 above the higher end. The
    // nested Lerp below bends the path towards it without reaching it.
    const Vec2 top{Lerp(start.x, place.x, 0.7f), std::max(start.y, place.y) + 260};
    pill->SetScale(0);
    if (trail) trail->Play();
    for (float passed = 0; passed < flight; passed += Clock::UnscaledDelta()) {
        const float t = Eased(Ease::easeOutSine, 0.0f, 1.0f, passed / flight);
        Host().SetPosition(Lerp(Lerp(start, top, t), Lerp(top, place, t), t));
        Host().SetScale(Lerp(0.1f, 1.15f, t) * scale);
        co_await NextFrame();
    }
    constexpr float pitches[] = {1, 1.122f, 1.26f, 1.498f, 1.682f, 2};
    // The seventh prize and later ones keep the last pitch.
    SoundManager::PlayWithPitch(SoundEvent::SpecialTileAppear, pitches[std::min(number, std::size(pitches) - 1)]);
    StandAt(place, scale);
    Host().SetScale(1.15f * scale);
    MyTween::ScaleTo(*this, {scale, scale}, 0.25f, {.useRealTime = true});
    MyTween::ValueTo(*this, 0, 1, 0.25f, [this](float t) { pill->SetScale(Eased(Ease::easeOutBack, 0.0f, 1.0f, t)); },
                     {.useRealTime = true});
    const int count = prize.count;
    // CountUpTo counts on from prize.count, so it is zeroed to make the number start there.
    prize.count = 0;
    CountUpTo(count);
}

void ChestPrize::CountUpTo(int count) {
    const int before = prize.count;
    prize.count = count;
    constexpr float atOnce = 3;
    // A rise of up to 3 shows at once: 2 to 4 jumps, 50 to 100 runs for 0.45 seconds.
    const float seconds = static_cast<float>(count - before) > atOnce ? 0.45f : 0;
    if (seconds == 0) return ShowCount(count);
    MyTween::ValueTo(*this, static_cast<float>(before), static_cast<float>(count), seconds,
                     [this](float value) { ShowCount(static_cast<int>(value)); }, {.useRealTime = true});
}
