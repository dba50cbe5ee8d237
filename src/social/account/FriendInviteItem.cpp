/*
 * Shows one person as a card with portrait, name and tick, and leaves the choice to its owner:
 * OnClick only passes the tap on, and SetSelected shows what it is told.
 */
#include "social/account/FriendInviteItem.h"

#include "ui/text/StringExtension.h"

REGISTER(FriendInviteItem);

void FriendInviteItem::Describe(Class<FriendInviteItem>& c) {
    c.Field("card", &FriendInviteItem::card);
    c.Field("portrait", &FriendInviteItem::portrait);
    c.Field("nameText", &FriendInviteItem::nameText);
    c.Field("tick", &FriendInviteItem::tick);
    c.Handler("OnClick", &FriendInviteItem::OnClick);
}

void FriendInviteItem::SetFriendData(const FriendData& data) {
    nameText->SetPlainText(StringExtension::ArabicFix(data.name));
    // An address that came with the data is used directly; without one the portrait goes by the
    // id.
    data.picture.empty() ? portrait->Show(data.id) : portrait->ShowFrom(data.picture);
}

void FriendInviteItem::SetSelected(bool isSelected) {
    tick->SetActive(isSelected);
    card->image = isSelected ? "letterAsks" : "letterAnswered";
}
