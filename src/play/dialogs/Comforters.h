// Over a lost level: one creature shakes its head, and its friend comes to hold an umbrella over both.
#pragma once

#include "engine/object/Object.h"

class Character;

class Comforters : public Component {
  public:
    Handle<Character> loser;
    Handle<Character> helper;
    Handle<Object> umbrella;  // opens out of its upper end
    Handle<Object> mug;
    Handle<Object> warmth;

    // One more try.
    void CheerUp();

    void OnEnable() override;
    static void Describe(Class<Comforters>& c);

  private:
    Routine Comfort();
};
