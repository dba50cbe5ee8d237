// Components that suit older screens to the shape of the device's screen. These are laid out 1024 units high, for
// phones of 9 to 16; tablets are wider, some phones narrower.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

// A little larger, but on tablets.
class ScaleModifier : public Component {
  public:
    float scale = 1.05f;

    void OnCreate() override;
    static void Describe(Class<ScaleModifier>& c);
};

class ScaleToFitScreen : public Component {
  public:
    bool useAlternateMethod = false;  // narrow phones count as the others

    static float ScaleFor(Vec2 screen, bool useAlternateMethod);
    void OnUpdate() override;
    static void Describe(Class<ScaleToFitScreen>& c);
};

class ScaleToFitScreenWidth : public Component {
  public:
    bool useAlternateMethod = false;

    static float ScaleFor(Vec2 screen, bool useAlternateMethod);
    void OnUpdate() override;
    static void Describe(Class<ScaleToFitScreenWidth>& c);
};

class UiFrame;

class ScaleToFitScreenHeight : public Component {
  public:
    Handle<UiFrame> root;

    void OnStart() override;
    static void Describe(Class<ScaleToFitScreenHeight>& c);
};

// Shrinks a row, step by step, once a word has made it too wide.
class ScaleToFitCustomWidth : public Component {
  public:
    float maxWidth = 500;
    bool adjustScaling = false;

    void OnStart() override;
    void OnLateUpdate() override;
    static void Describe(Class<ScaleToFitCustomWidth>& c);

  private:
    void OnWordMatchAnimationComplete() { adjustScaling = true; }
    float Width() const;
};

class FixCloseButtonPositionToTopRight : public Component {
  public:
    float offsetX = 100;  // from the screen's right edge

    void OnUpdate() override;
    static void Describe(Class<FixCloseButtonPositionToTopRight>& c);
};

// Narrow phones show the whole width of the frame beside it, and more of its height.
class SuperWideUiRootFixer : public Component {
  public:
    static constexpr float fittedWidth = 576;
    void OnCreate() override;
};

class ChangeUIRootHeightAccordingToOrientation : public Component {
  public:
    void OnEnable() override;
    void OnDisable() override;

  private:
    void OnOrientationChanged();
};

class EnableOnlyForSpecificOrientation : public Component {
  public:
    bool isForPortraitOnly = true;

    void OnStart() override;
    static void Describe(Class<EnableOnlyForSpecificOrientation>& c);

  private:
    void Apply();
};

// Tells everyone the screen's size, at first and when it changes.
class ScreenSizeMonitor : public Component {
  public:
    void OnStart() override;
    void OnUpdate() override;

  private:
    void Record();
    Vec2 lastSize;
};
