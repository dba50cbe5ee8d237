/*
 * Floats a count such as "+5" up from the row of letters, as a pooled object that despawns itself
 * when its last tween ends.
 */
#include "play/word/LetterRushFeedback.h"

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"

REGISTER(LetterRushFeedback);

void LetterRushFeedback::Describe(Class<LetterRushFeedback>& c) {
    PoolObject::Describe(c);
    c.Field("label", &LetterRushFeedback::label);
}

void LetterRushFeedback::OnCreate() {
    // One that is still rising does not last into the next game.
    NotificationCenter::AddListener({this, static_cast<void (PoolObject::*)()>(&PoolObject::Despawn)},
                                    NotificationType::GameStart);
}

void LetterRushFeedback::Rise(int letters, Object& row) {
    constexpr float height = 100;
    constexpr float riseTime = 2;
    constexpr float growTime = 0.25f;
    Host().SetParent(&row);
    Host().SetPosition({});
    Host().SetScale(0);
    label->SetText(Text("+", letters));
    MyTween::MoveYTo(*this, height, riseTime, {.coordinateSystem = CoordinateSystem::Local});
    MyTween::ScaleTo(*this, {1, 1}, growTime);
    // Shrinking starts at 2 - 0.25 = 1.75 seconds, so it ends together with the climb.
    MyTween::ScaleTo(*this, {0, 0}, growTime, {.delay = riseTime - growTime, .OnComplete = [this] { Despawn(); }});
}
