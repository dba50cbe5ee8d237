// A crew-mate in a lifebuoy: how many letters it has, and the button that gives it a medal.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "events/crew/CrewEventBotManager.h"
#include "ui/widgets/Countdown.h"

class UICrewLeaderboardElement : public Component {
  public:
    void InitAsBot(const CrewEventBot& bot, const Image& face);
    void OnClickGiveBadge();
    static void Describe(Class<UICrewLeaderboardElement>& c);

  private:
    void UpdateBadgeButton();
    Routine FlyMedal();

    Handle<Sprite> profileImage;
    Handle<Label> userName;
    Handle<Label> scoreText;
    Handle<Object> badgeButton;
    Handle<Object> resting;  // in the button's place
    Handle<Countdown> badgeCooldownText;
    Handle<Object> medal;  // that flies
    CrewEventBot bot;
};
