/*
 * Fills in the waiting dialog for one language pack, with texts already localized and the bar
 * driven by ShowProgress.
 */
#include "services/languages/UIDownloadLanguagePackDialog.h"

#include "ui/text/Localization.h"

REGISTER(UIDownloadLanguagePackDialog);

void UIDownloadLanguagePackDialog::Describe(Class<UIDownloadLanguagePackDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("title", &UIDownloadLanguagePackDialog::title);
    c.Field("info", &UIDownloadLanguagePackDialog::info);
    c.Field("languageName", &UIDownloadLanguagePackDialog::languageName);
    c.Field("slider", &UIDownloadLanguagePackDialog::slider);
}

void UIDownloadLanguagePackDialog::DownloadLanguagePack(const std::string& language) {
    // Empties the bar first, so a dialog used again doesn't show the last share.
    ShowProgress(0);
    title->SetText(Localization::Get("languageSelector.downloading.title", true));
    info->SetText(Localization::Get("languageSelector.downloading.text", true));
    // For "de" the key is "language.de".
    languageName->SetText(Localization::Get("language." + language, true));
}
