// A card on the shelves: what it holds, and on its button the price in the shop's own words.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "store/catalogue/BundleData.h"
#include "ui/widgets/Countdown.h"

class PrizeRow;

class StoreOfferCard : public Component {
  public:
    virtual void Init(const BundleData& shown);
    const BundleData& Bundle() const { return bundle; }

    virtual bool IsOnItsWay() const;  // sold once, and perhaps paid for: the shop still has to say so

    void OnClickPurchase();
    // Calls back with whether something has come that the player hasn't seen yet.
    virtual void Buy(Component& asks, std::function<void(bool isToThank)> then) const;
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

    BundleData bundle;
    Handle<Label> priceText;
    Handle<Sprite> picture;
    Handle<Object> discount;
    Handle<Label> discountText;
    Handle<Object> popular;  // the ribbons
    Handle<Object> valuable;
};

// A pack of coins.
class ElementStoreCoinPack : public StoreOfferCard {
  public:
    void Init(const BundleData& shown) override;
    void ShowHeap(int size);  // 1 to 7: larger packs lie in larger heaps
    void SetWidth(float width);
    static void Describe(Class<ElementStoreCoinPack>& c);

  protected:
    Handle<Label> coinsText;

  private:
    Handle<Sprite> paper;
    Handle<Sprite> niche;
    Handle<Sprite> priceButton;
};

// Several things together, some of them for a limited time.
class ElementStoreBundle : public StoreOfferCard {
  public:
    void Init(const BundleData& shown) override;
    static void Describe(Class<ElementStoreBundle>& c);

  private:
    Handle<Label> titleText;
    Handle<PrizeRow> items;
    Handle<Object> light;  // falls from the side of the picture
    Handle<Object> time;
    Handle<Countdown> timeText;
};
