// Numbers that rise from the board: points where they are earned, the total of a move, and a letter's new multiplier.
#pragma once

#include <array>

#include "core/messages/Notification.h"
#include "engine/draw/Drawable.h"
#include "engine/text/Label.h"

class ScorePopups : public Drawable {
  public:
    void OnCreate() override;
    void OnUpdate() override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {}; }
    static void Describe(Class<ScorePopups>& c);

  private:
    enum class Kind { Points, MoveTotal, Multiplier };
    struct Popup {
        Label label;
        Kind kind = Kind::Points;
        Vec2 place;
        float age = 0;
        float life = 0;  // zero: free
        float hue = 0;
        float phase = 0;
        float angle = 0;
    };

    void OnPoints(const Notification& note);
    void OnMoveTotal(const Notification& note);
    void OnMultiplier(const Notification& note);
    void Clear();
    Popup& Show(Kind kind, std::string_view text, Vec2 worldPlace, float size);
    void KeepOnScreen(Popup& popup) const;

    // When all are in use, the oldest makes room.
    std::array<Popup, 32> popups;
    float currentHue = 0;
};
