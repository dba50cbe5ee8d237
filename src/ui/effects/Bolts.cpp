/*
 * Keeps two lists of short-lived lightning and paints them in one go. Strike and Spark turn world
 * places into the host's units and add an entry; OnUpdate ages the entries by game time and drops
 * those that are over; Draw shows what is left through one shared sprite and one shared line.
 * Bolts count their age up to their life, while sparks count their life down to zero.
 */
#include "ui/effects/Bolts.h"

#include <algorithm>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "ui/effects/Painter.h"

REGISTER(Bolts);

namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float longBolt = 512;
constexpr int sparkPoints = 21;
constexpr float sparkJitter = 26;

// A full turn of the hue takes a second.
Color FromHue(float hue) {
    // Each channel is the same wave, moved by a third of a turn. At hue 0 red is |0 - 3| - 1 = 2,
    // cut to 1, while green and blue come to 0 and are raised to 0.35.
    const auto part = [hue](float offset) {
        const float place = std::fmod(hue + offset, 1.0f) * 6;
        return std::clamp(std::abs(place - 3) - 1, 0.35f, 1.0f);
    };
    return {part(0), part(2 / 3.0f), part(1 / 3.0f), 0.9f};
}

}  // namespace

void Bolts::Strike(Vec2 from, Vec2 to) {
    bolts.push_back(
        {.from = Host().ToLocal(from), .to = Host().ToLocal(to), .life = duration, .isFlipped = Random::Below(2) == 1});
}

void Bolts::Spark(Vec2 to) {
    // With the random part added, a spark turns by 1 to 1.5 radians a second one way, or by 0.5 to
    // 1 the other.
    const float way = Random::Below(2) == 1 ? 1.0f : -1.0f;
    sparks.push_back({.to = Host().ToLocal(to),
                      .life = Random::Between(0.3f, 0.6f),
                      .angle = Random::Between(0, 2 * pi),
                      .turnSpeed = way + Random::Between(0, 0.5f),
                      .hue = Random::Value()});
}

void Bolts::OnUpdate() {
    const float seconds = Clock::Delta();
    for (Bolt& bolt : bolts) bolt.age += seconds;
    std::erase_if(bolts, [](const Bolt& bolt) { return bolt.age >= bolt.life; });
    for (Circling& spark : sparks) {
        spark.life -= seconds;
        spark.angle += spark.turnSpeed * seconds;
        spark.hue += seconds;
    }
    std::erase_if(sparks, [](const Circling& spark) { return spark.life <= 0; });
}

void Bolts::Draw(Batcher& batcher) {
    static const Image longPicture("lightningBolt"), shortPicture("lightningBoltSmall");
    Painter painter(batcher);
    // A whole storm would be nothing but white.
    const float strength = std::min(1.0f, 4 / std::sqrt(static_cast<float>(bolts.size()) + 1));
    // Up to 15 bolts keep their full strength, as 4 / sqrt(16) = 1; with 63 each has half.
    for (const Bolt& bolt : bolts) {
        const Vec2 way = bolt.to - bolt.from;
        // Two equal places would otherwise scale the picture to nothing.
        const float length = std::max(way.Length(), 1.0f);
        picture.image = length < longBolt ? shortPicture : longPicture;
        const float share = bolt.age / bolt.life;
        // The bolt thins from 1.5 to 0.5 over its life; a negative width mirrors it.
        const float width = (bolt.isFlipped ? -1.0f : 1.0f) * (1.5f - share);
        const Affine pose = Affine::Make((bolt.from + bolt.to) * 0.5f, std::atan2(way.y, way.x) * 180 / pi,
                                         {length * 1.08f / picture.Size().x, width});
        // It flickers once on its way out.
        const float alpha = strength * (share > 0.35f && share < 0.45f ? 0.4f : 1 - share * share);
        painter.Draw(picture, pose, Color{}.WithAlpha(alpha), {.additive = 0.35f});
    }
    for (const Circling& spark : sparks) {
        const Vec2 from{sparkRadius * std::cos(spark.angle), sparkRadius * std::sin(spark.angle)};
        line.points.resize(sparkPoints);
        for (int i = 0; i < sparkPoints; ++i) {
            // Fresh jitter at each drawing makes the line crackle. The last point has none, so the
            // spark ends exactly on its target.
            const Vec2 jitter{Random::Between(-sparkJitter, sparkJitter), Random::Between(-sparkJitter, sparkJitter)};
            const bool isEnd = i == sparkPoints - 1;
            line.points[static_cast<std::size_t>(i)] =
                Lerp(from, spark.to, static_cast<float>(i) / (sparkPoints - 1)) + (isEnd ? Vec2{} : jitter);
        }
        line.startWidth = 12;
        line.endWidth = 5;
        painter.Draw(line, {}, FromHue(spark.hue), {.additive = 0.6f});
    }
}

void Bolts::Describe(Class<Bolts>& c) {
    c.Include<Drawable>();
    c.Field("duration", &Bolts::duration);
    c.Field("sparkRadius", &Bolts::sparkRadius);
}
