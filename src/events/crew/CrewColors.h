// What wears the crew's theme: a sprite its colours, a label one of its letters.
#pragma once

#include "engine/object/ClassInfo.h"

class CrewColors : public Component {
  public:
    void OnEnable() override;
};

class CrewLetter : public Component {
  public:
    int number = 0;

    void OnEnable() override;
    static void Describe(Class<CrewLetter>& c) { c.Field("number", &CrewLetter::number); }
};
