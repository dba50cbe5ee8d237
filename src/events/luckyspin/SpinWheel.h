// The wheel itself. Its slots lie clockwise from the pointer, and it turns the other way.
#pragma once

#include <functional>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "events/luckyspin/LuckySpinData.h"

class SpinWheel : public Component {
  public:
    void Init(const std::vector<SpinPrizeData>& prizes);
    // Stops exactly at the slot. Where the screen is left meanwhile, it has stopped when the player comes back.
    void SpinTheWheel(int slot, std::function<void()> then);
    bool IsSpinning() const { return whenStopped != nullptr; }

    void OnEnable() override;
    static void Describe(Class<SpinWheel>& c);

  private:
    Routine Turn(int revolutions);
    Routine BlinkLamps();
    void SetAngle(float degrees);
    void Stop();

    Handle<Object> disc;
    Handle<Object> background;
    Handle<Object> pointer;
    Handle<Object> lamps;
    std::vector<Handle<Sprite>> pictures;
    std::vector<Handle<Label>> amounts;
    int itemNumber = 0;
    float angle = 0;
    std::function<void()> whenStopped;
};
