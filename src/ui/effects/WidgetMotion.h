// Small motions of single widgets.
#pragma once

#include "engine/draw/Sprite.h"

// All pictures below drift to white.
class ButtonColorLerp : public Component {
  public:
    float _speed = 1;

    void OnUpdate() override;
    static void Describe(Class<ButtonColorLerp>& c);

  private:
    Color _target;
};

// The sprite beside it grows from nothing to the size that it has.
class WidgetSizeLerp : public Component {
  public:
    float _speed = 1;

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<WidgetSizeLerp>& c);

  private:
    Handle<Sprite> _widget;
    Vec2 _target;
    Vec2 _origin;
};

// The tiled sprite beside it scrolls without end, from anywhere.
class UITextureAnimation : public Component {
  public:
    Vec2 uvSpeed;  // shares of the picture in a second

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<UITextureAnimation>& c);

  private:
    void Scroll();

    Handle<Sprite> _uiTexture;
    Vec2 _uv;
};

// Puts effects at a chosen place among the widgets around them.
class SetRenderQueue : public Component {
  public:
    int renderQueue = 3000;  // where widgets are, too
    int sortOrder = 0;

    void OnStart() override;
    static void Describe(Class<SetRenderQueue>& c);
};
