// How many refused words wait to be reported, on the button that opens their list. It leaves with the last of them.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class WaitingWords : public Component {
  public:
    Handle<Label> label;

    void OnCreate() override;
    void OnEnable() override { Show(); }
    static void Describe(Class<WaitingWords>& c);

  private:
    void OnModified();
    void Show();
};
