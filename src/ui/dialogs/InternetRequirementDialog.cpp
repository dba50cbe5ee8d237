/*
 * Writes the dialog's title and text in the language picked for the player, then switches the game
 * to the default language.
 */
#include "ui/dialogs/InternetRequirementDialog.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "ui/text/Localization.h"

REGISTER(InternetRequirementDialog);

void InternetRequirementDialog::Describe(Class<InternetRequirementDialog>& c) {
    c.Field("title", &InternetRequirementDialog::title);
    c.Field("text", &InternetRequirementDialog::text);
}

void InternetRequirementDialog::Init(std::string_view lang, std::string_view defaultlang) {
    if (!Localization::IsLanguageChosen()) {
        const bool isKnown =
            std::ranges::find(GameConstants::SUPPORTED_LANGUAGES, lang) != GameConstants::SUPPORTED_LANGUAGES.end();
        Localization::SetLanguage(isKnown ? lang : defaultlang);
    }
    title->text = Localization::Get("internetRequirement.title", true);
    text->text = Localization::Get("internetRequirement.text", true);
    // Must come after both texts are fetched, or they would appear in the default language instead
    // of the player's.
    Localization::SetLanguage(defaultlang);
}
