// A day of the calendar with its gift.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class DailyRewardSlot : public Component {
  public:
    enum class Look { Taken, Today, ToCome };

    void Show(int day, Look look);
    void PopIn(float delay, bool isToday);
    Routine Stamp();  // taken, this moment

    static void Describe(Class<DailyRewardSlot>& c);

  private:
    void ShowLook(Look look);

    Handle<Object> taken;  // what lies behind the gift
    Handle<Object> today;
    Handle<Object> toCome;
    Handle<Label> label;
    Handle<Sprite> reward;
    Handle<Object> checkMark;
    Color ink = Color::FromHex(0x5b4187);  // of a day to come
    float sizeOfReward = 140;
};
