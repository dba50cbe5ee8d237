// One letter that a joker can stand for.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/text/Label.h"

class LetterForJoker : public PoolObject {
  public:
    Handle<Label> label;
    Handle<Label> points;

    void SetLetter(char letter);
    char Letter() const { return _letter; }
    void Deselect();
    void OnClick();
    static void Describe(Class<LetterForJoker>& c);

  private:
    char _letter = 0;
};
