// The shop over whatever asked for it: somebody was short of coins, wherever that was. It leaves with the first
// purchase, and then the one who asked goes on.
#pragma once

#include "store/shelves/GameStoreView.h"
#include "ui/screens/UIScreenBase.h"

class UIGameStorePopup : public UIScreenBase {
  public:
    void ShowData() override;
    void CloseScreen() override;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<UIGameStorePopup>& c);

  private:
    void OnBought(const BundleData& bought);
    Routine Leave();

    Handle<GameStoreView> storeView;
    bool isLeaving = false;  // rather than waiting below a message
};
