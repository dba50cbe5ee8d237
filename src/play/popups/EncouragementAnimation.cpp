/*
 * Moves, scales and fades a text by its age alone, through delay, intro, rest and fade-out. Show
 * resets the age, OnUpdate derives everything from it, and the object despawns at the end or when
 * the map comes into view.
 */
#include "play/popups/EncouragementAnimation.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/draw/Panel.h"
#include "engine/time/Clock.h"

REGISTER(EncouragementAnimation);

void EncouragementAnimation::Describe(Class<EncouragementAnimation>& c) {
    PoolObject::Describe(c);
    c.Field("label", &EncouragementAnimation::label);
    c.Field("introTime", &EncouragementAnimation::introTime);
    c.Field("delay", &EncouragementAnimation::delay);
    c.Field("idleTime", &EncouragementAnimation::idleTime);
    c.Field("fadeOutTime", &EncouragementAnimation::fadeOutTime);
    c.Field("fadeOutScale", &EncouragementAnimation::fadeOutScale);
    c.Field("startPos", &EncouragementAnimation::startPos);
    c.Field("endPos", &EncouragementAnimation::endPos);
}

void EncouragementAnimation::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &EncouragementAnimation::OnViewingMap}, ViewingMap);
    NotificationCenter::AddListener({this, &EncouragementAnimation::MakeRoom}, ClickedOnInGamePowerUp);
}

void EncouragementAnimation::Show(const std::string& text, Object& parent, Vec2 newPlace) {
    place = newPlace;
    Host().SetParent(&parent);
    label->SetText(text);
    age = 0;
    // Applies the first state now, so that nothing of an earlier use is seen.
    OnUpdate();
}

// Jumps to the start of the fade-out, 1.55 seconds with the default times. The maximum keeps a
// text that is already fading from starting over.
void EncouragementAnimation::MakeRoom() { age = std::max(age, delay + introTime + idleTime); }

void EncouragementAnimation::OnUpdate() {
    age += Clock::Delta();
    // introTime and fadeOutTime are divisors and must stay above zero. By default, out is 0.5 at
    // 1.8 seconds and 1 at 2.05.
    const float in = std::clamp((age - delay) / introTime, 0.0f, 1.0f);
    const float out = std::clamp((age - delay - introTime - idleTime) / fadeOutTime, 0.0f, 1.0f);
    if (out >= 1) return Despawn();
    Host().SetPosition(place + (out > 0 ? Eased(Ease::easeInSine, Vec2{}, endPos, out)
                                        : Eased(Ease::easeOutSine, startPos, Vec2{}, in)));
    Host().SetScale(out > 0 ? Eased(Ease::easeInSine, 1.0f, fadeOutScale, out)
                            : Eased(Ease::easeOutBack, 0.0f, 1.0f, in));
    Host().Get<Panel>()->alpha = in * (1 - out);
}
