/*
 * Keeps the best score of each leaderboard that still has to be uploaded, with its replay data,
 * under two preference keys that end in the leaderboard's number. SaveOfflineScore writes the
 * pair, ToUpload gathers the scores by their prefix, and Strike deletes the pair again.
 */
#include "social/questions/OfflineScores.h"

#include <charconv>

#include "core/GameConstants.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"

namespace {

constexpr std::string_view scorePrefix = "OfflineScore_";
constexpr std::string_view replayPrefix = "OfflineReplayData_";

}  // namespace

void OfflineScores::SaveOfflineScore(int leaderboard, int score, std::string_view replayData) {
    // Only a better score replaces the old pair: with 500 kept, another 500 changes nothing, 501
    // does. As 0 stands for none, a score of 0 isn't kept.
    if (GetCurrentOfflineScore(leaderboard) >= score) return;
    Preferences::Transaction together;
    QXPrefs::SetInt(Text(scorePrefix, leaderboard), score);
    QXPrefs::SetString(Text(replayPrefix, leaderboard), replayData);
}

int OfflineScores::GetCurrentOfflineScore(int leaderboard) { return QXPrefs::GetInt(Text(scorePrefix, leaderboard)); }

void OfflineScores::Strike(int leaderboard, int score) {
    if (GetCurrentOfflineScore(leaderboard) != score) return;
    Preferences::Transaction together;
    QXPrefs::DeleteKey(Text(scorePrefix, leaderboard));
    QXPrefs::DeleteKey(Text(replayPrefix, leaderboard));
}

std::map<int, int> OfflineScores::ToUpload() {
    std::map<int, int> scores;
    for (const std::string& key : Preferences::Keys(scorePrefix)) {
        // "OfflineScore_12" gives 12. Without digits after the prefix, from_chars leaves -1, which
        // the check below drops.
        int board = -1;
        std::from_chars(key.data() + scorePrefix.size(), key.data() + key.size(), board);
        const int score = QXPrefs::GetInt(key);
        if (board >= 0 && board < GameConstants::NUM_OF_NODES() && score > 0) scores[board] = score;
    }
    return scores;
}

bool OfflineScores::AnyToUpload() { return !ToUpload().empty(); }

void OfflineScores::Strike(const std::map<int, int>& taken) {
    Preferences::Transaction together;
    for (const auto& [leaderboard, score] : taken) Strike(leaderboard, score);
}
