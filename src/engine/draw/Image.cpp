/*
 * Maps names to entries that hold the current picture, and lets images point to those entries. An
 * image thus costs one lookup when it is made, and Provide or Withdraw reach all images of a name
 * by changing the entry in place. A name without a picture yet has an entry too, whose texture is
 * null.
 */
#include "engine/draw/Image.h"

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/object/FieldAccess.h"

struct Image::Entry {
    std::string name;
    Picture picture;
    // Set only for pictures handed over with their texture; those of atlases have their owner
    // elsewhere.
    std::unique_ptr<Texture> ownTexture;
    bool isMissed = false;
};

// Entries stay for good: images point to them.
std::map<std::string, Image::Entry, std::less<>>& Image::Entries() {
    // Never destroyed, so images that outlive other statics at exit still point to something. A
    // map also keeps its entries in place while others are added.
    static auto& entries = *new std::map<std::string, Entry, std::less<>>;
    return entries;
}

Image::Entry& Image::EntryOf(std::string_view name) {
    const auto found = Entries().find(name);
    if (found != Entries().end()) return found->second;
    Entry& made = Entries()[std::string(name)];
    made.name = name;
    return made;
}

Image::Image(std::string_view name) : entry(name.empty() ? nullptr : &EntryOf(name)) {}

const std::string& Image::Name() const {
    static const std::string plain;
    return entry ? entry->name : plain;
}

const Picture* Image::Get() const {
    static Picture white{.texture = nullptr,
                         .size = {1, 1},
                         .drawn = {{0, 0}, {1, 1}},
                         .uv = {{0.5f, 0.5f}, {0.5f, 0.5f}},
                         .border = {},
                         .solid = {{0, 0}, {1, 1}}};
    if (!entry) {
        // Asked for on each call, so the pointer isn't kept beyond a change of the white texture.
        white.texture = &Texture::White();
        return &white;
    }
    if (entry->picture.texture) return &entry->picture;
    if (!entry->isMissed) Log::Error("No atlas has the picture \"", entry->name, "\"");
    entry->isMissed = true;
    return nullptr;
}

void Image::Provide(std::string_view name, const Picture& picture) {
    Entry& entry = EntryOf(name);
    entry.picture = picture;
    // Lets a later loss of this picture be logged once more.
    entry.isMissed = false;
}

void Image::Provide(std::string_view name, std::unique_ptr<Texture> texture) {
    if (!texture) return;
    const Vec2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    // The lower left corner has v = 1 and the upper edge v = 0.
    Provide(name, {.texture = texture.get(),
                   .size = size,
                   .drawn = {{0, 0}, size},
                   .uv = {{0, 1}, {1, 0}},
                   .border = {},
                   .solid = {}});
    // Comes after the new picture is set, because this frees the texture that the name owned
    // before. Moving the pointer doesn't move the texture, so the picture's address of it stays
    // right.
    EntryOf(name).ownTexture = std::move(texture);
}

void Image::Withdraw(const Texture& texture) {
    for (auto& [name, entry] : Entries()) {
        // One texture can serve many names, so all are searched. Names that have since got a
        // picture from another texture keep it.
        if (entry.picture.texture == &texture) entry.picture = {};
    }
}

bool Image::Exists(std::string_view name) {
    const auto found = Entries().find(name);
    return found != Entries().end() && found->second.picture.texture;
}

bool Read(const Json& json, Image& value, FieldContext& context) {
    std::string name;
    if (!FieldValue::Read(json, name, context)) return false;
    value = Image(name);
    return true;
}
