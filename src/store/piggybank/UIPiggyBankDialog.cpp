/*
 * Closes the explanation as soon as the piggy bank isn't enabled.
 */
#include "store/piggybank/UIPiggyBankDialog.h"

#include "player/piggybank/PiggyBankData.h"

REGISTER(UIPiggyBankDialog);

void UIPiggyBankDialog::ShowData() {
    if (!PiggyBankData::Enabled()) CloseScreen();
}
