// The shelves of the shop: bundles on the top card, below them the packs of coins, smallest first. They fill the room
// between the awning and the lower edge, and scroll where there is more. What isn't on sale leaves no gap.
#pragma once

#include <functional>
#include <vector>

#include "engine/input/ScrollView.h"
#include "store/shelves/StoreOfferCard.h"

class BundlePages;
class UiFrame;

class GameStoreView : public Component {
  public:
    void SetOut();  // what is on sale now
    void Sell(StoreOfferCard& card);
    void OnRestoreClickedMsg();
    // What the screen around does with a purchase; otherwise the player is thanked.
    std::function<void(const BundleData& bought)> onBought;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override { Fit(); }
    static void Describe(Class<GameStoreView>& c);

  private:
    Routine Fill();
    void OnPurchase();
    void OnNewPrices();
    Routine Restock();
    void TellOfBegunPayment();
    void Say(std::string_view textKey);
    void Clear();
    void PutOnShelf(std::span<const BundleData> packs);
    StoreOfferCard* MakeCard(const char* cardTemplate, const BundleData& bundle, Vec2 place);
    void SetOutLines();
    float SpareHeight(bool hasBundles, std::size_t packCount) const;
    float Room() const;
    void Fit();

    Handle<Object> awning;
    Handle<Object> window;  // hangs below the awning
    Handle<ScrollView> scroll;
    Handle<Object> content;
    Handle<BundlePages> bundles;
    std::vector<Handle<Object>> shelves;
    Handle<Object> counter;  // below the lowest shelf
    Handle<Object> endsVideos;
    Handle<Object> restore;  // on the web; phones have it where subscriptions are
    Handle<Object> notice;   // why nothing is on sale
    Handle<Label> noticeText;
    float roomBelow = 200;  // for what covers the lower edge

    std::vector<Handle<StoreOfferCard>> cards;
    std::size_t shelfCount = 0;
    float height = 0;
    float spareHeight = 0;  // between two rows
    Vec2 fittedSize;
};
