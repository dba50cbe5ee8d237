// Gives way under the finger and calls what it is there for.
#pragma once

#include <functional>
#include <string>

#include "engine/input/TouchArea.h"

class Button : public TouchArea {
  public:
    // A named handler of `target`, or of the nearest object above the button that knows it.
    std::string onClick;
    std::string argument;
    Handle<Object> target;
    Handle<Object> argumentObject;
    std::function<void()> clicked;  // set by code, besides the handler

    bool isInteractable = true;  // off: it still takes the touches, and does nothing
    float depthOfPress = 0.08f;

    void Press(bool isDown) override;
    void Click() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Class<Button>& c);

  private:
    void CallHandler();
    void SetSquash(float newSquash);

    bool isDown = false;
    float squash = 0;  // the share of its size that is gone
    float speed = 0;
    Vec2 scaleAtRest;
    Vec2 squashedScale;
};
