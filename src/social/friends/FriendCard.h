// A friend's card: the face, the name, and with a score its place in a level.
#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "social/questions/LoadScores.h"
#include "ui/widgets/Portrait.h"

class FriendCard : public Component {
  public:
    std::function<void()> onTapped;

    void OnTapped() {
        const auto call = onTapped;  // it may be set anew meanwhile
        call();
    }
    static void Describe(Class<FriendCard>& c);

  protected:
    void ShowFriend(const Score& score, const char* picture);

    Handle<Label> scoreLabel;
    Handle<Label> nameLabel;

  private:
    void ShowRank(int rank);

    Handle<Sprite> card;
    Handle<Portrait> avatar;
    Handle<Sprite> medal;      // of the first three
    Handle<Object> rankBadge;  // of the others
    Handle<Label> rankLabel;
};
