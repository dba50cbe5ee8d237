// Confirm and cancel, on both sides of the word: they come in when it has letters enough and the board takes it.
#pragma once

#include "engine/draw/Sprite.h"

class Notification;

class ProcessWordButton : public Component {
  public:
    Handle<Object> confirm;
    Handle<Object> cancel;
    Handle<Sprite> glow;         // comes and goes while a word waits
    float distance = 384;        // from the middle of the word
    float hiddenDistance = 900;  // beyond the edge of the screen

    bool IsShown() const { return isShown; }

    void OnProcessWordMsg();
    void OnCancelWordMsg();

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<ProcessWordButton>& c);

  private:
    void OnWordUpdate(const Notification& note);
    void OnGameStart() { isWordLongEnough = false; }
    void OnPowerUpBegins() { isPowerUpInUse = true; }
    void OnPowerUpEnds() { isPowerUpInUse = false; }
    void Slide(bool isIn);
    void Place(float newShare);

    bool isWordLongEnough = false;
    bool isPowerUpInUse = false;
    float share = 0;  // of the way in
    bool isShown = false;
    int animId = 0;
};
