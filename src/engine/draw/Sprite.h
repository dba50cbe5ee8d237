// Shows a picture of an atlas, or a plain coloured rectangle.
#pragma once

#include "engine/base/EnumNames.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Image.h"

enum class SpriteMode {
    Plain,
    Sliced,  // the edges keep their width, the middle stretches
    Frame,   // the same without the middle, where something else hides it
    Tiled,   // repeats at its own size, moved by `scroll`
    Filled,  // a share of it, from one side
    Radial,  // a share of it, clockwise from the top
    Rays     // twelve rays from its middle: the clear parts between them are spared
};

template <>
inline constexpr EnumMember<SpriteMode> enumMembers<SpriteMode>[] = {
    {SpriteMode::Plain, "plain"}, {SpriteMode::Sliced, "sliced"}, {SpriteMode::Frame, "frame"},
    {SpriteMode::Tiled, "tiled"}, {SpriteMode::Filled, "filled"}, {SpriteMode::Radial, "radial"},
    {SpriteMode::Rays, "rays"}};

enum class Side { Left, Right, Bottom, Top };

template <>
inline constexpr EnumMember<Side> enumMembers<Side>[] = {
    {Side::Left, "left"}, {Side::Right, "right"}, {Side::Bottom, "bottom"}, {Side::Top, "top"}};

class Sprite : public Drawable {
  public:
    Image image;
    Vec2 size;  // zero: the picture's own
    Vec2 pivot{0.5f, 0.5f};
    SpriteMode mode = SpriteMode::Plain;
    Color lowerColor;  // times `color` at the lower edge: a gradient
    float fill = 1;
    Side fillFrom = Side::Left;
    Vec2 scroll;  // in units

    Vec2 Size() const;
    void SetGradient(Color above, Color below);
    void ShowWithin(Image newImage, float side);  // as large as fits into a square

    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return AreaOf(Size()); }
    static void Describe(Class<Sprite>& c);

  private:
    Rect AreaOf(Vec2 drawnSize) const;
    Rect StoredArea(const Picture& picture) const;
    Rect SolidArea(const Picture& picture) const;
    void DrawPart(Batcher& batcher, const Picture& picture, const Rect& part) const;
    void DrawSliced(Batcher& batcher, const Picture& picture) const;
    void DrawTiled(Batcher& batcher, const Picture& picture) const;
    void DrawRadial(Batcher& batcher, const Picture& picture) const;
    void DrawRays(Batcher& batcher, const Picture& picture) const;
    Color ColorAt(float height) const { return Lerp(lowerColor, Color{}, height); }
};
