/*
 * Feeds a list of rows from a vector of friends and lets taps flip their ticks. Fill reads the
 * vector whenever the list wants a row, so the ticks live there and not in the rows, and TickedIds
 * needs no row at all.
 */
#include "social/friends/SelectableFriendsRowDialogBase.h"

#include <utility>

#include "core/tween/MyTween.h"

void SelectableFriendsRowDialogBase::Describe(Class<SelectableFriendsRowDialogBase>& c) {
    c.Include<UIScreenBase>();
    c.Field("list", &SelectableFriendsRowDialogBase::list);
}

void SelectableFriendsRowDialogBase::ShowFriends(std::vector<Friend> newFriends) {
    friends = std::move(newFriends);
    seen = 0;
    list->Show(static_cast<int>(friends.size()), [this](Object& row, int index) { Fill(row, index); });
}

void SelectableFriendsRowDialogBase::Fill(Object& row, int index) {
    Friend& shown = friends[static_cast<std::size_t>(index)];
    auto& item = *row.Get<SelectableFriendItem>();
    row.SetName(Text("friend", index + 1));
    // The function refers to an element of friends, so the vector must not grow or shrink while
    // rows can be tapped.
    item.onTapped = [this, &shown, index] {
        shown.isTicked = !shown.isTicked;
        list->Refresh(index);
    };
    item.Init(shown.score, shown.isTicked);
    // A row refreshed after a tap lies below seen and doesn't pop up again. ShowFriends sets seen
    // to 0 for a new list.
    if (index >= seen) PopUp(row, index);
}

// Each a little after the one before.
void SelectableFriendsRowDialogBase::PopUp(Object& row, int index) {
    constexpr float ITEM_INTRO_ANIM_TIME = 0.25f, ITEM_INTRO_ANIM_DELAY = 0.1f;
    seen = index + 1;
    row.SetScale(0);
    MyTween::ScaleTo(*row.Get<SelectableFriendItem>(), {1, 1}, ITEM_INTRO_ANIM_TIME,
                     {.delay = ITEM_INTRO_ANIM_DELAY * static_cast<float>(index),
                      .ease = Ease::easeOutBack,
                      .useRealTime = true,
                      .alwaysArrives = true});
}

std::vector<std::string> SelectableFriendsRowDialogBase::TickedIds() const {
    std::vector<std::string> ids;
    for (const Friend& one : friends) {
        if (one.isTicked) ids.push_back(one.score.user.id);
    }
    return ids;
}
