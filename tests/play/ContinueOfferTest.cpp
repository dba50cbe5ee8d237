#include "core/messages/NotificationCenter.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "ports/MessagePayloads.h"
#include "tests/play/PlayerTest.h"

using enum NotificationType;

class ContinueOffer : public PlayerTest {
  protected:
    ContinueOffer() {
        NotificationCenter::AddListener({this, &ContinueOffer::OnAnswer}, UserProcessedOfferToContinuePlayingDialog);
        GameplaySettings::Instance()->continueGameOfferPrice = 5;
        GameplaySettings::Instance()->coinPacks = {100, 1000};
        inventory->AddToItem(VorlandexInventoryItem::coins, 50 - Coins());
        offers = &Object::Create("offers").Add<OutOfMovesManager>();
        NotificationCenter::Post(GameStart);
    }
    ~ContinueOffer() override { NotificationCenter::RemoveReceiver(this); }

    int Coins() const { return inventory->GetItemCount(VorlandexInventoryItem::coins); }
    void OnAnswer(const Notification& note) { answers.push_back(note.Get<OfferData>()); }

    OutOfMovesManager* offers;
    std::vector<OfferData> answers;
};

TEST_F(ContinueOffer, DoublesUpToTheDearestPackAndStartsAnewWithTheLevel) {
    for (int price : {10, 20, 40, 80, 160, 320, 640, 1000, 1000}) {
        NotificationCenter::Post(OfferToContinuePlaying);
        EXPECT_EQ(offers->GetCost(), price);
        offers->RejectedOffer();
    }
    for (int i = 0; i < 80; ++i) NotificationCenter::Post(OfferToContinuePlaying);
    EXPECT_EQ(offers->GetCost(), 1000);
    NotificationCenter::Post(GameStart);
    NotificationCenter::Post(OfferToContinuePlaying);
    EXPECT_EQ(offers->GetCost(), 10);
}

TEST_F(ContinueOffer, IsAnsweredAndPaidOnce) {
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->OnAcceptedOfferMsg();
    offers->OnAcceptedOfferMsg();
    offers->RejectedOffer();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].cost, 10);
    EXPECT_EQ(answers[0].moves, 5);
    EXPECT_EQ(Coins(), 40);
}

TEST_F(ContinueOffer, StaysOpenWithoutTheCoins) {
    inventory->SubToItem(VorlandexInventoryItem::coins, 41);
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->OnAcceptedOfferMsg();
    EXPECT_TRUE(answers.empty());
    EXPECT_EQ(Coins(), 9);
    offers->RejectedOffer();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].cost, -1);
}
