// The second way into a level: with one more start boost, for a video. Whether there is one, and which, is decided once
// for each level that is played, however often its dialog opens. The boost that is shown is the one that comes.
#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "levels/LevelTemplate.h"
#include "ports/VorlandexInventoryItem.h"

class ElementWatchVideoADForPowerup : public Component {
  public:
    // Shows itself, or not. `play` begins the level with the boost, which the player has got by then.
    bool Init(int levelNumber, const LevelTemplate& level, std::function<void(VorlandexInventoryItem)> play);
    void OnClickWatchAD();

    static bool IsBoostUnlocked(VorlandexInventoryItem boost, int levelNumber);
    static void ResetBool();  // a level begins: the next one has a decision of its own

    static void Describe(Class<ElementWatchVideoADForPowerup>& c);

  private:
    Handle<Label> label;
    Handle<Sprite> sprite;

    VorlandexInventoryItem rewardedItem = VorlandexInventoryItem::beginWithGem;
    std::function<void(VorlandexInventoryItem)> play;
};
