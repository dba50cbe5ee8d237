// The best moment of the jar: three hits, and it bursts. Its coins are owed until then; they are paid when only the
// gold is left, or as the dialog closes.
#pragma once

#include "engine/text/Label.h"
#include "player/inventory/Owed.h"
#include "store/piggybank/CoinJar.h"
#include "ui/screens/UIScreenBase.h"

class PiggyBankBreakDialog : public UIScreenBase {
  public:
    // Shaken, it stays whole, and a few coins fall out by themselves.
    void Init(const Debt& newDebt, bool isShaken);
    void OnClick();  // a hit, or the way out once the gold lies there

    void ShowData() override {}
    void ComeBack() override;
    void CloseScreen() override;
    static void Describe(Class<PiggyBankBreakDialog>& c);

  private:
    Routine Break();
    Routine ShakeOut();
    Routine ShowGold();
    void Pay();

    Handle<CoinJar> jar;
    Handle<Object> hint;  // a hand that taps
    Handle<Label> amountLabel;
    Handle<Label> description;

    Debt debt;
    int count = 0;  // of hits
    double timeOfLastTap = -1;
    bool isGold = false;
    bool isShaken = false;
};
