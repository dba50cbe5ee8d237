/*
 * Takes the result of a won game to the server and keeps it stored until an answer comes. GameWon
 * leads to SubmitScore, which picks leaderboard and number for Report; Report stores them, and
 * TellServer sends them from the next frame on. OnlineSteps is told of the start and the end of a
 * sending, so BeginReport and EndReport have to stay a pair.
 */
#include "social/scores/ScoreReports.h"

#include "core/messages/NotificationCenter.h"
#include "engine/storage/Preferences.h"
#include "levels/MapArithmetic.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "social/account/OnlineSteps.h"
#include "social/account/SocialManager.h"
#include "social/questions/OfflineScores.h"
#include "social/questions/Scores.h"

REGISTER(ScoreReports);

void ScoreReports::OnBegin() {
    Port<ScorePort>::Register(this);
    NotificationCenter::AddListener({this, &ScoreReports::SubmitScore}, NotificationType::GameWon);
}

void ScoreReports::OnDestroy() {
    // Another instance that goes away must not take the port from the one in use.
    if (IsTheInstance()) Port<ScorePort>::Register(nullptr);
}

void ScoreReports::SaveOfflineScore(int node, int score) { OfflineScores::SaveOfflineScore(node, score); }
void ScoreReports::PushOfflineScoresToServer() { OnlineSteps::Instance()->UploadWaitingScores(); }

void ScoreReports::SubmitScore() {
    if (EndlessModeManager::IsPlayingEndlessMode()) {
        // In endless mode the round number is what gets reported as the score.
        return Report(EndlessModeManager::ENDLESS_LEADERBOARD_ID, EndlessModeManager::Instance()->RoundNumber());
    }
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || !launcher->LastPlay()) return;
    const PlayedLevel& play = *launcher->LastPlay();
    Report(MapArithmetic::GetLeaderBoardIdForLevelIndex(play.levelIndex), play.result.score);
}

// It is written down before it goes out: whatever becomes of the answer, or of the game, it isn't lost.
void ScoreReports::Report(int leaderboard, int score, const std::string& replayData,
                          const std::function<void(bool isTaken)>& then, bool forceSubmit) {
    const StatsManager* stats = StatsManager::Find();
    // Only a lower score stops here. With a best of 500, 499 is answered with true and not stored,
    // while 500 goes on.
    if (!forceSubmit && stats && score < stats->GetBestScoreForLeaderBoard(leaderboard)) {
        if (then) then(true);
        return;
    }
    OfflineScores::SaveOfflineScore(leaderboard, score, replayData);
    OnlineSteps& steps = *OnlineSteps::Instance();
    const std::string player = SocialManager::ServerUserId();
    // Without a server id the score stays in OfflineScores, and the caller hears false at once.
    if (player.empty()) {
        if (then) then(false);
        return steps.GoOn();
    }
    steps.BeginReport();
    Start(TellServer(player, leaderboard, score, replayData, then));
}

// By the next frame all is stored that the level brought. It has to outlive a power cut, or the server would know of a
// win that left the player nothing.
Routine ScoreReports::TellServer(std::string player, int leaderboard, int score, std::string replayData,
                                 std::function<void(bool isTaken)> then) {
    // The parameters are values because this routine goes on after Report has returned, when
    // references to its arguments could be gone.
    co_await NextFrame();
    Preferences::SaveForGood();
    OnlineSteps& steps = *OnlineSteps::Instance();
    Ask<int>(steps, ReportScore(player, score, leaderboard, replayData), [=, &steps](std::optional<int> answer) {
        if (answer) {
            // Struck off only after an answer; without one the stored score remains for a later
            // upload.
            OfflineScores::Strike(leaderboard, score);
            SocialManager::Instance()->ReportScore(score);
        }
        steps.EndReport(answer.has_value());
        if (then) then(answer.has_value());
    });
}
