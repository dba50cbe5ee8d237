// What an unknown word costs leaps off the moves that are left: the disc shakes, and "-1" falls towards the word.
#pragma once

#include "engine/text/Label.h"

class LostMove : public Component {
  public:
    static constexpr float SECONDS = 0.6f;

    Handle<Object> disc;

    void Leap();

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<LostMove>& c);

  private:
    float age = 0;
};
