// What a chest holds, in a bubble that points at it: a tap on the chest shows and hides it. One is open at a time.
#pragma once

#include <vector>

#include "play/chests/ChestPrize.h"

// To which side of the chest the bubble has room.
enum class ChestContentsAlignment { Right, Center, Left };
constexpr auto EnumNames(ChestContentsAlignment) {
    return std::to_array<std::string_view>({"right", "center", "left"});
}

class ChestContentsBubble : public Component {
  public:
    void SetChestData(const ChestMultiplePrizeData& chest);
    void OnClick();

    void OnEnable() override;
    static void Describe(Class<ChestContentsBubble>& c);

  private:
    void LeanTo(float x);
    void KeepOnScreen();

    Handle<Sprite> infoBubble;
    Handle<Object> bubbleScaler;
    Handle<Object> pointer;
    std::vector<Handle<ChestPrize>> chestPrizes;
    ChestContentsAlignment alignment = ChestContentsAlignment::Center;
};
