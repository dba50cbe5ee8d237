/*
 * Plays two small clips on a figure with one moving part and compares the leg's pose, and the
 * events heard, with values worked out by hand. Step sets the length of the frame and then
 * advances the animations, so time moves only as a test says. Events reach the Feet component by
 * the handler name "StepMsg" and gather in a list that SetUp empties. The last test feeds broken
 * clip documents to the parser and needs no figure.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/animation/Animation.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"

namespace {

std::vector<std::string> heard;

struct Feet : Component {
    // Joins text and number, so an event without a number is heard as "left0" and the one with 2
    // as "right2".
    void OnStep(const Argument& argument) { heard.push_back(Text(argument.text, argument.number)); }
    static void Describe(Class<Feet>& c) { c.Handler("StepMsg", &Feet::OnStep); }
};

const ClipSet& Clips() {
    // Walk turns the leg to 40 at half time and back. Raise does not loop; its y is added to the
    // resting position, and its single scaleX key holds for the whole clip.
    static const ClipSet set = ClipSet::From(ParseJson(R"({ "clips": {
        "Walk": { "length": 1, "loop": true, "parts": { "leg": { "rotation": [[0, 0], [0.5, 40], [1, 0]] } },
                  "events": [ { "at": 0, "call": "StepMsg", "text": "left" },
                              { "at": 0.5, "call": "StepMsg", "text": "right", "number": 2 } ] },
        "Raise": { "length": 1, "parts": { "leg": { "y": [[0, 0], [1, 100]], "scaleX": [[0, 2]] } },
                   "events": [ { "at": 1, "call": "StepMsg", "text": "up" } ] } } })"));
    return set;
}

class Animations : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        heard.clear();
        Object& figure = Object::Create("figure");
        leg = &Object::Create("leg", &figure);
        leg->SetPosition({10, 20});
        figure.Add<Feet>();
        animation = &figure.Add<Animation>();
        animation->Use(Clips());
    }
    void TearDown() override { World::Clear(); }

    static void Step(float seconds) {
        Clock::BeginFrame(seconds);
        Animation::StepAll();
    }

    Animation* animation = nullptr;
    Object* leg = nullptr;
};

TEST_F(Animations, AClipMovesPartsFromWhereTheyRestAndLoops) {
    animation->Play("Walk");
    Step(0.25f);
    EXPECT_NEAR(leg->Rotation(), 20, 0.01);
    Step(0.25f);
    EXPECT_NEAR(leg->Rotation(), 40, 0.01);
    // The time is now 1.25, which wraps to 0.25 and gives 20 again.
    Step(0.75f);
    EXPECT_NEAR(leg->Rotation(), 20, 0.01);
    animation->Stop("Walk");
    // Stopping alone is followed by a step, after which the leg is back at its resting rotation.
    Step(0.1f);
    EXPECT_EQ(leg->Rotation(), 0);
}

TEST_F(Animations, CrossFadesMixTwoClipsByWeight) {
    animation->Play("Walk");
    // Freezes Walk at its peak of 40, so that only the weights change the rotation during the
    // fade.
    animation->Find("Walk")->speed = 0;
    animation->Find("Walk")->time = 0.5f;
    animation->CrossFade("Raise", 1);
    // Halfway through the fade both weights are 0.5: rotation 40 * 0.5 = 20, y 50 * 0.5 = 25 above
    // the resting 20, scale 1 * 0.5 + 2 * 0.5 = 1.5.
    Step(0.5f);
    EXPECT_NEAR(leg->Rotation(), 20, 0.01);
    EXPECT_NEAR(leg->Position().y, 20 + 25, 0.01);
    EXPECT_NEAR(leg->Scale().x, 1.5, 0.01);
    Step(0.5f);
    Step(0);
    EXPECT_FALSE(animation->IsPlaying("Walk"));
    EXPECT_EQ(leg->Rotation(), 0);
    EXPECT_NEAR(leg->Position().y, 120, 0.01) << "it stays in its last pose";
}

TEST_F(Animations, EventsAreCalledOnceInEachRound) {
    animation->Play("Walk");
    for (int i = 0; i < 20; ++i) Step(0.1f);
    // Goes to 2.05, clearly past the start of the third round, so rounding in the sum of twenty
    // steps can't decide whether the fifth event is heard.
    Step(0.05f);
    EXPECT_EQ(heard, (std::vector<std::string>{"left0", "right2", "left0", "right2", "left0"}));
    heard.clear();
    animation->Play("Raise");
    // The steps jump from 0.8 to 1.2, over the event at 1, which must still be heard, and once
    // only.
    for (int i = 0; i < 5; ++i) Step(0.4f);
    EXPECT_EQ(heard, std::vector<std::string>{"up0"});
}

TEST(ClipSets, BrokenOnesSayWhere) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "clips": { "Hop": { "length": 0 } } })", "Hop"},
        {R"({ "clips": { "Hop": { "length": 1, "parts": { "leg": { "z": [[0, 0]] } } } } })", "\"z\""},
        {R"({ "clips": { "Hop": { "length": 1, "parts": { "leg": { "x": [[1, 0], [0, 0]] } } } } })", "not in order"},
        {R"({ "clips": { "Hop": { "length": 1, "parts": { "leg": { "x": [] } } } } })", "no keys"},
    };
    for (const auto& [document, reason] : cases) {
        try {
            ClipSet::From(ParseJson(document));
            // Reached only if nothing was thrown. It records the failure and lets the remaining
            // cases run.
            ADD_FAILURE() << document;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(reason), std::string::npos) << error.what();
        }
    }
}

}  // namespace
