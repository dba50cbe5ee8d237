#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Texture.h"

namespace {

class Pictures : public testing::Test {
  protected:
    void SetUp() override { std::filesystem::create_directories(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    void WriteIndex(const std::string& text) const { std::ofstream(folder + "/fruit.json") << text; }

    const std::string folder = testing::TempDir() + "pictures";
};

TEST_F(Pictures, AnAtlasSaysWhereEachPictureLies) {
    WriteIndex(R"({ "pages": [{"name": "fruit", "width": 100, "height": 200}],
        "sprites": { "pear": {"page": 0, "rect": [10, 20, 30, 40], "size": [50, 60], "trim": [5, 15, 30, 40],
                              "slice": [1, 2, 3, 4]} } })");
    ASSERT_EQ(Atlas::LoadFolder(folder), 1);
    const Picture* pear = Image("pear").Get();
    ASSERT_TRUE(pear);
    EXPECT_EQ(pear->size, (Vec2{50, 60}));
    EXPECT_EQ(pear->drawn, (Rect{{5, 5}, {35, 45}}));
    EXPECT_EQ(pear->uv, (Rect{{0.1f, 0.3f}, {0.4f, 0.1f}}));
    EXPECT_EQ(pear->border, (Rect{{1, 4}, {3, 2}}));

    WriteIndex(R"({ "pages": [{"name": "fruit", "width": 100, "height": 200}], "sprites": {} })");
    EXPECT_TRUE(Atlas::Load(folder, "fruit"));
    EXPECT_FALSE(Image::Exists("pear")) << "it went with the old pages";
}

TEST_F(Pictures, ABrokenAtlasIsNamedAndLeftOut) {
    for (const char* text : {"{", R"({"pages": []})", R"({"pages": [], "sprites": {"fig": {"page": 3}}})",
                             R"({"pages": [{"name": "fruit", "width": 9, "height": 9}],
                                 "sprites": {"fig": {"page": 0, "rect": [0, 0], "size": [1, 1], "trim": []}}})"}) {
        WriteIndex(text);
        const Log::Capture log;
        EXPECT_EQ(Atlas::LoadFolder(folder), 0);
        EXPECT_TRUE(log.Has("fruit.json")) << text;
        EXPECT_FALSE(Image::Exists("fig"));
    }
}

TEST_F(Pictures, WhatIsNoPictureIsRefused) {
    const Log::Capture log;
    const std::uint8_t bytes[] = {'n', 'o', ' ', 'p', 'n', 'g'};
    EXPECT_FALSE(Texture::Decode(bytes, "avatar"));
    EXPECT_FALSE(Texture::Decode({}, "avatar"));
    EXPECT_TRUE(log.Has("\"avatar\" can't be read"));
}

TEST_F(Pictures, AMissingOneIsReportedOnce) {
    const Log::Capture log;
    const Image missing("nowhere to be found");
    EXPECT_FALSE(missing.Get());
    EXPECT_FALSE(missing.Get());
    EXPECT_EQ(log.Lines().size(), 1u);
}

}  // namespace
