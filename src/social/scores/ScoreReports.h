// The way of a score to the game server, and to the social network's own list.
#pragma once

#include <functional>
#include <string>

#include "core/SingleInstance.h"
#include "ports/ScorePort.h"

class ScoreReports : public SingleInstance<ScoreReports>, public ScorePort {
  public:
    void SubmitScore() override;
    void SaveOfflineScore(int node, int score) override;
    void PushOfflineScoresToServer() override;

    // A score below the best is taken for known. One that the game server doesn't take waits for a later moment.
    void Report(int leaderboard, int score, const std::string& replayData = {},
                const std::function<void(bool isTaken)>& then = {}, bool forceSubmit = false);

    void OnBegin() override;
    void OnDestroy() override;

  private:
    Routine TellServer(std::string player, int leaderboard, int score, std::string replayData,
                       std::function<void(bool isTaken)> then);
};
