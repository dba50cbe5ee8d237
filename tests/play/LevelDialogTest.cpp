/*
 * Checks the level dialog in its three roles, as the introduction to a level, as its result and as
 * the pause, together with what depends on it: boosts, hearts, the piggy bank and the question
 * before giving up. Some tests set the dialog up directly, others play a level through launcher
 * and board so that it opens with a real result. Flow notes what the buttons ask for, and the
 * fixture keeps the last question so that a test can answer it through onOk.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Json.h"
#include "engine/object/Template.h"
#include "engine/storage/Files.h"
#include "play/board/LevelView.h"
#include "play/chests/RewardChestManager.h"
#include "play/dialogs/GiveUpQuestion.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/powerups/PowerUpUse.h"
#include "player/levels/LevelsManager.h"
#include "player/piggybank/PiggyBankData.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "tests/app/MessageLog.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using enum NotificationType;
using SRResources::CanvasScreens::GUI_FreePowerupDialog;
using SRResources::CanvasScreens::GUI_LevelInfoDialog;
using Item = VorlandexInventoryItem;

namespace {

// Writes down each request as a word with a space after it, so one comparison covers which
// requests came, how often and in what order.
struct Flow : ScreenFlowPort {
    void OnNextLevelButtonClickedMsg() override { steps += "next "; }
    void OnEndGameExitClickedMsg() override { steps += "exit "; }
    void OnContinueButtonClickedMsg() override { steps += "continue "; }
    void OnRestartButtonClickedMsg() override { steps += "restart "; }
    void OnReplayButtonClickedMsg() override { steps += "replay "; }
    void OnExitToMapClickedMsg() override { steps += "map "; }
    std::string steps;
};

class LevelDialog : public PlayerTest {
  protected:
    LevelDialog() {
        Object& managers = Object::Create("level managers");
        managers.Add<StatsManager>();
        launcher = &managers.Add<LevelLauncher>();
        managers.Add<LevelMapManager>();
        managers.Add<RewardChestManager>();
        managers.Add<WindowsManager>();
        Template::Make("play/Level")->SetActive(true);
        NotificationCenter::AddListener({this, &LevelDialog::OnQuestion}, UI_ShowModalDialog);
        Port<ScreenFlowPort>::Register(&flow);
    }
    // The flow is a member and is destroyed after this body, so the port has to let go of it here.
    // The listener goes too, as it holds a pointer to this fixture.
    ~LevelDialog() override {
        Port<ScreenFlowPort>::Register(nullptr);
        NotificationCenter::RemoveReceiver(this);
    }

    // Keeps the question in a member, so that a test can answer it long after the notification has
    // passed.
    void OnQuestion(const Notification& note) { question = note.Get<ModalDialogInfo>(); }
    // Asks for the screen anew each time and may bring it up, so it can't tell whether the dialog
    // was open. IsScreenOpen does that.
    UILevelInfoDialog& Dialog() { return *GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog); }

    // Closes the info dialog between selection and launch, so that a dialog seen later doesn't
    // stem from the selection. Numbers count from one and fit up to level 40, before the gate.
    void Launch(int levelNumber) {
        NotificationCenter::Post(UI_SelectedMapNode, levelNumber - 1);
        GUIManager::DisableGUI(GUI_LevelInfoDialog);
        NotificationCenter::Post(LaunchLevel);
    }
    // Scores in steps until the wanted score is reached or passed; with 0 no step is taken. The
    // verdict is given by hand, so a level can be lost with plenty of points or won with none.
    // Closing the door comes last, after the level has ended.
    void Play(int levelNumber, bool wins, int score) {
        Launch(levelNumber);
        TilePuzzleController& level = *LevelView::Current()->Level();
        while (level.progress.Score() < score) level.progress.AddToScore(StatType::Match3, 3, {});
        level.ending.Decide(wins);
        NotificationCenter::Post(KillLevel);
        NotificationCenter::Post(BoardDoorClosed);
    }

    LevelLauncher* launcher;
    Flow flow;
    ModalDialogInfo question;
};

TEST_F(LevelDialog, ShowsARowForTheScoreAndForEachObjective) {
    for (const int number : {1, 20, 66, 82}) {
        Dialog().InitAsLevelInfo(number);
        // One row per objective and one for the score. The dialog counts levels from one, the
        // manager from zero.
        const std::size_t wanted = LevelsManager::Instance().GetLevel(number - 1).objectives.size() + 1;
        const auto isShown = [](const auto& row) { return row->Host().IsActive(); };
        EXPECT_EQ(std::ranges::count_if(Dialog().goals->cards, isShown), static_cast<int>(wanted));
    }
}

TEST_F(LevelDialog, AfterALossTheMissingGoalsStandOutWithWhatWasLeft) {
    const LevelTemplate level = LevelsManager::Instance().GetLevel(2);
    // Enough points for bronze, yet lost: the score card is passed and the first objective isn't.
    // Nothing was done for that objective, so its whole target is left.
    Play(3, false, level.bronzeThreshold);
    const auto& cards = Dialog().goals->cards;
    EXPECT_TRUE(cards[0]->passed->IsActive()) << "enough points";
    EXPECT_FALSE(cards[1]->passed->IsActive());
    EXPECT_TRUE(cards[1]->plaster->IsActive());
    EXPECT_EQ(cards[1]->amount->text, Text(level.objectives[0].targetValue));
    EXPECT_TRUE(Dialog().rain->IsActive());
    EXPECT_FALSE(Dialog().celebration->IsActive());
}

TEST_F(LevelDialog, OverTheLevelsOfAnIslandHangsWhoeverTheyFree) {
    NotificationCenter::Post(NumOfLevelsCompleted, 7);
    // With seven levels done, level 6 is finished too and still shows the cage. What counts is the
    // island's creature, not the single level; that of level 5 is free already.
    for (const auto& [number, isCaged] : {std::pair{5, false}, {6, true}, {8, true}}) {
        launcher->SelectLevel(number - 1);
        Dialog().InitAsLevelInfo(number);
        EXPECT_EQ(Dialog().cage->Host().FindChild("swing/front")->IsActive(), isCaged) << number;
    }
}

// Won, bought or given: settings name it somewhere.
static std::set<Item> ItemsInSettings() {
    std::set<Item> items;
    for (const char* folder : {"assets/settings/remote", "tools/devserver/demo/groups"}) {
        for (const auto& file : std::filesystem::directory_iterator(folder)) {
            if (file.path().extension() != ".json") continue;
            // Flattening turns nested settings into one list of paths and plain values, so a
            // single loop reaches texts at any depth. Only values are searched, not the keys.
            const Json values = ParseJson(*Files::Read(file.path())).flatten();
            for (const auto& [path, value] : values.items()) {
                const std::string text = value.is_string() ? value.get<std::string>() : "";
                for (auto word = text.begin(); word != text.end();) {
                    // The lambda takes an unsigned char because isalnum is undefined for negative
                    // values, which a plain char may have in text beyond ASCII.
                    const auto end =
                        std::find_if_not(word, text.end(), [](unsigned char c) { return std::isalnum(c); });
                    if (const auto item = FromName<Item>(std::string(word, end))) items.insert(*item);
                    // Steps over the separator, except at the end of the text, where one step more
                    // would leave it.
                    word = end == text.end() ? end : end + 1;
                }
            }
        }
    }
    return items;
}

TEST_F(LevelDialog, WhateverIsGivenAwayHasAUse) {
    // These are of use without being offered in a level. The loops below add the power-ups of the
    // levels and the boosts of the dialog.
    std::set<Item> useful = {Item::coins, Item::lives, Item::unlimitedLives, Item::Sunchest};
    inventory->AddToItem("test", Item::beginWithStriped, 1);
    for (int number = 1; number <= GameConstants::NUM_OF_LEVELS; ++number) {
        for (const Item item : LevelsManager::Instance().GetLevel(number - 1).inGamePowerUps) {
            EXPECT_TRUE(PowerUpUse::HasUse(item)) << NameOf(item) << " in level " << number;
            useful.insert(item);
        }
    }
    for (const int number : {50, 51}) {  // without crates, and with some
        Dialog().InitAsLevelInfo(number);
        for (const auto& card : Dialog().boosts->powerups) {
            // Hidden and locked cards don't count, since a player can't pick them.
            if (card->Host().IsActive() && !card->IsLocked()) useful.insert(card->Powerup());
        }
    }
    const std::set<Item> given = ItemsInSettings();
    // Without this, settings that yield no names would leave the last loop nothing to check, and
    // the test would pass.
    EXPECT_GT(given.size(), 10u);
    for (const Item item : given) EXPECT_TRUE(useful.contains(item)) << NameOf(item) << " can be used nowhere";
}

TEST_F(LevelDialog, BoostsOpenWithTheLevelsAndAreForgottenWithTheDialog) {
    inventory->AddToItem("test", Item::beginWithGem, 2);
    // The second number is how many boosts are unlocked: none at level 5, one at 6, two at 14 and
    // three at 35.
    for (const auto& [number, open] : {std::pair{5, 0}, {6, 1}, {14, 2}, {35, 3}}) {
        Dialog().InitAsLevelInfo(number);
        EXPECT_EQ(std::ranges::count_if(Dialog().boosts->powerups, [](const auto& one) { return !one->IsLocked(); }),
                  open);
    }
    Dialog().boosts->powerups[0]->OnClickPowerup();
    EXPECT_TRUE(inventory->HasEquipped(Item::beginWithGem));
    // Setting the dialog up for another level drops the choice, so a boost doesn't slip into a
    // level it wasn't picked for.
    Dialog().InitAsLevelInfo(36);
    EXPECT_FALSE(inventory->HasEquipped(Item::beginWithGem));

    Dialog().boosts->powerups[0]->OnClickPowerup();
    Dialog().OnClickCloseScreen();
    EXPECT_TRUE(inventory->Equipped().empty()) << "the next level may begin without this dialog";
    // Lets the dialog finish closing before it is set up again.
    Frames(20);
    Dialog().InitAsLevelInfo(36);

    Dialog().boosts->powerups[0]->OnClickPowerup();
    // Playing is what costs a boost: of two, one is left, although it was picked three times.
    Dialog().OnClickPlayLevel();
    EXPECT_EQ(inventory->GetItemCount(Item::beginWithGem), 1);
    // Node 35 is level 36, the one the dialog was opened for. The launch hands the boost to the
    // level's start and leaves nothing equipped for the one after.
    NotificationCenter::Post(UI_SelectedMapNode, 35);
    NotificationCenter::Post(LaunchLevel);
    EXPECT_THAT(LevelView::Current()->Level()->start.boosts, testing::ElementsAre(Item::beginWithGem));
    EXPECT_TRUE(inventory->Equipped().empty());
}

TEST_F(LevelDialog, GivingUpTheFirstLessonCostsNoHeartAndSaysSo) {
    // The first number serves twice, as levels done and as hearts that should be missing
    // afterwards: 0 in the first lesson, 1 later.
    for (const auto& [levelsDone, text] :
         {std::pair{0, "quitLevelDialog.textWithoutLoss"}, {1, "quitLevelDialog.text"}}) {
        NotificationCenter::Post(NumOfLevelsCompleted, levelsDone);
        const int before = lives->Lives();
        lives->ConsumeLife();
        AskWhetherToGiveUp({});
        // Compares with the count from before the heart was used, so the result covers playing and
        // giving up together.
        EXPECT_EQ(before - lives->Lives(), levelsDone);
        EXPECT_EQ(question.textKey, text);
    }
}

TEST_F(LevelDialog, TheFirstLevelBeginsAtOnceWithNothingUnpaid) {
    // The player owns no life and has a boost equipped that was not paid for in a dialog. The
    // first level must begin all the same, and without the boost.
    inventory->ToggleEquip(Item::beginWithGem);
    while (lives->Lives() > 0) lives->ConsumeLife(true);
    MessageLog messages;
    NotificationCenter::Post(UI_SelectedMapNode, 0);
    // Selecting the node is enough to send the play button's message; nobody clicks here.
    EXPECT_THAT(messages.Take(), testing::Contains("PlayLevelButtonClicked"));
    EXPECT_TRUE(inventory->Equipped().empty());
}

TEST_F(LevelDialog, NewStarsFillThePiggyBankOnce) {
    // Even a score for gold brings no coins this early. The bank starts to fill in the steps
    // below, with twelve levels done.
    Play(2, true, LevelsManager::Instance().GetLevel(1).goldThreshold);
    EXPECT_EQ(PiggyBankData::Bank(), 0) << "too early";
    NotificationCenter::Post(NumOfLevelsCompleted, 12);
    // Index 12 is level 13, the one played below.
    const LevelTemplate level = LevelsManager::Instance().GetLevel(12);
    // A lost level pays nothing, however high its score.
    Play(13, false, level.goldThreshold);
    EXPECT_EQ(PiggyBankData::Bank(), 0);
    // The stars are worth 1, 2 and 3 coins. Silver brings the first two, so 3 coins; the same
    // result again adds none; gold then adds the third star's 3 and makes 6.
    Play(13, true, level.silverThreshold);
    EXPECT_EQ(PiggyBankData::Bank(), 1 + 2);
    Play(13, true, level.silverThreshold);
    EXPECT_EQ(PiggyBankData::Bank(), 1 + 2);
    Play(13, true, level.goldThreshold);
    EXPECT_EQ(PiggyBankData::Bank(), 1 + 2 + 3);

    flow.steps.clear();
    // The first click on next shows the coins and goes nowhere yet. The click at the end of the
    // test moves on.
    Dialog().OnClickNextButton();  // shows the coins
    EXPECT_EQ(flow.steps, "");
    // Remembered before the piggy moves. If the interruption left it in mid-movement, it would end
    // up somewhere else than here.
    const Vec2 ground = Dialog().piggyBank->piggy->Host().Position();
    Frames(4);  // it is in the midst of it when the other one lies above
    GUIManager::ShowGUI(GUI_FreePowerupDialog);
    Frames(15);
    // With the other dialog gone, the animation must still reach its end: the full amount in the
    // text and the piggy back in its place.
    GUIManager::ShowGUI(GUI_FreePowerupDialog)->CloseScreen();
    Frames(30);
    EXPECT_EQ(Dialog().piggyBank->coinsText->text, Text(PiggyBankData::Bank(), "/", PiggyBankData::MaxValue()));
    EXPECT_EQ(Dialog().piggyBank->piggy->Host().Position(), ground);
    Dialog().OnClickNextButton();
    EXPECT_EQ(flow.steps, "next ");
}

TEST_F(LevelDialog, AnIslandsFreedCreatureIsWelcomedBeforeTheResults) {
    // A score of 0 skips the scoring, and the win is decided by hand. It frees the first creature,
    // and the results must open even though no one answers with a welcome.
    Play(5, true, 0);  // nobody welcomes it here
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_LevelInfoDialog));
    EXPECT_EQ(StatsManager::Find()->NumOfUnlockedCharacters(), 1);
}

TEST_F(LevelDialog, AnOpenQuestionKeepsTheLevelPaused) {
    Launch(1);
    // The pause offers a replay in level 2 but not in level 1.
    Dialog().InitAsPauseLevel(1);
    EXPECT_FALSE(Dialog().pauseReplay->IsActive());
    Dialog().InitAsPauseLevel(2);
    EXPECT_TRUE(Dialog().pauseReplay->IsActive());

    Dialog().OnClickRestartGame();
    // Hiding the pause must not start the clock or send a request while the question is
    // unanswered.
    Dialog().Host().SetActive(false);  // below the question
    EXPECT_EQ(Clock::Scale(), 0);
    EXPECT_EQ(flow.steps, "");
    // Continue comes before restart, so the pause ends and the clock runs before the level starts
    // over.
    question.onOk();
    EXPECT_EQ(flow.steps, "continue restart ");
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(LevelDialog, AQuickAnswerToTheQuestionFindsThePauseStillLeaving) {
    Launch(2);
    Dialog().InitAsPauseLevel(2);
    Dialog().OnClickExitToMap();
    // No frame passes between hiding and answering, so the answer arrives while the pause is still
    // on its way out. The steps and the clock must come out the same as after a slow answer.
    Dialog().Hide(false);  // below the question
    question.onOk();
    EXPECT_EQ(flow.steps, "continue map ");
    EXPECT_EQ(Clock::Scale(), 1);
}

}  // namespace
