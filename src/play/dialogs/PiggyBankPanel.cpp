/*
 * Plays the coins of a finished level into the jar, one entry after the other. Show resets the
 * picture to the amount before the level, fades the panel in and starts BankAll, which for each
 * entry sets off a sun's pop and the jar's hop and then waits for the count to run up.
 * `PiggyBankPreviousCoins` is the amount reached so far, moved on at the end of each TravelCoins.
 */
#include "play/dialogs/PiggyBankPanel.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "core/tween/MyTween.h"
#include "engine/time/Clock.h"
#include "player/piggybank/PiggyBankData.h"
#include "ui/sound/SoundManager.h"

REGISTER(PiggyBankPanel);

namespace {

constexpr float fadeTime = 0.5f;
constexpr float travelTime = 0.7f;
constexpr float travelHeight = 60;

}  // namespace

void PiggyBankPanel::Describe(Class<PiggyBankPanel>& c) {
    c.Field("panel", &PiggyBankPanel::panel);
    c.Field("piggy", &PiggyBankPanel::piggy);
    c.Field("coinsText", &PiggyBankPanel::coinsText);
    c.Field("floatingText", &PiggyBankPanel::floatingText);
}

void PiggyBankPanel::OnCreate() {
    // The animations work from these resting places, so they are read before anything has moved.
    placeOfPiggy = piggy->Host().Position();
    placeOfText = floatingText->Host().Position();
}

void PiggyBankPanel::Show(const PlayedLevel& play, std::vector<Handle<Object>> shownSuns) {
    suns = std::move(shownSuns);
    PiggyBankPreviousCoins = static_cast<float>(play.bankBefore);
    ShowContent(PiggyBankPreviousCoins);
    piggy->image = "coinJar";
    floatingText->Host().SetActive(false);
    Host().SetActive(true);
    piggy->Host().SetPosition(placeOfPiggy);
    piggy->Host().SetScale(1);
    panel->alpha = 0;
    MyTween::ValueTo(*this, 0, 1, fadeTime, [this](float alpha) { panel->alpha = alpha; });
    Start(BankAll(play.banked));
}

Routine PiggyBankPanel::BankAll(std::vector<BankedCoins> banked) {
    co_await Seconds(fadeTime);
    for (const BankedCoins& one : banked) {
        // The tier is the index of the sun. One outside the list, even a negative one, which the
        // cast makes huge, skips the pop but still brings its coins.
        if (static_cast<std::size_t>(one.starTier) < suns.size()) {
            Start(PopSun(suns[static_cast<std::size_t>(one.starTier)]));
        }
        // Judged before TravelCoins raises the amount: with a maximum of 500, 480 and 30 more
        // already show the full jar.
        Start(HopPiggy(PiggyBankPreviousCoins + static_cast<float>(one.coins) >=
                       static_cast<float>(PiggyBankData::MaxValue())));
        SoundManager::Play(SoundEvent::CoinLoop);
        // The travel and the pause take 0.85 seconds, longer than hop (0.4) and pop (0.5), so at
        // normal speed these are over before the next entry starts them again.
        co_await TravelCoins(one.coins);
        co_await RealSeconds(0.15);
    }
}

Routine PiggyBankPanel::PopSun(Handle<Object> sun) {
    constexpr float half = 0.25f, top = 1.5f;
    for (float age = 0; sun && age < 2 * half; age += Clock::Delta()) {
        sun->SetScale(age < half ? Eased(Ease::easeInBack, 1.0f, top, age / half)
                                 : top + (1 - top) * (age - half) / half);
        co_await NextFrame();
    }
    if (sun) sun->SetScale(1);
}

// Off the ground and down again, with a squash.
Routine PiggyBankPanel::HopPiggy(bool isFull) {
    constexpr float time = 0.4f, height = 36;
    piggy->image = isFull ? "coinJarFull" : "coinJarHappy";
    Object& jar = piggy->Host();
    for (float age = 0; age < time; age += Clock::UnscaledDelta()) {
        const float way = age / time;
        // The cosine makes the jar wide and low on the ground (1.1 by 0.9) and narrow and tall at
        // the top (0.9 by 1.1). The parabola below peaks halfway: 4 * 36 * 0.5 * 0.5 = 36.
        const float squash = 0.1f * std::cos(2 * std::numbers::pi_v<float> * way);
        jar.SetPosition(placeOfPiggy + Vec2{0, 4 * height * way * (1 - way)});
        jar.SetScale({1 + squash, 1 - squash});
        co_await NextFrame();
    }
    // The last frame falls short of the end and leaves the jar squashed, so place and scale are
    // set exactly.
    jar.SetPosition(placeOfPiggy);
    jar.SetScale(1);
}

Routine PiggyBankPanel::TravelCoins(int coins) {
    Object& flying = floatingText->Host();
    // The count stops at the maximum, while the floating text names the full gain: 480 and 30 of
    // 500 show "+30" and end at 500.
    const float target =
        std::min(PiggyBankPreviousCoins + static_cast<float>(coins), static_cast<float>(PiggyBankData::MaxValue()));
    floatingText->SetText(Text("+", coins));
    flying.SetActive(true);
    for (float age = 0; age < travelTime; age += Clock::Delta()) {
        const float share = age / travelTime;
        flying.SetPosition(placeOfText + Vec2{0, travelHeight * share});
        ShowContent(PiggyBankPreviousCoins + (target - PiggyBankPreviousCoins) * share);
        co_await NextFrame();
    }
    // Set after the loop, which needs the old amount as its starting point.
    PiggyBankPreviousCoins = target;
    ShowContent(target);
    flying.SetActive(false);
}

void PiggyBankPanel::ShowContent(float coins) {
    coinsText->SetText(Text(static_cast<int>(std::floor(coins)), "/", PiggyBankData::MaxValue()));
}
