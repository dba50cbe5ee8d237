// Shows the lives, and how long it takes until the next one.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class LivesCounterUI : public Component {
  public:
    Handle<Label> livesCountLabel;      // "Full", or a countdown
    Handle<Label> livesCountLabelText;  // the number
    Handle<Object> UnlimitedLives;      // the badge in place of the number

    void Swell();  // a heart has come
    void Shake();  // there is no room for another

    void OnEnable() override { Start(KeepCounting()); }
    void OnDisable() override;
    static void Describe(Class<LivesCounterUI>& c);

  private:
    Routine KeepCounting();
    void Show();
};
