// A friend's card, to be ticked.
#pragma once

#include "social/friends/FriendCard.h"

class SelectableFriendItem : public FriendCard {
  public:
    void Init(const Score& score, bool isTicked);
    static void Describe(Class<SelectableFriendItem>& c);

  private:
    Handle<Object> tick;
};
