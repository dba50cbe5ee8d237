/*
 * Plays the creatures frame by frame in a driven world and looks at where they stand and which
 * clip they show. A creature is made from its template, told to walk, dance or react to a word,
 * and looked at again after some frames; Playing names the clip that dominates the blend.
 * Silhouettes, arms and letters are compared with what CreatureLook and Letters give.
 * CreatureStage holds replaceable static functions through which creatures learn of the level and
 * the turn, so tests that change one put it back.
 */
#include <set>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "creatures/Character.h"
#include "creatures/CharacterParts.h"
#include "creatures/CreatureLook.h"
#include "creatures/CreatureRow.h"
#include "creatures/CreatureStage.h"
#include "creatures/LoadingCharacter.h"
#include "creatures/MenuCharacter.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "levels/Letters.h"
#include "player/words/WordMatcher.h"
#include "tests/core/DrivenWorld.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

class CreatureTest : public DrivenWorld {
  protected:
    // Clips advance through this step; the destructor takes it off again so that it does not run
    // on in other tests.
    CreatureTest() { OnFrame(FramePhase::Animate, Animation::StepAll); }
    ~CreatureTest() override { ClearFrameSteps(); }

    Character& MakeCreature(float x = 0, Object* parent = nullptr) {
        Object& creature = *Template::Make("creatures/Creature", parent ? parent : &shore);
        creature.SetPosition({x, 0});
        creature.SetActive(true);
        return *creature.Get<Character>();
    }
    static std::string Playing(const Character& creature) {
        Animation& animation = *creature.Host().FindChild("model")->Get<Animation>();
        std::string strongest;
        float weight = 0;
        for (const auto& [name, clip] : ClipSet::Find("Creature").clips) {
            const Animation::State& state = *animation.Find(name);
            // While clips blend, several are playing, and the heaviest counts. With equal weights
            // the one found first stays, and with none above 0 the result is empty.
            if (!state.isPlaying || state.weight <= weight) continue;
            strongest = name;
            weight = state.weight;
        }
        return strongest;
    }

    Object& shore = Object::Create("shore");
};

TEST_F(CreatureTest, StandsInItsPlaceHoweverOftenAHopIsCutShort) {
    Object& place = Object::Create("place", &shore);
    Character& creature = MakeCreature(30, &place);
    auto& row = place.Add<CreatureRow>();
    row.friends = {creature};
    // Turning the place off and on begins the hop anew, and five frames later it is cut short. If
    // a hop took the point where it starts for home, the creature would end up somewhere other
    // than at 30, 0.
    for (int visit = 0; visit < 3; ++visit) {
        place.SetActive(false);
        place.SetActive(true);
        Frames(5);
        EXPECT_NE(creature.Host().Position(), (Vec2{30, 0})) << "on its way";
    }
    Frames(30);
    EXPECT_EQ(creature.Host().Position(), (Vec2{30, 0}));
    EXPECT_EQ(creature.Host().Scale(), (Vec2{1, 1}));
}

TEST_F(CreatureTest, HasEveryClipThatTheGameAsksFor) {
    const ClipSet& set = ClipSet::Find("Creature");
    for (const char* clip : {"Idle1", "Idle2", "Happy", "Hop", "JumpUp", "Salto", "Worship", "Nonono", "Kick", "Dance",
                             "WalkWithTimedFootsteps", "FallBack_fallPart", "FallBack_getUpPart"}) {
        EXPECT_TRUE(set.clips.contains(clip)) << clip;
    }
    const Object& model = *MakeCreature().Host().FindChild("model");
    for (const std::string& part : set.parts) EXPECT_TRUE(part.empty() || model.FindChild(part)) << part;
}

TEST_F(CreatureTest, NoTwoHaveTheSameSilhouette) {
    const auto silhouettes = [](int tribe, int masks) {
        std::set<std::pair<std::string_view, std::string_view>> seen;
        for (int mask = 0; mask < masks; ++mask) {
            const CreatureLook look = CreatureLook::Of(mask, tribe);
            seen.emplace(look.head.image, look.body.image);
        }
        return seen;
    };
    for (int tribe = 1; tribe <= 4; ++tribe) EXPECT_EQ(silhouettes(tribe, masksOfTribe).size(), masksOfTribe) << tribe;

    const int ofTheSecondTribe = GameConstants::NUM_OF_ISLANDS - TUTORIAL_MASK_INDEX;
    auto onTheIslands = silhouettes(1, TUTORIAL_MASK_INDEX);
    // The islands use the first masks of tribe 1 and go on with mask 0 of tribe 2. merge leaves
    // behind pairs that are there already, so a shared look would make the sum too small.
    onTheIslands.merge(silhouettes(2, ofTheSecondTribe));
    EXPECT_EQ(onTheIslands.size(), GameConstants::NUM_OF_ISLANDS);
}

TEST_F(CreatureTest, AnotherBodyCarriesTheArmsAlongWhateverTheyDo) {
    Character& creature = MakeCreature();
    const Object& arm = *creature.Host().FindChild("model/hop/stand/torso/armRight");
    for (const int card : {0, 3, 1, 4, 2, 0}) {
        creature.SetCard(card);
        creature.Dance();
        Frames(5);
        // Checked in the middle of a dance, because a clip that also set the arm's x would move it
        // off the new body's shoulders.
        EXPECT_EQ(arm.Position().x, CreatureLook::Of(card, 1).body.shoulders) << card;
    }
}

TEST_F(CreatureTest, EveryLetterHasSomebodyWhoWearsIt) {
    Character& creature = MakeCreature();
    const Label& belly = *creature.Host().FindChild("model/hop/stand/torso/front/letter")->Get<Label>();
    for (const std::string language : {"Arabic", "German", "English"}) {
        Localization::SetLanguage(language);
        const Letters& letters = Letters::Of(language);
        for (const char letter : letters.Alphabet()) {
            const std::string shown = StringExtension::ToUpper(letters.GetCharacterToDisplay(letter));
            creature.SetLetter(shown);
            // A letter that was set must survive the creature being switched off and on.
            creature.Host().SetActive(false);
            creature.Host().SetActive(true);
            EXPECT_EQ(belly.text, shown) << language;
        }
    }
    // Choosing a card puts the card's own letter back in place of the one set above.
    creature.SetCard(0);
    EXPECT_EQ(belly.text, "A");
}

TEST_F(CreatureTest, WhoComesByChanceHasALetter) {
    Character& creature = MakeCreature();
    for (int i = 0; i < 2 * masksOfTribe; ++i) {
        creature.ChangeMask();
        EXPECT_LT(creature.maskIndex, TUTORIAL_MASK_INDEX);
    }
}

TEST_F(CreatureTest, WordsMoveThemByLengthAndOnlyWhileIdle) {
    Character& creature = MakeCreature();
    const auto reactions = [&](std::string_view word) {
        std::map<std::string, int> counted;
        for (int i = 0; i < 300; ++i) {
            creature.Idle(true);
            Frames(5);
            NotificationCenter::Post(NotificationType::WordMatchAnimationComplete, word);
            Frames(4);
            ++counted[Playing(creature)];
        }
        return counted;
    };
    // With a fixed seed the counts repeat from run to run. The leeway of 35 is over four standard
    // deviations for 300 tries at 30 or 40 percent.
    Random::Seed(7);
    EXPECT_EQ(reactions("island")["Worship"], 300);
    EXPECT_EQ(reactions("جزيرةخ")["Worship"], 300);
    EXPECT_NEAR(reactions("sun")["Happy"], 90, 35);
    // The expected shares of 30, 30 and 40 percent add up to all 300 tries, so a word of four
    // letters brings one of these three each time.
    std::map<std::string, int> four = reactions("moon");
    EXPECT_NEAR(four["JumpUp"], 90, 35);
    EXPECT_NEAR(four["Salto"], 90, 35);
    EXPECT_NEAR(four["Happy"], 120, 35);

    CreatureStage::isOpponentsTurn = [] { return true; };
    EXPECT_EQ(reactions("island")["Worship"], 0);
    CreatureStage::isOpponentsTurn = [] { return false; };
    creature.WalkXTo(500);
    NotificationCenter::Post(NotificationType::WordMatchAnimationComplete, "island");
    Frames(4);
    EXPECT_NE(Playing(creature), "Worship");
}

TEST_F(CreatureTest, WalksToItsPlaceAndTellsOnce) {
    Character& creature = MakeCreature();
    int arrivals = 0;
    creature.WalkXTo(200, true, [&] { ++arrivals; });
    EXPECT_EQ(creature.State(), CharacterState::walkingRight);
    Frames(6);
    EXPECT_EQ(creature.Host().Position().x, 0) << "it turns first";
    Frames(20);
    EXPECT_EQ(Playing(creature), "WalkWithTimedFootsteps");
    Frames(60);
    EXPECT_EQ(creature.Host().Position().x, 200);
    EXPECT_TRUE(creature.IsIdle());
    EXPECT_EQ(arrivals, 1);
    creature.WalkXTo(200, true, [&] { ++arrivals; });
    Frames(20);
    EXPECT_EQ(arrivals, 1);
}

TEST_F(CreatureTest, SentOnWhileItTurnsOrDancesItWalksAndDoesNotSlide) {
    Character& creature = MakeCreature();
    // The second order comes while it is still turning for the first; it must end up in the walk
    // and not glide along in another clip.
    creature.WalkXTo(200, true);
    Frames(2);
    creature.WalkXTo(400, true);
    Frames(20);
    EXPECT_EQ(Playing(creature), "WalkWithTimedFootsteps");
    creature.StopSteps();
    creature.Dance();
    Frames(10);
    creature.WalkXTo(600, true);
    Frames(20);
    EXPECT_EQ(Playing(creature), "WalkWithTimedFootsteps");
}

TEST_F(CreatureTest, ADancerOfTheMenuArrivesBeforeItDances) {
    MenuCharacter& dancer = MakeCreature().Host().Add<MenuCharacter>();
    dancer.WalkIn();
    Frames(10);
    // Asked for while it is still walking in, the dance has to wait until it reaches 0.
    dancer.Animate("Dance");
    Frames(10);
    EXPECT_EQ(Playing(*dancer.Host().Get<Character>()), "WalkWithTimedFootsteps");
    Frames(200);
    EXPECT_EQ(Playing(*dancer.Host().Get<Character>()), "Dance");
    EXPECT_EQ(dancer.Host().Position().x, 0);
}

TEST_F(CreatureTest, StoppedInTheAirItStandsOnTheGround) {
    Character& creature = MakeCreature();
    creature.FlyByKick(1);
    Frames(6);
    ASSERT_GT(creature.Host().Position().y, 50);
    // The order to walk by itself sets y and rotation back to 0, with no frame in between.
    creature.WalkXTo(0, true);
    EXPECT_EQ(creature.Host().Position().y, 0);
    EXPECT_EQ(creature.Host().Rotation(), 0);
}

TEST_F(CreatureTest, PassesBehindThoseWhoStandInItsWay) {
    const Character& standing = MakeCreature(150);
    Character& walker = MakeCreature();
    walker.WalkXTo(400);
    // Siblings are drawn in order, so the lower index lies behind.
    EXPECT_LT(walker.Host().SiblingIndex(), standing.Host().SiblingIndex()) << "drawn before it";
    float smallest = 1;
    // The scale is sampled after each frame to catch its smallest value on the way past. The bound
    // of 200 ends the loop should the walker not arrive.
    for (int i = 0; i < 200 && !walker.IsIdle(); ++i) {
        Frames(1, 0.05);
        smallest = std::min(smallest, walker.Host().Scale().x);
    }
    EXPECT_TRUE(walker.IsIdle());
    EXPECT_LT(smallest, 0.9f);
    EXPECT_GE(smallest, 0.8f);
}

TEST_F(CreatureTest, IdleCancelsWhatWasToFollowAClip) {
    Character& creature = MakeCreature();
    int calls = 0;
    creature.PlayAnimation("Happy", [&] { ++calls; });
    Frames(5);
    creature.Idle();
    // Long enough for the clip to end, as the 20 frames further down suffice for it.
    Frames(30);
    EXPECT_EQ(calls, 0);
    creature.PlayAnimation("Happy", [&] { ++calls; });
    Frames(20);
    EXPECT_EQ(calls, 1);
}

TEST_F(CreatureTest, TheSelectedLevelsCreatureIsShown) {
    // Must be set before the component is added, which reads it then. Card 30 belongs to the
    // second tribe, and maskIndex counts within the tribe, hence 4 and not 30.
    CreatureStage::cardOfLevel = [] { return 30; };
    Character& creature = MakeCreature();
    creature.Host().Add<SelectMaskAccordingToSelectedLevel>();
    EXPECT_EQ(creature.maskIndex, 4);
    EXPECT_EQ(creature.TribeNumber(), 2);
    CreatureStage::cardOfLevel = [] { return 0; };
}

TEST_F(CreatureTest, TheLoadingCreatureTellsOfItsArrivalEvenWhereItStandsThereAlready) {
    Object& creature = *Template::Make("creatures/LoadingCreature", &shore);
    creature.SetActive(true);
    Frames(60);
    EXPECT_EQ(creature.Position().x, 25);
    bool hasArrived = false;
    // Unlike Character, which does not call back when sent to where it stands, this one does so at
    // once, before another frame runs.
    creature.Get<LoadingCharacter>()->WalkXTo(25, [&] { hasArrived = true; });
    EXPECT_TRUE(hasArrived);
}

}  // namespace
