// The page on which the trial shop asks the player, in the way of a phone. Besides paying it offers what can go wrong.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"
#include "publisher_sdk/vendors/LocalShop.h"

class PurchaseSheet : public Component {
  public:
    static void Ask(const Quorvane::ShopProduct& product, Quorvane::LocalShop::Reply reply);

    static void Describe(Class<PurchaseSheet>& c);

  private:
    using Answer = Quorvane::LocalShop::Answer;

    template <Answer answer>
    void Give();

    Handle<Object> sheet;
    Handle<Label> product;
    Handle<Label> price;
    Quorvane::LocalShop::Reply reply;
};
