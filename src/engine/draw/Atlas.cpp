/*
 * Reads an atlas index, makes a Texture for each page and hands the pictures to Image by name.
 * Atlases owns the pages, as a Picture only points to its own. Load builds everything in local
 * variables before it replaces anything, so an index that fails to read leaves the atlas of that
 * name as it was. LoadFolder calls Load for each index it finds. KeepSmallerCopiesOf has to come
 * first, because its names are looked up while the pages are made.
 */
#include "engine/draw/Atlas.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <vector>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"
#include "engine/storage/Files.h"

namespace {

using Pages = std::vector<std::unique_ptr<Texture>>;

std::map<std::string, Pages, std::less<>>& Atlases() {
    // Never destroyed, so no page is released while the program's statics are torn down.
    static auto& atlases = *new std::map<std::string, Pages, std::less<>>;
    return atlases;
}

// A screen is 1080 units wide, and wider where it is lower than 1920. Beyond this many pixels for a unit the finer
// pages are worth their memory.
constexpr float fineFrom = 1.15f;

std::string Density() {
    const Vec2 window = Window::Size();
    // The tighter side decides: 1440 by 2560 gives 1.33 and the finer pages, 1440 by 1920 gives 1
    // and the coarser ones.
    return std::min(window.x / 1080, window.y / 1920) > fineFrom ? "@2x.webp" : "@1x.webp";
}

std::vector<std::string>& SeenSmall() {
    static auto& names = *new std::vector<std::string>;
    return names;
}

// Left, top, width, height counted from the upper left, as the index has them.
struct Box {
    float left, top, width, height;

    // Throws where a number is absent or of another kind; Load catches it and leaves the atlas
    // out.
    explicit Box(const Json& json)
        : left(json.at(0).get<float>()),
          top(json.at(1).get<float>()),
          width(json.at(2).get<float>()),
          height(json.at(3).get<float>()) {}
};

Picture ReadPicture(const Json& json, const Pages& pages) {
    // A page number beyond the list throws here too, instead of giving a picture without a page.
    const auto& page = pages.at(json.at("page").get<std::size_t>());
    const Vec2 pageSize{static_cast<float>(page->Width()), static_cast<float>(page->Height())};
    const Box rect(json.at("rect"));
    const Box trim(json.at("trim"));
    Picture picture;
    picture.texture = page.get();
    picture.size = {json.at("size").at(0).get<float>(), json.at("size").at(1).get<float>()};
    if (picture.size.x <= 0 || picture.size.y <= 0) throw std::runtime_error("a picture without size");
    // The index counts from the top, a picture from the bottom: with a height of 100, a trim from
    // 10 that is 60 high is drawn from 30 to 90.
    picture.drawn = {{trim.left, picture.size.y - trim.top - trim.height},
                     {trim.left + trim.width, picture.size.y - trim.top}};
    // Pages keep counting from the top, so the lower edge has the larger v: a rect from 0 to 256
    // on a page of 1024 gives 0.25 below and 0 above.
    picture.uv = {{rect.left / pageSize.x, (rect.top + rect.height) / pageSize.y},
                  {(rect.left + rect.width) / pageSize.x, rect.top / pageSize.y}};
    if (const auto slice = json.find("slice"); slice != json.end()) {
        const auto edge = [&slice](std::size_t i) { return slice->at(i).get<float>(); };
        picture.border = {{edge(0), edge(3)}, {edge(2), edge(1)}};  // in the file: left, top, right, bottom
    }
    if (const auto solid = json.find("solid"); solid != json.end()) {
        const Box part(*solid);
        picture.solid = {{part.left, picture.size.y - part.top - part.height},
                         {part.left + part.width, picture.size.y - part.top}};
    }
    picture.isOpaque = json.value("opaque", false);
    return picture;
}

}  // namespace

namespace Atlas {

void KeepSmallerCopiesOf(std::vector<std::string> atlases) { SeenSmall() = std::move(atlases); }

bool Load(const std::string& folder, std::string_view name) {
    const std::string path = folder + "/" + std::string(name) + ".json";
    try {
        const Json index = ParseJson(Files::Read(path).value_or(""));
        Pages pages;
        const bool isSeenSmall = std::ranges::find(SeenSmall(), name) != SeenSmall().end();
        for (const Json& page : index.at("pages")) {
            // Pages keep the order of the index, as sprites name theirs by number.
            pages.push_back(std::make_unique<Texture>(page.at("width").get<int>(), page.at("height").get<int>(),
                                                      folder + "/" + page.at("name").get<std::string>() + Density(),
                                                      isSeenSmall));
            if (const auto plain = page.find("plain"); plain != page.end()) {
                // Pixels become shares of the page, the measure in which texture coordinates are
                // given.
                pages.back()->SetPlainPlace({plain->at(0).get<float>() / static_cast<float>(pages.back()->Width()),
                                             plain->at(1).get<float>() / static_cast<float>(pages.back()->Height())});
            }
        }
        // Collected before Image hears of them, so a bad entry further on cannot leave half an
        // atlas behind.
        std::vector<std::pair<std::string, Picture>> pictures;
        for (const auto& [pictureName, entry] : index.at("sprites").items()) {
            pictures.emplace_back(pictureName, ReadPicture(entry, pages));
        }
        Pages& old = Atlases()[std::string(name)];
        // The assignment below destroys the old textures, so the pictures that point to them have
        // to go first.
        for (const auto& page : old) Image::Withdraw(*page);
        old = std::move(pages);
        for (const auto& [pictureName, picture] : pictures) Image::Provide(pictureName, picture);
        return true;
    } catch (const std::exception& error) {
        Log::Error("Atlas \"", path, "\" is left out: ", error.what());
        return false;
    }
}

int LoadFolder(const std::string& folder) {
    std::error_code failure;
    std::vector<std::string> names;
    // With an error code, a folder that cannot be opened gives an empty loop and no exception.
    for (const auto& file : std::filesystem::directory_iterator(folder, failure)) {
        if (file.path().extension() == ".json") names.push_back(file.path().stem().string());
    }
    if (failure) Log::Error("No atlases in \"", folder, "\": ", failure.message());
    // The order of a directory is unspecified; sorting makes the loading order repeat.
    std::ranges::sort(names);
    int count = 0;
    for (const std::string& name : names) count += Load(folder, name) ? 1 : 0;
    return count;
}

}  // namespace Atlas
