/*
 * Draws small scenes into an offscreen window and reads single pixels back, so the results are
 * judged as they reach the screen. Place builds a scene from coloured sprites, Renderer::DrawWorld
 * draws it, and At and Is compare a pixel with the expected colour. Several tests also read the
 * renderer's counts of calls, quads and painted area, which show that work was saved where the
 * pixels look the same. Images are provided by name and outlive the world, so tests that lend a
 * local texture withdraw it before it goes.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdio>

#include "engine/base/Utf8.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Veil.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Renderer.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"

namespace {

const Color red{1, 0, 0, 1};
const Color green{0, 1, 0, 1};
const Color blue{0, 0, 1, 1};
const Color black{0, 0, 0, 1};

// A screen of 100 units and pixels, the origin in its centre.
class Drawing : public testing::Test {
  protected:
    void SetUp() override {
        // A fatal failure here keeps the test's body from running without a window.
        ASSERT_TRUE(Window::Open({.title = "test", .width = 100, .height = 100, .offscreen = true}));
        Renderer::SetBackground(black);
        // The reference equals the window's size, which makes one unit one pixel.
        Object::Create("camera").Add<Camera>().reference = {100, 100};
    }
    void TearDown() override {
        World::Clear();
        Window::Close();
    }

    // The object belongs to the world, so the returned reference holds until the object is
    // destroyed or the world is cleared.
    static Sprite& Place(Vec2 position, Vec2 size, Color color, Object* parent = nullptr) {
        Object& object = Object::Create("sprite", parent);
        object.SetPosition(position);
        Sprite& sprite = object.Add<Sprite>();
        sprite.size = size;
        sprite.color = color;
        return sprite;
    }
    // Moves the origin from the centre to the corner: {0, 0} is read at pixel {50, 50}. The y axis
    // points up.
    static Color At(Vec2 place) { return Window::PixelAt(place + Vec2{50, 50}); }
};

// Allows about five of 255 steps in each channel for rounding and blending. Alpha is not compared.
testing::AssertionResult Is(Color seen, Color expected) {
    const float worst =
        std::max({std::abs(seen.r - expected.r), std::abs(seen.g - expected.g), std::abs(seen.b - expected.b)});
    if (worst < 0.02f) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "red " << seen.r << ", green " << seen.g << ", blue " << seen.b;
}

TEST_F(Drawing, LayersThenOrderThenPanelThenDepthThenTreeDecideWhatIsAbove) {
    Layer::SetOrder({"low", "high"});
    Sprite& first = Place({}, {50, 50}, red);
    Sprite& second = Place({}, {50, 50}, green);
    // Draws anew for each question, since a changed property shows only in the next picture.
    const auto top = [] {
        Renderer::DrawWorld();
        return At({});
    };
    EXPECT_TRUE(Is(top(), green)) << "the later one in the tree";
    first.depth = 1;
    EXPECT_TRUE(Is(top(), red)) << "depth beats the tree";
    // Both sprites cover the same square, so each change below has to outrank the ones before it
    // to turn the colour.
    second.Host().Add<Panel>().depth = 1;
    EXPECT_TRUE(Is(top(), green)) << "the panel's depth beats the widget's";
    first.layer = "low";
    // The order of 3 lifts red above the green sprite, although that one still has its panel's
    // depth of 1.
    first.order = 3;
    EXPECT_TRUE(Is(top(), red));
    second.layer = "high";
    EXPECT_TRUE(Is(top(), green)) << "the layer beats the order";
    second.Host().SetActive(false);
    EXPECT_TRUE(Is(top(), red));
}

TEST_F(Drawing, APanelClipsAndFadesWhatLiesBelow) {
    Object& panel = Object::Create("panel");
    // The clip reaches 10 units from the centre. {5, 5} lies within it and {15, 5} outside, though
    // the sprite itself reaches 30. Half of red over black gives 0.5.
    panel.Add<Panel>().clipSize = {20, 20};
    panel.Get<Panel>()->alpha = 0.5f;
    Place({}, {60, 60}, red, &panel);
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({5, 5}), (Color{0.5f, 0, 0, 1})));
    EXPECT_TRUE(Is(At({15, 5}), black));
}

TEST_F(Drawing, SpritesFillFromASideAndClockwise) {
    Sprite& sprite = Place({}, {40, 40}, blue);
    sprite.mode = SpriteMode::Filled;
    // Half of the 40 units are filled from the left, from -20 to 0.
    sprite.fill = 0.5f;
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({-10, 0}), blue));
    EXPECT_TRUE(Is(At({10, 0}), black));

    sprite.mode = SpriteMode::Radial;
    // 0.3 of a turn is 108 degrees, clockwise from the top. {10, 10} lies at 45 degrees and is
    // filled; {2, -15} at about 172 and {-10, 10} at 315 are not.
    sprite.fill = 0.3f;
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({10, 10}), blue)) << "the first quarter";
    EXPECT_TRUE(Is(At({-10, 10}), black));
    EXPECT_TRUE(Is(At({2, -15}), black));
}

// Four pixels: red and green above, blue and white below.
TEST_F(Drawing, PicturesStandUprightAndTakeEffects) {
    // The rows run from the top down, four bytes to a pixel: red, green, blue, alpha.
    constexpr std::uint8_t pixels[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255};
    Image::Provide("four", std::make_unique<Texture>(2, 2, pixels));
    Sprite& sprite = Place({}, {80, 80}, Color{});
    sprite.image = "four";
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({-35, 35}), red));
    EXPECT_TRUE(Is(At({35, 35}), green));
    EXPECT_TRUE(Is(At({-35, -35}), blue));

    // Pure red turns into a grey of 0.3, the share of red in the brightness.
    sprite.effect.grey = 1;
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({-35, 35}), (Color{0.3f, 0.3f, 0.3f, 1})));
    // A silhouette keeps the picture's shape but takes the sprite's colour, so the red corner
    // turns green.
    sprite.effect = {.grey = 0, .silhouette = 1, .additive = 0};
    sprite.color = green;
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({-35, 35}), green));
    sprite.effect = {.grey = 0, .silhouette = 0, .additive = 1};
    sprite.color = Color{};
    // The blue ground is placed later and would otherwise lie above. Red added to blue then gives
    // {1, 0, 1}.
    sprite.depth = 1;
    Place({}, {100, 100}, blue);
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({-35, 35}), (Color{1, 0, 1, 1})));
    Image::Withdraw(*Image("four").Get()->texture);
}

// A phone may take the drawing context away while the game sleeps.
TEST_F(Drawing, PicturesComeBackWithANewContext) {
    Label& label = Object::Create("label").Add<Label>();
    label.font = "BalooBhaijaan2-Bold";
    label.text = "H";
    label.size = 60;
    Renderer::DrawWorld();
    const int before = Window::ContextNumber();
    SDL_Event reset{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&reset);
    // The callback does nothing: polling itself has to handle the reset and raise the context's
    // number.
    Window::PollEvents([](const WindowEvent&) {});
    EXPECT_GT(Window::ContextNumber(), before);
    Renderer::DrawWorld();
    // The bar of the H crosses the centre, so it is seen only if the letters were made again for
    // the new context.
    EXPECT_TRUE(Is(At({}), Color{}));
}

TEST_F(Drawing, ASlicedPictureKeepsTheWidthOfItsEdges) {
    std::vector<std::uint8_t> pixels;
    for (int i = 0; i < 30 * 30; ++i) {
        // A green middle of 10 by 10 pixels within a red edge 10 wide.
        const bool isMiddle = i % 30 >= 10 && i % 30 < 20 && i / 30 >= 10 && i / 30 < 20;
        for (const int channel : {isMiddle ? 0 : 255, isMiddle ? 255 : 0, 0, 255}) {
            pixels.push_back(static_cast<std::uint8_t>(channel));
        }
    }
    const Texture texture(30, 30, pixels.data());
    // The image keeps the address of the local texture, so it has to be withdrawn before the test
    // ends. The borders of 10 are what the sliced mode keeps.
    Image::Provide("frame", {&texture, {30, 30}, {{0, 0}, {30, 30}}, {{0, 1}, {1, 0}}, {{10, 10}, {10, 10}}, {}});
    Sprite& sprite = Place({}, {90, 90}, Color{});
    sprite.image = "frame";
    const auto seen = [](Vec2 place) {
        Renderer::DrawWorld();
        return At(place);
    };
    // Stretched threefold, the green middle reaches only from -15 to 15. Sliced, the edges stay 10
    // wide and the middle reaches from -35 to 35, so -25 changes from red to green while -40 stays
    // red.
    EXPECT_TRUE(Is(seen({-25, 0}), red)) << "stretched as a whole";
    sprite.mode = SpriteMode::Sliced;
    EXPECT_TRUE(Is(seen({-25, 0}), green));
    EXPECT_TRUE(Is(seen({-40, 0}), red));
    Image::Withdraw(texture);
}

TEST_F(Drawing, ACameraOfItsOwnLooksAtTheLayersThatItNames) {
    Layer::SetOrder({"map"});
    Camera& camera = Object::Create("map camera").Add<Camera>();
    camera.reference = {100, 100};
    camera.layers = {"map"};
    // Standing at x = 30, this camera brings the red sprite to the middle of the screen, while the
    // green one is still drawn by the fixture's camera at its own place. The middle pixel {50, 50}
    // leads back to {30, 0}.
    camera.Host().SetPosition({30, 0});
    Place({30, 0}, {10, 10}, red).layer = "map";
    Place({-30, 0}, {10, 10}, green);
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({}), red));
    EXPECT_TRUE(Is(At({-30, 0}), green));
    EXPECT_EQ(camera.ToWorld({50, 50}), (Vec2{30, 0}));
}

TEST_F(Drawing, WhatIsDestroyedIsNotDrawnAnyMore) {
    Object& dialog = Object::Create("dialog");
    dialog.Add<Panel>().alpha = 0;
    Object& list = Object::Create("list", &dialog);
    list.Add<Panel>();
    Place({}, {60, 60}, red, &list);
    // Only the root is destroyed, yet the nested panel and its sprite must be gone from the very
    // next picture.
    dialog.Destroy();
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({}), black));
}

// One picture's call takes in another's neighbours, but never what lies above something else.
TEST_F(Drawing, DistantNeighboursShareACall) {
    constexpr std::uint8_t pixel[] = {255, 255, 255, 255};
    Image::Provide("other", std::make_unique<Texture>(1, 1, pixel));
    Place({-30, 0}, {20, 20}, red);
    Place({0, 0}, {20, 20}, green).image = "other";
    Sprite& last = Place({30, 0}, {20, 20}, blue);
    Renderer::DrawWorld();
    // Red and blue use no picture and share a call, although green with its own picture stands
    // between them in the tree. That is allowed because blue touches nothing that it would be
    // drawn ahead of.
    EXPECT_EQ(Renderer::LastFrame().calls, 2u);
    EXPECT_TRUE(Is(At({30, 0}), blue));

    // Blue now spans -5 to 15 and overlaps green, which ends at 10. Drawing it along with red
    // would put it below green, so it needs a third call.
    last.Host().SetPosition({5, 0});
    Renderer::DrawWorld();
    EXPECT_EQ(Renderer::LastFrame().calls, 3u);
    EXPECT_TRUE(Is(At({5, 0}), blue));
    EXPECT_TRUE(Is(At({-8, 0}), green));
}

TEST_F(Drawing, WhatCoversTheScreenSparesTheRest) {
    Place({}, {50, 50}, red);
    Sprite& cover = Place({}, {200, 200}, green);
    Place({}, {10, 10}, blue);
    Renderer::DrawWorld();
    // Red is hidden entirely, and the cover that fills the screen takes no quad either, which
    // leaves the small blue one.
    EXPECT_EQ(Renderer::LastFrame().quads, 1u);
    EXPECT_TRUE(Is(At({20, 20}), green));
    EXPECT_TRUE(Is(At({}), blue));

    cover.color.a = 0.5f;
    Renderer::DrawWorld();
    // Red and blue are the two quads. The cover's tint must still show on red and on the bare
    // ground.
    EXPECT_EQ(Renderer::LastFrame().quads, 2u) << "it tints what lies below";
    EXPECT_TRUE(Is(At({20, 20}), {0.5f, 0.5f, 0, 1}));
    EXPECT_TRUE(Is(At({40, 40}), {0, 0.5f, 0, 1})) << "the ground, too";
    EXPECT_TRUE(Is(At({}), blue));

    Place({}, {200, 200}, red).color.a = 0.5f;
    Renderer::DrawWorld();
    // Half red over {0.5, 0.5, 0} gives {0.75, 0.25, 0}, and half red over blue gives {0.5, 0,
    // 0.5}.
    EXPECT_TRUE(Is(At({20, 20}), {0.75f, 0.25f, 0, 1}));
    EXPECT_TRUE(Is(At({}), {0.5f, 0, 0.5f, 1}));
}

TEST_F(Drawing, WhatLiesBelowSomethingOpaqueIsPaintedOnce) {
    constexpr std::uint8_t pixels[] = {255, 0, 0, 255, 0, 0, 255, 255};  // red beside blue
    Image::Provide("halves", std::make_unique<Texture>(2, 1, pixels));
    Place({}, {100, 100}, Color{}).image = "halves";
    Sprite& cover = Place({10, 20}, {40, 40}, green);
    Renderer::DrawWorld();
    // The count is in screens: the picture fills one, and the cover's 40 by 40 units, 0.16 of the
    // screen, are left out of it below the opaque green.
    EXPECT_NEAR(Renderer::CountPaint(), 1, 0.01f);
    EXPECT_TRUE(Is(At({10, 20}), green));
    // These points lie beside, above and below the cover, so the pieces around the gap must still
    // show the right half of the picture.
    for (const Vec2 place : {Vec2{-45, 0}, {-45, 45}, {-45, -45}}) EXPECT_TRUE(Is(At(place), red));
    for (const Vec2 place : {Vec2{45, 0}, {45, 45}, {45, -45}}) EXPECT_TRUE(Is(At(place), blue));

    cover.color.a = 0.5f;
    Renderer::DrawWorld();
    // A translucent cover needs what lies below it, so its 0.16 is painted twice.
    EXPECT_NEAR(Renderer::CountPaint(), 1.16f, 0.01f);
    EXPECT_TRUE(Is(At({28, 20}), {0, 0.5f, 0.5f, 1}));
}

// As waves do, one before the other.
TEST_F(Drawing, ARowOfTilesHidesWhatLiesBelowIt) {
    constexpr std::uint8_t pixel[] = {0, 255, 0, 255};
    const Texture page(1, 1, pixel);
    const Rect all{{0, 0}, {20, 40}};
    Image::Provide("wave", {.texture = &page,
                            .size = all.Size(),
                            .drawn = all,
                            .uv = {{0, 0}, {1, 1}},
                            .border = {},
                            .solid = {{2, 2}, {18, 30}}});
    Place({}, {100, 100}, red).lowerColor = blue;
    Sprite& waves = Place({}, {100, 40}, Color{});
    waves.image = "wave";
    waves.mode = SpriteMode::Tiled;
    Renderer::DrawWorld();
    // The ground is 1 and the waves are 0.4. A strip of 100 by 28 units, 0.28, is spared below
    // them, which leaves 1.12. The strip runs on across the narrow gaps between the tiles.
    EXPECT_NEAR(Renderer::CountPaint(), 1.12f, 0.01f);
    EXPECT_TRUE(Is(At({40, 0}), green));

    waves.size.x = 60;
    Renderer::DrawWorld();
    // Three tiles paint 0.24 and spare 60 by 28 units, 0.168: 1 + 0.24 - 0.168 = 1.072.
    EXPECT_NEAR(Renderer::CountPaint(), 1.072f, 0.01f);
    Image::Withdraw(page);
}

TEST_F(Drawing, BelowAStandingVeilTheWorldGoesOnInFewerPictures) {
    Clock::DriveByHand();
    Sprite& world = Place({}, {60, 60}, red);
    Object& dim = Object::Create("dim");
    Panel& panel = dim.Add<Panel>();
    Veil& veil = dim.Add<Veil>();
    veil.size = {200, 200};
    veil.color = black.WithAlpha(0.5f);
    Place({}, {10, 10}, blue);
    const auto drawAfter = [](double seconds) {
        Clock::BeginFrame(seconds);
        Renderer::DrawWorld();
        return At({20, 20});
    };
    EXPECT_TRUE(Is(drawAfter(0.03), {0.5f, 0, 0, 1}));
    world.color = green;
    // Only 0.03 s have passed, so the older picture of the world is shown again, still red. After
    // another 0.1 s a new one is due and green appears.
    EXPECT_TRUE(Is(drawAfter(0.03), {0.5f, 0, 0, 1}));
    EXPECT_TRUE(Is(drawAfter(0.1), {0, 0.5f, 0, 1}));
    EXPECT_TRUE(Is(At({}), blue));

    panel.alpha = 0.5f;  // it fades
    world.color = red;
    // The panel's 0.5 times the veil's 0.5 leaves 0.25 of black, so red shows at 0.75. While the
    // veil fades, the world is drawn anew although only 0.01 s have passed.
    EXPECT_TRUE(Is(drawAfter(0.01), {0.75f, 0, 0, 1}));
}

TEST_F(Drawing, APageThatIsReadAheadComesIntoALaterPicture) {
    const std::string file = testing::TempDir() + "ahead.bmp";
    SDL_Surface* filled = SDL_CreateRGBSurfaceWithFormat(0, 4, 4, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(filled, nullptr, SDL_MapRGBA(filled->format, 0, 255, 0, 255));
    ASSERT_EQ(SDL_SaveBMP(filled, file.c_str()), 0);
    SDL_FreeSurface(filled);
    const Texture page(4, 4, file);
    Image::Provide("ahead", {.texture = &page,
                             .size = {4, 4},
                             .drawn = {{0, 0}, {4, 4}},
                             .uv = {{0, 1}, {1, 0}},
                             .border = {},
                             .solid = {}});
    Place({}, {50, 50}, Color{}).image = "ahead";

    Texture::ReadAhead(true);
    Renderer::DrawWorld();
    // The page is only asked for, and the picture is drawn without waiting for it. It can appear
    // once TakeOneRead has made it ready.
    EXPECT_TRUE(Is(At({}), black));
    while (!page.IsReady()) Texture::TakeOneRead();
    // This setting is shared by all textures, so it has to be switched off again.
    Texture::ReadAhead(false);
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({}), green));
    Image::Withdraw(page);
    std::remove(file.c_str());
}

TEST_F(Drawing, APageMakesRoomByThoseSeenLongestAgo) {
    Clock::DriveByHand();
    constexpr int side = 2048;
    const std::string file = testing::TempDir() + "page.bmp";
    SDL_Surface* empty = SDL_CreateRGBSurfaceWithFormat(0, side, side, 8, SDL_PIXELFORMAT_INDEX8);
    ASSERT_EQ(SDL_SaveBMP(empty, file.c_str()), 0);
    SDL_FreeSurface(empty);
    const Texture old(side, side, file, true);
    const Texture shown(side, side, file, true);
    const Texture next(side, side, file, true);

    // Other textures may be held already, so the size of a page is taken from the difference that
    // loading one makes.
    const std::size_t others = Texture::HeldBytes();
    old.Id();
    const std::size_t page = Texture::HeldBytes() - others;
    shown.Id();
    Clock::BeginFrame(2);
    // Asking for the id marks the page as seen in this frame, two seconds after the old one was
    // last used. Loading the next page therefore drops the old one.
    shown.Id();
    next.Id();
    EXPECT_EQ(Texture::HeldBytes(), others + 2 * page) << "the old one went";
    old.Id();
    // Now all three were used in this frame. None may be dropped, so the total grows instead.
    EXPECT_EQ(Texture::HeldBytes(), others + 3 * page) << "what is on the screen stays";
    std::remove(file.c_str());
}

TEST_F(Drawing, TextsStayWhenTheirLettersFillTheTexture) {
    const auto write = [](std::string_view text) {
        Label& label = Object::Create("label").Add<Label>();
        label.font = "BalooBhaijaan2-Bold";
        label.text = text;
        label.size = 60;
        label.wraps = false;
        return &label;
    };
    write("H");
    std::u32string many;
    // 3584 different letters at size 60 are meant to overfill the texture that the H shares.
    for (char32_t character = 0x4E00; character < 0x5C00; ++character) many += character;
    Label* names = write(EncodeUtf8(many));
    Renderer::DrawWorld();
    names->text.clear();
    // The H has to be right in the picture after the crowd as well, even if its letter had to make
    // way.
    Renderer::DrawWorld();
    EXPECT_TRUE(Is(At({}), Color{})) << "the bar of the H";
}

}  // namespace
