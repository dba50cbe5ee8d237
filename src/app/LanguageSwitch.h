// Changes the language at once, everywhere: texts, dictionary, voices. All seven languages come with the game.
#pragma once

#include "core/SingleInstance.h"
#include "core/messages/Notification.h"

class LanguageSwitch : public SingleInstance<LanguageSwitch> {
  public:
    void OnBegin() override;

  private:
    void OnDownloadLanguagePack(const Notification& note);
};
