// Points that rise at once from where they were earned and are soon gone. Those of words go through the colour wheel.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/text/Label.h"

struct GameTextNotificationInfo;

class ScoreNotification : public PoolObject {
  public:
    Handle<Label> label;
    bool isTotal = false;  // of a move

    void Rise(const GameTextNotificationInfo& info, Object& parent, Vec2 place);

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<ScoreNotification>& c);

  private:
    void HoldInsideScreen(Vec2& place) const;
    void OnGameStart() { Despawn(); }

    static inline float currentHue = 0;  // of the last one of a word, over all levels
    float hue = 0;
    bool isOfWord = false;
    Color plainColor;
    Vec2 start;
    float age = 0;
    float size = 1;
};
