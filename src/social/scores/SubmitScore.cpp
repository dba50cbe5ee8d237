// The way of a score to the game server, and to the social network's own list.
#include "levels/MapArithmetic.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialManager.h"
#include "social/questions/OfflineScores.h"
#include "social/questions/Scores.h"

void FacebookHelper::SubmitScore() {
    if (EndlessModeManager::IsPlayingEndlessMode()) {
        return SubmitScore(EndlessModeManager::ENDLESS_LEADERBOARD_ID, EndlessModeManager::Instance()->RoundNumber());
    }
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || !launcher->LastPlay()) return;
    const PlayedLevel& play = *launcher->LastPlay();
    SubmitScore(MapArithmetic::GetLeaderBoardIdForLevelIndex(play.levelIndex), play.result.score);
}

// It is written down before it goes out: whatever becomes of the answer, or of the game, it isn't lost.
void FacebookHelper::SubmitScore(int leaderboard, int score, const std::string& replayData,
                                 const std::function<void(bool isTaken)>& then, bool forceSubmit) {
    const StatsManager* stats = StatsManager::Find();
    if (!forceSubmit && stats && score < stats->GetBestScoreForLeaderBoard(leaderboard)) {
        if (then) then(true);
        return;
    }
    OfflineScores::SaveOfflineScore(leaderboard, score, replayData);
    if (ServerUserId().empty()) {
        if (then) then(false);
        return GoOn();
    }
    ++reportsRunning;
    Ask<int>(*this, ReportScore(ServerUserId(), score, leaderboard, replayData), [=, this](std::optional<int> answer) {
        --reportsRunning;
        if (answer) {
            OfflineScores::Strike(leaderboard, score);
            Identity().ReportScore(score);
        } else {
            failed.insert(OnlineStep::UploadScores);  // it has just refused one
        }
        if (then) then(answer.has_value());
        GoOn();
    });
}
