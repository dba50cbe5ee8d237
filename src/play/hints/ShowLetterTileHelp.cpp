/*
 * Waits for the first change of score, then for a quiet moment, and opens a dialog over the paused
 * game. The listener goes with the first message, so one component explains letters once. The
 * dialog has two forms, chosen when it opens by whether a letter's time is already cancelled.
 * Closing the dialog or destroying the component gives the pause back.
 */
#include "play/hints/ShowLetterTileHelp.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "play/board/LevelView.h"
#include "play/launch/GamePause.h"
#include "play/lessons/TutorialManager.h"
#include "play/powerups/PowerUpUse.h"
#include "ui/screens/SceneFader.h"
#include "ui/text/Localization.h"

REGISTER(ShowLetterTileHelp);

namespace {

constexpr std::string_view helpPause = "help with letters";

// One cancelled letter is enough. Without a level the answer is false.
bool HasFrozenLetter() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && std::ranges::any_of(level->grid.FindAllLetterTiles(false), &Tile::letterTimeCancelled);
}

}  // namespace

void ShowLetterTileHelp::Describe(Class<ShowLetterTileHelp>& c) {
    c.Field("letterTileHelpDialog", &ShowLetterTileHelp::letterTileHelpDialog);
    c.Field("text", &ShowLetterTileHelp::text);
    c.Field("ticking", &ShowLetterTileHelp::ticking);
    c.Field("frozen", &ShowLetterTileHelp::frozen);
    c.Handler("OnClickClose", &ShowLetterTileHelp::OnClickClose);
}

void ShowLetterTileHelp::OnStart() {
    NotificationCenter::AddListener({this, &ShowLetterTileHelp::OnUpdatedScore}, NotificationType::UpdatedScore);
}

void ShowLetterTileHelp::OnUpdatedScore() {
    // Later scores would otherwise each start another wait and open the dialog again.
    NotificationCenter::RemoveListener({this, &ShowLetterTileHelp::OnUpdatedScore}, NotificationType::UpdatedScore);
    Start(ShowSoon());
}

// The letters wait while the player reads about their time. So would a level that is given up meanwhile.
Routine ShowLetterTileHelp::ShowSoon() {
    co_await Seconds(1);
    co_await Until(
        [] { return LevelView::CurrentLevel() && !PowerUpUse::IsAnyRunning() && SceneFader::IsSceneClear(); });
    // Written only after the waiting: if the level ends sooner, the preference stays unset and the
    // help can come in another level.
    QXPrefs::SetInt(TutorialManager::letterTimeSeenKey, 1);
    QXPrefs::Save();
    GamePause::Hold(helpPause);
    // Asked after the wait, because a power-up that ran meanwhile may have changed the letters.
    const bool isFrozen = HasFrozenLetter();
    frozen->SetActive(isFrozen);
    ticking->SetActive(!isFrozen);
    text->SetText(Localization::Get(isFrozen ? "levelHint.frozenLetters" : "levelHint.letterTime", true));
    letterTileHelpDialog->Show();
}

void ShowLetterTileHelp::OnClickClose() {
    GamePause::Release(helpPause);
    letterTileHelpDialog->Hide(false);
}

// Covers a level that goes away with the dialog open. After a click on close the same name is
// released a second time here.
void ShowLetterTileHelp::OnDestroy() { GamePause::Release(helpPause); }
