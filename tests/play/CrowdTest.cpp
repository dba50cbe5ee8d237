/*
 * Puts the crowd on a driven clock and checks how its characters react to notifications and to the
 * room taken at either side. The fixture posts GameStart and lets 600 frames of 1/30 s pass, so
 * each test begins twenty seconds into the scene. A test then posts a notification or changes the
 * controller, steps frames and looks again. Shown() searches the object tree at each call, so its
 * result covers the characters present at that moment.
 */
#include <algorithm>
#include <array>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/object/Template.h"
#include "play/crowd/CharacterInShock.h"
#include "play/crowd/InGameCharacterController.h"
#include "ports/MessagePayloads.h"
#include "tests/core/DrivenWorld.h"

namespace {

class CrowdTest : public DrivenWorld {
  protected:
    CrowdTest() {
        // The seed comes before the template is made, so that whatever draws from Random from here
        // on repeats from run to run.
        Random::Seed(7);
        Object* made = Template::Make("play/hudCrowd");
        made->SetActive(true);
        crowd = made->Get<InGameCharacterController>();
        NotificationCenter::Post(NotificationType::GameStart);
        Frames(600, 1.0 / 30);
    }

    std::vector<InGameCharacter*> Shown() const { return crowd->Host().GetAllInChildren<InGameCharacter>(); }
    // Whether the creature comes to be like that within some seconds.
    template <class Condition>
    bool ComesTo(const Condition& condition) const {
        // At most 900 frames, thirty seconds. The check precedes the step, so a condition that
        // already holds costs no frame.
        for (int i = 0; i < 900; ++i) {
            if (std::ranges::any_of(Shown(), condition)) return true;
            Frames(1, 1.0 / 30);
        }
        return false;
    }

    InGameCharacterController* crowd = nullptr;
};

TEST_F(CrowdTest, OneKicksAnotherOverAWrongWord) {
    ASSERT_GE(Shown().size(), 2u);
    NotificationCenter::Post(NotificationType::WordDoesNotExist, std::string_view("xyz"));
    const auto isFlying = [](auto* one) { return one->State() == CharacterState::flying; };
    EXPECT_TRUE(ComesTo(isFlying));
    Frames(900, 1.0 / 30);
    EXPECT_TRUE(std::ranges::all_of(Shown(), &InGameCharacter::IsIdle)) << "they are friends again";
}

TEST_F(CrowdTest, TheyLeaveRoomForWhatStandsBesideThem) {
    crowd->takenAtRight = 250;
    InGameCharacter& walker = *Shown().front();
    for (int i = 0; i < 20; ++i) {
        ASSERT_TRUE(crowd->GoToAnotherPosition(walker));
        // Positions count from the middle, so the right edge is halfWidth and the taken strip ends
        // 250 before it. Twenty targets are checked because a single one could keep the limit by
        // luck.
        EXPECT_LE(walker.TargetXPos(), crowd->halfWidth - 250);
    }
}

TEST_F(CrowdTest, NobodyComesInBehindWhatStandsAtTheLeft) {
    crowd->takenAtLeft = 200;
    // The fixture's GameStart ran before takenAtLeft was set, so the start is repeated with it.
    NotificationCenter::Post(NotificationType::GameStart);
    for (int i = 0; i < 600; ++i) {
        Frames(1, 1.0 / 30);
        for (const InGameCharacter* one : Shown()) ASSERT_GE(one->Host().Position().x, 200 - crowd->halfWidth);
    }
    EXPECT_GE(Shown().size(), 2u);
}

TEST_F(CrowdTest, TheirEyesFollowThePoints) {
    const Object& pupil = *Shown().front()->Host().FindDeep("eyeLeft")->FindChild("pupil");
    for (const float side : {-1.0f, 1.0f}) {
        NotificationCenter::Post(NotificationType::CreateGameTextNotification,
                                 GameTextNotificationInfo{"200", {side * 5000, 0}});
        Frames(20, 1.0 / 30);
        // Multiplying by side makes one check serve both directions: at -1 a pupil at -6 gives 6,
        // which passes.
        EXPECT_GT(pupil.Position().x * side, 5);
    }
}

TEST_F(CrowdTest, TheSameCreaturesDanceAtTheFeast) {
    const auto looks = [](const auto& creatures) {
        std::vector<std::pair<int, int>> found;
        for (const Character* one : creatures) found.emplace_back(one->TribeNumber(), one->maskIndex);
        return found;
    };
    // Without this, an empty crowd would match an empty feast.
    ASSERT_FALSE(Shown().empty());
    Object& feast = *Template::Make("play/celebration");
    feast.SetActive(true);
    Frames(1);
    EXPECT_EQ(looks(feast.GetAllInChildren<Character>()).size(), Shown().size());
    EXPECT_TRUE(std::ranges::is_permutation(looks(feast.GetAllInChildren<Character>()), looks(Shown())));
}

TEST_F(CrowdTest, WhoIsOnTheWayCheersOnArrival) {
    InGameCharacter& walker = *Shown().front();
    ASSERT_TRUE(crowd->GoToAnotherPosition(walker));
    NotificationCenter::Post(NotificationType::ObjectivesMet);
    EXPECT_FALSE(walker.IsIdle());
    Animation& animation = *walker.Host().FindChild("model")->Get<Animation>();
    EXPECT_TRUE(ComesTo([&](auto* one) {
        // Only the walker's own cheer counts, not that of a character already standing.
        return one == &walker && std::ranges::any_of(std::array{"JumpUp", "Salto", "Worship", "Happy"}, [&](auto clip) {
                   const Animation::State* state = animation.Find(clip);
                   return state && state->isPlaying;
               });
    }));
}

TEST_F(CrowdTest, LightningStrikesThemWhenTheLevelIsLost) {
    const auto isStruck = [](auto* one) { return one->Host().FindChild("shock")->IsActive(); };
    NotificationCenter::Post(NotificationType::GameLost);
    Frames(12, 1.0 / 30);
    EXPECT_TRUE(std::ranges::all_of(Shown(), isStruck));
    Frames(900, 1.0 / 30);
    // Characters that are no longer in the tree aren't checked; those still there must stand far
    // out on either side.
    for (const InGameCharacter* one : Shown()) {
        EXPECT_FALSE(isStruck(one));
        EXPECT_GT(std::abs(one->Host().Position().x), 900) << "it has left";
    }
}

}  // namespace
