#include "store/piggybank/UIPiggyBankDialog.h"

#include "player/piggybank/PiggyBankData.h"

static const Registered<UIPiggyBankDialog> registered("UIPiggyBankDialog");

void UIPiggyBankDialog::ShowData() {
    if (!PiggyBankData::Enabled()) CloseScreen();
}
