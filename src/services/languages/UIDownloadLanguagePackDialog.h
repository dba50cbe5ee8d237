// Keeps the player company while a language is on its way. It can't be closed: the game has no words meanwhile.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/ProgressBar.h"

class UIDownloadLanguagePackDialog : public UIScreenBase {
  public:
    void DownloadLanguagePack(const std::string& language);
    void ShowProgress(float share) { slider->SetValue(share); }

    void ShowData() override {}
    static void Describe(Class<UIDownloadLanguagePackDialog>& c);

  private:
    Handle<Label> title;
    Handle<Label> info;
    Handle<Label> languageName;
    Handle<ProgressBar> slider;
};
