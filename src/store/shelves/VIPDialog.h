// The subscription: what it brings, what it costs, and how it ends.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class VIPDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void OnBuyClickedMsg();

    static void Describe(Class<VIPDialog>& c);

  private:
    Handle<Label> priceLabel;
    Handle<Label> topText;
    Handle<Label> buyButtonText;
};
