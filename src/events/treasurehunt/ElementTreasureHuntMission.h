// A chest on the way, and how many levels are left to it. Touched, it tells what it holds.
#pragma once

#include "engine/text/Label.h"
#include "play/chests/ChestContentsBubble.h"
#include "ui/widgets/ElementProgressSlider.h"

class ElementTreasureHuntMission : public Component {
  public:
    void Init(int progress, int target, const ChestMultiplePrizeData& prizes);
    void OnTouchChest();
    static void Describe(Class<ElementTreasureHuntMission>& c);

  private:
    Handle<Object> closedChest;
    Handle<Object> openedChest;
    Handle<Object> plaque;  // while there are levels left
    Handle<Object> found;
    Handle<Label> objectiveText;
    Handle<ElementProgressSlider> slider;
    Handle<ChestContentsBubble> contents;
};
