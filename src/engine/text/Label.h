// Shows a text. Arabic arrives joined and in display order.
#pragma once

#include "engine/draw/Drawable.h"
#include "engine/text/TextLayout.h"

class Label : public Drawable, public TextStyle {
  public:
    Vec2 pivot{0.5f, 0.5f};
    Color lowerColor;  // times `color` at the foot of the letters: a gradient
    // In hundredths of the size, up to 14.
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;  // its distance, in hundredths of the size
    Color shadowColor{0, 0, 0, 0.35f};
    float written = 1;  // the share that can be read already

    void SetText(std::string_view newText) {
        text = newText;
        hasTags = true;
    }
    // For names, and whatever else people write.
    void SetPlainText(std::string_view newText) {
        text = newText;
        hasTags = false;
    }
    Vec2 PrintedSize() { return Layout().size; }
    const TextLayout& Layout();

    Color Tint() const override { return {1, 1, 1, color.a}; }  // tags have colours of their own
    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<Label>& c);

  private:
    struct Ink;
    void DrawLetters(Batcher& batcher, const Ink& ink);

    TextLayout layout;
    TextStyle arranged;
    int fontVersion = 0;
};
