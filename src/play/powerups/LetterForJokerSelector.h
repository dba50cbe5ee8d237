// All letters of the language over the board, for a joker to become one of them.
#pragma once

#include <vector>

#include "play/powerups/LetterForJoker.h"
#include "ui/screens/ScreenBase.h"

class Notification;

class LetterForJokerSelector : public Component {
  public:
    Handle<Object> letterAnchor;

    static const Object* Find(char letter);  // its button, while they are shown
    void DisableAllExcept(char letter);

    void OnCreate() override;
    static void Describe(Class<LetterForJokerSelector>& c);

  private:
    void OnShow();
    void OnHide();
    void OnTutorialStep(const Notification& note);
    void OnSelected(const Notification& note);

    std::vector<Handle<LetterForJoker>> _letters;
};
