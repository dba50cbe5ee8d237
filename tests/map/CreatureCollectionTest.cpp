/*
 * Plays with the row of creature cards, one for each island, as a player would: opening it from
 * the menu, turning and dragging cards, sharing a creature and being shown a new one after a win.
 * The fixture builds the dialog from its template; messages go to the dialog, touches to the
 * CardCarousel, and the card in the centre is then examined. Motions need frames to run, so a test
 * has to let some pass before it looks. The last test goes through the launcher and the level
 * managers to see the dialog and the results follow each other.
 */
#include <gmock/gmock.h>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "levels/MapArithmetic.h"
#include "map/collection/CharacterCard.h"
#include "map/collection/NewCharacterCollectionDialog.h"
#include "play/board/LevelView.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using enum NotificationType;
using SRResources::CanvasScreens::GUI_LevelInfoDialog;

namespace {

class CreatureCollection : public PlayerTest {
  protected:
    CreatureCollection() {
        Localization::SetLanguage("English");
        stats = &Object::Create("stats").Add<StatsManager>();
        Object& frame = Object::Create("frame");
        frame.Add<UiFrame>();
        Template::Make("older/CreatureCollection", &frame)->SetActive(true);
        dialog = frame.GetInChildren<NewCharacterCollectionDialog>(Search::All);
        cards = frame.GetInChildren<CardCarousel>(Search::All);
    }

    // The 20 frames let the opening come to its end; the drag test relies on the dialog being
    // zoomed in afterwards.
    void Open() {
        dialog->OnViewCardsFromMainMenuMsg();
        Frames(20);
    }
    // Spreads the way evenly over the frames, so fewer frames mean a faster finger. A negative way
    // pulls the row to the left, towards higher cards.
    void Drag(float way, int frames) {
        cards->OnPress(true);
        for (int i = 0; i < frames; ++i) {
            cards->OnDrag({way / static_cast<float>(frames), 0});
            Frames(1);
        }
        cards->OnPress(false);
        cards->OnDragEnd();
    }
    // The path is looked up below the card now in the centre, so the answer changes as the row
    // moves.
    std::string TextAt(const char* path) { return cards->Center().Host().FindChild(path)->Get<Label>()->text; }

    StatsManager* stats = nullptr;
    NewCharacterCollectionDialog* dialog = nullptr;
    CardCarousel* cards = nullptr;
};

TEST_F(CreatureCollection, BehindTheLastCardComesTheFirstAlsoWhenIslandsAreAdded) {
    EXPECT_EQ(CardCarousel::GetCardIndexIncrementedBy(0, -1), 45);
    // There are 46 cards, 0 to 45, and the count goes round: 45 + 2 = 47, which is card 1.
    EXPECT_EQ(CardCarousel::GetCardIndexIncrementedBy(45, 2), 1);
    // The number of islands is shared by the whole program, so it is put back at the end. With one
    // island more, the card before 0 is 46 and no longer 45.
    ++GameConstants::NUM_OF_ISLANDS;
    Open();
    dialog->OnPrevCardMsg();
    Frames(20);
    EXPECT_EQ(cards->CenterCard(), 46);
    dialog->OnNextCardMsg();
    Frames(20);
    EXPECT_EQ(cards->CenterCard(), 0);
    --GameConstants::NUM_OF_ISLANDS;
}

TEST_F(CreatureCollection, ACardCountsTheStarsOfItsIsland) {
    struct Case {
        int card;
        int levelsWithThreeStars;
        const char* count;
        int lit;
    };
    // An island of 5 levels has 15 stars and lights one picture for each. Card 18 has 15 levels
    // and so 45 stars, and a picture there stands for three: 7 levels with 3 stars make 21, which
    // light 7.
    for (const Case& sample :
         {Case{0, 4, "12/15", 12}, {17, 5, "15/15", 15}, {18, 7, "21/45", 7}, {45, 0, "0/45", 0}}) {
        const int start = MapArithmetic::GetStartLevelIndexOfIsland(sample.card);
        for (int i = 0; i < sample.levelsWithThreeStars; ++i) {
            // A million points are meant to exceed any threshold, so each of these levels counts 3
            // stars.
            stats->CalculateCachedStarsForLevelWithScore(start + i, 1'000'000);
        }
        Open();
        cards->JumpToCard(sample.card);
        EXPECT_EQ(TextAt("starsInfo/count"), sample.count);
        int lit = 0;
        for (const Object* star : cards->Center().Host().FindChild("starsInfo/row")->Children()) {
            // A picture counts only if it is switched on itself and shows the lit image; unlit
            // ones are in the same row.
            lit += star->IsActiveSelf() && star->Get<Sprite>()->image == Image("hud_starOn");
        }
        EXPECT_EQ(lit, sample.lit) << sample.card;
        // The tabs go away once the island has its full count, which among these samples is only
        // 15/15.
        EXPECT_EQ(cards->Center().Host().FindChild("tabs")->IsActive(), TextAt("starsInfo/count") != "15/15");
    }
}

TEST_F(CreatureCollection, AFingerMovesOnByOneCardAndFromAfarByMore) {
    Open();
    ASSERT_EQ(dialog->Zoom(), CollectionState::ZoomedIn);
    Drag(-200, 1);
    Frames(10);
    EXPECT_EQ(cards->CenterCard(), 1);
    // The new card has come to rest exactly in the middle, not just nearest to it.
    EXPECT_EQ(cards->Center().Host().Position(), Vec2());

    // Without snapping at once, a fast pull carries the row on after the finger has left, so it is
    // looked at after only 3 frames.
    cards->snapsAtOnce = false;
    Drag(-300, 1);
    Frames(3);
    EXPECT_GT(cards->CenterCard(), 1);
    // A touch stops the row; let go, it comes to rest on a card.
    cards->OnPress(true);
    cards->OnPress(false);
    Frames(10);
    EXPECT_EQ(cards->Center().Host().Position(), Vec2());

    const int card = cards->CenterCard();
    // While the row is not touchable even a long pull must leave the card as it is.
    cards->isTouchable = false;
    Drag(-900, 1);
    Frames(20);
    EXPECT_EQ(cards->CenterCard(), card);
}

TEST_F(CreatureCollection, AFreedCreatureIsSharedWithItsNameAndPicture) {
    struct Friends : SocialPort {
        // Registers itself for as long as it lives and clears the port when destroyed, so no
        // pointer to this local object stays behind.
        Friends() { Port<SocialPort>::Register(this); }
        ~Friends() override { Port<SocialPort>::Register(nullptr); }
        bool CanShareLinks() const override { return true; }
        void ShareLink(const std::string& newLink) override { link = newLink; }
        std::string link;
    } friends;
    // The number of completed levels equals the first level index of island 29, so islands 0 to 28
    // are done: card 28 is free and 29 is not.
    NotificationCenter::Post(NumOfLevelsCompleted, MapArithmetic::GetStartLevelIndexOfIsland(29));
    Open();
    for (const auto& [card, isFree] : {std::pair{28, true}, {29, false}}) {
        cards->JumpToCard(card);
        EXPECT_EQ(cards->Center().Host().FindChild("share")->IsActive(), isFree);
    }
    cards->JumpToCard(28);
    // A known address is set before sharing, because the link is put together when the button is
    // clicked.
    Servers::Set(Servers::contentNetwork, "http://pictures/");
    cards->Center().OnShareClickedButtonMsg();
    Servers::Reload();
    EXPECT_THAT(friends.link, testing::AllOf(testing::HasSubstr("Calo"), testing::HasSubstr("2_c.jpg")));
}

TEST_F(CreatureCollection, AFreedCreatureIsWelcomedAndThenTheResultsCome) {
    Object& managers = Object::Create("level managers");
    managers.Add<LevelLauncher>();
    managers.Add<LevelMapManager>();
    managers.Add<WindowsManager>();
    Template::Make("play/Level")->SetActive(true);
    // Node 4 is the last level of island 0, so winning it frees the creature on card 0.
    NotificationCenter::Post(UI_SelectedMapNode, 4);
    // Closed here so that finding it open later can only mean that the results have come.
    GUIManager::DisableGUI(GUI_LevelInfoDialog);
    NotificationCenter::Post(LaunchLevel);
    LevelView::Current()->Level()->ending.Decide(true);
    NotificationCenter::Post(KillLevel);
    // With the door closed the collection opens first, and the results wait until the player
    // closes it.
    NotificationCenter::Post(BoardDoorClosed);

    EXPECT_TRUE(dialog->Host().IsActive());
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_LevelInfoDialog));
    Frames(2);
    // The show begins at card 5 and runs back to the freed card 0.
    EXPECT_EQ(cards->CenterCard(), 5);
    while (cards->CenterCard() != 0) Frames(1);
    // On arrival the card still looks locked; it opens during the next 40 frames, before the
    // player's eyes.
    EXPECT_FALSE(cards->Center().IsUnlocked());
    Frames(40);
    EXPECT_EQ(cards->CenterCard(), 0);
    EXPECT_TRUE(cards->Center().IsUnlocked());
    EXPECT_TRUE(cards->isTouchable);
    EXPECT_EQ(dialog->Zoom(), CollectionState::ZoomedIn);
    EXPECT_EQ(Clock::Scale(), 1) << "the slow motion is over";

    dialog->Host().Send("ClosedByPlayerMsg");
    Frames(15);
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_LevelInfoDialog));
    GUIManager::DisableGUI(GUI_LevelInfoDialog);
    // Opened from the menu, the dialog has no results waiting behind it, so closing it must not
    // bring up the level dialog.
    Open();
    dialog->Host().Send("ClosedByPlayerMsg");
    Frames(15);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_LevelInfoDialog));
}

}  // namespace
