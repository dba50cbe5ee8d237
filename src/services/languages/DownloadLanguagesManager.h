// Changes the language everywhere: texts, dictionary, voices. What the game doesn't bring along is fetched before; when
// that fails, the player is back in the language that he came from.
#pragma once

#include <string>
#include <string_view>

#include "core/SingleInstance.h"

class Notification;
class UIDownloadLanguagePackDialog;

class DownloadLanguagesManager : public SingleInstance<DownloadLanguagesManager> {
  public:
    static bool IsDownloading();
    static bool HasWhole(std::string_view language);  // words and voices, on this device

    void ChangeLanguageTo(const std::string& language);
    // Texts PREFIX.title and PREFIX.text. Two errors within a second are told once.
    void ShowDownloadError(const std::string& keyPrefix);

    void OnBegin() override;

  private:
    void OnDownloadLanguagePack(const Notification& note);
    static void FetchVoicesOf(const std::string& language);
    void DownloadSounds();
    void DownloadWords();
    void Finish();
    void ShowProgress(float share);
    Routine CloseSoon();

    std::string wanted;  // while it is on its way
    Handle<UIDownloadLanguagePackDialog> dialog;
    double lastErrorTime = -10;
};
