// What friends see of each other, and what they send.
#include "tests/PowerCut.h"

#include <random>

#include "core/time/PlayerPrefsUtils.h"
#include "play/chests/RewardChestManager.h"
#include "player/inventory/Owed.h"
#include "social/friends/AppRequests.h"
#include "social/friends/MessageCenter.h"
#include "social/friends/SocialStatusManager.h"
#include "tests/social/OnlineTest.h"

namespace {

// Counts the refreshes and keeps the ids in the order they came, repeats included, since the test
// compares the whole sequence.
struct Ear {
    int refreshed = 0;
    std::vector<std::string> came;
    void OnRefresh() { ++refreshed; }
    void OnNew(const Notification& note) {
        for (const auto& one : note.Get<std::vector<FriendOnlineStatus>>()) came.push_back(one.facebookId);
    }
};

TEST_F(OnlineTest, FriendsAreAnnouncedAsTheyComeOnline) {
    Ear ear;
    NotificationCenter::AddListener({&ear, &Ear::OnRefresh}, NotificationType::RefreshFriendsListForMultiplayer);
    NotificationCenter::AddListener({&ear, &Ear::OnNew}, NotificationType::NewFriendsOnline);
    auto& status = Object::Create("status").Add<SocialStatusManager>();
    // B stays offline throughout and so must not turn up among the announced.
    const FriendOnlineStatus a{"1", "A", true, "English"}, b{"2", "B", false, "Arabic"};
    FriendOnlineStatus away = a, inFrench = a;
    away.isOnline = false;
    inFrench.language = "French";
    // Five lists, each with B and one state of A. The first announces A, the second changes
    // nothing, the third takes A offline, the fourth brings A back and the fifth changes the
    // language: three announcements, but a refresh for every list.
    for (const auto& one : {a, a, away, a, inFrench}) status.Take({b, one});
    EXPECT_EQ(ear.refreshed, 5);
    EXPECT_EQ(ear.came, (std::vector<std::string>{"A", "A", "A"})) << "first, back again, in another language";
    // B comes first in each list taken, yet A leads in the cached one: who is online is placed
    // ahead.
    EXPECT_EQ(status.CachedFriendsOnlineStatus()->front().facebookId, "A");
    // The listeners hold the address of a local variable, so they must go before it does.
    NotificationCenter::RemoveReceiver(&ear);
}

TEST_F(OnlineTest, HeartsAreAskedForAFewTimesADayAndReachTheFriend) {
    QXPrefs::DeleteAll();
    SetOnline(true);
    // Nobody is logged in yet, so the answer is a dialog at once, with no frames run in between.
    AppRequests::RequestLives({"1006"});
    EXPECT_EQ(screen.shown.back().titleKey, "facebook.loginRequired.title");
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return identity->FriendIds().size() > 0; }) && Settle());

    // Clears the shown dialogs first, so that the title returned belongs to this request and not
    // to the one before.
    const auto ask = [&](const std::vector<std::string>& ids) {
        screen.shown.clear();
        AppRequests::RequestLives(ids);
        EXPECT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
        return screen.shown.back().titleKey;
    };
    answer = Card::End::Refused;
    EXPECT_EQ(ask({}), "facebook.lifeRequest.failed.title");
    answer = Card::End::Agreed;
    // Three requests to a friend go through and the fourth meets the limit. The refused one above
    // used up none of them, and neither it nor the fourth reaches the network, which holds exactly
    // three.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(ask({"1006"}), "facebook.lifeRequest.success.title");
    EXPECT_EQ(ask({"1006"}), "requestsLimitReached.title");
    ASSERT_EQ(world->RequestsTo("1006").size(), 3u);
    EXPECT_EQ(world->RequestsTo("1006").front().data, "type=lifedemand");
}

RequestInfo Request(const std::string& id, const std::string& sender, const std::string& data) {
    RequestInfo request;
    request.requestID = id;
    request.senderID = sender;
    request.data = data;
    return request;
}

// What lies in the inbox, by kind.
std::string Inbox() {
    std::string all;
    for (const Letter& letter : MessageCenter::Instance()->Letters()) {
        // Indexed by the value of the letter's kind, so the order must follow that enumeration. A
        // new kind needs its name at the same place.
        static constexpr const char* names[] = {"wishes ticket", "ticket", "wishes heart", "heart"};
        all += Text(all.empty() ? "" : ", ", names[static_cast<int>(letter.kind)], " ", letter.request.requestID);
    }
    return all;
}

TEST_F(OnlineTest, LettersAreSortedAndTheRestIsThrownAway) {
    SetOnline(true);
    int told = 0, announced = 0;
    // The counter unregisters itself in the deleter of the shared pointer, so it stops listening
    // when the test ends, also after a failed assertion. It holds a reference to the number, which
    // therefore has to be declared before the pointer.
    const auto count = [&](int& number, NotificationType type) {
        struct Counter {
            int& number;
            void Hear() { ++number; }
        };
        auto* counter = new Counter{number};
        NotificationCenter::AddListener({counter, &Counter::Hear}, type);
        return std::shared_ptr<Counter>(counter, [](Counter* one) {
            NotificationCenter::RemoveReceiver(one);
            delete one;
        });
    };
    const auto a = count(told, NotificationType::UpdateMessageCenter);
    const auto b = count(announced, NotificationType::ShowNewFacebookRequestBanner);
    // Letters 2 and 3 name no type, 6 has one that can't be read, and 4 brings a ticket to
    // somebody who isn't at the gate. Letter 1 is kept despite its capitals, and 5 although its
    // type comes second.
    const std::vector<RequestInfo> batch = {Request("1", "A", "type=LifeGift"),
                                            Request("2", "A", "invite"),
                                            Request("3", "A", ""),
                                            Request("4", "A", "type=ticketgift"),
                                            Request("5", "B", "level=3,type=lifedemand"),
                                            Request("6", "B", "type=a=b"),
                                            Request("7", "B", "type=ticketdemand")};
    MessageCenter& inbox = *MessageCenter::Instance();
    inbox.OnReceivedFacebookRequests(batch);
    // The same list again must not double the letters, and the empty answer after it must not
    // clear them.
    inbox.OnReceivedFacebookRequests(batch);
    inbox.OnReceivedFacebookRequests({});  // the network didn't answer
    EXPECT_EQ(Inbox(), "wishes ticket 7, wishes heart 5, heart 1") << "tickets are only for who stands at the gate";
    EXPECT_EQ(announced, 0);
    // A list that did come is taken as the whole truth: 5 and 7 are missing from it and leave the
    // inbox. Letter 8 is new and is announced, while those of the first list were not.
    inbox.OnReceivedFacebookRequests({{batch[0], Request("8", "C", "type=lifegift")}});
    EXPECT_EQ(Inbox(), "heart 1, heart 8") << "the others have been answered on another device";
    EXPECT_EQ(announced, 1);
    // A lower bound, as the number of updates for one list isn't part of the promise.
    EXPECT_GE(told, 2);
}

TEST_F(OnlineTest, AGiftThatWasSentAgainLiesInTheInboxOnce) {
    SetOnline(true);
    MessageCenter& inbox = *MessageCenter::Instance();
    inbox.OnReceivedFacebookRequests({{Request("1", "A", "type=lifegift,answers=7")}});
    // Letter 2 repeats both the sender and the "answers" mark of letter 1, so it is the same gift
    // sent again. Letter 3 has the mark but another sender, and 4 has the sender but no mark, so
    // both count as gifts of their own.
    inbox.OnReceivedFacebookRequests(
        {{Request("1", "A", "type=lifegift,answers=7"), Request("2", "A", "type=lifegift,answers=7"),
          Request("3", "B", "type=lifegift,answers=7"), Request("4", "A", "type=lifegift")}});
    EXPECT_EQ(Inbox(), "heart 1, heart 3, heart 4");
    EXPECT_EQ(inbox.PendingLives(), 3);
}

class HeartsTest : public OnlineTest {
  protected:
    // Three hearts are taken away to leave room for a gift, and both letters are at the network
    // before the login fetches them. EXPECT is used because ASSERT returns a value-less return,
    // which a constructor doesn't allow in googletest.
    HeartsTest() {
        SetOnline(true);
        inventory->Exchange("test", {{VorlandexInventoryItem::lives, -3}});
        for (const char* kind : {"lifedemand", "lifegift"}) {
            world->Send({.id = {}, .from = "1006", .to = "1005", .message = {}, .data = Text("type=", kind)});
        }
        LogInAs("1005");
        EXPECT_TRUE(FramesUntil([] { return MessageCenter::Instance()->PendingRequests() == 2; }));
    }
    // A copy, because the letter may leave the inbox while it is being answered. Wishes are sorted
    // before hearts, so the wish comes first.
    static Letter Next() { return MessageCenter::Instance()->Letters().front(); }
    // Twice, as a player does who opens the inbox anew meanwhile.
    bool Answer(const Letter& letter) {
        int answers = 0;
        bool isDone = false;
        const auto take = [&](bool one) {
            ++answers;
            isDone |= one;
        };
        MessageCenter::Instance()->Answer(letter, take);
        // Asked again before the first answer has come. Both callbacks are awaited, as they write
        // to variables of this method; it is enough that one of them reports success.
        MessageCenter::Instance()->Answer(letter, take);
        EXPECT_TRUE(FramesUntil([&] { return answers == 2; }));
        return isDone;
    }
    int Lives() const { return inventory->GetItemCount(VorlandexInventoryItem::lives); }
};

TEST_F(HeartsTest, EachIsGivenAndTakenOnce) {
    const int before = Lives();
    EXPECT_TRUE(Answer(Next()));
    // Two taps, but a single gift to the friend. Its "answers=" mark lets the friend's game know
    // it again if it has to be sent twice.
    EXPECT_EQ(world->RequestsTo("1006").size(), 1u);
    EXPECT_TRUE(world->RequestsTo("1006").front().data.starts_with("type=lifegift,answers="));
    const Letter gift = Next();
    EXPECT_TRUE(Answer(gift));
    EXPECT_EQ(Lives(), before + 1);
    ASSERT_TRUE(FramesUntil([&] { return world->RequestsTo("1005").empty(); }));
    EXPECT_EQ(Inbox(), "");
    // This list was made before the gift was deleted, so a letter already dealt with must not come
    // back through it.
    MessageCenter::Instance()->OnReceivedFacebookRequests({{gift.request}});
    EXPECT_EQ(Inbox(), "") << "a list that was on its way";
}

TEST_F(HeartsTest, AnAnswerThatIsLostCostsNothing) {
    const int before = Lives();
    const Letter wish = Next(), gift = MessageCenter::Instance()->Letters().back();
    // The request is carried out and its answer is lost: two gifts lie at the friend's in the end,
    // though the first attempt counted as failed. Both carry the same mark, so the friend receives
    // one heart.
    server.Order("/socialnetwork/v3.0/apprequests", DevFault::Broken);
    EXPECT_FALSE(Answer(wish));
    EXPECT_EQ(screen.shown.back().titleKey, "facebook.lifeGiftRequest.failed.title");
    EXPECT_TRUE(Answer(wish));
    const std::vector<FriendRequest> sent = world->RequestsTo("1006");
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[0].data, sent[1].data) << "the friend's game counts them once";

    // Here it is the answer to the deletion that is lost. The heart is still paid, and once, in
    // spite of the two taps.
    server.Order("/socialnetwork/v3.0/" + gift.request.requestID, DevFault::Broken);
    EXPECT_TRUE(Answer(gift));
    EXPECT_EQ(Lives(), before + 1);
}

// The player's other device was faster.
TEST_F(HeartsTest, AHeartThatIsGoneIsNotPaid) {
    const int before = Lives();
    const Letter gift = MessageCenter::Instance()->Letters().back();
    // Deleted behind the game's back. Taking the heart depends on this letter still being there,
    // so nothing is paid and nothing remains owed.
    ASSERT_TRUE(world->DeleteRequest(gift.request.requestID, "1005"));
    EXPECT_FALSE(Answer(gift));
    EXPECT_EQ(screen.shown.back().titleKey, "facebook.lifeAccept.failed.title");
    ASSERT_TRUE(FramesUntil([] { return MessageCenter::Instance()->PendingRequests() == 1; }));
    EXPECT_EQ(Lives(), before);
    EXPECT_TRUE(Owed::Open().empty());
}

TEST_F(HeartsTest, AFullPurseLeavesTheGiftWhereItIs) {
    // Gives back the three hearts the constructor took, so there is no room left.
    inventory->Exchange("test", {{VorlandexInventoryItem::lives, 3}});
    // Starts as true, so the false below proves that the callback was called, and at once, since
    // no frame runs in between. The letter stays at the network for later.
    bool isDone = true;
    const Letter gift = MessageCenter::Instance()->Letters().back();
    MessageCenter::Instance()->Answer(gift, [&](bool one) { isDone = one; });
    EXPECT_FALSE(isDone);
    EXPECT_EQ(screen.shown.back().titleKey, "ticketGift.livesFull.title");
    EXPECT_EQ(MessageCenter::Instance()->PendingRequests(), 2);
}

// The game may end at any moment between the tap and the last answer.
TEST_F(HeartsTest, WhatWasInterruptedIsFinishedByTheNextRun) {
    const int before = Lives();
    // Each round lets the game live one frame longer than the last, from none to eleven, so the
    // end falls on a different step of the exchange each time.
    for (int frames = 0; frames < 12 && !world->RequestsTo("1005").empty(); ++frames) {
        for (const Letter& letter : MessageCenter::Instance()->Letters()) {
            MessageCenter::Instance()->Answer(letter, [](bool) {});
        }
        for (int i = 0; i < frames; ++i) {
            RunFrame(0.01);
            usleep(200);
        }
        // Ends the game and starts it again from the preferences on the disk, so what was begun
        // can be known from there alone. The chest manager is needed in the new run, as it pays
        // what is owed.
        EndGame();
        Preferences::Open(folder / "phone" / "preferences");
        Start();
        Object::Create("chests").Add<RewardChestManager>();
        ASSERT_TRUE(Settle());
        RunFrame(0.01);
    }
    ASSERT_TRUE(FramesUntil([&] { return world->RequestsTo("1005").empty(); }));
    EXPECT_EQ(Lives(), before + 1);
}

// What the network has forgotten is there at the next start, once.
TEST_F(HeartsTest, OutliveAPowerCut) {
    // Ends the fixture's own run, so that every run from here on starts through begin().
    EndGame();
    PowerCut power(folder);
    const auto begin = [this] {
        StartOn("phone");
        Object::Create("chests").Add<RewardChestManager>();
        return FramesUntil([this] { return identity->IsLoggedIn() && HasSettled(); });
    };
    const auto answerAll = [] {
        for (const Letter& letter : MessageCenter::Instance()->Letters()) {
            MessageCenter::Instance()->Answer(letter, [](bool) {});
        }
    };
    ASSERT_TRUE(begin());
    // A fixed seed, so the same numbers of frames are drawn each time.
    std::mt19937 random(3);
    int told = 0;
    for (int round = 0, rounds = PowerCut::Rounds(12); round < rounds; ++round) {
        // Finishes whatever the last round left, and the old gifts to 1006 are deleted next, so
        // that the counts at the end belong to this round.
        ASSERT_TRUE(FramesUntil([&] {
            answerAll();
            return world->RequestsTo("1005").empty() && MessageCenter::Instance()->PendingRequests() == 0;
        }));
        for (const FriendRequest& old : world->RequestsTo("1006")) world->DeleteRequest(old.id, "1006");
        const int full = LiveManager::Instance()->MaxRechargeableLives();
        // Leaves one heart missing. With 5 as the full number and 3 in the purse, 5 - 1 - 3 adds
        // one and makes 4, so the gift fills it exactly.
        inventory->Exchange("test", {{VorlandexInventoryItem::lives, full - 1 - Lives()}});
        // The starting count must survive the cut, or an older one could come back with the files
        // and spoil the comparison.
        ASSERT_TRUE(Preferences::SaveForGood());
        for (const char* kind : {"lifedemand", "lifegift"}) {
            world->Send({.id = {}, .from = "1006", .to = "1005", .message = {}, .data = Text("type=", kind)});
        }
        ASSERT_TRUE(FramesUntil([] { return MessageCenter::Instance()->PendingRequests() == 2; }));
        answerAll();
        for (auto frames = random() % 40; frames > 0; --frames) {
            RunFrame(0.01);
            usleep(100);
        }
        // Taken before EndGame(), which may still write. Leave() then puts these files in place,
        // so the next run finds what the cut left and not what an orderly end would have saved.
        const PowerCut::Files left = power.Left();
        // Counts the rounds in which the network had already forgotten a letter at the moment of
        // the cut. At the end there must be at least one, or the hard case was not met.
        told += world->RequestsTo("1005").size() < 2;
        EndGame();
        power.Leave(left);
        ASSERT_TRUE(begin());
        ASSERT_TRUE(FramesUntil([&] {
            answerAll();
            return world->RequestsTo("1005").empty();
        }));
        // A few more frames, so that a heart paid twice or late would show in the count.
        for (int i = 0; i < 10; ++i) RunFrame(0.01);
        ASSERT_EQ(Lives(), full) << "cut " << round;
        // A gift may have been sent again after the cut, but with the same data, so the set still
        // holds one.
        std::set<std::string> given;
        for (const FriendRequest& gift : world->RequestsTo("1006")) given.insert(gift.data);
        ASSERT_EQ(given.size(), 1u) << "cut " << round;
    }
    EXPECT_GT(told, 0);
}

}  // namespace
