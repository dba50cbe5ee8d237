/*
 * Moves the face and the parts that turn with the body. Wear takes over a look, Turn shifts and
 * narrows the parts, and LookAt and LookAbout set the goal towards which OnUpdate draws the
 * pupils. expression and speech hold what was last asked for, so that a new look or the end of a
 * blink can show it again. The methods that dress, turn or aim the face call FindParts first, so
 * they work before OnEnable too.
 */
#include "creatures/CreatureFace.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "creatures/CreatureLook.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

REGISTER(CreatureFace);

namespace {

constexpr float heightOfEyes = 102;  // above the hips of the first friend

void Place(Object& picture, const CreatureEye& eye) {
    picture.SetPosition(Vec2{0, heightOfEyes} + eye.place);
    picture.SetScale(eye.size);
    picture.SetActive(eye.size > 0);
}

}  // namespace

void CreatureFace::Describe(Class<CreatureFace>& c) {
    c.Field("isBlinkingEnabled", &CreatureFace::isBlinkingEnabled);
    c.Handler("SetMouthMsg", &CreatureFace::SetMouthMsg);
    c.Handler("SetEyesMsg", &CreatureFace::SetEyesMsg);
}

void CreatureFace::FindParts() {
    if (gaze) return;
    const Object& torso = *Host().FindChild("hop/stand/torso");
    gaze = torso.FindChild("gaze");
    front = torso.FindChild("front");
    rear = Host().FindChild("hop/stand/rear");
    lids = gaze->FindChild("face/lids");
    mouth = gaze->FindChild("face/mouth");
    eyes[0] = gaze->FindChild("face/eyeLeft");
    eyes[1] = gaze->FindChild("face/eyeRight");
    for (int i = 0; i < 2; ++i) pupils[i] = eyes[i]->FindChild("pupil");
}

void CreatureFace::Wear(const CreatureLook& creature) {
    FindParts();
    // The former size is divided out, so that dressing again doesn't add up: going from size 1 to
    // 0.92 multiplies the scale by 0.92, and going back divides by it.
    Host().SetScale(Host().Scale() * (creature.body.size / size));
    size = creature.body.size;
    isDreamy = creature.eyes.haveLids;
    smile = creature.mouth;
    lidColor = Lerp(creature.tone, Color{}, 0.35f);
    gaze->SetPosition({gaze->Position().x, creature.body.lift});
    Place(*eyes[0], creature.eyes.left);
    Place(*eyes[1], creature.eyes.right);
    lids->Get<Sprite>()->color = lidColor;
    // These two come last because they read the isDreamy, lidColor and smile set above.
    ShowEyes(expression);
    SetMouthMsg(speech);
}

void CreatureFace::OnEnable() {
    FindParts();
    Relax();
    // The flag is read at enabling, so a later change counts from the next one.
    if (isBlinkingEnabled) Start(Blink());
    Start(LookAbout());
}

// The body is round: turning it slides face, belly and tail around it, and makes it a little narrower.
void CreatureFace::Turn(float degrees) {
    FindParts();
    const float side = -std::sin(degrees * std::numbers::pi_v<float> / 180);
    gaze->SetPosition({side * 20, gaze->Position().y});
    gaze->SetScale({1 - 0.16f * std::abs(side), 1});
    front->SetPosition({side * 15, front->Position().y});
    front->SetScale({1 - 0.22f * std::abs(side), 1});
    // Seen from the front the tail has no width. The factor 9 brings it to full width at a turn of
    // about 6 degrees, and the sign mirrors it for the other side.
    rear->SetScale({std::clamp(-side * 9, -1.0f, 1.0f), 1});
    Host().SetScale(Vec2{1 - 0.1f * std::abs(side), 1} * size);
}

void CreatureFace::LookAt(Vec2 worldPoint) {
    FindParts();
    const Vec2 away = gaze->ToLocal(worldPoint) - Vec2{0, heightOfEyes};
    const float distance = away.Length();
    // From a distance of 80 on the pupils move the full 8; nearer, they move a tenth of the
    // distance, so 40 gives 4.
    look = distance > 0 ? away * (8 / std::max(distance, 80.0f)) : Vec2{};
    attention = 1.5f;
}

void CreatureFace::SetMouthMsg(const std::string& newSpeech) {
    FindParts();
    speech = newSpeech;
    Sprite& sprite = *mouth->Get<Sprite>();
    if (speech == "open") {
        sprite.image = "creatureMouthOpen";
    } else if (speech == "oh") {
        sprite.image = "creatureMouthOh";
    } else if (speech == "sad") {
        sprite.image = "creatureMouthSad";
    } else {
        // Any other word, smile included, gives the creature's own mouth.
        sprite.image = smile;
    }
}

void CreatureFace::SetEyesMsg(const std::string& newExpression) { ShowEyes(expression = newExpression); }

void CreatureFace::Relax() {
    SetMouthMsg("smile");
    SetEyesMsg("open");
}

void CreatureFace::ShowEyes(const std::string& shown) {
    FindParts();
    for (int i = 0; i < 2; ++i) {
        const char* image = "creatureEye";
        if (shown == "happy") image = "creatureEyeHappy";
        if (shown == "closed") image = "creatureEyeClosed";
        Sprite& eye = *eyes[i]->Get<Sprite>();
        eye.image = image;
        eye.color = shown == "closed" ? lidColor : Color{};
        pupils[i]->SetActive(shown == "open");
    }
    lids->SetActive(isDreamy && shown == "open");
}

void CreatureFace::OnUpdate() {
    attention -= Clock::Delta();
    const Vec2 rest = look - pupilOffset;
    // At 60 frames a second the pupils cover about 23 percent of the rest in one frame. The limit
    // of 1 keeps a long frame from carrying them past the goal.
    if (rest.Length() > 0.05f) MovePupils(pupilOffset + rest * std::min(1.0f, Clock::Delta() * 14));
}

void CreatureFace::MovePupils(Vec2 offset) {
    pupilOffset = offset;
    for (Object* pupil : pupils) pupil->SetPosition(offset);
}

Routine CreatureFace::Blink() {
    while (true) {
        co_await Seconds(Random::Between(2, 4));
        if (expression != "open") continue;
        // Shown without being stored in expression, so that the eyes afterwards return to whatever
        // is asked for by then.
        ShowEyes("closed");
        co_await Seconds(0.1);
        ShowEyes(expression);
    }
}

Routine CreatureFace::LookAbout() {
    while (true) {
        co_await Seconds(Random::Between(1, 3.5f));
        if (attention > 0) continue;
        look = Random::Value() < 0.5f ? Vec2{} : Vec2{Random::Between(-7, 7), Random::Between(-3, 4)};
    }
}
