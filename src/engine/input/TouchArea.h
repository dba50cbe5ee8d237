// The part of the screen where an object feels touches. It takes them from everything below it.
#pragma once

#include "engine/draw/Drawable.h"

// What the components of a touched object can hear, besides the message "OnClick". Where the object has no
// listener, the nearest one above it hears: so lists scroll under their rows.
class TouchListener {
  public:
    virtual ~TouchListener() = default;
    virtual void OnPress(bool /*isDown*/) {}
    virtual void OnDrag(Vec2 /*pixels*/) {}
    virtual void OnDragEnd() {}
};

class TouchArea : public Drawable {
  public:
    Vec2 size;  // zero: what the object's own pictures and texts cover
    Vec2 pivot{0.5f, 0.5f};
    float margin = 0;  // beyond that, for small things

    virtual void Press(bool isDown);
    virtual void Drag(Vec2 pixels);
    virtual void EndDrag();
    virtual void Click();

    virtual bool Feels(Vec2 place) { return Bounds().Contains(place); }
    void Draw(Batcher&) override {}
    Rect Bounds() override;
    bool TakesTouches() const override { return true; }
    static void Describe(Class<TouchArea>& c);

  private:
    template <class Call>
    void TellListeners(const Call& call) const;
};
