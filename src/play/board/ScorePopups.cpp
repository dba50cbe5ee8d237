/*
 * Shows short-lived numbers from a fixed pool of popups. A notification picks a slot through Show,
 * which sets text, place, life and colour; OnUpdate ages it and frees it at the end of its life,
 * and Draw works out size, height and fading from its age alone. A life of zero marks a free slot,
 * which both loops skip.
 */
#include "play/board/ScorePopups.h"

#include <algorithm>
#include <numbers>

#include "board/grid/PlaceHolder.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "ports/MessagePayloads.h"
#include "ui/effects/Painter.h"

static const Registered<ScorePopups> registered("ScorePopups");

namespace {

constexpr float rise = 100;
constexpr float fadeSeconds = 0.35f;
// Thirty popups go once round the colour circle, so numbers that follow each other differ only
// slightly.
constexpr float hueStep = 1.0f / 30;
constexpr float multiplierSeconds = 0.6f;

Color AtHue(float hue) {
    const auto part = [hue](float offset) {
        const float place = std::fmod(hue + offset, 1.0f) * 6;
        // Each channel stays between 0.45 and 1, which keeps the colours soft. Hue 0 puts the
        // channels at places 0, 4 and 2 of the circle and gives 1, 0.45, 0.45: a light red.
        return 1 - 0.55f * (1 - std::clamp(std::abs(place - 3) - 1, 0.0f, 1.0f));
    };
    return {part(0), part(2 / 3.0f), part(1 / 3.0f), 1};
}

}  // namespace

void ScorePopups::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &ScorePopups::OnPoints}, CreateGameTextNotification);
    NotificationCenter::AddListener({this, &ScorePopups::OnMoveTotal}, CreateLastMoveTotalScoreNotification);
    NotificationCenter::AddListener({this, &ScorePopups::OnMultiplier}, CreateMultiplierNotificationForTile);
    NotificationCenter::AddListener({this, &ScorePopups::Clear}, GameStart);
    // Done once, as the slots are reused; Show changes only text and size.
    for (Popup& popup : popups) {
        popup.label.font = "BalooBhaijaan2-ExtraBold";
        popup.label.outline = 11;
        popup.label.outlineColor = Color::FromHex(0x3b2458);
        popup.label.centersInk = true;
    }
}

void ScorePopups::Clear() {
    for (Popup& popup : popups) popup.life = 0;
}

ScorePopups::Popup& ScorePopups::Show(Kind kind, std::string_view text, Vec2 worldPlace, float size) {
    const auto isFree = [](const Popup& popup) { return popup.life <= 0; };
    auto found = std::ranges::find_if(popups, isFree);
    // The one with the greatest age is overwritten in the middle of its flight.
    if (found == popups.end()) found = std::ranges::max_element(popups, {}, &Popup::age);
    Popup& popup = *found;
    popup.kind = kind;
    popup.label.SetText(text);
    popup.label.size = size;
    popup.place = Host().ToLocal(worldPlace);
    popup.age = 0;
    // Lives differ a little so that numbers which appear together don't vanish together.
    popup.life = kind == Kind::Multiplier ? multiplierSeconds : Random::Between(0.8f, 1.2f);
    popup.phase = Random::Between(0, 2 * std::numbers::pi_v<float>);
    popup.angle = kind == Kind::Multiplier ? Random::Between(-30, 30) : 0;
    currentHue = std::fmod(currentHue + hueStep, 1.0f);
    popup.hue = currentHue;
    // Comes last, because it measures the label and needs its text, size and place.
    KeepOnScreen(popup);
    return popup;
}

void ScorePopups::KeepOnScreen(Popup& popup) const {
    const float half = popup.label.PrintedSize().x / 2;
    const float edge = Camera::MainViewSize().x / 2;
    const float left = Host().ToLocal({-edge, 0}).x + half;
    const float right = Host().ToLocal({edge, 0}).x - half;
    // With a view 1080 wide and a label of 200, an unshifted host lets the middle run from -440 to
    // 440. A label wider than the view stays where it is, as std::clamp needs its lower bound not
    // to exceed the upper.
    if (left < right) popup.place.x = std::clamp(popup.place.x, left, right);
}

void ScorePopups::OnPoints(const Notification& note) {
    const auto info = note.Get<GameTextNotificationInfo>();
    Show(Kind::Points, info.text, info.position, 58);
}

void ScorePopups::OnMoveTotal(const Notification& note) {
    const auto info = note.Get<GameTextNotificationInfo>();
    // Replaces the random life that Show has given, so the total outlasts the single points.
    Show(Kind::MoveTotal, info.text, info.position, 104).life = 1.4f;
}

void ScorePopups::OnMultiplier(const Notification& note) {
    const Tile* tile = note.Get<Tile*>();
    const LevelView* view = LevelView::Current();
    // A tile without a cell has no place to show the number at, so it is skipped.
    if (view && tile->currentHolder) {
        Show(Kind::Multiplier, Text("x", tile->multiplier), view->ToWorld(tile->currentHolder->gridCoord), 70);
    }
}

void ScorePopups::OnUpdate() {
    for (Popup& popup : popups) {
        if (popup.life <= 0) continue;
        popup.age += Clock::Delta();
        if (popup.age >= popup.life) popup.life = 0;
        // The total runs through the colours at 1.4 turns a second, nearly two turns in its life.
        if (popup.kind == Kind::MoveTotal) popup.hue = std::fmod(popup.hue + 1.4f * Clock::Delta(), 1.0f);
    }
}

void ScorePopups::Draw(Batcher& batcher) {
    Painter painter(batcher);
    for (Popup& popup : popups) {
        if (popup.life <= 0) continue;
        // Fades only over the last 0.35 seconds: a total with a life of 1.4 is opaque until 1.05
        // and half gone at 1.225.
        const float alpha = std::clamp((popup.life - popup.age) / fadeSeconds, 0.0f, 1.0f);
        const float arrival = std::min(1.0f, popup.age / 0.35f);
        // Springs past full size and settles within the first 0.35 seconds.
        float size = Eased(Ease::easeOutElastic, 0.0f, 1.0f, arrival);
        Vec2 place = popup.place;
        if (popup.kind == Kind::Multiplier) {
            // A multiplier stays in place and grows all its life, instead of springing up and
            // rising. The division holds because slots with a life of zero were skipped above.
            size = Eased(Ease::easeOutCubic, 0.0f, 2.5f, popup.age / popup.life);
        } else {
            // Slow at first: halfway through its life a number has risen 12.5 of the 100 units, so
            // it can be read near where it was earned.
            place.y += Eased(Ease::easeInCubic, 0.0f, rise, popup.age / popup.life);
            // The random phase keeps neighbouring numbers from swaying in step.
            place.x += 5 * std::sin(popup.phase + popup.age * 12);
        }
        popup.label.color = AtHue(popup.hue);
        painter.Draw(popup.label, Affine::Make(place, popup.angle, {size, size}), Color{}.WithAlpha(alpha));
    }
}

void ScorePopups::Describe(Class<ScorePopups>& c) { c.Include<Drawable>(); }
