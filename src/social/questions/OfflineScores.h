// Scores that the game server hasn't taken yet: the best of each leaderboard, which has the number of its node on the
// map. They wait in the preferences, also over the end of the run.
#pragma once

#include <map>
#include <string_view>

namespace OfflineScores {

void SaveOfflineScore(int leaderboard, int score, std::string_view replayData = {});
bool AnyToUpload();
int GetCurrentOfflineScore(int leaderboard);  // 0: none
// Once the server has taken this score. A better one that came meanwhile stays.
void Strike(int leaderboard, int score);

// By leaderboard. Those of the endless mode aren't among them: the server takes them only at once.
std::map<int, int> ToUpload();
void Strike(const std::map<int, int>& taken);

}  // namespace OfflineScores
