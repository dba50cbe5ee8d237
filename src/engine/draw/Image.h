// A picture by its name. A name can be used before its atlas is loaded, and shows the new picture
// when another atlas brings one of the same name.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Json.h"

class Texture;
struct FieldContext;

// Sizes are in units of the design, whatever the density of the atlas.
struct Picture {
    const Texture* texture = nullptr;
    Vec2 size;         // with the transparent margin that the atlas leaves out
    Rect drawn;        // the part of `size` that is stored, from the lower left corner
    Rect uv;           // min belongs to the lower left corner of `drawn`
    Rect border = {};  // widths of the edges that a sliced sprite keeps: left and bottom, right and top
    Rect solid = {};   // the part of `size` without any transparent pixel, where it is large enough to matter
    bool isOpaque = false;
};

class Image {
  public:
    Image() = default;  // plain white
    Image(std::string_view name);
    Image(const char* name) : Image(std::string_view(name)) {}
    Image(const std::string& name) : Image(std::string_view(name)) {}

    const std::string& Name() const;
    // None where no atlas has it; that is logged once.
    const Picture* Get() const;
    bool IsPlain() const { return !entry; }
    friend bool operator==(const Image&, const Image&) = default;

    // What atlases and downloads bring. The owner of the texture withdraws it before the texture goes.
    static void Provide(std::string_view name, const Picture& picture);
    static void Withdraw(const Texture& texture);
    static bool Exists(std::string_view name);
    // Shows a picture of its own under a name, for instance a downloaded one.
    static void Provide(std::string_view name, std::unique_ptr<Texture> texture);

  private:
    struct Entry;
    static std::map<std::string, Entry, std::less<>>& Entries();
    static Entry& EntryOf(std::string_view name);
    Entry* entry = nullptr;
};

bool Read(const Json& json, Image& value, FieldContext& context);
