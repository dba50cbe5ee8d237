// Cards side by side, one at a time: a swipe brings the next, and dots tell which it is. What a finger does up and down
// belongs to the list around.
#pragma once

#include <span>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/input/TouchArea.h"
#include "store/shelves/StoreOfferCard.h"

class BundlePages : public Component, public TouchListener {
  public:
    void Show(std::span<const BundleData> bundles);
    void TurnTo(int newPage);

    void OnPress(bool isDown) override;
    void OnDrag(Vec2 pixels) override;
    void OnDragEnd() override;
    void OnUpdate() override;
    static void Describe(Class<BundlePages>& c);

  private:
    enum class Way { Unknown, Across, Along };

    int PageCount() const { return static_cast<int>(cards.size()); }
    void ShowDots();

    Handle<Object> row;
    Handle<Object> dotRow;
    std::vector<Handle<Sprite>> dots;
    float distance = 1040;

    std::vector<Handle<StoreOfferCard>> cards;
    int page = 0;
    bool isHeld = false;
    Way way = Way::Unknown;
    Vec2 dragged;  // since the finger came down, in pixels
};
