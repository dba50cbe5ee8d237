// A friend's place in a level: the face, the score, and a heart to send.
#pragma once

#include <functional>
#include <string>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "social/questions/LoadScores.h"
#include "ui/widgets/Portrait.h"

class ElementFacebookRankingUser : public Component {
  public:
    enum class Kind { Friend, Self, Chosen };  // the chosen friend's card offers the heart

    void Init(const Score& score, Kind kind);
    std::function<void()> onTapped;
    std::function<void()> onSendLife;

    void ShowActionsPopupMsg() { onTapped(); }
    void OnClickSendLife() { onSendLife(); }
    static void Describe(Class<ElementFacebookRankingUser>& c);

  private:
    void ShowRank(int rank);

    Handle<Sprite> card;
    Handle<Sprite> medal;      // of the first three
    Handle<Object> rankBadge;  // of the others
    Handle<Label> rankLabel;
    Handle<Label> scoreLabel;
    Handle<Label> nameLabel;
    Handle<Portrait> avatar;
    Handle<Object> onlineSign;  // plays right now
    Handle<Object> sendLifeButton;
};
