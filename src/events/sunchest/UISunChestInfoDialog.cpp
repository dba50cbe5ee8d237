/*
 * Explains the sun chest in a text that names its maximum, and passes the current suns and that
 * maximum to a progress bar.
 */
#include "events/sunchest/UISunChestInfoDialog.h"

#include "events/sunchest/SunChestManager.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UISunChestInfoDialog);

void UISunChestInfoDialog::Describe(Class<UISunChestInfoDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("text", &UISunChestInfoDialog::text);
    c.Field("progress", &UISunChestInfoDialog::progress);
}

void UISunChestInfoDialog::ShowData() {
    const int most = SunChestManager::MaxRechargeableSunChests();
    // ArabicFix comes last, so that it works on the whole sentence with the number already in it.
    text->SetText(StringExtension::ArabicFix(Format(CountedText("sunchestinfopopup.text", most), {Text(most)})));
    progress->Init(0, SunChestManager::TotalSunChest(), most);
}
