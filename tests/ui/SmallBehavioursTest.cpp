// What templates can add to a picture or a button, made from templates as whoever makes screens does.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Json.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "levels/StarType.h"
#include "tests/core/DrivenWorld.h"
#include "ui/screens/TopBannerSpaceManager.h"
#include "ui/text/TextFadeUtils.h"

namespace {

class SmallBehaviours : public DrivenWorld {
  protected:
    // Builds the whole tree from JSON before it is activated, so components that start on
    // activation find their targets and siblings in place.
    static Object& Make(const char* tree) {
        Object* made = Template::MakeFrom(ParseJson(tree), "test");
        made->SetActive(true);
        return *made;
    }
};

// Rounds to whole numbers, so that small float errors do not upset the comparison of texts.
std::string InWords(Vec2 value) { return Text(std::lround(value.x), ' ', std::lround(value.y)); }
std::string Percent(float share) { return Text(std::lround(share * 100)); }

// One row of the table: a tree to build, a function that acts on it and puts what it saw into
// words, and the words expected.
struct Case {
    const char* behaviour;
    const char* tree;
    std::function<std::string(Object&)> whatHappens;
    const char* expected;
};

TEST_F(SmallBehaviours, DoWhatTheirNamesSay) {
    const Case cases[] = {
        {"A tap is passed on, and brings the mark beside what was chosen",
         R"({"name": "root", "children": [
         {"name": "far", "components": [{"type": "ClickForwarder", "target": "near"}]},
         {"name": "near", "position": [30, 40], "components": [
             {"type": "ChangePositionOnClick", "target": "mark", "offset": [5, -5]}]},
         {"name": "mark"}]})",
         [](Object& root) {
             // The click goes from `far` to its target `near`, which moves the mark to its own
             // place plus the offset: 30 + 5 and 40 - 5 give 35 35.
             root.FindChild("far")->Send("OnClick");
             return InWords(root.FindChild("mark")->Position());
         },
         "35 35"},

        {"Pictures lose their tint, also those below",
         R"({"name": "root", "components": [{"type": "ButtonColorLerp", "speed": 5}], "children": [
         {"name": "red", "components": [{"type": "Sprite", "color": "#ff0000"}]}]})",
         [](Object& root) {
             // A reference, so it follows the sprite from frame to frame. Green starts at 0 in
             // pure red and has to reach 1 as the tint fades to white; it is half way after one
             // frame at speed 5.
             const Color& color = root.GetInChildren<Sprite>()->color;
             Frames(1);
             const std::string half = Percent(color.g);
             Frames(40);
             return half + ' ' + Percent(color.g);
         },
         "50 100"},

        {"A picture grows from nothing, and finds its size also when it was hidden meanwhile",
         R"({"name": "root", "components": [{"type": "Sprite", "size": [200, 100]}, {"type": "WidgetSizeLerp"}]})",
         [](Object& root) {
             const Vec2& size = root.Get<Sprite>()->size;
             // A very short frame catches the picture near the start of its growth.
             Frames(1, 1.0 / 60);
             const std::string small = InWords(size);
             // Hidden and shown again with no frame between, the size must stay as it was. The
             // final 200 100 shows that the small size was not taken for the goal on the second
             // activation.
             root.SetActive(false);
             root.SetActive(true);
             const std::string stillSmall = InWords(size);
             Frames(200);
             return small + ", " + stillSmall + ", " + InWords(size);
         },
         "3 1, 3 1, 200 100"},

        {"A pattern flows by half a tile in a second, along its way only",
         R"({"name": "root", "components": [
         {"type": "Sprite", "mode": "tiled"},
         {"type": "UITextureAnimation", "uvSpeed": [-0.5, 0]}]})",
         [](Object& root) {
             const Vec2& scroll = root.Get<Sprite>()->scroll;
             Frames(1);
             // Measures from here, so that whatever the first frame did does not matter.
             const Vec2 before = scroll;
             Frames(10);
             // Ten frames move the pattern by -0.5. Adding 1 before fmod keeps the result
             // positive, as fmod keeps the sign of its argument: -0.5 + 1 gives 50 percent. A
             // scroll that wraps round within 0 to 1 gives the same.
             return Percent(std::fmod(scroll.x - before.x + 1, 1.0f)) + ' ' + Percent(scroll.y);
         },
         "50 0"},

        {"Particles are drawn at a chosen place among the widgets",
         R"({"name": "root", "components": [{"type": "Panel"}], "children": [
         {"name": "sparks", "components": [{"type": "ParticleSystem"}, {"type": "SetRenderQueue", "renderQueue": 3005}]},
         {"name": "glow", "components": [{"type": "ParticleSystem"}, {"type": "SetRenderQueue", "sortOrder": -1}]},
         {"name": "button", "components": [{"type": "Sprite", "depth": 2}]},
         {"name": "label", "components": [{"type": "Sprite", "depth": 8}]}]})",
         [](Object&) {
             // One frame fills the draw list, whose order is then read as names. Queue 3005 puts
             // the sparks between the depths 2 and 8, and the sort order -1 puts the glow before
             // both.
             Frames(1);
             std::string order;
             for (const DrawList::Item& item : DrawList::Items()) order += item.drawable->Host().Name() + ' ';
             return order;
         },
         "glow button sparks label "},

        {"Fireworks go off again and again, at other heights",
         R"({"name": "root", "position": [7, 0], "components": [{"type": "ParticleSystem", "life": [9, 9]},
         {"type": "TriggerParticlesTimer", "delay": 0.25, "interval": 0.5, "minY": 100, "maxY": 200}]})",
         [](Object& root) {
             ParticleSystem& sparks = *root.Get<ParticleSystem>();
             sparks.burst = 5;
             std::string seen;
             // Adds one digit per frame, the number of live particles. The two zeros are the
             // frames before the delay of 0.25 has passed; a life of 9 outlasts the test, so none
             // dies meanwhile.
             for (int i = 0; i < 9; ++i) {
                 Frames(1);
                 seen += Text(sparks.Live().size());
             }
             const Vec2 place = root.Position();
             // Only the height may change: x must still be 7, while y, which began at 0, must lie
             // between 100 and 200.
             return seen + (place.x == 7 && place.y >= 100 && place.y <= 200 ? " in the air" : " on the ground");
         },
         "005555555 in the air"},

        {"A decoration comes and goes with its object",
         R"({"name": "root", "children": [
         {"name": "prize", "components": [{"type": "DisplayFX", "Stars": "stars", "active": true}]},
         {"name": "stars", "active": false}]})",
         [](Object& root) {
             const Object& stars = *root.FindChild("stars");
             // The stars are inactive in the template, so being active here is the work of the
             // prize, and hiding the prize must take them away again.
             const bool withPrize = stars.IsActive();
             root.FindChild("prize")->SetActive(false);
             return Text(withPrize, ' ', stars.IsActive());
         },
         "true false"},

        {"Drops of a jet race along and stop at its end",
         R"({"name": "root", "components": [{"type": "ParticleSystem"}, {"type": "WaterStripeParticlesMovement"}]})",
         [](Object& root) {
             const bool& isEmitting = root.Get<ParticleSystem>()->isEmitting;
             std::string seen = Text(isEmitting, ", ");
             // Moves the jet off its start first, so that the return to 0 0 on the spawn message
             // can be seen.
             root.SetPosition({-50, 20});
             root.Send("OnSpawnMsg");
             seen += Text(isEmitting, " at ", InWords(root.Position()), ", ");
             Frames(30);
             // Emission must have stopped by itself, and the jet must not have run past 350.
             return Text(seen, isEmitting, root.Position().x < 350 ? " at its end" : " beyond");
         },
         "false, true at 0 0, false at its end"},

        {"The splash of a jet stretches out and runs off",
         R"({"name": "root", "position": [9, 9], "scale": [2, 1],
         "components": [{"type": "WaterStripeSplashSpriteMovement"}]})",
         [](Object& root) {
             // The template's width of 2 is the goal: the splash begins at 0, and only its x
             // grows. Once whole it moves off, and the place 9 9 from the template must not shift
             // the end at 400 0.
             const std::string begin = InWords(root.Scale()) + ", ";
             Frames(4);
             const std::string whole = InWords(root.Scale()) + ", ";
             Frames(6);
             return begin + whole + InWords(root.Position());
         },
         "0 1, 2 1, 400 0"},

        {"Only the star of the medal swells",
         R"({"name": "root", "children": [
         {"name": "silver", "components": [{"type": "AwardedStarAnimator", "starType": "Silver", "duration": 0.2}]},
         {"name": "gold", "components": [{"type": "AwardedStarAnimator", "starType": "Gold", "duration": 0.2}]}]})",
         [](Object& root) {
             // Both objects hear the same news, but only the one whose star type matches the medal
             // may grow, to 140 percent; the other keeps its 100.
             NotificationCenter::Post(NotificationType::WonMedal, StarType::Gold);
             Frames(12);
             return Percent(root.FindChild("silver")->Scale().x) + ' ' + Percent(root.FindChild("gold")->Scale().x);
         },
         "100 140"},

        {"Fades in as often as it is shown, and out before the final bonus",
         R"({"name": "root", "components": [{"type": "Sprite", "color": "#ffffff80"},
         {"type": "FadeInOnEnableFadeOutOnBonusRound", "animationTime": 0.4}]})",
         [](Object& root) {
             // The colour ends in 80 hex, which is 128 of 255 or about 50 percent. That, and not
             // full opacity, is what the fade in has to reach.
             const float& alpha = root.Get<Sprite>()->color.a;
             std::string seen;
             // The second round proves that the goal of 50 is remembered: the sprite is at 0 when
             // it is hidden, and taking its alpha anew would leave it invisible.
             for (int i = 0; i < 2; ++i) {
                 seen += Percent(alpha) + ' ';
                 Frames(6);
                 seen += Percent(alpha) + ' ';
                 NotificationCenter::Post(NotificationType::PreparingForFinalBonusWords);
                 Frames(6);
                 seen += Percent(alpha) + ' ';
                 root.SetActive(false);
                 // A frame of no length, so the object spends a frame hidden without any time
                 // passing for the fade.
                 Frames(1, 0);
                 root.SetActive(true);
             }
             return seen;
         },
         "0 50 0 0 50 0 "},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.behaviour);
        // Runs a frame without time before each case, and the world is cleared after it, so no
        // case sees objects of the one before.
        Frames(1, 0);
        EXPECT_EQ(one.whatHappens(Make(one.tree)), one.expected);
        World::Clear();
    }
}

TEST_F(SmallBehaviours, TextsFadeToTheEndAndPicturesNearlySo) {
    Object& object = Make(R"({"name": "root", "components": [{"type": "Sprite"}], "children": [
        {"name": "picture", "components": [{"type": "Sprite"}]}]})");
    Sprite& text = *object.Get<Sprite>();
    Sprite& picture = *object.FindChild("picture")->Get<Sprite>();
    int done = 0;
    // Both fades start in the same frame and share the counter, so `done` reaches 2 only when each
    // has reported once.
    TextFadeUtils::FadeText(text, 1.5f, -1, 1, text, [&] { ++done; });
    TextFadeUtils::FadeImage(picture, true, 1.05f, text, [&] { ++done; });
    EXPECT_EQ(text.color.a, 1);
    Frames(5);
    // After five frames the alpha has dropped by 0.75, from 1 to 0.25, which at a rate of 1.5 is
    // half a second.
    EXPECT_NEAR(text.color.a, 0.25f, 0.01f);
    EXPECT_EQ(done, 0);
    Frames(8);
    EXPECT_EQ(text.color.a, 0);
    // The picture's fade reports its end although a little alpha is left, so the check is for a
    // narrow range above zero and not for zero.
    EXPECT_TRUE(picture.color.a > 0 && picture.color.a < 0.1f) << picture.color.a;
    EXPECT_EQ(done, 2);
}

TEST_F(SmallBehaviours, BannersWaitForTheSpaceAtTheTop) {
    struct Banner : Component {
        void OnCreate() override {
            NotificationCenter::AddListener({this, &Banner::Show}, NotificationType::UI_LevelNotification);
        }
        void Show(const Notification& note) {
            shown += note.Get<std::string_view>();
            // Takes the space as soon as it shows, from within the notification. This is what
            // keeps the manager from letting out the whole queue at once.
            TopBannerSpaceManager::Instance()->SetTopSpaceAvailable(false);
        }
        std::string shown;
    };
    auto& space = Object::Create("space").Add<TopBannerSpaceManager>();
    const auto& banner = Object::Create("banner").Add<Banner>();
    EXPECT_TRUE(space.IsTopSpaceAvailable());
    space.SetTopSpaceAvailable(false);
    // The space is taken, so both wait, in this order.
    for (const char* text : {"a", "b"}) space.QueueForLater(NotificationType::UI_LevelNotification, std::string(text));
    EXPECT_EQ(banner.shown, "");
    // Freeing the space posts `a`, whose banner takes it again before the call returns. So `b`
    // stays queued until the space is freed once more.
    space.SetTopSpaceAvailable(true);
    EXPECT_EQ(banner.shown, "a");
    EXPECT_FALSE(space.IsTopSpaceAvailable());
    space.SetTopSpaceAvailable(true);
    EXPECT_EQ(banner.shown, "ab");
}

}  // namespace
