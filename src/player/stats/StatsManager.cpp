/*
 * Keeps the player's progress, stars, scores, plays and spending in the preferences, and reads
 * them from there at each question. OnBegin mends the furthest level and then subscribes to the
 * notifications that report starts, losses, purchases and completed levels. A win goes through
 * MarkLevelAsWon to CheckIfUnlockedCharacter, which may leave a character for
 * ShowUnlockedCharacter to announce later. Some methods take a level number, counted from 1,
 * others a levelIndex, counted from 0; mixing them shifts everything by one level.
 */
#include "player/stats/StatsManager.h"

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/platform/Window.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "player/levels/LevelsManager.h"
#include "ui/widgets/VolumeToggles.h"

namespace {

REGISTER(StatsManager);

constexpr const char* characterToShowKey = "CharacterToShow";
constexpr const char* furthestLevelKey = "total_unique_levels_played";
constexpr const char* chosenLevelKey = "current_level";
constexpr const char* spendCountKey = "SpendCount";
constexpr const char* coinsSpentKey = "total_coin_spend";
constexpr const char* levelsLostKey = "total_lives_spend";
constexpr const char* currencyKey = "user_currency";

void Store(std::string_view key, int value) {
    QXPrefs::SetInt(key, value);
    QXPrefs::Save();
}

// Unlike Store, this doesn't call Save itself.
void Add(std::string_view key, int amount) { QXPrefs::SetInt(key, QXPrefs::GetInt(key) + amount); }

// The number is appended to the name, so index 12 has the key NumWonForLevel12. Stored progress
// hangs on these spellings: a changed one would read as 0.
std::string WonKey(int level) { return Text("NumWonForLevel", level); }
std::string LostKey(int level) { return Text("NumLostForLevel", level); }
std::string StarsKey(int level) { return Text("cachedStarsForLevelIndex", level); }
std::string AllStarsKey(int island) { return Text("GotAllStarsForIsland", island); }
std::string BestScoreKey(int leaderboard) { return Text("BestScoreForLeaderBoard", leaderboard); }

}  // namespace

void StatsManager::OnBegin() {
    // Comes before the listeners, so that no notification is handled while the furthest level is
    // still too high.
    MendFurthestLevel();
    VolumeToggle::levelsPlayed = &StatsManager::TotalPlays;
    const auto listen = [this](auto handler, NotificationType type) {
        NotificationCenter::AddListener({this, handler}, type);
    };
    listen(&StatsManager::OnLevelsCompleted, NotificationType::NumOfLevelsCompleted);
    listen(&StatsManager::OnSelectedNode, NotificationType::UI_SelectedMapNode);
    listen(&StatsManager::OnGameStart, NotificationType::GameStart);
    listen(&StatsManager::OnGameLost, NotificationType::GameLost);
    listen(&StatsManager::OnPurchase, NotificationType::PurchaseSuccessful);
    listen(&StatsManager::OnSpentCoins, NotificationType::VirtualCurrencySpend);
}

// Games of the endless mode once counted as reached levels. Nobody begins a level of the journey before he has won the
// one below it.
void StatsManager::MendFurthestLevel() {
    // With 12 levels completed the furthest can be 13, so a stored 40 becomes 13. A lower value is
    // left alone.
    const int furthest = QXPrefs::GetInt("numOfLevelsCompleted") + 1;
    if (FurthestLevel() > furthest) Store(furthestLevelKey, furthest);
}

int StatsManager::FurthestLevel() { return QXPrefs::GetInt(furthestLevelKey); }
// Only ever raises the value; going back to an earlier level changes nothing.
void StatsManager::ReachLevel(int levelNumber) {
    if (levelNumber > FurthestLevel()) Store(furthestLevelKey, levelNumber);
}

// Starts at 1, so that ChosenLevel() - 1 is a valid index before anything has been chosen.
int StatsManager::ChosenLevel() { return QXPrefs::GetInt(chosenLevelKey, 1); }

void StatsManager::OnSelectedNode(const Notification& note) {
    const int levelNumber = MapArithmetic::GetLevelNumberForMapNodeIndex(note.Get<int>());
    if (levelNumber > 0) QXPrefs::SetInt(chosenLevelKey, levelNumber);  // the gate is none
}

void StatsManager::OnGameStart() {
    Window::KeepAwake(true);
    // Taken at the start, before the result of this game can raise the stored stars. The chosen
    // level is a number, the stars are kept by index.
    lastGameStars = GetCachedStarsForLevel(ChosenLevel() - 1);
    levelTimeStart = Clock::RealNow();
}

double StatsManager::GetLevelDuration() const { return Clock::RealNow() - levelTimeStart; }

void StatsManager::OnGameLost() { Add(levelsLostKey, 1); }
void StatsManager::OnPurchase() { Store(spendCountKey, SpendCount() + 1); }
void StatsManager::OnSpentCoins(const Notification& note) { Add(coinsSpentKey, note.Get<int>()); }

int StatsManager::SpendCount() { return QXPrefs::GetInt(spendCountKey); }
int StatsManager::CoinsSpent() { return QXPrefs::GetInt(coinsSpentKey); }
std::string StatsManager::Currency() { return QXPrefs::GetString(currencyKey, "USD"); }
void StatsManager::SetCurrency(std::string_view code) { QXPrefs::SetString(currencyKey, code); }

int StatsManager::TotalPlays() { return QXPrefs::GetInt("totalLevelsPlayed"); }
void StatsManager::SetTotalPlays(int count) { Store("totalLevelsPlayed", count); }
int StatsManager::TotalWins() const { return QXPrefs::GetInt("totalLevelsWon"); }
void StatsManager::SetTotalWins(int count) { Store("totalLevelsWon", count); }
int StatsManager::TotalSpendUSDCents() const { return QXPrefs::GetInt("total_spend"); }
void StatsManager::SetTotalSpendUSDCents(int cents) { Store("total_spend", cents); }
int StatsManager::TimesPlayedEndless() const { return QXPrefs::GetInt("TimesPlayedEndless"); }
void StatsManager::SetTimesPlayedEndless(int count) { Store("TimesPlayedEndless", count); }

void StatsManager::SetLastParticipatedEvent(std::string_view event) {
    QXPrefs::SetString("LastParticipatedEvent", event);
    QXPrefs::Save();
}

int StatsManager::GetNumLostForLevel(int levelIndex) const { return QXPrefs::GetInt(LostKey(levelIndex)); }
void StatsManager::IncrementLostLevel(int levelIndex) {
    Store(LostKey(levelIndex), GetNumLostForLevel(levelIndex) + 1);
}
int StatsManager::GetNumWonForLevel(int levelIndex) const { return QXPrefs::GetInt(WonKey(levelIndex)); }
void StatsManager::IncrementWonLevel(int levelIndex) { Store(WonKey(levelIndex), GetNumWonForLevel(levelIndex) + 1); }

int StatsManager::NumOfLevelsCompleted() { return QXPrefs::GetInt("numOfLevelsCompleted"); }
// One value holds the highest index won: with 4 stored, 0 to 4 count as won. The default of -1
// keeps index 0 from counting as won for a new player.
bool StatsManager::HasAlreadyWonLevel(int levelIndex) const { return QXPrefs::GetInt("WonLevel", -1) >= levelIndex; }

void StatsManager::MarkLevelAsWon(int levelIndex) {
    if (!HasAlreadyWonLevel(levelIndex)) Store("WonLevel", levelIndex);
}

// The index plus one is the number of levels completed up to this one. Replaying an early level
// gives a small number, which neither raises WonLevel nor unlocks anything.
void StatsManager::JustWonLevel(int levelIndex) {
    MarkLevelAsWon(levelIndex);
    CheckIfUnlockedCharacter(levelIndex + 1, true);
}

// The count becomes an index: 5 completed levels mean that index 4 is the highest won. Characters
// unlocked on this path get no dialog. If it runs before JustWonLevel for the same level, the
// latter finds the character unlocked already and notes none either.
void StatsManager::OnLevelsCompleted(const Notification& note) {
    const int completed = note.Get<int>();
    Store("numOfLevelsCompleted", completed);
    MarkLevelAsWon(completed - 1);
    CheckIfUnlockedCharacter(completed, false);
}

// Works with counts, not indices, and acts only when the count rises. The count is also what is
// stored for the dialog, so 0 can mean that none is waiting.
void StatsManager::CheckIfUnlockedCharacter(int numOfLevelsCompleted, bool shouldShowUnlockedCharacterDialog) {
    const int unlocked = MapArithmetic::GetMaskIndexForLevel(numOfLevelsCompleted);
    if (NumOfUnlockedCharacters() >= unlocked) return;
    unlockedCharacters.SetValue(unlocked);
    if (shouldShowUnlockedCharacterDialog) Store(characterToShowKey, unlocked);
}

void StatsManager::ShowUnlockedCharacter() {
    const int unlocked = QXPrefs::GetInt(characterToShowKey);
    if (unlocked == 0) return;
    // Cleared before posting, so a listener that asks again doesn't announce the character twice.
    // The notification carries an index: a stored 3 is sent as 2.
    Store(characterToShowKey, 0);
    NotificationCenter::Post(NotificationType::UnlockedCharacter, unlocked - 1);
}

// Gives the stars of this score, which can be fewer than the stored ones. Two stars on a level
// that has three return 2 and store nothing. An index past the last level gives 0 without asking
// for the level.
int StatsManager::CalculateCachedStarsForLevelWithScore(int levelIndex, int score) {
    if (levelIndex >= GameConstants::NUM_OF_LEVELS) return 0;
    const int stars = static_cast<int>(LevelsManager::Instance().GetLevel(levelIndex).GetStarTypeFromScore(score));
    if (stars > GetCachedStarsForLevel(levelIndex)) Store(StarsKey(levelIndex), stars);
    return stars;
}

int StatsManager::GetCachedStarsForLevel(int levelIndex) const {
    return levelIndex < GameConstants::NUM_OF_LEVELS ? QXPrefs::GetInt(StarsKey(levelIndex)) : 0;
}

void StatsManager::ResetCachedStarsForLevel(int levelIndex) { QXPrefs::DeleteKey(StarsKey(levelIndex)); }

void StatsManager::ResetCachedStars() {
    // The single deletions don't save; one Save after the loop covers them all.
    for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) ResetCachedStarsForLevel(i);
    QXPrefs::Save();
}

int StatsManager::NumOfStarsForIsland(int island) const {
    int stars = 0;
    // The start of the next island is the end of this one and is not counted itself. For the last
    // island this asks for the start of one that doesn't exist, so GetStartLevelIndexOfIsland has
    // to answer for NUM_OF_ISLANDS too.
    const int end = MapArithmetic::GetStartLevelIndexOfIsland(island + 1);
    for (int i = MapArithmetic::GetStartLevelIndexOfIsland(island); i < end; ++i) stars += GetCachedStarsForLevel(i);
    return stars;
}

int StatsManager::NumOfStarsInAllIslands() const {
    int stars = 0;
    for (int island = 0; island < GameConstants::NUM_OF_ISLANDS; ++island) stars += NumOfStarsForIsland(island);
    return stars;
}

// A stored flag, not worked out from the stars: it holds only what GotAllStarsForIsland has set.
bool StatsManager::HasAlreadyGotAllStarsForIsland(int island) const {
    return QXPrefs::GetInt(AllStarsKey(island)) == 1;
}
void StatsManager::GotAllStarsForIsland(int island) { Store(AllStarsKey(island), 1); }

int StatsManager::GetBestScoreForLeaderBoard(int id) const { return QXPrefs::GetInt(BestScoreKey(id)); }

// A negative index gives 0 before the map arithmetic is asked.
int StatsManager::GetBestScoreForLevel(int levelIndex) const {
    return levelIndex < 0 ? 0 : GetBestScoreForLeaderBoard(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex));
}

// True only for a new best; an equal score is none. A leaderboard without a score reads as 0, so a
// first score of 0 isn't stored.
bool StatsManager::SetBestScoreForLeaderBoard(int id, int score) {
    if (score <= GetBestScoreForLeaderBoard(id)) return false;
    Store(BestScoreKey(id), score);
    return true;
}

// Clears the characters, the highest level won, the furthest level, the best scores and the stars.
// Counts of plays, wins, losses and spending stay.
void StatsManager::ResetForNewPlayer() {
    Preferences::Transaction together;
    unlockedCharacters.SetValue(0);
    QXPrefs::DeleteKey("WonLevel");  // each player frees the creatures anew
    QXPrefs::DeleteKey(furthestLevelKey);
    for (int id = 0; id < GameConstants::NUM_OF_NODES(); ++id) QXPrefs::DeleteKey(BestScoreKey(id));
    ResetCachedStars();
}
