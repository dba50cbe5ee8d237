/*
 * Flies letter objects along a curve to the level's collected counter, shows the gain beside it
 * and, if there is one, a line of explanation. Begin fills the template's labels before it
 * switches the object on; OnStart then starts SailIn, which launches one Sail per letter and
 * destroys the object at the end. OnUpdate measures how long the line has been in sight, and
 * SailIn waits on that.
 */
#include "events/crew/CrewHeadStart.h"

#include <array>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "play/features/CollectedCounters.h"
#include "play/powerups/PowerUpUse.h"

REGISTER(CrewHeadStart);

namespace {

constexpr float voyage = 0.75f;
constexpr double betweenLetters = 0.06;

// From the far side below the board, round the power-ups; from the counter, in its units.
Vec2 PlaceOnCourse(float share) {
    // Two cubic Bezier curves that share the fourth point, so share 0.25 is t = 0.5 on the first
    // and gives about (404, 424). The third, fourth and fifth points lie almost on one line; move
    // one alone and the path gets a kink. The last point is zero, the counter itself.
    constexpr std::array<Vec2, 7> course{
        {{812, 380}, {596, 430}, {216, 440}, {-20, 400}, {-150, 378}, {-200, 110}, {}}};
    const bool isFirstHalf = share < 0.5f;
    const float t = isFirstHalf ? share * 2 : share * 2 - 1, rest = 1 - t;
    const Vec2* points = &course[isFirstHalf ? 0 : 3];
    return points[0] * (rest * rest * rest) + points[1] * (3 * rest * rest * t) + points[2] * (3 * rest * t * t) +
           points[3] * (t * t * t);
}

}  // namespace

void CrewHeadStart::Describe(Class<CrewHeadStart>& c) {
    c.Field("letters", &CrewHeadStart::letters);
    c.Field("gain", &CrewHeadStart::gain);
    c.Field("line", &CrewHeadStart::line);
}

void CrewHeadStart::Begin(int letters, const std::string& explanation) {
    const LevelView* view = LevelView::Current();
    Object* made = view ? Template::Make("crew/HeadStart", view->Host().Parent()) : nullptr;
    // With no board or template nothing will sail, so the counter is told at once instead of by
    // SailIn.
    if (!made) return NotificationCenter::Post(NotificationType::GlowCrewEvent);
    auto* start = made->Get<CrewHeadStart>();
    // The number is text alone; how many letters sail depends on the template's list.
    start->gain->SetText(Text("+", letters));
    start->line->SetText(explanation);
    made->SetActive(true);
}

void CrewHeadStart::OnStart() {
    NotificationCenter::AddListener({this, &CrewHeadStart::Leave}, NotificationType::GameStart);
    Start(SailIn());
}

void CrewHeadStart::Leave() { Host().Destroy(); }

// The line leaves the board to a power-up, and is read afterwards.
void CrewHeadStart::OnUpdate() {
    const bool isInSight = !line->text.empty() && !PowerUpUse::IsAnyRunning();
    line->Host().Parent()->SetActive(isInSight);
    // Time behind a running power-up does not count as reading.
    if (isInSight) secondsRead += Clock::Delta();
}

Routine CrewHeadStart::SailIn() {
    constexpr double counting = 0.5, gainShows = 0.9;
    constexpr float timeToRead = 4.5f;
    const auto* counters = World::FindFirst<CollectedCounters>();
    const Vec2 harbour = counters ? Host().ToLocal(counters->Host().WorldPosition()) : Vec2{};
    double delay = 0;
    for (const Handle<Object>& letter : letters) {
        Start(Sail(letter, harbour, delay));
        delay += betweenLetters;
    }
    // With five letters delay ends at 0.3, so this waits 0.55 s; the last letter lands at 0.99 s
    // and the gain shows at 1.05 s.
    co_await Seconds(voyage + delay - counting);
    NotificationCenter::Post(NotificationType::GlowCrewEvent);  // the counter follows when they are there
    co_await Seconds(counting);
    gain->Host().SetActive(true);
    gain->Host().SetPosition(harbour + Vec2{176, 20});
    MyTween::ScaleFrom(*gain, {}, 0.25f, {.ease = Ease::easeOutBack});
    co_await Seconds(gainShows);
    gain->Host().SetActive(false);
    // An empty line ends the wait at once.
    co_await Until([this] { return line->text.empty() || secondsRead > timeToRead; });
    Host().Destroy();
}

Routine CrewHeadStart::Sail(Handle<Object> letter, Vec2 harbour, double delay) {
    if (delay > 0) co_await Seconds(delay);
    letter->SetActive(true);
    for (float passed = 0; passed < voyage; passed += Clock::Delta()) {
        const float share = Eased(Ease::easeInOutQuad, 0.0f, 1.0f, passed / voyage);
        letter->SetPosition(harbour + PlaceOnCourse(share));
        letter->SetRotation(10 * std::sin(share * 12));
        letter->SetScale(1.1f - 0.6f * share);
        co_await NextFrame();
    }
    letter->SetActive(false);
}
