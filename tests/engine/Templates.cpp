/*
 * Writes small JSON templates into a folder of its own, makes objects and scenes from them and
 * checks the result. Guest and Wish offer the kinds of values to be filled in: text, an enum, a
 * colour, a list of records and a handle to another component. Template names are paths below the
 * folder without the .json. The folder is a global setting, so the fixture sets it before a test
 * and puts another back afterwards.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/run/Scenes.h"
#include "engine/time/Clock.h"

enum class Mood { Calm, Wild };
// Stands outside the unnamed namespace because a specialization has to be declared in a namespace
// that encloses its template. The texts are the words used in the JSON and listed when a wrong one
// is met.
template <>
inline constexpr EnumMember<Mood> enumMembers<Mood>[] = {{Mood::Calm, "calm"}, {Mood::Wild, "wild"}};

namespace {

struct Wish {
    std::string text;
    int strength = 1;
};
void DescribeRecord(auto& r, Wish& wish) {
    r("text", wish.text);
    r("strength", wish.strength);
}

struct Guest : Component {
    std::string title = "nobody";
    Mood mood = Mood::Calm;
    Color hat;
    std::vector<Wish> wishes;
    Handle<Guest> partner;
    // The names given here are the keys in the JSON and appear again in the error messages.
    static void Describe(Class<Guest>& c) {
        c.Field("title", &Guest::title);
        c.Field("mood", &Guest::mood);
        c.Field("hat", &Guest::hat);
        c.Field("wishes", &Guest::wishes);
        c.Field("partner", &Guest::partner);
    }
};
REGISTER(Guest);

class Templates : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        std::filesystem::remove_all(folder);
        Template::SetFolder(folder);
    }
    void TearDown() override {
        World::Clear();
        std::filesystem::remove_all(folder);
        Template::SetFolder("assets/templates");
    }
    void Write(const std::string& name, const std::string& text) const {
        const std::filesystem::path path = folder + "/" + name + ".json";
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    const std::string folder = (std::filesystem::temp_directory_path() / "templates_test").string();
};

TEST_F(Templates, SharedPartsAreUsedExtendedAndChanged) {
    Write("parts/guest", R"({"name": "guest", "components": [{"type": "Guest", "title": "a guest", "hat": "#ff0000"}],
                             "children": [{"name": "shoe"}]})");
    Write("base/party", R"({"name": "party", "children": [{"name": "first", "use": "parts/guest", "scale": 2}]})");
    // Entries are matched by name: first changes the one from base/party, whose title still comes
    // from parts/guest, while second is new. The partner is named before it appears in the text,
    // so the handle can be filled in only once both exist. Under "set", a path may be a bare
    // member, a child's member or a component's member.
    Write("wedding", R"({"extends": "base/party", "name": "wedding", "children": [
        {"name": "first", "components": [{"type": "Guest", "mood": "wild", "partner": "second"}]},
        {"name": "second", "use": "parts/guest", "active": false,
         "set": {"title": "the other", "shoe.position": [3, 4], "Guest.wishes": [{"text": "cake", "strength": 3}]}}]})");

    Object* wedding = Template::Make("wedding");
    ASSERT_TRUE(wedding);
    EXPECT_FALSE(wedding->IsActive()) << "made inactive, to be shown when it is ready";
    const Guest& first = *wedding->FindChild("first")->Get<Guest>();
    const Guest& second = *wedding->FindChild("second")->Get<Guest>();
    EXPECT_EQ(first.title, "a guest");
    EXPECT_EQ(first.mood, Mood::Wild);
    EXPECT_EQ(first.partner.Get(), &second);
    // A single number for the scale counts for both axes.
    EXPECT_EQ(first.Host().Scale(), (Vec2{2, 2}));
    EXPECT_EQ(second.title, "the other");
    EXPECT_EQ(second.wishes.at(0).strength, 3);
    EXPECT_EQ(wedding->FindChild("second/shoe")->Position(), (Vec2{3, 4}));
    EXPECT_FALSE(second.Host().IsActiveSelf());
}

TEST_F(Templates, FaultsNameFilePlaceAndReasonAndTheRestIsMade) {
    Write("broken", R"({"name": "broken", "children": [)");
    Write("circle", R"({"use": "circle"})");
    Write("odd", R"({"name": "odd", "components": [{"type": "Guest", "title": 5, "mood": "sad"}, {"type": "Ghost"}],
                     "children": [{"name": "fine", "color": 1}]})");
    Log::Capture log;
    EXPECT_EQ(Template::Make("broken"), nullptr);
    EXPECT_TRUE(log.Has("broken.json")) << "and the parser's own place";
    EXPECT_EQ(Template::Make("missing"), nullptr);
    EXPECT_TRUE(log.Has("no such file"));
    EXPECT_EQ(Template::Make("circle"), nullptr);
    EXPECT_TRUE(log.Has("in a circle"));
    EXPECT_EQ(Template::Make("../secret"), nullptr);
    EXPECT_TRUE(log.Has("outside"));

    Object* odd = Template::Make("odd");
    ASSERT_TRUE(odd);
    // The number 5 was refused, so the default stays; a wrong value costs its own field and not
    // the object.
    EXPECT_EQ(odd->Get<Guest>()->title, "nobody");
    EXPECT_TRUE(odd->FindChild("fine"));
    for (const char* reason : {"Guest.title: a text is needed", "one of these is needed: calm, wild",
                               "no component class \"Ghost\"", "there is no member \"color\""}) {
        EXPECT_TRUE(log.Has(reason)) << reason;
    }
}

TEST_F(Templates, AHeldSceneWaitsReadyAndReplacesTheOldOneWhenAllowed) {
    Write("scenes/Harbour", R"({"name": "boats"})");
    Write("scenes/Sea", R"({"name": "waves"})");
    Log::Capture log;
    Scenes::Load("Harbour");
    Object& captain = Object::Create("captain");
    // Lets the captain outlast the change of scenes below, which boats does not.
    captain.Persist();
    const auto load = Scenes::LoadInBackground("Sea");
    // Sleeping leaves time for the reading; after 1000 rounds the loop gives up, and the checks
    // below fail instead of the test hanging.
    for (int i = 0; i < 1000 && load->Stage() == SceneLoad::State::Reading; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RunFrame();
    }
    RunFrame();
    // A held load stops at 0.9: the reading is over, and only the exchange of scenes waits for
    // permission.
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_TRUE(World::Find("boats"));
    EXPECT_FALSE(World::Find("waves"));
    load->AllowActivation();
    RunFrame();
    EXPECT_TRUE(load->IsDone());
    EXPECT_FALSE(World::Find("boats"));
    EXPECT_TRUE(World::Find("waves"));
    EXPECT_TRUE(World::Find("captain"));
    // Adding leaves the present scene in place, so waves stays beside the new boats.
    EXPECT_TRUE(Scenes::Add("Harbour"));
    EXPECT_TRUE(World::Find("boats") && World::Find("waves"));
}

}  // namespace
