/*
 * Tests how pictures are found and read: atlases from an index file, sizes from the first bytes of
 * an image, and the refusal of what can't be used. The atlas tests write a fruit.json into a
 * folder of their own, load it and look the pictures up by name. The others pass bytes straight to
 * the reader or the decoder. Where something is refused, a captured log must name the culprit.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Image.h"
#include "engine/draw/PictureSize.h"
#include "engine/draw/Texture.h"

namespace {

class Pictures : public testing::Test {
  protected:
    void SetUp() override { std::filesystem::create_directories(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    // The stream lives only for this statement, so the file is written out and closed before an
    // atlas reads it. An index that was there before is replaced.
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
    // The index counts from the top and the picture from the bottom: 60 high, less 15 above and 40
    // of content, leaves 5 below, so the content reaches from 5 to 45.
    EXPECT_EQ(pear->drawn, (Rect{{5, 5}, {35, 45}}));
    // The rectangle divided by the page of 100 x 200: 10 to 40 across gives 0.1 to 0.4, and 20 to
    // 60 down gives 0.1 to 0.3. The larger v comes first because it is the lower edge.
    EXPECT_EQ(pear->uv, (Rect{{0.1f, 0.3f}, {0.4f, 0.1f}}));
    // The slice is given as left, top, right, bottom and kept as left and bottom, then right and
    // top.
    EXPECT_EQ(pear->border, (Rect{{1, 4}, {3, 2}}));

    WriteIndex(R"({ "pages": [{"name": "fruit", "width": 100, "height": 200}], "sprites": {} })");
    EXPECT_TRUE(Atlas::Load(folder, "fruit"));
    EXPECT_FALSE(Image::Exists("pear")) << "it went with the old pages";
}

TEST_F(Pictures, ABrokenAtlasIsNamedAndLeftOut) {
    // In turn: no JSON at all, no sprites, a sprite on a page that doesn't exist, and a rectangle
    // with too few numbers.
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

std::optional<PictureSize> SizeOf(std::string_view bytes) {
    return PictureSize::Read({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
}

TEST_F(Pictures, TheirSizeIsKnownBeforeTheyAreDecoded) {
    using namespace std::string_view_literals;
    struct Case {
        std::string_view head;
        int width, height;
    };
    // PNG and JPEG put the high byte first, and JPEG the height before the width. WebP puts the
    // low byte first, and its VP8L and VP8X forms store each side less one, so 257 and 6 stand for
    // 258 x 7. The suffix sv keeps the zero bytes, at which a plain C string would end.
    const Case cases[] = {
        {"\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\x01\x02\0\0\0\x07"sv, 258, 7},
        {"\xFF\xD8\xFF\xE0\0\x04JF\xFF\xFF\xC2\0\x11\x08\x01\x02\0\x07\x03"sv, 7, 258},
        {"RIFF\0\0\0\0WEBPVP8 \0\0\0\0\0\0\0\x9D\x01\x2A\x02\x01\x07\0"sv, 258, 7},
        {"RIFF\0\0\0\0WEBPVP8L\0\0\0\0\x2F\x01\x81\x01\0"sv, 258, 7},
        {"RIFF\0\0\0\0WEBPVP8X\0\0\0\0\0\0\0\0\x01\x01\0\x06\0\0"sv, 258, 7},
    };
    for (const Case& expected : cases) {
        const auto size = SizeOf(expected.head);
        ASSERT_TRUE(size) << expected.head.substr(0, 16);
        EXPECT_EQ(size->width, expected.width);
        EXPECT_EQ(size->height, expected.height);
        // A head that is cut short, even to nothing, must give no size and must not be read beyond
        // its end.
        for (std::size_t cut = 0; cut < 16; ++cut) EXPECT_FALSE(SizeOf(expected.head.substr(0, cut)));
    }
    const Log::Capture log;
    // 0x7530 is 30000. At four bytes a pixel such a picture would take 3.6 GB, so the size in the
    // head has to be enough to refuse it.
    const auto huge = "\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\x75\x30\0\0\x75\x30"sv;
    EXPECT_FALSE(Texture::Decode({reinterpret_cast<const std::uint8_t*>(huge.data()), huge.size()}, "avatar"));
    EXPECT_TRUE(log.Has("30000 x 30000"));
}

TEST_F(Pictures, AMissingOneIsReportedOnce) {
    const Log::Capture log;
    const Image missing("nowhere to be found");
    EXPECT_FALSE(missing.Get());
    EXPECT_FALSE(missing.Get());
    // The second Get has to remember the failure; a picture that is asked for in every frame would
    // otherwise flood the log.
    EXPECT_EQ(log.Lines().size(), 1u);
}

}  // namespace
