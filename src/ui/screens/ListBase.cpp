/*
 * Chooses on each enable between the note for an empty list and asking the subclass for its rows,
 * which it places with PlaceItem.
 */
#include "ui/screens/ListBase.h"

void ListBase::Describe(Class<ListBase>& c) {
    c.Field("itemsAnchor", &ListBase::itemsAnchor);
    c.Field("listEmptyLabel", &ListBase::listEmptyLabel);
}

void ListBase::OnEnable() {
    const bool hasItems = HasItems();
    if (listEmptyLabel) listEmptyLabel->SetActive(!hasItems);
    if (hasItems) CreateItems();
}

void ListBase::PlaceItem(Object& item, int row) {
    item.SetParent(itemsAnchor.Get());
    // Rows go down from the anchor: row 3 at 80 units each lies at y = -240.
    item.SetPosition({0, static_cast<float>(-row * GetVerticalSpacePerItem())});
}
