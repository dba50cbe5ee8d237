// What a video brings before and in a level, and how each ends: paid, closed too early, or not to be had.
#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/powerups/InGameAdPlacementManager.h"
#include "play/powerups/UIBallonAdDialog.h"
#include "play/powerups/UINeedsToBuyPowerupDialog.h"
#include "play/videos/CrystalBoostAdData.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "tests/play/ReadyVideo.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using enum NotificationType;
using enum VorlandexInventoryItem;
using namespace SRResources::CanvasScreens;

class Videos : public PlayerTest {
  protected:
    // The managers must exist before the level is switched on, and the level before the balloon
    // manager can be found in it. Listeners are added before the messages and clicks of a test, so
    // nothing that a test causes is missed.
    Videos() {
        Object& managers = Object::Create("level managers");
        managers.Add<StatsManager>();
        managers.Add<LevelLauncher>();
        managers.Add<LevelMapManager>();
        managers.Add<WindowsManager>();
        Template::Make("play/Level")->SetActive(true);
        balloons = World::FindFirst<InGameAdPlacementManager>();
        NotificationCenter::AddListener({this, &Videos::OnModal}, UI_ShowModalDialog);
        NotificationCenter::AddListener({this, &Videos::OnPlay}, PlayLevelButtonClicked);
        NotificationCenter::AddListener({this, &Videos::OnBalloonReward}, BalloonADRewarded);
        NotificationCenter::Post(NumOfLevelsCompleted, 60);
        Set("Ads", "boostOfferChance", 1);
        ElementWatchVideoADForPowerup::ResetBool();
    }
    // The notification centre holds this fixture's address and the remote values are global, so
    // both must be undone before the next test builds its own fixture.
    ~Videos() override {
        NotificationCenter::RemoveReceiver(this);
        RemoteValues::ReturnToBuiltIn();
    }
    // Keeps just the title of the latest dialog, so a later message overwrites an earlier one.
    void OnModal(const Notification& note) { message = note.Get<ModalDialogInfo>().titleKey; }
    void OnPlay() { ++plays; }
    void OnBalloonReward(const Notification& note) { wonFromBalloon = note.Get<VorlandexInventoryItem>(); }

    // Remote values are replaced by whole groups. The group is therefore copied, changed at one
    // key and put back, which leaves its other keys as they were.
    template <class Value>
    static void Set(const char* group, const char* key, Value value) {
        Json values = RemoteValues::Group(group);
        values[key] = value;
        RemoteValues::Replace(group, values);
    }
    int Count(VorlandexInventoryItem item) const { return inventory->GetItemCount(item); }
    UILevelInfoDialog& LevelDialog() { return *GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog); }
    // Takes the number that players see, counted from 1, while the map counts from 0: level 62 is
    // index 61. Selecting the node comes first because the launch message itself names no level.
    // The info dialog is put away before the level starts.
    void Launch(int levelNumber) {
        NotificationCenter::Post(UI_SelectedMapNode, MapArithmetic::GetLeaderBoardIdForLevelIndex(levelNumber - 1));
        GUIManager::DisableGUI(GUI_LevelInfoDialog);
        NotificationCenter::Post(LaunchLevel);
    }
    // A destroyed balloon can still be found in the world for a while, so it has to be sorted out
    // here. Otherwise a balloon that is already gone would count as a new one.
    static InGameAdBalloon* Balloon() {
        auto* balloon = World::FindFirst<InGameAdBalloon>();
        return balloon && !balloon->Host().IsDestroyed() ? balloon : nullptr;
    }
    // At which of the moves left a balloon comes.
    std::vector<int> MovesWithBalloons(int moves) {
        std::vector<int> found;
        // Plays the level's countdown by hand, one message for each number of moves left, down to
        // and including 0. The result is therefore in falling order, which the expected lists must
        // follow.
        for (int left = moves; left >= 0; --left) {
            ReadyVideo::GoOnline();
            NotificationCenter::Post(UpdateMovesConstraintHUD, left);
            if (!Balloon()) continue;
            found.push_back(left);
            // The balloon is removed and a frame passes, so that the next threshold meets an empty
            // sky and a balloon found there must be a new one.
            Balloon()->Host().Destroy();
            Frames(1);
        }
        return found;
    }

    ReadyVideo videos;
    // Belongs to the level that the constructor switches on; the fixture only looks at it.
    InGameAdPlacementManager* balloons;
    std::string message;
    int plays = 0;
    // Stays empty until a balloon's reward is announced, and nothing empties it again within a
    // test.
    std::optional<VorlandexInventoryItem> wonFromBalloon;
};

// Each entry is a name and a weight joined by an underscore. An entry without a weight gets 0, and
// noBoost is read as coins.
TEST(CrystalBoostAds, ReadsItsWeightedBoosts) {
    const auto rewards = BoostAdRewardData::Parse("beginWithBomb_60,noBoost_30,beginWithGem");
    ASSERT_EQ(rewards.size(), 3u);
    EXPECT_EQ(rewards[0].item, beginWithBomb);
    EXPECT_EQ(rewards[0].weight, 60);
    EXPECT_EQ(rewards[1].item, coins);
    EXPECT_EQ(rewards[2].weight, 0);
}

TEST_F(Videos, TheBoostThatIsShownComesAndBeginsTheLevel) {
    Set("Crystal Boost Ads", "isEnabled", false);
    LevelDialog().InitAsLevelInfo(61);
    ASSERT_TRUE(LevelDialog().playWithVideo->Host().IsActive());
    LevelDialog().playWithVideo->OnClickWatchAD();
    // The video is closed before it pays. One frame passes before the check because a paid video
    // begins the level a frame later, and a wrong start would show only then.
    videos.ends(false);
    Frames(1);
    EXPECT_EQ(plays, 0);

    ReadyVideo::GoOnline();
    LevelDialog().playWithVideo->OnClickWatchAD();
    EXPECT_EQ(videos.placement, "Boost");
    videos.ends(true);
    // The boost is credited as soon as the video ends, but play begins in the next frame. The
    // count thus goes from 1 to 0 when the level takes the boost along as equipped.
    EXPECT_EQ(Count(beginWithGem), 1);
    Frames(1);
    EXPECT_EQ(plays, 1);
    EXPECT_EQ(Count(beginWithGem), 0) << "taken along";
    EXPECT_TRUE(inventory->HasEquipped(beginWithGem));
}

TEST_F(Videos, ABoostIsDecidedOnceForEachLevelThatIsPlayed) {
    Set("Crystal Boost Ads", "isEnabled", false);
    // Opens the dialog anew for a level, as a player would who taps it on the map, and tells
    // whether the video button is there.
    const auto isOffered = [&](int level) {
        LevelDialog().InitAsLevelInfo(level);
        return LevelDialog().playWithVideo->Host().IsActive();
    };
    EXPECT_TRUE(isOffered(61));
    // With both the chance and its lower limit below zero, no new draw can succeed. If level 61
    // still has its offer afterwards, the earlier decision was kept and not drawn again.
    Set("Ads", "boostOfferChance", -1);
    Set("Ads", "boostMinChance", -1);
    EXPECT_TRUE(isOffered(61));
    EXPECT_FALSE(isOffered(5)) << "boosts of that kind come later";
    // Whether a video is ready is asked each time, apart from the decision: the offer vanishes
    // while there is none and may return later.
    videos.isReady = false;
    EXPECT_FALSE(isOffered(61));
    videos.isReady = true;
    // Playing the level uses up the decision. Level 62 then needs a draw of its own, which fails
    // at a chance of -1.
    LevelDialog().InitAsLevelInfo(61);
    LevelDialog().OnClickPlayLevel();
    Frames(40);
    EXPECT_FALSE(isOffered(62));
}

TEST_F(Videos, ALevelGetsTheBoostThatItHasUseFor) {
    Set("Crystal Boost Ads", "isEnabled", false);
    Set("Ads", "boostRewardType", "beginWithAdditionalMoves");
    // Looks for the first level from 40 on that starts with blockers. The manager counts from 0,
    // hence the - 1, while the dialog takes the number itself.
    int withBlockers = 40;
    while (!LevelsManager::Instance().GetLevel(withBlockers - 1).StartsWithBlockers()) ++withBlockers;
    LevelDialog().InitAsLevelInfo(withBlockers);
    LevelDialog().playWithVideo->OnClickWatchAD();
    videos.ends(true);
    // The settings name additional moves, but a level with blockers gets their removal instead.
    EXPECT_EQ(Count(beginWithRemoveAllBlockers), 1);
}

TEST_F(Videos, AMissingPowerUpCanBeHadForOne) {
    Set("Ads", "powerUpsOfferChance", 1);
    // Brings the stock to exactly one joker whatever the player starts with: with 3 in stock this
    // adds 1 - 3 = -2.
    inventory->AddToItem("test", joker, 1 - Count(joker));
    // The item has to be chosen before the dialog is fetched, since the state of its video button
    // depends on that item.
    const auto offers = [&](VorlandexInventoryItem item) {
        UINeedsToBuyPowerupDialog::Offer(item);
        return GUIManager::ShowGUI<UINeedsToBuyPowerupDialog>(GUI_NeedsToBuyPowerupDialog)->video->IsShown();
    };
    EXPECT_FALSE(offers(joker)) << "there is one";
    // Now there is none left, so the same question for the same item must get the other answer.
    inventory->AddToItem("test", joker, -1);
    EXPECT_FALSE(offers(findLongestWord)) << "not among those of the settings";
    ASSERT_TRUE(offers(joker));
    GUIManager::ShowGUI<UINeedsToBuyPowerupDialog>(GUI_NeedsToBuyPowerupDialog)->OnClickVideo();
    videos.ends(true);
    Frames(1);
    EXPECT_EQ(Count(joker), 1);
    // A scale of 1 means that game time runs at its normal speed again after the dialog and the
    // video.
    EXPECT_EQ(Clock::Scale(), 1) << "the game goes on";
}

TEST_F(Videos, BalloonsComeAtTheMovesOfTheSettings) {
    Launch(62);
    // Index 61 is level 62, the one launched above. Its moves are read from the level, so the test
    // holds if the level is changed.
    const int moves = LevelsManager::Instance().GetLevel(61).numOfMoves;
    // Shares are cut down to whole moves: with 22 moves, 0.8 gives 17.6 and the balloon comes at
    // 17 moves left.
    const auto at = [&](float share) { return static_cast<int>(share * static_cast<float>(moves)); };
    EXPECT_EQ(MovesWithBalloons(moves), (std::vector{at(0.8f), at(0.6f), at(0.2f)}));

    // Each change of settings is followed by a new launch, because the thresholds and the reward
    // are chosen for a level as it starts.
    Set("InLevelAdPlacement", "moves_threshold_array", "0.5");
    Launch(62);
    EXPECT_EQ(MovesWithBalloons(moves), std::vector{at(0.5f)});
    Set("InLevelAdPlacement", "reward", "swapPowerUp, nothing");
    Launch(62);
    EXPECT_TRUE(MovesWithBalloons(moves).empty()) << "the level has no use for it";
    // The space and the capitals do no harm. This reward stays set for the loop below, where
    // balloons do come, so here it is the low level alone that keeps them away.
    Set("InLevelAdPlacement", "reward", " JOKER");
    Launch(5);
    EXPECT_TRUE(MovesWithBalloons(moves).empty()) << "too early";

    // The launches above have been counted too. Starting again from 0 makes the pattern below
    // predictable.
    QXPrefs::SetInt("InGameAd_games_played", 0);
    Set("InLevelAdPlacement", "levels_gap", 2);
    // A gap of 2 means that two games pass without balloons and the third has them, after which
    // the count begins anew. Two full rounds show that it does start over.
    for (const bool isOpen : {false, false, true, false, false, true}) {
        Launch(62);
        EXPECT_EQ(!MovesWithBalloons(moves).empty(), isOpen);
    }
    // Without a gap each game would have balloons, so that only the pause can explain their
    // absence.
    Set("InLevelAdPlacement", "levels_gap", 0);
    Launch(62);
    NotificationCenter::Post(GamePause);
    NotificationCenter::Post(GameResume);
    EXPECT_TRUE(MovesWithBalloons(moves).empty()) << "after a pause the player is left in peace";
}

TEST_F(Videos, ABalloonGivesWhatItCarriesForAVideo) {
    Set("InLevelAdPlacement", "reward", "joker");
    const int before = Count(joker);
    // The unpaid round must come first: the won item is never cleared, so after a paid round it
    // could no longer be shown to be empty.
    for (const bool pays : {false, true}) {
        Launch(62);
        ReadyVideo::GoOnline();
        // The manager tells at how many moves left its next balloon is due. Posting just that
        // number brings it without a countdown.
        NotificationCenter::Post(UpdateMovesConstraintHUD, balloons->movesLeftTrigger());
        ASSERT_TRUE(Balloon());
        Balloon()->OnClickBalloon();
        // The tap stops game time for as long as the player decides and watches; it must run again
        // after either ending.
        EXPECT_EQ(Clock::Scale(), 0);
        GUIManager::ShowGUI<UIBallonAdDialog>(GUI_BalloonAdPopup)->OnClickWatch();
        EXPECT_EQ(videos.placement, "InGamePowerUpBalloon");
        videos.ends(pays);
        Frames(2);
        EXPECT_EQ(Clock::Scale(), 1);
        EXPECT_EQ(wonFromBalloon.has_value(), pays);
        Frames(120);
        EXPECT_FALSE(Balloon()) << "it has flown off, or burst";
    }
    // Two rounds were played and one paid, so the stock has grown by one. A joker given for the
    // closed video would make it two.
    EXPECT_EQ(Count(joker), before + 1);
}

TEST_F(Videos, ABalloonFliesOnWhenTheNextIsDue) {
    Launch(62);
    ReadyVideo::GoOnline();
    NotificationCenter::Post(UpdateMovesConstraintHUD, balloons->movesLeftTrigger());
    const InGameAdBalloon* first = Balloon();
    ASSERT_TRUE(first);
    // Read again after the first balloon came, so this is the following threshold. It must be
    // above 0, or there would be no second balloon to test with.
    const int next = balloons->movesLeftTrigger();
    ASSERT_GT(next, 0);
    NotificationCenter::Post(UpdateMovesConstraintHUD, next);
    Frames(2);
    // The same address means that the first balloon was neither replaced nor restarted by the
    // message that would have called the next.
    EXPECT_EQ(Balloon(), first);
}

TEST_F(Videos, ABalloonThatNobodyWantsFliesOffAndTheGameGoesOn) {
    // Goes from launch to the open dialog in one step, so that both ways out, cancelling and
    // failing, begin from the same state.
    const auto tap = [&] {
        Launch(62);
        ReadyVideo::GoOnline();
        NotificationCenter::Post(UpdateMovesConstraintHUD, balloons->movesLeftTrigger());
        Balloon()->OnClickBalloon();
        return GUIManager::ShowGUI<UIBallonAdDialog>(GUI_BalloonAdPopup);
    };
    tap()->OnClickCancel();
    EXPECT_EQ(Clock::Scale(), 1);
    // Gives the refused balloon time to leave, so that the second tap does not land on it.
    Frames(40);
    auto* dialog = tap();
    videos.isReady = false;  // between the tap and the answer
    dialog->OnClickWatch();
    // A video that is lost after the tap ends in a message to the player, and the clock must not
    // stay stopped behind it.
    EXPECT_EQ(message, "adFailed.title");
    EXPECT_EQ(Clock::Scale(), 1);
}
