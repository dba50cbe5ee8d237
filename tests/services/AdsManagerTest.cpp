// Videos as the game sees them: what is paid, and that the game always goes on.
#include "services/ads/AdsManager.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "levels/MapProgress.h"
#include "play/videos/IslandGate.h"
#include "play/videos/RewardedVideo.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/vendors/LocalAds.h"
#include "publisher_sdk/vendors/LocalSupport.h"
#include "tests/player/PlayerTest.h"

namespace {

using Quorvane::AdType;
using Quorvane::LocalAds;
using Quorvane::QuorvaneSDK;
using enum NotificationType;
using enum VorlandexInventoryItem;

// The test plays the network, the advertiser and the person watching. Pings are handed in, a video
// is only a kept callback, and blocking covers and dialogs are counted from the notifications that
// would show them.
class AdsManagerTest : public PlayerTest {
  protected:
    AdsManagerTest() { Begin(0); }
    ~AdsManagerTest() override {
        // Enough failed pings to count as disconnected, so that no connection is left over for the
        // next test. The turns and remote values are shared as well and are put back.
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) network->hasPing(false);
        NotificationCenter::RemoveReceiver(this);
        LocalAds::turns.clear();
        RemoteValues::ReturnToBuiltIn();
    }

    // A session of a player who has won so many levels.
    void Begin(int wonLevels) {
        StartGame();
        // Tests call Begin more than once. Without removing the old listeners first, each cover
        // would be counted twice.
        NotificationCenter::RemoveReceiver(this);
        NotificationCenter::AddListener({this, &AdsManagerTest::OnCover}, UI_ShowBlockingThrobbler);
        NotificationCenter::AddListener({this, &AdsManagerTest::OnUncover}, UI_HideBlockingThrobbler);
        NotificationCenter::AddListener({this, &AdsManagerTest::OnMessage}, UI_ShowModalDialog);
        Object& managers = Object::Create("ads");
        managers.Add<StatsManager>();
        // Posted when the statistics are already there to take the number and before the ads
        // manager is added, which so begins with a player who has these levels.
        NotificationCenter::Post(NumOfLevelsCompleted, wonLevels);
        managers.Add<AdsManager>();
        // The object is inactive so that it doesn't ask the real network; it knows only what
        // hasPing tells it.
        network = &Object::CreateInactive("network").Add<ConnectivityPollManager>();
        network->hasPing(true);
        // Instead of showing a card, its answer is kept. Calling card(true) means watched to the
        // end, card(false) closed early; while it is empty, no video is on.
        LocalAds::showCard = [this](AdType, LocalAds::Answer answer) { card = std::move(answer); };
        QuorvaneSDK::Ads().InitAds("player");
        Frames(5);
    }

    void OnCover() { ++covers; }
    void OnUncover() { --covers; }
    void OnMessage(const Notification& note) { messages.push_back(note.Get<ModalDialogInfo>()); }
    // Covers are put on and taken off in pairs, so zero means the screen is free. Time also has to
    // run at normal speed.
    bool DoesGameGoOn() const { return covers == 0 && Clock::Scale() == 1; }

    // With a coin for it.
    void Watch() {
        answers.clear();
        messages.clear();
        card = {};
        WatchVideo("Life", {.reason = "test", .contents = {{coins, 1}}},
                   [this](bool paid) { answers.push_back(paid); });
        // Checked before any frame has run: the game must stand still from the moment a video is
        // asked for. The frames after it give the card time to appear.
        EXPECT_FALSE(DoesGameGoOn());
        Frames(3);
    }

    const Log::Capture quiet;
    ConnectivityPollManager* network = nullptr;
    LocalAds::Answer card;  // looked at
    std::vector<bool> answers;
    std::vector<ModalDialogInfo> messages;
    int covers = 0;
};

TEST_F(AdsManagerTest, WhateverBecomesOfAVideoTheGameGoesOnAndItPaysOnce) {
    // One way a video can go: what the advertiser does, what happens then, whether the reward is
    // paid and which title the player reads, if any.
    struct Case {
        const char* name;
        LocalAds::Turn turn;
        std::function<void()> happens;
        bool pays;
        const char* says;
    };
    // An hour passes while the game is in the background. It must not count as time spent waiting,
    // or a video would be given up as soon as the player returns.
    const auto leaveAndComeBack = [] {
        World::Tell(&Component::OnApplicationPause, true);
        Clock::Advance(3600);
        World::Tell(&Component::OnApplicationPause, false);
        Frames(1);
    };
    using enum LocalAds::Turn;
    // A card that was shown is given up only after a long time, here within 1800 frames, since a
    // video may be long. A request without any answer is given up within 90.
    const Case cases[] = {
        {"watched", Card, [&] { card(true); }, true, ""},
        {"closed early", Card, [&] { card(false); }, false, "unfinishedAd.title"},
        {"away in the middle", Card,
         [&] {
             leaveAndComeBack();
             card(true);
         },
         true, ""},
        {"never closed", Card, [] { Frames(1800); }, false, "adFailed.title"},
        {"cannot be shown", Fails, [] {}, false, "adFailed.title"},
        {"no answer", Silent, [] { Frames(90); }, false, "adFailed.title"},
        {"away without an answer", Silent,
         [&] {
             leaveAndComeBack();
             Frames(90);
         },
         false, "adFailed.title"},
    };
    int owned = 0;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        Frames(250);  // after one that failed no other is offered for a while
        LocalAds::turns = {one.turn};
        Watch();
        one.happens();
        Frames(15);
        EXPECT_TRUE(DoesGameGoOn());
        // Exactly one answer, so the caller is neither forgotten nor told twice when a late answer
        // follows a time limit.
        EXPECT_EQ(answers, std::vector{one.pays});
        EXPECT_EQ(messages.empty() ? "" : messages[0].titleKey, one.says);
        // The coins add up over the cases: 1 after "watched", 2 after "away in the middle", and
        // still 2 at the end.
        owned += one.pays;
        EXPECT_EQ(inventory->GetItemCount(coins), owned);
    }
}

TEST_F(AdsManagerTest, TheVideoFollowsTheQuestionForConsent) {
    // The process id in the name keeps test programs that run side by side out of each other's
    // files.
    const std::string data = testing::TempDir() + Text("consent_", getpid());
    Files::SetDataFolder(data);
    std::function<void(bool)> answer;
    // The question stays open until the test calls the kept function.
    Quorvane::LocalSupport::showAlert = [&](const auto& question, auto told) {
        EXPECT_TRUE(question.isAwaited);
        answer = std::move(told);
    };
    // The campaigns are written before the game begins, because they are read at its start.
    const auto begin = [&](const char* actions) {
        Files::Write(data + "/campaigns.json",
                     Text(R"({"groups": {"GDPR Popout Enabled": true}, "onEvents": [)", actions, "]}"));
        Begin(0);
        Watch();
    };
    // The group for the question is on, but no campaign asks it. The video then has to fail within
    // the 60 frames and not wait for an answer that can't come.
    begin("");
    Frames(60);
    EXPECT_TRUE(DoesGameGoOn()) << "nobody asks";
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_EQ(messages.at(0).titleKey, "adFailed.title");

    begin(R"({"id": "consent", "event": "ask_adsconsent", "name": "QV SetAdsConsent", "message": {"text": "May they?"},
              "arguments": {"HasConsent": true}, "argumentsOfNo": {"HasConsent": false}})");
    ASSERT_TRUE(answer);
    EXPECT_EQ(covers, 0) << "the question can be answered";
    // Longer than the 60 frames above: an open question has no time limit, and no video may come
    // before its answer.
    Frames(100);
    EXPECT_FALSE(card);
    // A "no" concerns only advertising aimed at the person. The video still follows and is paid
    // for.
    answer(false);
    Frames(3);
    EXPECT_FALSE(Quorvane::ConsentHelper::AdTargeting().Value());
    ASSERT_TRUE(card);
    card(true);
    Frames(3);
    EXPECT_EQ(answers, std::vector{true});
    EXPECT_TRUE(DoesGameGoOn());
    // The function refers to variables of this test and must not outlive them.
    Quorvane::LocalSupport::showAlert = {};
    Files::SetDataFolder({});
}

// One visit to the map. The first row below meets all conditions; each other row changes one
// thing: 11 wins instead of 10, no win just before, a purchase, the first session, or 9 levels
// instead of 12.
struct Day {
    int wonLevels, wins;
    bool hasJustWon, hasBought, isFirst;
    bool isShown;
};

TEST_F(AdsManagerTest, BetweenLevelsOneComesToPlayersWhoKnowTheGameAndNeverPaid) {
    for (const auto& [wonLevels, wins, hasJustWon, hasBought, isFirst, isShown] :
         std::initializer_list<Day>{{12, 10, true, false, false, true},
                                    {12, 11, true, false, false, false},
                                    {12, 10, false, false, false, false},
                                    {12, 10, true, true, false, false},
                                    {12, 10, true, false, true, false},
                                    {9, 10, true, false, false, false}}) {
        SCOPED_TRACE(Text(wonLevels, " levels, ", wins, " wins, ", hasJustWon, hasBought, isFirst));
        // Clears what earlier rows left behind, above all the purchase. The session number has to
        // be written before Begin, as the start reads it.
        QXPrefs::DeleteAll();
        QXPrefs::SetInt("session_id", isFirst ? 1 : 2);
        Begin(wonLevels);
        if (hasBought) NotificationCenter::Post(PurchaseSuccessful, std::string("coins_1"));
        StatsManager::Find()->SetTotalWins(wins);
        card = {};
        // A win and a look at the map right after the start bring no video, even in the row where
        // all else is right.
        NotificationCenter::Post(GameWon);  // the game was closed during its bonuses
        NotificationCenter::Post(ViewingMap);
        Frames(3);
        EXPECT_FALSE(card) << "not while the game starts";
        if (hasJustWon) NotificationCenter::Post(GameWon);
        NotificationCenter::Post(ViewingMap);
        Frames(3);
        EXPECT_EQ(static_cast<bool>(card), isShown);
        // Time stands still behind the video and runs again once the card is answered, which the
        // check of DoesGameGoOn below confirms.
        EXPECT_EQ(Clock::Scale(), isShown ? 0 : 1) << "the map waits";
        if (card) card(true);
        Frames(3);
        EXPECT_TRUE(DoesGameGoOn());
        card = {};
        // Looking at the map again without a new win must not bring a second video.
        NotificationCenter::Post(ViewingMap);
        Frames(3);
        EXPECT_FALSE(card) << "once";
    }
}

TEST_F(AdsManagerTest, TheGateOfAnIslandOpensForAVideoAndForThoseWhoCanHaveNone) {
    constexpr int level = 40;
    // The group is changed as a copy and put back whole, so its other settings stay as they are.
    // The destructor returns to the built-in values.
    Json settings = RemoteValues::Group("Ads");
    settings["islandAdGateEnabled"] = true;
    RemoteValues::Replace("Ads", settings);
    NotificationCenter::Post(NumOfLevelsCompleted, level);
    MapProgress().UnlockUpTo(41);
    // The offer is a dialog, and calling its onOk is the tap on the button. The list is emptied
    // first because this runs twice and at(0) must be the new dialog.
    const auto tapAndWatch = [&] {
        messages.clear();
        IslandGate::OfferVideo(level);
        messages.at(0).onOk();
        Frames(3);
    };
    EXPECT_FALSE(IslandGate::IsClosed(level + 1)) << "not at the start of the island";
    ASSERT_TRUE(IslandGate::IsClosed(level));
    tapAndWatch();
    card(false);
    Frames(15);
    // A video closed early doesn't open the gate.
    EXPECT_TRUE(IslandGate::IsClosed(level));

    // While there are no videos the gate counts as open, but only for that time. The video tried
    // next fails, and after that it stays open although videos are to be had again.
    LocalAds::hasVideos = false;
    EXPECT_FALSE(IslandGate::IsClosed(level)) << "nobody is shut out";
    LocalAds::hasVideos = true;
    LocalAds::turns = {LocalAds::Turn::Fails};
    tapAndWatch();
    Frames(300);
    EXPECT_FALSE(IslandGate::IsClosed(level)) << "it is open for good";
}

}  // namespace
