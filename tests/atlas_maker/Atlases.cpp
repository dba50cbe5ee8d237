/*
 * Checks the packing of boxes by itself, then the whole atlas maker on small drawings. Each atlas
 * test writes SVG files into a folder of its own, lets Make turn them into pages and a JSON
 * description, and uses the places named there to look up pixels in the WebP pages. Refusal takes
 * the same path but returns the error's text, for drawings that must not be accepted.
 */
#include <gmock/gmock.h>
#include <webp/decode.h>

#include <fstream>
#include <iterator>
#include <memory>
#include <nlohmann/json.hpp>
#include <random>

#include "atlas_maker/Atlas.h"
#include "atlas_maker/Packing.h"

namespace fs = std::filesystem;
using nlohmann::json;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

TEST(Packing, KeepsBoxesApartOnPagesOfPowersOfTwo) {
    // A fixed seed gives the same 300 boxes in every run, with sides from 1 to 200.
    std::mt19937 random(7);
    std::vector<Box> boxes(300);
    for (Box& box : boxes) box = {int(1 + random() % 200), int(1 + random() % 200)};
    std::vector<PageSize> pages = Pack(boxes, 512);

    for (PageSize page : pages) {
        // A power of two shares no bit with the number below it: 256 & 255 is 0, while 192 & 191
        // is 128.
        EXPECT_EQ(page.width & (page.width - 1), 0);
        EXPECT_EQ(page.height & (page.height - 1), 0);
        EXPECT_LE(std::max(page.width, page.height), 512);
    }
    for (size_t i = 0; i < boxes.size(); i++) {
        const Box& a = boxes[i];
        // Pack has written page and position into the boxes themselves; the sizes it returns are
        // indexed by those pages.
        ASSERT_LE(a.x + a.width, pages.at(a.page).width);
        ASSERT_LE(a.y + a.height, pages.at(a.page).height);
        for (size_t j = 0; j < i; j++) {
            const Box& b = boxes[j];
            // Boxes may touch: one that ends at x = 64 is apart from one that begins there.
            bool apart = a.page != b.page || a.x + a.width <= b.x || b.x + b.width <= a.x || a.y + a.height <= b.y ||
                         b.y + b.height <= a.y;
            ASSERT_TRUE(apart) << "boxes " << j << " and " << i;
        }
    }
}

TEST(Packing, FillsAPageWithoutGaps) {
    // Sixteen times 64 x 64 is exactly 256 x 256, so a single page leaves no room for even one
    // lost pixel.
    std::vector<Box> boxes(16, {64, 64});
    EXPECT_EQ(Pack(boxes, 256).size(), 1u);
}

class Atlases : public testing::Test {
  protected:
    void SetUp() override {
        // The random part keeps test runs at the same time out of each other's folders.
        folder = fs::path(testing::TempDir()) / ("atlas_" + std::to_string(std::random_device()()));
        fs::create_directories(folder / "shapes");
        Write("shared.svg",
              R"(<svg xmlns="http://www.w3.org/2000/svg"><defs><rect id="bar" width="20" height="10"/></defs></svg>)");
    }
    void TearDown() override { fs::remove_all(folder); }

    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before Make reads it.
    void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }
    void DrawSprite(const std::string& name, const std::string& attributes, const std::string& body) {
        Write("shapes/" + name + ".svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="80" )" +
                                             attributes + ">" + body + "</svg>");
    }
    json Make() {
        MakeAtlas(folder / "shapes", folder / "shared.svg", folder / "made");
        return json::parse(std::ifstream(folder / "made/shapes.json"));
    }
    // Empty if nothing was refused, which then fails the search for the file's name.
    std::string Refusal() {
        try {
            Make();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }
    // The bytes red, green, blue and alpha as they stand in the file.
    std::array<int, 4> PixelOf(const std::string& page, int x, int y) {
        std::ifstream file(folder / "made" / page, std::ios::binary);
        const std::string bytes{std::istreambuf_iterator<char>(file), {}};
        int width = 0, height = 0;
        const std::unique_ptr<uint8_t, decltype(&WebPFree)> pixels(
            WebPDecodeRGBA(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(), &width, &height), WebPFree);
        // A page that can't be decoded or a place outside it gives zeros, which fail the
        // comparison instead of reading beyond the pixels.
        if (!pixels || x >= width || y >= height) return {};
        const uint8_t* pixel = pixels.get() + (size_t(y) * width + x) * 4;
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }

    fs::path folder;
};

TEST_F(Atlases, CutOffEmptyEdgesAndTellWhereThePictureLies) {
    DrawSprite("bar", "", R"(<use href="#bar" x="30" y="40" fill="#f00" fill-opacity=".5"/>)");
    json sprite = Make()["sprites"]["bar"];
    EXPECT_THAT(sprite["size"], ElementsAre(100, 80));
    // The bar covers 20 x 10 at (30, 40); one unit more on each side makes 22 x 12 at (29, 39).
    EXPECT_THAT(sprite["trim"], ElementsAre(29, 39, 22, 12));  // with a clear unit around it
    EXPECT_FALSE(sprite.contains("slice"));
    EXPECT_FALSE(sprite.contains("opaque"));

    // The middle of the bar: one clear unit plus half of 20 and half of 10. Half of full red is
    // 128, like the alpha; without premultiplying, red would be 255.
    int x = sprite["rect"][0].get<int>() + 11, y = sprite["rect"][1].get<int>() + 6;
    EXPECT_THAT(PixelOf("shapes@1x.webp", x, y), ElementsAre(128, 0, 0, 128)) << "colours are premultiplied";
    EXPECT_THAT(PixelOf("shapes@2x.webp", 2 * x, 2 * y), ElementsAre(128, 0, 0, 128)) << "twice the size, same layout";
}

TEST_F(Atlases, KeepStretchingPicturesWholeAndRepeatTheirEdges) {
    DrawSprite("panel", R"(data-slice="10 20 30 40" data-scale="0.5")",
               R"(<rect width="100" height="80" fill="#00f"/>)");
    json made = Make();
    json sprite = made["sprites"]["panel"];
    EXPECT_TRUE(sprite["opaque"].get<bool>());
    int x = made["pages"][0]["plain"][0].get<int>(), y = made["pages"][0]["plain"][1].get<int>();
    EXPECT_THAT(PixelOf("shapes@1x.webp", x, y), ElementsAre(0, 0, 255, 255)) << "a place within something opaque";
    EXPECT_THAT(sprite["slice"], ElementsAre(10, 20, 30, 40));
    EXPECT_THAT(sprite["trim"], ElementsAre(0, 0, 100, 80));
    // Only the place on the page is scaled, 100 x 80 by 0.5 to 50 x 40, while slice and trim stay
    // in the drawing's units. It begins at (2, 2), so the blue pixel at (0, 0) lies outside and
    // comes from the repeated edge.
    EXPECT_THAT(sprite["rect"], ElementsAre(2, 2, 50, 40));
    EXPECT_THAT(PixelOf("shapes@1x.webp", 0, 0), ElementsAre(0, 0, 255, 255));
}

TEST_F(Atlases, RefuseBrokenDrawingsByNameAndReason) {
    // Attributes, body and a part of the expected reason. The slice asks for 60 + 60 = 120 units,
    // more than either side of the 100 x 80 drawing; the last case uses an id that the shared file
    // already defines.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"", "<rect", "XML"},
        {"", "", "draws nothing"},
        {R"(data-slice="60 0 60 0")", R"(<use href="#bar"/>)", "data-slice"},
        {R"(data-scale="big")", R"(<use href="#bar"/>)", "data-scale"},
        {"", R"(<circle id="bar" r="5"/>)", "shared.svg has already"},
    };
    for (const auto& [attributes, body, reason] : cases) {
        // Overwrites the same file, so each round has just one broken drawing.
        DrawSprite("odd", attributes, body);
        EXPECT_THAT(Refusal(), testing::AllOf(HasSubstr("odd.svg"), HasSubstr(reason)));
    }
}

}  // namespace
