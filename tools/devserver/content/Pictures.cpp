// Cuts single pictures out of the game's atlases.
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/content/Content.h"

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Atlases hold colours multiplied by their alpha, PNG files don't.
void DivideByAlpha(SDL_Surface& surface) {
    // Expects four bytes a pixel with alpha last. A colour of 64 at alpha 128 becomes 64 * 255 /
    // 128 = 127. Pixels with alpha 0 are left alone, which avoids a division by zero, and the
    // limit of 255 catches a colour larger than its alpha.
    for (int y = 0; y < surface.h; ++y) {
        auto* pixel = static_cast<Uint8*>(surface.pixels) + y * surface.pitch;
        for (int x = 0; x < surface.w; ++x, pixel += 4) {
            for (int i = 0; i < 3 && pixel[3] > 0; ++i) {
                pixel[i] = static_cast<Uint8>(std::min(255, pixel[i] * 255 / pixel[3]));
            }
        }
    }
}

std::string Encode(SDL_Surface& surface) {
    // The memory stream can't grow, so the buffer is made larger than the four raw bytes a pixel.
    // The position after writing is the length of the PNG, and the rest is cut off.
    std::string png(static_cast<std::size_t>(surface.w * surface.h * 5 + 4096), '\0');
    SDL_RWops* memory = SDL_RWFromMem(png.data(), static_cast<int>(png.size()));
    IMG_SavePNG_RW(&surface, memory, 0);
    png.resize(static_cast<std::size_t>(std::max<Sint64>(0, SDL_RWtell(memory))));
    SDL_RWclose(memory);
    return png;
}

// At the atlas' finer density.
std::string Cut(const Json& page, const Json& sprite) {
    const std::string file = Text(artFolder, "/", page.at("name").get<std::string>(), "@2x.webp");
    const Surface whole(IMG_Load(file.c_str()), SDL_FreeSurface);
    if (!whole) return {};
    const Surface pixels(SDL_ConvertSurfaceFormat(whole.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    const auto number = [&sprite](const char* key, std::size_t i) { return sprite.at(key).at(i).get<double>(); };
    // The index counts "rect" in pixels of the single density, while "trim" and "size" are in
    // units. A rect 60 wide for a trim 40 wide gives 2 * 60 / 40 = 3 pixels a unit, so a size of
    // 50 makes a picture 150 pixels wide.
    const double density = 2 * number("rect", 2) / number("trim", 2);  // pixels a unit
    const auto at = [](double value) { return static_cast<int>(std::lround(value)); };
    // As large as the drawing was before its empty edges were trimmed. A new surface is all zeros,
    // so what the copy below doesn't cover stays transparent.
    const Surface picture(SDL_CreateRGBSurfaceWithFormat(0, at(number("size", 0) * density),
                                                         at(number("size", 1) * density), 32, SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    SDL_Rect from{at(2 * number("rect", 0)), at(2 * number("rect", 1)), at(2 * number("rect", 2)),
                  at(2 * number("rect", 3))};
    SDL_Rect to{at(number("trim", 0) * density), at(number("trim", 1) * density), from.w, from.h};
    // Copies colour and alpha as they are. Blending would multiply the colours by alpha once more,
    // and DivideByAlpha could not restore them.
    SDL_SetSurfaceBlendMode(pixels.get(), SDL_BLENDMODE_NONE);
    SDL_BlitSurface(pixels.get(), &from, picture.get(), &to);
    DivideByAlpha(*picture);
    return Encode(*picture);
}

}  // namespace

DevReply PictureReply(std::string name) {
    if (name.ends_with(".png")) name.resize(name.size() - 4);
    // Without the art folder the loop has no turns, and the answer is the 404.
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(artFolder, missing)) {
        if (file.path().extension() != ".json") continue;
        const Json index = ParseJson(Files::Read(file.path()).value_or(""));
        const Json& sprites = index.at("sprites");
        if (!sprites.contains(name)) continue;
        const Json& sprite = sprites[name];
        const std::string picture = Cut(index.at("pages").at(sprite.at("page").get<std::size_t>()), sprite);
        // An empty picture means that the page of the atlas could not be loaded or encoded; the
        // search then goes on in the other indexes.
        if (!picture.empty()) return {.type = "image/png", .body = picture};
    }
    return {.status = 404, .body = "There is no such drawing"};
}
