// Dims what lies around the board while a power-up is used on it: one in front of the rest of the screen, one right
// behind the board, so that its own shape alone stays bright.
#pragma once

#include "ui/screens/ScreenBase.h"

class Notification;

class BoardHighlighter : public Component {
  public:
    void OnCreate() override;

  private:
    void OnHighlightBoard(const Notification& note);
    void OnGameLost() { Show(false); }
    void Show(bool isOn);
};
