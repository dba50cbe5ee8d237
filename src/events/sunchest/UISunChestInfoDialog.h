// Tells what fills the sun chest, and how far it is.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/ElementProgressSlider.h"

class UISunChestInfoDialog : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<UISunChestInfoDialog>& c);

  private:
    Handle<Label> text;
    Handle<ElementProgressSlider> progress;
};
