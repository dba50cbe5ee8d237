// Prepares a player who has won levels already, to try what comes later in the game:
//
//     player_maker FOLDER LEVELS coins=100 beginWithBomb=2
//     ./play --data FOLDER
//
// With LEVELS+ instead, as in "5+", the map still has to show the way on from the last of them. The word "away" makes
// it long ago that he played: a gift of the day waits. "bank=70" fills the piggy bank, "seated" gives a seat in the
// letter leagues.
#include <cstdlib>
#include <filesystem>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/World.h"
#include "engine/run/Application.h"
#include "engine/storage/Preferences.h"
#include "levels/MapArithmetic.h"
#include "levels/MapProgress.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/levels/LevelsManager.h"
#include "player/piggybank/PiggyBankData.h"
#include "player/stats/StatsManager.h"

namespace {

// Most levels with three stars, some with fewer: as people play.
int ScoreFor(const LevelTemplate& level, int levelIndex) {
    const int missing = levelIndex % 7 == 3 ? 2 : levelIndex % 3 == 1 ? 1 : 0;
    int score = 0;
    while (static_cast<int>(level.GetStarTypeFromScore(score)) < 3 - missing && score < 1'000'000) score += 100;
    return score;
}

void Win(int levels, bool isLastJustWon) {
    Preferences::Transaction together;
    StatsManager& stats = Object::Create("stats").Add<StatsManager>();
    MapProgress progress;
    const auto best = [&](int node) { return stats.GetBestScoreForLeaderBoard(node); };
    for (int i = 0; i < levels; ++i) {
        const int score = ScoreFor(LevelsManager::Instance().GetLevel(i), i);
        stats.SetBestScoreForLeaderBoard(MapArithmetic::GetLeaderBoardIdForLevelIndex(i), score);
        stats.CalculateCachedStarsForLevelWithScore(i, score);
        stats.IncrementWonLevel(i);
    }
    stats.SetTotalWins(levels);
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, levels);
    StatsManager::ReachLevel(levels);
    InventoryManager::SetFirstLaunchOfInventoryManager(false);  // no newcomer's coins
    const int reached = std::clamp(isLastJustWon ? levels - 1 : levels, 0, GameConstants::NUM_OF_LEVELS - 1);
    const int next = MapArithmetic::GetLeaderBoardIdForLevelIndex(reached);
    if (levels > 0) progress.RecordWin(MapArithmetic::GetLeaderBoardIdForLevelIndex(levels - 1), best);
    progress.UnlockUpTo(next);
    progress.SetNextLevelNodeIndexToPlay(next);
    if (levels > 0) QXPrefs::SetInt("HasAlreadySeenHelpForTimedLetters", 1);
    progress.SetCurrentMapNumber(std::min(MapArithmetic::GetMapForLevelIndex(levels), GameConstants::NUMBER_OF_MAPS));
}

// "joker=3", or "away". False where it is neither.
bool Give(std::string_view gift) {
    if (gift == "away") {
        Preferences::SetText("LastTimeOpenedDate", "2000-1-1");
        return true;
    }
    if (gift == "seated") {
        QXPrefs::SetInt("LetterRushIsInEngagementPhase", 0);
        return true;
    }
    const std::size_t sign = gift.find('=');
    if (gift.starts_with("bank=")) {
        PiggyBankData::Fill(std::atoi(gift.data() + sign + 1));
        return true;
    }
    VorlandexInventoryItem item{};
    if (sign == gift.npos || !Items::ParseItem(gift.substr(0, sign), item)) return false;
    return InventoryManager::Instance()->AddToItem("preparing a player", item, std::atoi(gift.data() + sign + 1));
}

}  // namespace

int main(int count, char** words) {
    const int levels = count >= 3 ? std::atoi(words[2]) : -1;
    if (levels < 0 || levels > GameConstants::NUM_OF_LEVELS) {
        std::fprintf(stderr, "usage: player_maker FOLDER LEVELS [ITEM=COUNT ...], up to %d levels\n",
                     GameConstants::NUM_OF_LEVELS);
        return 2;
    }
    const std::filesystem::path folder = std::filesystem::absolute(words[1]);
    std::filesystem::create_directories(folder);
    std::filesystem::current_path(Application::FindHome());
    Preferences::Open(folder / "preferences.db");
    Object& managers = Object::Create("managers");
    managers.Add<GameplaySettings>();
    managers.Add<InventoryManager>();
    Win(levels, std::string_view(words[2]).ends_with('+'));
    for (int i = 3; i < count; ++i) {
        if (!Give(words[i])) std::fprintf(stderr, "\"%s\" is no item and its count\n", words[i]);
    }
    Preferences::Close();
    World::Clear();
    return 0;
}
