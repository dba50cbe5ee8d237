/*
 * Waits for WonMedal and, when the message carries this star's own starType, runs a looping scale
 * tween on it.
 */
#include "play/hud/AwardedStarAnimator.h"

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"

static const Registered<AwardedStarAnimator> registered("AwardedStarAnimator");

void AwardedStarAnimator::OnCreate() {
    NotificationCenter::AddListener({this, &AwardedStarAnimator::OnWonMedal}, NotificationType::WonMedal);
}

void AwardedStarAnimator::OnWonMedal(const Notification& note) {
    if (note.Get<StarType>() != starType) return;
    // A message that comes in mid-swell finds the star partly grown, so it is set to 1 before the
    // new tween begins.
    Host().SetScale(1);
    MyTween::ScaleTo(*this, {scaleFactor, scaleFactor}, duration,
                     {.ease = Ease::easeInQuad, .loop = Loop::loop, .numOfLoops = 4});
}

void AwardedStarAnimator::Describe(Class<AwardedStarAnimator>& c) {
    c.Field("starType", &AwardedStarAnimator::starType);
    c.Field("scaleFactor", &AwardedStarAnimator::scaleFactor);
    c.Field("duration", &AwardedStarAnimator::duration);
}
