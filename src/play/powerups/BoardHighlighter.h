// Dims what lies around the board while a power-up is used on it.
#pragma once

#include "core/messages/Notification.h"
#include "ui/screens/ScreenBase.h"

class BoardHighlighter : public Component {
  public:
    void OnCreate() override;

  private:
    void OnHighlightBoard(const Notification& note) { Show(note.Get<bool>()); }
    void OnGameLost() { Show(false); }
    void Show(bool isOn);
};
