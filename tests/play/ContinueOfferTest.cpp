/*
 * Plays the offer to go on after the last move: a message makes the offer, the player accepts,
 * refuses or watches a video, and one answer with cost and moves goes out. The fixture collects
 * answers and modal dialogs from their messages, so tests can check both what was said and what
 * was left unsaid. The price grows from offer to offer until GameStart resets it, which is why the
 * order of messages matters in most tests.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/launch/Feature.h"
#include "player/levels/LevelsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/EndGamePurchasePort.h"
#include "ports/MessagePayloads.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "tests/play/ReadyVideo.h"
#include "tests/player/PlayerTest.h"
#include "ui/sound/MusicManager.h"

using enum NotificationType;

struct OpenShop : StorePort {
    bool IsOpen() const override { return true; }
};

class ContinueOffer : public PlayerTest {
  protected:
    ContinueOffer() {
        NotificationCenter::AddListener({this, &ContinueOffer::OnAnswer}, UserProcessedOfferToContinuePlayingDialog);
        NotificationCenter::AddListener({this, &ContinueOffer::OnModal}, UI_ShowModalDialog);
        GameplaySettings::Instance()->continueGameOfferPrice = 5;
        GameplaySettings::Instance()->coinPacks = {100, 1000};
        SetCoins(50);
        offers = &Object::Create("offers").Add<OutOfMovesManager>();
        // Posted after the manager exists, so that it hears the start of the level and begins at
        // the lowest price.
        NotificationCenter::Post(GameStart);
    }
    ~ContinueOffer() override {
        Port<StorePort>::Register(nullptr);
        // A feature's stake may refer to a test's local variable, so it must not outlive the test.
        Features().clear();
        NotificationCenter::RemoveReceiver(this);
    }

    int Coins() const { return inventory->GetItemCount(VorlandexInventoryItem::coins); }
    // Adds the difference to what is there: from 50 coins, SetCoins(9) adds -41.
    void SetCoins(int count) { inventory->AddToItem("test", VorlandexInventoryItem::coins, count - Coins()); }
    void OnAnswer(const Notification& note) { answers.push_back(note.Get<OfferData>()); }
    void OnModal(const Notification& note) { messages.push_back(note.Get<ModalDialogInfo>()); }

    OutOfMovesManager* offers;
    ReadyVideo videos;
    std::vector<OfferData> answers;
    std::vector<ModalDialogInfo> messages;
};

TEST_F(ContinueOffer, DoublesUpToTheDearestPackAndStartsAnewWithTheLevel) {
    // The base price of 5 is doubled before the first offer, which makes 10. After 640 would come
    // 1280, but the dearest pack, 1000, is the limit.
    for (int price : {10, 20, 40, 80, 160, 320, 640, 1000, 1000}) {
        NotificationCenter::Post(OfferToContinuePlaying);
        EXPECT_EQ(offers->GetCost(), price);
        offers->RejectedOffer();
    }
    // Doubling 80 more times would overflow a 32-bit number, so the price has to stay at the
    // limit.
    for (int i = 0; i < 80; ++i) NotificationCenter::Post(OfferToContinuePlaying);
    EXPECT_EQ(offers->GetCost(), 1000);
    NotificationCenter::Post(GameStart);
    NotificationCenter::Post(OfferToContinuePlaying);
    EXPECT_EQ(offers->GetCost(), 10);
}

TEST_F(ContinueOffer, LetsTheMusicGoOnVerySoftly) {
    struct Ear {
        Ear() { NotificationCenter::AddListener({this, &Ear::OnStartedMusic}, StartedMusic); }
        ~Ear() { NotificationCenter::RemoveReceiver(this); }
        void OnStartedMusic(const Notification& note) { music = note.Get<const SoundChannel*>(); }
        const SoundChannel* music = nullptr;
    } ear;
    // The listener above is registered first, so it can't miss the message that hands over the
    // channel. With no tracks to download, the music comes from what is built in.
    Object::Create("music").Add<MusicManager>().downloadableTracks = {};
    Frames(1);
    NotificationCenter::Post(GameStart);
    Frames(11);
    ASSERT_TRUE(ear.music);
    NotificationCenter::Post(OfferToContinuePlaying);
    // The hush has two parts: the music first fades to silence, then rises to a quarter of its
    // level. Refusing the offer brings it back to full within 12 frames.
    Frames(12);
    EXPECT_EQ(ear.music->Level(), 0);
    Frames(30);
    EXPECT_NEAR(ear.music->Level(), 0.25f, 0.01f);

    offers->RejectedOffer();
    Frames(12);
    EXPECT_EQ(ear.music->Level(), 1);
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->RejectedOffer();  // at once: the hush comes too late
    Frames(40);
    EXPECT_EQ(ear.music->Level(), 1);
}

TEST_F(ContinueOffer, IsAnsweredPaidAndReportedOnce) {
    struct Ledger : AnalyticsPort {
        Ledger() { Analytics::Register(this); }
        ~Ledger() override { Analytics::Register(nullptr); }
        void TrackItemExchange(const EconomyChange& change) override { exchanges.push_back(change); }
        std::vector<EconomyChange> exchanges;
    } ledger;
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->OnAcceptedOfferMsg();
    // The first click settles the offer. Neither a second click nor a refusal may send another
    // answer, take another 10 coins or report another exchange.
    offers->OnAcceptedOfferMsg();
    offers->RejectedOffer();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].cost, 10);
    EXPECT_EQ(answers[0].moves, 5);
    EXPECT_EQ(Coins(), 40);
    ASSERT_EQ(ledger.exchanges.size(), 1u);
    // The second entry of the exchange is the price, written as a loss of coins.
    EXPECT_EQ(ledger.exchanges[0][1].value, -10);
}

TEST_F(ContinueOffer, WithoutCoinsOrAShopStaysOpenAndSaysWhy) {
    // One coin short of the price of 10, and no shop is registered, so all that can follow is a
    // message. The offer stands until it is refused, which is answered with cost -1.
    SetCoins(9);
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->OnAcceptedOfferMsg();
    EXPECT_TRUE(answers.empty());
    EXPECT_EQ(messages.size(), 1u);
    offers->RejectedOffer();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].cost, -1);
}

TEST_F(ContinueOffer, CoinsFromTheShopPayAfterAQuestion) {
    OpenShop shop;
    Port<StorePort>::Register(&shop);
    SetCoins(9);
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->OnAcceptedOfferMsg();
    NotificationCenter::Post(ClosedVirtualCurrencyPacksDialog);  // nothing bought
    EXPECT_TRUE(messages.empty());

    offers->OnAcceptedOfferMsg();
    // Plays a purchase: 59 - 9 = 50 coins were added while the shop was open, the number the
    // question names. Nothing is paid until the player agrees, and then 59 - 10 = 49 remain.
    SetCoins(59);
    NotificationCenter::Post(ClosedVirtualCurrencyPacksDialog);
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_THAT(messages[0].textKey, testing::HasSubstr("50"));
    EXPECT_TRUE(answers.empty());
    messages[0].onOk();
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(Coins(), 49);
}

TEST_F(ContinueOffer, AVideoPaysForMovesOnlyWhileTheOfferStands) {
    NotificationCenter::Post(OfferToContinuePlaying);
    offers->OnPlayVideoButtonMsg(3);
    // A video that was broken off earns nothing, but it leaves the offer open for another try.
    videos.ends(false);
    Frames(1);
    EXPECT_TRUE(answers.empty());
    ReadyVideo::GoOnline();
    offers->OnPlayVideoButtonMsg(3);
    videos.ends(true);
    // The second report finds the offer already answered. The answer has cost 0, so the 50 coins
    // stay untouched.
    videos.ends(true);
    Frames(1);
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].cost, 0);
    EXPECT_EQ(answers[0].moves, 3);
    EXPECT_EQ(Coins(), 50);
}

TEST_F(ContinueOffer, AVideoMayStandBesideTheCoinsSomeTimesADay) {
    EXPECT_FALSE(offers->CanViewAdForExtraMoves());
    RemoteValues::Replace("Extra Moves Ad Offer", Json{{"isDualOfferEnabled", true}, {"moves", 1}, {"offerCap", 2}});
    // The cap is 2, so the first two levels offer a video and the third doesn't. Each turn posts
    // GameStart, because within one level a second video is refused whatever the cap says.
    for (const bool isOffered : {true, true, false}) {
        ReadyVideo::GoOnline();
        NotificationCenter::Post(GameStart);
        NotificationCenter::Post(OfferToContinuePlaying);
        EXPECT_EQ(offers->CanViewAdForExtraMoves(), isOffered);
        EXPECT_EQ(offers->ExtraMovesOfferMoves(), 1);
        offers->OnPlayVideoButtonMsg(1);
        videos.ends(true);
        Frames(1);
        EXPECT_FALSE(offers->CanViewAdForExtraMoves()) << "once a level";
    }
    RemoteValues::ReturnToBuiltIn();
}

TEST_F(ContinueOffer, TheEndlessModeOffersLivesWhenItsRoundHasBeenSeen) {
    Template::Make("play/Level")->SetActive(true);
    LevelTemplate level = LevelsManager::Instance().GetLevel(0);
    // Works on a copy of the level, so dropping the tutorial doesn't touch the one in
    // LevelsManager.
    level.tutorial = nullptr;
    LevelView::Current()->Launch({.level = &level, .isEndless = true});
    NotificationCenter::Post(OfferToContinuePlaying);
    EXPECT_FALSE(offers->IsOffering());
    // 65 frames of 1/30 make a little over 2 seconds, time to see the round before the offer comes
    // up.
    Frames(65, 1.0 / 30);
    EXPECT_TRUE(offers->IsOffering());
    offers->OnAcceptedOfferMsg();
    ASSERT_EQ(answers.size(), 1u);
    // The endless mode gives 3, where an offer in a normal level gives 5.
    EXPECT_EQ(answers[0].moves, 3);

    NotificationCenter::Post(OfferToContinuePlaying);
    // Falls within the wait, so the delayed offer must be dropped and not appear over a level that
    // has ended.
    NotificationCenter::Post(KillLevel);
    Frames(65, 1.0 / 30);
    EXPECT_FALSE(offers->IsOffering()) << "the level is gone";
}

TEST_F(ContinueOffer, GivingUpAStreakNeedsASecondThought) {
    bool isAtStake = true;
    Features() = {{.name = "streak", .stake = [&] { return std::vector<Collected>(isAtStake ? 1 : 0); }}};
    // Makes and refuses one offer, and tells from the log whether the warning screen was asked
    // for.
    const auto warns = [&] {
        const Log::Capture log;
        NotificationCenter::Post(OfferToContinuePlaying);
        offers->RejectedOffer();
        return log.Has("GUI_WinStreakExtraMoves");  // nobody has brought that screen, so the level is lost at once
    };
    EXPECT_TRUE(warns());
    isAtStake = false;
    EXPECT_FALSE(warns());
    EXPECT_EQ(answers.size(), 2u);

    NotificationCenter::Post(OfferToContinuePlaying);
    // Having exactly the price is enough. The true passed on acceptance comes back as winStreak in
    // the answer.
    SetCoins(offers->GetCost());
    offers->OnAcceptedOfferMsg(true);
    EXPECT_TRUE(answers.back().winStreak);
}
