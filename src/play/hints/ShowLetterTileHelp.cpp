#include "play/hints/ShowLetterTileHelp.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "play/hints/HintDialogsManager.h"
#include "play/launch/GamePause.h"

static const Registered<ShowLetterTileHelp> registered("ShowLetterTileHelp");

namespace {

constexpr std::string_view pauseReason = "help with letters";

}  // namespace

void ShowLetterTileHelp::Describe(Class<ShowLetterTileHelp>& c) {
    c.Field("letterTileHelpDialog", &ShowLetterTileHelp::letterTileHelpDialog);
    c.Handler("OnClickClose", &ShowLetterTileHelp::OnClickClose);
}

void ShowLetterTileHelp::OnStart() {
    NotificationCenter::AddListener({this, &ShowLetterTileHelp::OnUpdatedScore}, NotificationType::UpdatedScore);
}

void ShowLetterTileHelp::OnUpdatedScore() {
    NotificationCenter::RemoveListener({this, &ShowLetterTileHelp::OnUpdatedScore}, NotificationType::UpdatedScore);
    Start(ShowSoon());
}

// The letters wait while the player reads about their time.
Routine ShowLetterTileHelp::ShowSoon() {
    co_await Seconds(1);
    QXPrefs::SetInt(HintDialogsManager::letterTimeSeenKey, 1);
    QXPrefs::Save();
    GamePause::Hold(pauseReason);
    letterTileHelpDialog->Show();
}

void ShowLetterTileHelp::OnClickClose() {
    GamePause::Release(pauseReason);
    letterTileHelpDialog->Hide(false);
}

void ShowLetterTileHelp::OnDestroy() { GamePause::Release(pauseReason); }
