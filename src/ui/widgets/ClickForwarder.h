// What a click on one object does to another.
#pragma once

#include "engine/object/Object.h"

// The target is clicked, too.
class ClickForwarder : public Component {
  public:
    Handle<Object> target;

    void OnClick();
    static void Describe(Class<ClickForwarder>& c);
};

// The target comes to the object's place.
class ChangePositionOnClick : public Component {
  public:
    Vec2 offset;  // in units of the world
    Handle<Object> target;

    void OnClick();
    static void Describe(Class<ChangePositionOnClick>& c);
};
