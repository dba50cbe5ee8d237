/*
 * Leads the player from a trigger to the store in stages. A trigger marks the question as due in
 * the preferences and queues the first dialog; a yes there opens the second, whose button calls
 * RateGame. The due mark is removed by any answer, the rated mark is set by RateGame and blocks
 * later triggers.
 */
#include "services/care/RateGameManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(RateGameManager);

using SRResources::CanvasScreens::GUI_DoYouLikeTheGameDialog;
using SRResources::CanvasScreens::GUI_RateGameDialog;

namespace {

constexpr const char* ratedKey = "HasAlreadyRatedGame";
constexpr const char* dueKey = "LikeQuestionIsDue";  // until it is answered, also by a later run
constexpr int levelsAtLastQuestion = 15;

}  // namespace

void RateGameManager::OnBegin() {
    NotificationCenter::AddListener({this, &RateGameManager::OnTriggerRateGamePopup},
                                    NotificationType::TriggerRateGamePopup);
}

void RateGameManager::OnStart() {
    // A question that an earlier run left unanswered is queued again.
    if (QXPrefs::GetInt(dueKey) == 1) Ask();
}

bool RateGameManager::HasAlreadyRatedGame() { return QXPrefs::GetInt(ratedKey) == 1; }

void RateGameManager::OnTriggerRateGamePopup() {
    if (HasAlreadyRatedGame()) return;
    // The mark must be set before Ask, whose isDue reads it.
    QXPrefs::SetInt(dueKey, 1);
    Ask();
}

void RateGameManager::Ask() {
    // Handed over as a function, so that it reads the marks when it is called: an answer or a
    // visit to the store in the meantime makes it false.
    const auto isDue = [] { return QXPrefs::GetInt(dueKey) == 1 && !HasAlreadyRatedGame(); };
    // With 14 levels completed the refusing button says later, with 15 it says no.
    const bool isLast = StatsManager::Instance()->NumOfLevelsCompleted() >= levelsAtLastQuestion;
    const std::string no = isLast ? "doYouLikeGameDialog.button.no" : "doYouLikeGameDialog.button.later";
    GUIManager::ShowGUIQueue(GUI_DoYouLikeTheGameDialog, FeatureScreens::RateGameScreen, {no},
                             {.isDue = isDue, .priority = -1});  // the others can wait: it is about this moment
}

// Removes the due mark only. A new trigger can set it again as long as the game has not been
// rated.
void RateGameManager::SetAnswered() {
    QXPrefs::DeleteKey(dueKey);
    QXPrefs::Save();
}

void RateGameManager::OnShowRateGameDialogMsg() {
    Analytics::Get().SendEvent("Liked Game");
    GUIManager::ShowGUI(GUI_RateGameDialog);
}

void RateGameManager::RateGame() {
    // Saved before the store opens, since the player leaves the game there and may not come back
    // to this run.
    QXPrefs::SetInt(ratedKey, 1);
    QXPrefs::Save();
    // Links come here without the dialog, so the question may still be waiting in the queue.
    GUIManager::DeleteFromQueue(GUI_DoYouLikeTheGameDialog);
    Analytics::Get().SendEvent("Rate button clicked");
    Device::OpenPage(Text("market://details?id=", Quorvane::NativeUtils::GetBundleId()));
}
