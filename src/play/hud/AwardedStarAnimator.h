// A star that swells when its medal is won.
#pragma once

#include "core/messages/Notification.h"
#include "engine/object/Object.h"
#include "levels/StarType.h"

class AwardedStarAnimator : public Component {
  public:
    StarType starType = StarType::Bronze;
    float scaleFactor = 1.4f;
    float duration = 1;

    void OnCreate() override;
    static void Describe(Class<AwardedStarAnimator>& c);

  private:
    void OnWonMedal(const Notification& note);
};
