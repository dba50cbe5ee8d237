/*
 * Checks when the help button looks locked, unlocked or neither, and which link it hands to the
 * social port. Begin() selects a level and posts LaunchLevel, after which the look is read from
 * the button's children. Friends takes the place of the port and keeps the last link it was given.
 */
#include "play/hud/AskForHelpButton.h"

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/launch/LevelLauncher.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "tests/play/AwaitPlayer.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

namespace {

struct Friends : SocialPort {
    bool CanShareLinks() const override { return true; }
    void ShareLink(const std::string& newLink) override { link = newLink; }
    std::string link;
};

class AskForHelpButtonTest : public PlayerTest {
  protected:
    AskForHelpButtonTest() {
        Localization::SetLanguage("German");
        Servers::Set(Servers::gameServer, "https://game.example/");
        Object::Create("launcher").Add<LevelLauncher>();
        Template::Make("play/Level")->SetActive(true);
        button = Template::Make("play/hudAskForHelp");
        button->SetActive(true);
    }
    ~AskForHelpButtonTest() override {
        // The port may still point to friends, a member that is destroyed right after this body,
        // so it is cleared first.
        Port<SocialPort>::Register(nullptr);
        Servers::Reload();
        Localization::SetLanguage("English");
    }

    // Takes an index that counts from 0, so 18 is the nineteenth level and 19 the twentieth. The
    // launcher selects by leader board id, hence the conversion.
    void Begin(int levelIndex) {
        LevelLauncher::Find()->SelectLevel(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex));
        NotificationCenter::Post(NotificationType::LaunchLevel);
    }
    bool IsShown(std::string_view look) const { return button->FindChild(look)->IsActive(); }

    Friends friends;
    Object* button = nullptr;
};

TEST_F(AskForHelpButtonTest, OpensWithTheTwentiethLevelOrOnceItWasExplained) {
    Begin(30);
    EXPECT_FALSE(IsShown("locked") || IsShown("unlocked")) << "nobody to ask";
    Port<SocialPort>::Register(&friends);
    Begin(18);
    EXPECT_TRUE(IsShown("locked") && !IsShown("unlocked"));
    Begin(19);
    EXPECT_TRUE(IsShown("unlocked") && !IsShown("locked"));
    // Index 2 lies far below 19, so only this stored mark can unlock the button there.
    QXPrefs::SetInt(AskForHelpButton::seenKey, 1);
    Begin(2);
    EXPECT_TRUE(IsShown("unlocked"));
}

TEST_F(AskForHelpButtonTest, SharesTheLettersAsTheyAreWritten) {
    Port<SocialPort>::Register(&friends);
    Begin(30);
    TilePuzzleController& level = *LevelView::Current()->Level();
    AwaitPlayer();
    for (PlaceHolder& cell : level.grid.Board()) {
        if (cell.tile) level.letters.ConvertToLetter(*cell.tile, '!');  // a German umlaut
    }
    button->Get<AskForHelpButton>()->OnAskForHelpButtonClickedMsg();
    EXPECT_TRUE(friends.link.starts_with("https://game.example/SocialPlatform/ShareBox/share.php?title="));
    // Ä is C3 84 in UTF-8, here percent-encoded. A bare '!' in the link would be the board's own
    // sign for the letter instead of the letter as it is written.
    EXPECT_NE(friends.link.find("%C3%84"), std::string::npos) << friends.link;
    EXPECT_EQ(friends.link.find_first_of("! "), std::string::npos);
}

}  // namespace
