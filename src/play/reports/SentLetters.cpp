#include "play/reports/SentLetters.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
#include "engine/base/Utf8.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"

REGISTER(SentLetters);

void SentLetters::Describe(Class<SentLetters>&) {}

void SentLetters::FlyOut(const std::string& word, Vec2 card) {
    constexpr float widestStep = 23, arch = 130, letterWidth = 46, betweenWords = 0.1f, betweenLetters = 0.04f;
    const std::u32string letters = DecodeUtf8(word);
    const auto count = static_cast<float>(letters.size());
    const float direction = Localization::Onwards();
    for (std::size_t i = 0; i < letters.size(); ++i) {
        Object* tile = Template::Make("wordfest/Letter", &Host());
        if (!tile) return;
        auto* label = tile->FindChild("letter")->Get<Label>();
        label->inCapitals = true;
        label->SetText(EncodeUtf8(letters.substr(i, 1)));
        const auto number = static_cast<float>(i);
        const float place = direction * (number - (count - 1) / 2);
        flights.push_back({.tile = *tile,
                           .from = Host().ToLocal(card) + Vec2{place * letterWidth, 0},
                           .angle = place * std::min(widestStep, arch / count),
                           .start = age + betweenWords * static_cast<float>(words) + betweenLetters * number,
                           .stays = words == 0});
        Place(flights.back());
        tile->SetActive(true);
    }
    ++words;
}

void SentLetters::Clear() {
    for (const Flight& flight : flights) {
        if (flight.tile) flight.tile->Destroy();
    }
    flights.clear();
    words = 0;
    age = 0;
}

void SentLetters::OnUpdate() {
    age += Clock::UnscaledDelta();
    for (const Flight& flight : flights) Place(flight);
}

// Those that don't stay vanish in the distance.
void SentLetters::Place(const Flight& flight) const {
    constexpr float seconds = 0.9f, radius = 400, farAway = 1300, sizeInCard = 0.34f, size = 0.68f;
    constexpr float degree = std::numbers::pi_v<float> / 180;
    const float way = std::clamp((age - flight.start) / seconds, 0.0f, 1.0f);
    const float distance = flight.stays ? radius : farAway;
    const Vec2 to = {distance * std::sin(flight.angle * degree), distance * std::cos(flight.angle * degree)};
    const Ease rise = flight.stays ? Ease::easeOutBack : Ease::easeInOutSine;
    const float grown = Eased(Ease::easeInOutSine, sizeInCard, size, way);
    flight.tile->SetPosition(
        {Eased(Ease::easeInOutSine, flight.from.x, to.x, way), Eased(rise, flight.from.y, to.y, way)});
    flight.tile->SetRotation(-flight.angle / 2 * way);
    flight.tile->SetScale(flight.stays ? grown : grown * std::min(1.0f, 4 * (1 - way)));
}
