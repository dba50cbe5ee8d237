// Points that rise from where they were earned, each one step further along the colour wheel.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/text/Label.h"

class ScoreNotification : public PoolObject {
  public:
    Handle<Label> label;
    bool turnsItsHue = false;  // the total of a move

    void Rise(const std::string& text, Object& parent, Vec2 place);

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<ScoreNotification>& c);

  private:
    void HoldInsideScreen(Vec2& place) const;
    void OnGameStart() { Despawn(); }

    static inline float currentHue = 0;  // of the last popup, over all levels
    float hue = 0;
    Vec2 start;
    float age = 0;
    float duration = 1;
    float size = 1;
    float swayPhase = 0;
};
