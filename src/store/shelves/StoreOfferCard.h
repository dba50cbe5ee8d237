// A card on the shelves: what it holds, and on its button the price in the shop's own words.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "store/shelves/Ware.h"

class StoreOfferCard : public Component {
  public:
    virtual void Init(const Ware& shownWare);
    const Ware& Shown() const { return ware; }
    double Price() const;  // in the player's currency

    void OnClickPurchase();
    Routine HopIn(float delay, float pitch);
    void Hop();  // the goods are on their way

  protected:
    static void DescribeCard(auto& c) {
        c.Field("priceText", &StoreOfferCard::priceText);
        c.Field("picture", &StoreOfferCard::picture);
        c.Field("discount", &StoreOfferCard::discount);
        c.Field("discountText", &StoreOfferCard::discountText);
        c.Field("popular", &StoreOfferCard::popular);
        c.Field("valuable", &StoreOfferCard::valuable);
        c.Handler("OnClickPurchase", &StoreOfferCard::OnClickPurchase);
    }

    Ware ware;
    Handle<Label> priceText;
    Handle<Sprite> picture;
    Handle<Object> discount;
    Handle<Label> discountText;
    Handle<Object> popular;  // the ribbons
    Handle<Object> valuable;
};

// A pack of coins. Its width is that of its place on the shelf.
class ElementStoreCoinPack : public StoreOfferCard {
  public:
    void Init(const Ware& shownWare) override;
    void SetWidth(float width);
    static void Describe(Class<ElementStoreCoinPack>& c);

  private:
    Handle<Label> coinsText;
    Handle<Sprite> paper;
    Handle<Sprite> niche;
    Handle<Sprite> priceButton;
};

class ElementStoreBundle : public StoreOfferCard {
  public:
    void Init(const Ware& shownWare) override;
    static void Describe(Class<ElementStoreBundle>& c);

  private:
    Handle<Label> titleText;
    Handle<class PrizeRow> items;
    Handle<Object> light;  // falls from the side of the picture
    Handle<Object> time;
    Handle<Label> timeText;
};
