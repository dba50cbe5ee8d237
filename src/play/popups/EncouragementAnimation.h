// A word to the player: it comes in, stays to be read, and rises away.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/text/Label.h"

class EncouragementAnimation : public PoolObject {
  public:
    Handle<Label> label;
    float introTime = 0.25f;
    float delay = 0;
    float idleTime = 1.3f;
    float fadeOutTime = 0.5f;
    float fadeOutScale = 1.4f;
    Vec2 startPos{0, -120};
    Vec2 endPos{0, 420};

    void Show(const std::string& text, Object& parent, Vec2 newPlace);
    void MakeRoom();  // for the next one

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<EncouragementAnimation>& c);

  private:
    void OnViewingMap() { Despawn(); }

    Vec2 place;
    float age = 0;
};
