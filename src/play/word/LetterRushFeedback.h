// What a word brings to the letter rush: "+5" rises from where it stood.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/text/Label.h"

class LetterRushFeedback : public PoolObject {
  public:
    Handle<Label> label;

    void Rise(int letters, Object& row);
    void OnCreate() override;
    static void Describe(Class<LetterRushFeedback>& c);
};
