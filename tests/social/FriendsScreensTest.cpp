// What friends see of each other's scores, and whom the player asks, invites and welcomes.
#include "core/net/Servers.h"
#include "engine/object/Template.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/inventory/Owed.h"
#include "social/account/LoginToFacebookOrPlayAsGuestDialog.h"
#include "social/account/RegisterEmailDialog.h"
#include "social/account/UISetNameForLeaderboardDialog.h"
#include "social/friends/FacebookFriendsSelectorDialog.h"
#include "social/friends/FriendsBeatenDialog.h"
#include "social/friends/FriendsDoor.h"
#include "social/friends/Invitations.h"
#include "social/match/MultiplayerManager.h"
#include "social/scores/ElementFacebookRankingPanel.h"
#include "tests/social/OnlineTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

// Wiping the stored preferences first keeps what an earlier test left there from counting. Level 3
// stays selected unless a test picks another, and the ranking test puts its score on the same
// level.
class FriendsScreens : public OnlineTest {
  protected:
    FriendsScreens() {
        QXPrefs::DeleteAll();
        Object::Create("launcher").Add<LevelLauncher>().SelectLevel(3);
        Object::Create("windows").Add<WindowsManager>();
        Object::Create("door").Add<FriendsDoor>();
        SetOnline(true);
    }
    // Waits for the friends and for the game to settle. A failed ASSERT_TRUE returns from this
    // helper alone, so the calling test still runs on and fails at its own expectations.
    void LogInAndSettle(const std::string& newPerson) {
        LogInAs(newPerson);
        ASSERT_TRUE(FramesUntil([this] { return !identity->FriendIds().empty() && HasSettled(); }));
    }
    static std::string TextOf(const Object& card, const char* part) { return card.FindChild(part)->Get<Label>()->text; }
    // Looks at the last dialog alone, so an older one with the same title doesn't count. With
    // nothing shown it is false, and back() isn't called on an empty list.
    bool HasSaid(std::string_view titleKey) const {
        return !screen.shown.empty() && screen.shown.back().titleKey == titleKey;
    }
};

// ---- the ranking of a level

class Ranking : public FriendsScreens {
  protected:
    // The level is read from the launcher, so a test that wants one other than 3 selects it before
    // it calls this.
    Object& Open() {
        Object& panel = *Template::Make("social/Ranking");
        panel.SetActive(true);
        return panel;
    }
    static bool Shows(const Object& panel, const char* part) { return panel.FindChild(part)->IsActive(); }
    // The cards lie in order of rank: child 0 is the first place.
    static const Object& Rows(const Object& panel) {
        return *panel.FindChild("scores")->FindChild("window")->FindChild("sheet")->FindChild("rows");
    }
};

TEST_F(Ranking, ShowsWhoIsAheadAndChangesWithAScore) {
    Object& panel = Open();
    EXPECT_FALSE(Shows(panel, "shore"));
    LogInAndSettle("1005");
    ASSERT_TRUE(FramesUntil([&] { return Shows(panel, "scores"); })) << "a login while it is open is enough";
    // Kept as a text and not as a card, since the rows may be filled anew when the panel opens
    // again.
    const std::string best = TextOf(*Rows(panel).Children().front(), "name");

    // The score goes straight to the server's world, so the game doesn't know of it. Closing and
    // opening the panel is what makes it show the new order.
    world->TakeScore(identity->ServerUserId(), 3, 99'000);
    panel.SetActive(false);
    panel.SetActive(true);
    ASSERT_TRUE(FramesUntil([&] { return Shows(panel, "scores"); }));
    // "scores" may still be showing from the first opening, so this gives the new list time to
    // arrive. The result isn't checked, as the expectations below judge the rows themselves.
    FramesUntil([&] { return Rows(panel).Children().size() >= 4; });
    EXPECT_NE(best, "HANA");
    EXPECT_EQ(TextOf(*Rows(panel).Children()[0], "name"), "HANA");
    EXPECT_EQ(TextOf(*Rows(panel).Children()[0], "score"), "99,000");
    // The former leader has moved down by one place and isn't lost from the list.
    EXPECT_EQ(TextOf(*Rows(panel).Children()[1], "name"), best);
}

TEST_F(Ranking, WhereNobodyHasPlayedThePlayerStandsAlone) {
    // Comes before Open(), so that the panel asks for this level from the start. The single row
    // left is the player's, with a score of 0.
    LevelLauncher::Instance()->SelectLevel(90);
    LogInAndSettle("1005");
    Object& panel = Open();
    ASSERT_TRUE(FramesUntil([&] { return Shows(panel, "scores"); }));
    ASSERT_EQ(Rows(panel).Children().size(), 1u);
    EXPECT_EQ(TextOf(*Rows(panel).Children()[0], "score"), "0");
}

TEST_F(Ranking, OffersADuelOnlyWhereOneCanBePlayed) {
    LogInAndSettle("1005");
    Object& panel = Open();
    ASSERT_TRUE(FramesUntil([&] { return Shows(panel, "scores") && Rows(panel).Children().size() >= 2; }));
    // The comparison serves as an index: if row 0 is the player's, it is true and picks row 1,
    // otherwise row 0. Either way the card belongs to a friend, which is why two rows are awaited
    // first.
    Object& rival = *Rows(panel).Children()[TextOf(*Rows(panel).Children()[0], "name") == "HANA"];
    auto& card = *rival.Get<ElementFacebookRankingUser>();
    card.OnTapped();
    EXPECT_TRUE(Shows(rival, "sendLife"));
    EXPECT_FALSE(Shows(rival, "challenge"));
    // After the first tap there was no MultiplayerManager in the world and no duel on the card. It
    // is made between the second tap and the third, after which the duel must be offered.
    card.OnTapped();
    Object::Create("match").Add<MultiplayerManager>();
    card.OnTapped();
    EXPECT_TRUE(Shows(rival, "challenge"));
}

TEST_F(Ranking, SaysWhenTheScoresDontCome) {
    LogInAndSettle("1005");
    // Turned away after the login, so that the login still succeeds and the failure falls on what
    // the panel asks for.
    Servers::Set(Servers::gameServer, server.Url("nowhere/"));
    Object& panel = Open();
    EXPECT_TRUE(FramesUntil([&] { return Shows(panel, "failed"); }));
}

// A friend counts as passed when the old score is not above theirs and the new one is higher. From
// 300 to 400 passes C, who has 300, while from 500 to 500 passes nobody, though B has 500. In the
// last case the new score of 800 is more than the 700 listed for "me", so the list can't belong to
// it and the result is empty.
TEST(FriendsBeaten, AreThoseBetweenTheOldScoreAndTheNewOne) {
    const auto score = [](const char* id, int points) { return Score{.user = {id, id, ""}, .score = points}; };
    const std::vector<Score> all = {score("A", 900), score("me", 700), score("B", 500), score("C", 300)};
    const auto passed = [&all](int before, int now) {
        std::string names;
        for (const Score& one : FriendsBeatenDialog::JustPassed(all, "me", before, now)) names += one.user.id;
        return names;
    };
    EXPECT_EQ(passed(0, 700), "BC");
    EXPECT_EQ(passed(400, 700), "B");
    EXPECT_EQ(passed(500, 500), "");
    EXPECT_EQ(passed(300, 400), "C");
    EXPECT_EQ(passed(0, 800), "") << "the score of another account";
}

TEST_F(FriendsScreens, AJourneyBeyondTheDrawnIslandsHasANameToo) {
    // One journey lies at level 20 and the other at 650, so both labels are tested in one dialog.
    // A label beginning with "map." has the shape of a text key and not of a name.
    JourneysDialog::Ask({.nextLevel = 20}, {.nextLevel = 650}, [](bool) {});
    const Object& cards = *World::FindFirst<JourneysDialog>()->Host().FindChild("panel/cards");
    for (const char* island : {"device/island", "account/island"}) {
        EXPECT_FALSE(TextOf(cards, island).starts_with("map.")) << TextOf(cards, island);
    }
}

// ---- hearts and invitations

TEST_F(FriendsScreens, WhoeverIsTickedIsAskedForAHeart) {
    LogInAndSettle("1005");
    NotificationCenter::Post(NotificationType::ShowFacebookRequestLivesDialog);
    auto* selector =
        GUIManager::ShowGUI<FacebookFriendsSelectorDialog>(SRResources::CanvasScreens::GUI_FriendsSelectorDialog);
    const Object* rows = selector->Host()
                             .FindChild("panel")
                             ->FindChild("top")
                             ->FindChild("people")
                             ->FindChild("window")
                             ->FindChild("sheet")
                             ->FindChild("rows");
    ASSERT_TRUE(FramesUntil([&] { return rows->Children().size() == 6; })) << "those who don't play yet are among them";
    // Everybody is ticked when the dialog opens, so this unticks them all, and sending then ends
    // in the error. The click on row 1 afterwards ticks friend 1002 alone, which is why 1001 gets
    // nothing.
    selector->OnSelectAllMsg();
    selector->SendRequestsMsg();
    EXPECT_TRUE(HasSaid("inviteFriendsError.title"));
    rows->Children()[1]->Get<FriendInviteItem>()->OnClick();
    selector->SendRequestsMsg();
    ASSERT_TRUE(FramesUntil([&] { return HasSaid("facebook.lifeRequest.success.title"); }));
    EXPECT_EQ(world->RequestsTo("1002").size(), 1u);
    EXPECT_TRUE(world->RequestsTo("1001").empty());
}

TEST_F(FriendsScreens, ANoOrNoAnswerAtAllEndsTheWaitingForFriends) {
    ASSERT_TRUE(Settle());
    answer = Card::End::Refused;
    // The first pass runs with the refusal set above. At its end showCard is replaced by a
    // function that does nothing, so the second pass gets no answer of any kind.
    for (const char* what : {"a no", "silence"}) {
        auto* selector =
            GUIManager::ShowGUI<FacebookFriendsSelectorDialog>(SRResources::CanvasScreens::GUI_FriendsSelectorDialog);
        const Object* waiting = World::Find("waiting", Search::All);
        ASSERT_TRUE(waiting && waiting->IsActive()) << what;
        EXPECT_TRUE(FramesUntil([&] { return !waiting->IsActive(); })) << what;
        selector->CloseScreen();
        Quorvane::LocalSocialNetwork::showCard = [](const Card&) {};
        // Without this wait the next pass could find the old "waiting" object by its name and
        // judge that one.
        FramesUntil([] { return !World::Find("waiting", Search::All); });
    }
}

TEST_F(FriendsScreens, AnInvitedFriendWhoComesPaysOnce) {
    LogInAndSettle("1005");
    EXPECT_EQ(Invitations::GetAlreadyInvitedIds(), "");
    // Friend 1001 plays already and so isn't noted as invited; the two others are.
    Invitations::Send({"1006", "1007", "1001"});
    ASSERT_TRUE(FramesUntil([&] { return HasSaid("inviteFriendsSuccessful.title"); }));
    EXPECT_EQ(Invitations::GetAlreadyInvitedIds(), "['1006','1007']") << "one plays already";

    const auto registered = world->Register("another device", world->LogIn("1006"));
    world->TakeScore(registered.id, 0, 100);
    // Two logins bring the same news twice. The second must not add another reward.
    for (int i = 0; i < 2; ++i) {
        session->LogOut();
        // Counted before the login, so that the wait below needs a request made in this round and
        // isn't met by one from the last.
        const int asked = Asked("LoadMapStatus");
        LogInAndSettle("1005");
        sync->QueryServer();
        ASSERT_TRUE(FramesUntil([&] { return Asked("LoadMapStatus") > asked && HasSettled(); }));
    }
    // One debt after two rounds, and 1006 has left the list while 1007, who hasn't come, stays on
    // it. ASSERT ends the test here, since front() needs an entry.
    ASSERT_EQ(Owed::Open().size(), 1u);
    EXPECT_EQ(Owed::Open().front().reward.chest.prizes.front().count, 5);
    EXPECT_EQ(Invitations::GetAlreadyInvitedIds(), "['1007']");
}

// ---- what is asked once

TEST_F(FriendsScreens, AGuestIsNotAskedAgain) {
    using Offer = LoginToFacebookOrPlayAsGuestDialog;
    EXPECT_TRUE(Offer::IsDue());
    GUIManager::ShowGUI<Offer>(SRResources::CanvasScreens::GUI_LoginOrGuestDialog)->OnPlayAsGuestButtonClickedMsg();
    EXPECT_FALSE(Offer::IsDue());
    // Wipes the guest's answer too, so that it is the login by itself that makes the offer no
    // longer due.
    QXPrefs::DeleteAll();
    LogInAndSettle("1005");
    EXPECT_FALSE(Offer::IsDue());
}

TEST_F(FriendsScreens, ANameIsProposedAndABlankOneRefused) {
    auto* dialog =
        GUIManager::ShowGUI<UISetNameForLeaderboardDialog>(SRResources::CanvasScreens::GUI_SetNameForLeaderboardDialog);
    auto* field = dialog->Host().FindChild("panel")->FindChild("top")->FindChild("name")->Get<TextField>();
    const std::string proposed = field->text;
    EXPECT_FALSE(proposed.empty());
    // Blanks count as no name. That Name() is still empty afterwards also shows that the proposal
    // in the field isn't stored on its own.
    field->SetText("   ");
    dialog->OnOkButtonClickedMsg();
    EXPECT_EQ(SocialManager::Name(), "");
    // Spaces are cut at both ends and kept inside.
    field->SetText(" Sand Fox ");
    dialog->OnOkButtonClickedMsg();
    EXPECT_EQ(SocialManager::Name(), "Sand Fox");
}

TEST(EmailAddress, IsLookedAtAsAWhole) {
    for (const char* good : {"a@b.co", "first.last@sub-domain.example.com", "x+y@1.2.3.4", "o'neil@isle.info"}) {
        EXPECT_TRUE(RegisterEmailDialog::IsAddress(good)) << good;
    }
    for (const char* bad : {"", "a@b", "a@b.c", "a@b.letters", "a b@c.com", ".a@b.com", "a@b.com "}) {
        EXPECT_FALSE(RegisterEmailDialog::IsAddress(bad)) << bad;
    }
}

}  // namespace
