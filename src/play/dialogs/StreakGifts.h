// What wins in a row bring to the next board: a flame on a pill, and the special tiles beside it.
#pragma once

#include <span>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/VorlandexInventoryItem.h"

class StreakGifts : public Component {
  public:
    void Show(std::span<const VorlandexInventoryItem> gifts);  // each as often as it comes; nothing hides the pill
    static void Describe(Class<StreakGifts>& c);

  private:
    Handle<Object> caption;  // makes room; where there is one
    Handle<Sprite> pill;
    Handle<Object> flame;
    std::vector<Handle<Sprite>> pictures;
    std::vector<Handle<Label>> counts;
};
