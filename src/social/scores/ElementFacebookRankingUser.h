// A friend's place in a level, and a heart to send.
#pragma once

#include "social/friends/FriendCard.h"

class ElementFacebookRankingUser : public FriendCard {
  public:
    enum class Kind { Friend, Self, Chosen };  // the chosen friend's card offers the heart

    std::function<void()> onSendLife;

    void Init(const Score& score, Kind kind);

    void OnClickSendLife() {
        const auto call = onSendLife;
        call();
    }
    static void Describe(Class<ElementFacebookRankingUser>& c);

  private:
    Handle<Object> onlineSign;  // plays right now
    Handle<Object> sendLifeButton;
};
