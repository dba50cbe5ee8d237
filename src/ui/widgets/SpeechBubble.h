// A bubble that grows, writes its sentence and then offers to go on. Who speaks decides where it stands.
#pragma once

#include <string>

#include "engine/object/Object.h"
#include "engine/text/Label.h"

class SpeechBubble : public Component {
  public:
    Handle<Label> label;
    Handle<Object> continueButton;  // none where nobody needs to go on

    Routine Say(std::string textKey, bool canContinue);
    Routine Leave();
    void Write(const std::string& textKey);  // all of it at once

    bool IsWriting() const { return label->written < 1; }
    void FinishWriting() { label->written = 1; }

    static void Describe(Class<SpeechBubble>& c);
};
