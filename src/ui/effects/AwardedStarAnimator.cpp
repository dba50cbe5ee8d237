// Lets a star swell, over and over, when its medal is won. It stays larger.
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/object/Object.h"
#include "levels/StarType.h"

namespace {

class AwardedStarAnimator : public Component {
  public:
    void OnCreate() override {
        NotificationCenter::AddListener({this, &AwardedStarAnimator::OnWonMedal}, NotificationType::WonMedal);
    }

    static void Describe(Class<AwardedStarAnimator>& c) {
        c.Field("starType", &AwardedStarAnimator::starType);
        c.Field("scaleFactor", &AwardedStarAnimator::scaleFactor);
        c.Field("duration", &AwardedStarAnimator::duration);
    }

  private:
    void OnWonMedal(const Notification& note) {
        // The same notification announces medals of other types too; a star answers to its own.
        if (note.Get<StarType>() != starType) return;
        constexpr int passes = 4;
        // The medal may come again while the star still swells; two runs would pull at the same
        // scale.
        MyTween::StopAnimation(*this, swelling);
        // A star that has already swollen to 1.4 would have nothing left to grow, so a new run
        // begins at 1. With the defaults it takes four passes of a second.
        Host().SetScale(1);
        swelling = MyTween::ScaleTo(*this, {scaleFactor, scaleFactor}, duration,
                                    {.ease = Ease::easeInQuad, .loop = Loop::loop, .numOfLoops = passes});
    }

    StarType starType = StarType::None;
    float scaleFactor = 1.4f;
    float duration = 1;  // of each pass, in seconds
    int swelling = 0;
};
REGISTER(AwardedStarAnimator);

}  // namespace
