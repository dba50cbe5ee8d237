// The two moments at which a player has run out of something: hearts, and moves.
#include "play/dialogs/OutOfMovesManager.h"
#include "play/dialogs/UIOutOfMovesDialog.h"
#include "ports/MessagePayloads.h"
#include "store/offers/EndGamePurchaseManager.h"
#include "store/offers/UINoMoreLivesDialog.h"
#include "tests/store/StoreTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

using namespace SRResources::CanvasScreens;

// Keeps what the game announces: prices the player couldn't pay in wishes, results of the offer
// for moves in answers, and only the latest dialog in question.
class RunOutTest : public StoreTest {
  protected:
    RunOutTest() {
        using enum NotificationType;
        NotificationCenter::AddListener({this, &RunOutTest::OnNeedsCoins}, NeedsMoreVirtualCurrency);
        NotificationCenter::AddListener({this, &RunOutTest::OnBoughtLives}, BoughtLives);
        NotificationCenter::AddListener({this, &RunOutTest::OnAnswer}, UserProcessedOfferToContinuePlayingDialog);
        NotificationCenter::AddListener({this, &RunOutTest::OnQuestion}, UI_ShowModalDialog);
        // Comes after the listeners, so that nothing posted during the start is missed. Called
        // from this constructor it also reaches the AddManagers() below, which it wouldn't from
        // the base constructor.
        Begin();
    }
    // Runs before the base destructor clears the world, while the screens still exist.
    ~RunOutTest() override {
        GUIManager::DisableGUI(GUI_NoMoreLivesDialog);
        GUIManager::DisableGUI(GUI_OutOfMoves);
    }
    void AddManagers(Object& managers) override {
        // Each Begin() makes new managers, so both pointers are set anew.
        offers = &managers.Add<OutOfMovesManager>();
        bundle = &managers.Add<EndGamePurchaseManager>();
    }

    void OnNeedsCoins(const Notification& note) { wishes.push_back(note.Get<NeedsMoreVirtualCurrencyInfo>().cost); }
    void OnBoughtLives() { ++timesGoneOn; }
    void OnAnswer(const Notification& note) { answers.push_back(note.Get<OfferData>()); }
    void OnQuestion(const Notification& note) { question = note.Get<ModalDialogInfo>(); }
    // Adds the difference to what is there: from 24 coins, SetCoins(10) adds -14.
    void SetCoins(int count) { inventory->AddToItem("test", Item::coins, count - Coins()); }

    OutOfMovesManager* offers = nullptr;
    EndGamePurchaseManager* bundle = nullptr;
    std::vector<int> wishes;
    std::vector<OfferData> answers;
    ModalDialogInfo question;
    int timesGoneOn = 0;
};

}  // namespace

TEST_F(RunOutTest, HeartsAreBoughtOnceAndThePlayerGoesOn) {
    while (lives->Lives() > 0) lives->ConsumeLife(true);
    SetCoins(40);
    auto* dialog = GUIManager::ShowGUI<UINoMoreLivesDialog>(GUI_NoMoreLivesDialog);
    ASSERT_TRUE(dialog);
    dialog->OnBuyClickedMsg();
    // The second click must neither buy nor charge again: 40 - 15 leaves 25.
    dialog->OnBuyClickedMsg();
    EXPECT_EQ(lives->Lives(), 5) << "they are the player's before anything is seen";
    EXPECT_EQ(Coins(), 25);
    Frames(120);
    EXPECT_EQ(timesGoneOn, 1);
}

TEST_F(RunOutTest, AHeartThatComesByItselfClosesTheOffer) {
    while (lives->Lives() > 0) lives->ConsumeLife(true);
    SetCoins(40);
    GUIManager::ShowGUI(GUI_NoMoreLivesDialog);
    Frames(60);
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_NoMoreLivesDialog));
    lives->RechargeLife();
    Frames(60);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_NoMoreLivesDialog));
    EXPECT_EQ(Coins(), 40);
    EXPECT_EQ(timesGoneOn, 0) << "the player says when to play";
}

TEST_F(RunOutTest, WhoIsShortOfCoinsBuysThemAndIsAskedAgain) {
    while (lives->Lives() > 0) lives->ConsumeLife(true);
    // One coin short of the price of 15.
    SetCoins(14);
    auto* dialog = GUIManager::ShowGUI<UINoMoreLivesDialog>(GUI_NoMoreLivesDialog);
    dialog->OnBuyClickedMsg();
    EXPECT_THAT(wishes, testing::ElementsAre(15));
    // The coin shop closes with the player still at 14 coins, so no question follows.
    NotificationCenter::Post(NotificationType::ClosedVirtualCurrencyPacksDialog);
    EXPECT_FALSE(question.onOk) << "nothing was bought there";

    dialog->OnBuyClickedMsg();
    SetCoins(24);
    NotificationCenter::Post(NotificationType::ClosedVirtualCurrencyPacksDialog);
    ASSERT_TRUE(question.onOk);
    // A copy, because question is overwritten by the next dialog and the consent is given twice.
    const std::function<void()> agree = question.onOk;
    SetCoins(10);  // spent elsewhere meanwhile
    // Consent checks the coins again: with 10 nothing is bought or taken, with 24 five hearts cost
    // 15 and leave 9.
    agree();
    EXPECT_EQ(lives->Lives(), 0);
    EXPECT_EQ(Coins(), 10);
    SetCoins(24);
    agree();
    EXPECT_EQ(lives->Lives(), 5);
    EXPECT_EQ(Coins(), 9);
}

TEST_F(RunOutTest, TheBundleIsDueAfterSomeLostLevelsForWhoHasFewCoins) {
    const int least = bundle->getEGPData().min_attempts, most = bundle->getEGPData().max_attempts;
    for (int draw = 0; draw < 20; ++draw) {
        int lost = 0;
        for (; !bundle->HasToShowBundle(); ++lost) {
            // Ends the test if the bundle never comes due; otherwise the loop would run for ever.
            ASSERT_LE(lost, most);
            NotificationCenter::Post(NotificationType::GameLost);
        }
        EXPECT_GE(lost, least);
        // One coin above the limit hides a bundle that is already due. The coins go back to 0 and
        // the losses are reset before the next round.
        SetCoins(bundle->getEGPData().max_coins + 1);
        EXPECT_FALSE(bundle->HasToShowBundle());
        SetCoins(0);
        bundle->ResetAttempts();
    }
}

TEST_F(RunOutTest, ThePaidBundleLetsTheLevelGoOn) {
    while (!bundle->HasToShowBundle()) NotificationCenter::Post(NotificationType::GameLost);
    const int jokers = Count(Item::joker);
    // Opens the offer that the paid bundle answers. Two purchases in a row must give one answer,
    // with moves for 0 coins since money has paid.
    NotificationCenter::Post(NotificationType::OfferToContinuePlaying);
    bundle->PurchaseBundle();
    bundle->PurchaseBundle();
    Frames(60);
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].moves, 5);
    EXPECT_EQ(answers[0].cost, 0);
    EXPECT_EQ(Coins(), 10);
    EXPECT_EQ(Count(Item::joker), jokers + 2);
    EXPECT_FALSE(bundle->HasToShowBundle()) << "it counts anew";
}

TEST_F(RunOutTest, ABundleThatIsConfirmedLateStillBringsItsMoves) {
    answer = Answer::PaysLater;
    while (!bundle->HasToShowBundle()) NotificationCenter::Post(NotificationType::GameLost);
    NotificationCenter::Post(NotificationType::OfferToContinuePlaying);
    bundle->PurchaseBundle();
    Frames(150);
    EXPECT_TRUE(answers.empty());
    // The offer has to outlast the silence, or the five moves would come with nothing left to
    // continue.
    EXPECT_TRUE(offers->IsOffering());
    Frames(150);
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].moves, 5);
    EXPECT_EQ(Coins(), 10);
}

TEST_F(RunOutTest, MovesThatComeAfterTheLevelAreKept) {
    answer = Answer::PaysLater;
    while (!bundle->HasToShowBundle()) NotificationCenter::Post(NotificationType::GameLost);
    NotificationCenter::Post(NotificationType::OfferToContinuePlaying);
    bundle->PurchaseBundle();
    Frames(150);  // the shop is silent
    // The player gives up before the payment is confirmed. The moves then can't go to this level
    // and come as one beginWithAdditionalMoves item.
    offers->RejectedOffer();
    Frames(300);
    EXPECT_EQ(Coins(), 10);
    EXPECT_EQ(Count(Item::beginWithAdditionalMoves), 1);
}

TEST_F(RunOutTest, WhoBoughtCoinsForMovesAndHesitatesIsStillOfferedThem) {
    SetCoins(0);
    NotificationCenter::Post(NotificationType::OfferToContinuePlaying);
    offers->OnAcceptedOfferMsg();
    ASSERT_EQ(wishes.size(), 1u);
    SetCoins(100);
    NotificationCenter::Post(NotificationType::ClosedVirtualCurrencyPacksDialog);
    ASSERT_TRUE(question.onCancel);
    // Saying no to the question is not saying no to the moves: the offer stays open, no answer
    // goes out, and accepting again still works.
    question.onCancel();
    EXPECT_TRUE(answers.empty());
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_OutOfMoves));
    offers->OnAcceptedOfferMsg();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].moves, 5);
}

TEST_F(RunOutTest, ARefusedBundleLeavesTheOfferAndTheWayOut) {
    answer = Answer::Refuses;
    while (!bundle->HasToShowBundle()) NotificationCenter::Post(NotificationType::GameLost);
    NotificationCenter::Post(NotificationType::OfferToContinuePlaying);
    bundle->PurchaseBundle();
    Frames(60);
    EXPECT_TRUE(answers.empty());
    EXPECT_TRUE(offers->IsOffering());
    offers->RejectedOffer();
    ASSERT_EQ(answers.size(), 1u);
    // Giving up is told as a cost of -1, apart from the 0 of a paid bundle.
    EXPECT_EQ(answers[0].cost, -1);
}
