// A letter that has just come drops in over the map and can be answered there; a tap beside its button leads to the
// inbox. What comes during a level waits for its end.
#pragma once

#include <optional>

#include "engine/input/Button.h"
#include "social/friends/MessageCenterItem.h"

class Notification;

class LetterBanner : public Component {
  public:
    void OpenInbox();

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<LetterBanner>& c);

  private:
    void OnNewLetter(const Notification& note);
    void ShowNext();
    Routine ShowLetters();
    void ComeIn();
    void Leave();
    void Answer(const Letter& letter);

    Handle<Button> note;
    Handle<MessageCenterItem> item;

    std::optional<Letter> latest;  // of those that nobody has seen
    bool isAnswering = false;
    RoutineId turn;
};
