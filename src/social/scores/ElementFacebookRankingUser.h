// A friend's place in a level, a heart to send, and a duel to ask for where duels are played.
#pragma once

#include "social/friends/FriendCard.h"

class ElementFacebookRankingUser : public FriendCard {
  public:
    enum class Kind { Friend, Self, Chosen };  // the chosen friend's card has the buttons

    std::function<void()> onSendLife;
    std::function<void()> onChallenge;

    void Init(const Score& score, Kind kind);

    void OnClickSendLife() {
        const auto call = onSendLife;
        call();
    }
    void OnClickChallenge() {
        const auto call = onChallenge;
        call();
    }
    static void Describe(Class<ElementFacebookRankingUser>& c);

  private:
    Handle<Object> onlineSign;  // plays right now
    Handle<Object> sendLifeButton;
    Handle<Object> challengeButton;
};
