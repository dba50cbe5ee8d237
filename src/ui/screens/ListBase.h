// The older vertical lists: rows from an anchor downwards, or a note that there are none.
#pragma once

#include "engine/object/Object.h"

class ListBase : public Component {
  public:
    virtual bool HasItems() const = 0;
    virtual void CreateItems() = 0;
    virtual int GetVerticalSpacePerItem() const = 0;

    void OnEnable() override;
    static void Describe(Class<ListBase>& c);

  protected:
    void PlaceItem(Object& item, int row);  // row 0 at the anchor

    Handle<Object> itemsAnchor;
    Handle<Object> listEmptyLabel;
};
