/*
 * Decides at each level start which of two forms of the button is shown, if either, and on a click
 * shares a link whose title carries the letters on the board. A tutorial step about friends
 * overrides that choice until the next level start. The letters are read at the moment of the
 * click, so the link shows the board as it is then.
 */
#include "play/hud/AskForHelpButton.h"

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/net/Http.h"
#include "levels/Letters.h"
#include "play/board/LevelView.h"
#include "play/launch/LevelLauncher.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(AskForHelpButton);

void AskForHelpButton::Describe(Class<AskForHelpButton>& c) {
    c.Field("locked", &AskForHelpButton::locked);
    c.Field("unlocked", &AskForHelpButton::unlocked);
    c.Handler("OnAskForHelpButtonClickedMsg", &AskForHelpButton::OnAskForHelpButtonClickedMsg);
}

void AskForHelpButton::OnCreate() {
    NotificationCenter::AddListener({this, &AskForHelpButton::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &AskForHelpButton::OnTutorialStep}, NotificationType::ShowNextTutorialStep);
}

void AskForHelpButton::OnGameStart() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Either is enough: index 19, which is the twentieth level, or the stored mark. A player with
    // the mark keeps the button when he replays an early level.
    const bool isKnown = (launcher && launcher->CurrentLevelIndex() >= ASK_FOR_HELP_FROM_FRIEND_MIN_LEVEL_INDEX) ||
                         QXPrefs::GetInt(seenKey) == 1;
    const bool hasFriends = Port<SocialPort>::Get().CanShareLinks();
    // The two conditions exclude each other, so both forms never show together; without friends
    // both are off.
    locked->SetActive(hasFriends && !isKnown);
    unlocked->Host().SetActive(hasFriends && isKnown);
}

// What is being explained can be used.
void AskForHelpButton::OnTutorialStep(const Notification& note) {
    // The message must carry a pointer to a TutorialStep. Other steps leave the button as it was.
    if (!note.Get<const TutorialStep*>()->IsAboutFriends()) return;
    locked->SetActive(false);
    unlocked->Host().SetActive(true);
}

// Needs a level on screen, as it reads the grid straight from the current view. The tiles' letters
// are joined first, then turned into the characters of the language, and only then put in upper
// case. A board without selectable letters gives an empty string.
std::string AskForHelpButton::LettersOnBoard() {
    const Letters& alphabet = Letters::Of(Localization::Language());
    std::string letters;
    for (const Tile* tile : LevelView::Current()->Level()->grid.FindSelectableLetters()) letters += tile->letter;
    return StringExtension::ToUpper(alphabet.GetWordWithProperCharacters(letters));
}

void AskForHelpButton::OnAskForHelpButtonClickedMsg() {
    const std::string title = Localization::Get("facebook.shareScreenshot.text") + " " + LettersOnBoard();
    Port<SocialPort>::Get().ShareLink(Servers::Url(Servers::gameServer, "SocialPlatform/ShareBox/share.php") +
                                      "?title=" + Http::Escape(title));
}
