// A letter in the inbox: who wrote it, what it is about, and the one thing to do with it.
#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "social/friends/MessageCenter.h"
#include "ui/widgets/Portrait.h"

enum class LetterStage { AtRest, InProgress, Done };

class MessageCenterItem : public Component {
  public:
    std::function<void()> onButton;

    void SetData(const Letter& letter, LetterStage stage);
    void SetNumber(int number);  // in the inbox: names what can be touched
    void PutAt(Vec2 place);
    void DropIn();  // to where it is
    Vec2 PlaceOfPortrait() const { return portrait->Host().WorldPosition(); }
    Vec2 PlaceOfButton() const { return button->WorldPosition(); }

    void OnButtonMsg() { onButton(); }
    static void Describe(Class<MessageCenterItem>& c);

  private:
    Handle<Sprite> card;
    Handle<Portrait> portrait;
    Handle<Label> nameText;
    Handle<Label> text;
    Handle<Object> button;    // at rest
    Handle<Object> progress;  // in its place while the answer is on its way
    Handle<Object> done;      // and after it
    int drop = 0;             // while it runs
};
