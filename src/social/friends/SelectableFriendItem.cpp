/*
 * Shows a friend's card whose look and tick both follow isTicked, a state that the caller has to
 * keep.
 */
#include "social/friends/SelectableFriendItem.h"

REGISTER(SelectableFriendItem);

void SelectableFriendItem::Describe(Class<SelectableFriendItem>& c) {
    c.Include<FriendCard>();
    c.Field("tick", &SelectableFriendItem::tick);
}

void SelectableFriendItem::Init(const Score& score, bool isTicked) {
    ShowFriend(score, isTicked ? "friendCardChosen" : "friendCard");
    tick->SetActive(isTicked);
}
