/*
 * Sets the first language where none has been chosen yet; a choice made earlier is left alone.
 */
#include "ui/text/LanguageAutoSelector.h"

#include "engine/net/Reachability.h"
#include "ui/text/Localization.h"

REGISTER(LanguageAutoSelector);

bool LanguageAutoSelector::has_internet() { return Reachability::HasNetwork(); }

void LanguageAutoSelector::OnCreate() {
    if (!Localization::IsLanguageChosen()) Localization::SetLanguage(Localization::firstLanguage);
}
