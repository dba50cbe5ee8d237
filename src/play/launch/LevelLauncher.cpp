/*
 * Carries a level from the chosen map node through launch and play to a recorded result, driven by
 * notifications. A launch hands a LevelStart to the view and, outside endless games, starts a
 * routine that keeps writing a win to the preferences once the goals are met. The end summarizes
 * the board, counts what features gain and settles it all in one transaction. If the run ends
 * before that, the stored text lets a later run catch up: FinishInterruptedWin records the win and
 * must come before SettleInterruptedWin, which pays the features.
 */
#include "play/launch/LevelLauncher.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "creatures/CreatureStage.h"
#include "engine/storage/Preferences.h"
#include "levels/Letters.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/launch/Feature.h"
#include "play/launch/LevelReport.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/levels/LevelsManager.h"
#include "player/piggybank/PiggyBankData.h"
#include "player/stats/StatsManager.h"
#include "player/words/InvalidWordsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/text/Localization.h"

REGISTER(LevelLauncher);

// A level won by an earlier run: node, score, the stars before it, then the names of features with what it brings them.
static constexpr const char* metLevelKey = "LevelWithMetObjectives";
// Same text as under the key above. It stands between the two halves of catching up, so that a win
// already recorded but not yet settled with the features outlasts another end of the run.
static constexpr const char* unsettledWinKey = "WonLevelForFeatures";

// A level that is left without a result adds nothing to their record.
static void RememberRefusedWords() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level || !level->ending.Result()) return;
    const Letters& letters = Letters::Of(level->start.language);
    std::vector<std::string> refused;
    for (const std::string& one : level->progress.statistics.wordsSpelledIncorrectly) {
        refused.push_back(letters.GetWordWithProperCharacters(one));
    }
    if (!refused.empty()) InvalidWordsManager::Instance().AddInvalidWords(refused);
}

// They come after the lesson, which a level may end in.
static void ReturnWaitingBoosts() {
    // Needs a current level: OnGameEnded calls this only after SummarizeRunningLevel has found
    // one.
    const TilePuzzleController& level = *LevelView::CurrentLevel();
    InventoryManager* inventory = InventoryManager::Find();
    if (inventory && !level.HasAppliedStartBoosts()) inventory->ReturnBoosts(level.start.boosts);
}

static void Report(const char* action, const PlayedLevel& play) {
    AnalyticsProperties report = LevelReport::EndOfGame(play);
    report.emplace_back("action", action);
    Analytics::Get().SendEvent("game_progress", report);
}

void LevelLauncher::OnBegin() {
    using enum NotificationType;
    CreatureStage::cardOfLevel = [] {
        const LevelLauncher* launcher = Find();
        // The index is -1 while a gate is chosen; the clamp gives it the card of the first level.
        return launcher ? MapArithmetic::GetMaskIndexForLevel(std::max(launcher->CurrentLevelIndex(), 0)) : 0;
    };
    NotificationCenter::AddListener({this, &LevelLauncher::OnSelectedMapNode}, UI_SelectedMapNode);
    NotificationCenter::AddListener({this, &LevelLauncher::OnLaunchLevel}, LaunchLevel);
    NotificationCenter::AddListener({this, &LevelLauncher::KeepWin}, ObjectivesMet);
    NotificationCenter::AddListener({this, &LevelLauncher::OnGameEnded}, GameWon);
    NotificationCenter::AddListener({this, &LevelLauncher::OnGameEnded}, GameLost);
    NotificationCenter::AddListener({this, &LevelLauncher::OnKillLevel}, KillLevel);
}

bool LevelLauncher::IsCharacterLockedForCurrentIsland() const {
    const StatsManager* stats = StatsManager::Find();
    // The island index is compared with a count: island index 2 stays locked until three
    // characters are unlocked.
    return levelIndex >= 0 && stats &&
           stats->NumOfUnlockedCharacters() <= MapArithmetic::GetIslandIndexForLevel(levelIndex);
}

bool LevelLauncher::IsPlayingALevel() const {
    const LevelView* view = LevelView::Current();
    return view && view->Level();
}

void LevelLauncher::OnSelectedMapNode(const Notification& note) { SelectLevel(note.Get<int>()); }

void LevelLauncher::SelectLevel(int mapNode) {
    if (!MapArithmetic::IsMapNodeALevel(mapNode)) {
        // The -1 makes OnLaunchLevel refuse to start. currentLevel keeps the template chosen
        // before.
        levelIndex = -1;
        return;
    }
    levelIndex = MapArithmetic::GetLevelNumberForMapNodeIndex(mapNode) - 1;
    currentLevel = LevelsManager::Instance().GetLevel(levelIndex);
}

LevelStart LevelLauncher::PrepareStart() const {
    // The start gets the address of the member, not a template of its own: a SelectLevel during
    // play changes what stands at that address.
    LevelStart start{.level = &currentLevel, .language = Localization::Language(), .words = WordMatcher::Find()};
    if (const GameplaySettings* settings = GameplaySettings::Find()) start.settings = settings->level;
    return start;
}

void LevelLauncher::LaunchLevelForEndless(int mapNode) {
    SelectLevel(mapNode);
    LevelStart start = PrepareStart();
    start.isEndless = true;
    if (LevelView* view = LevelView::Current()) view->Launch(start);
}

void LevelLauncher::OnLaunchLevel() {
    LevelView* view = LevelView::Current();
    if (!view || levelIndex < 0) return;
    // Both belong to the level before. With lastPlay still set, OnGameEnded would ignore the end
    // of this level, and CountGains would take old gains as the least that the new level brings.
    lastPlay.reset();
    gains.clear();
    if (StatsManager* stats = StatsManager::Find()) stats->SetTotalPlays(stats->TotalPlays() + 1);

    LevelStart start = PrepareStart();
    // An endless game counts as a play, but takes no boosts, asks no feature to join and has no
    // winKeeper.
    if (isEndless()) {
        start.isEndless = true;
        return view->Launch(start);
    }
    if (InventoryManager* inventory = InventoryManager::Find()) {
        start.boosts = inventory->Equipped();
        // From here on the boosts belong to the start. If the level ends before they were applied,
        // ReturnWaitingBoosts hands them back.
        inventory->ResetEquipped();
    }
    start.canAskFriends = Port<SocialPort>::Get().CanShareLinks();
    AskFeatures(&Feature::join, start);
    StatsManager::ReachLevel(levelIndex + 1);
    view->Launch(start);
    // One keeper at a time: the routine of an earlier launch would otherwise go on with the new
    // level as its current one.
    Stop(winKeeper);
    winKeeper = Start(KeepWinWhilePlaying());

    AnalyticsProperties report = LevelReport::StartOfGame(currentLevel);
    report.emplace_back("action", "Start");
    Analytics::Get().SendEvent("game_progress", report);
}

std::optional<PlayedLevel> LevelLauncher::SummarizeRunningLevel() const {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level) return std::nullopt;
    const StatsManager* stats = StatsManager::Find();
    // An undecided level has no Result, so its summary as a loss takes that place and carries what
    // was reached so far. Without a StatsManager the values from earlier plays are 0. Features
    // describe their part last, when the rest is already filled in.
    PlayedLevel play{.levelIndex = levelIndex,
                     .starsBefore = stats ? stats->GetLastGameStars() : 0,
                     .bestScoreBefore = stats ? stats->GetBestScoreForLevel(levelIndex) : 0,
                     .lossesBefore = stats ? stats->GetNumLostForLevel(levelIndex) : 0,
                     .level = currentLevel,
                     .result = level->ending.Result().value_or(level->ending.Summary(false)),
                     .seconds = stats ? stats->GetLevelDuration() : 0,
                     .isCloseLoss = level->ending.IsCloseLoss()};
    AskFeatures(&Feature::describe, play);
    return play;
}

// Before the win is recorded: afterwards the level is no longer the newest. The player may be away amid the bonuses: an
// event that ends meanwhile still gets what the last goal brought it.
void LevelLauncher::CountGains(PlayedLevel& play) {
    for (const Feature& feature : Features()) {
        if (!feature.gain) continue;
        int& most = gains[std::string(feature.name)];
        // The highest value counts, and none falls below 0: a feature that gave 5 at the last goal
        // and gives 0 once its event is over still brings 5.
        most = std::max(most, feature.gain(play));
    }
    play.gains = gains;
}

static std::string Written(const PlayedLevel& win) {
    // With 4200 points, one star before and a gain of 2 for sunchest, the text is the node
    // followed by ",4200,1,sunchest,2". Names go in as they are, so a comma in one would shift the
    // pairs that ReadWin takes apart.
    std::string text =
        Text(MapArithmetic::GetLeaderBoardIdForLevelIndex(win.levelIndex), ",", win.result.score, ",", win.starsBefore);
    for (const auto& [feature, gain] : win.gains) text += Text(",", feature, ",", gain);
    return text;
}

// Once its goals are met, a level can't be lost any more: all that it brings is kept while the board settles and the
// bonuses raise it.
void LevelLauncher::KeepWin() {
    // Called both by ObjectivesMet and by the routine below. Once there is a result nothing may be
    // written: Settle deletes the key, and a new text under it would make the next run record the
    // same win again.
    if (levelIndex < 0 || !IsPlayingALevel() || LevelView::Current()->Level()->ending.Result()) return;
    PlayedLevel play = *SummarizeRunningLevel();
    // The summary of an undecided level says lost. It has to say won before the features are asked
    // for their gains.
    play.result.won = true;
    CountGains(play);
    const std::string met = Written(play);
    const std::string kept = QXPrefs::GetString(metLevelKey);
    // The routine comes by five times a second; storage is touched only when the score or a gain
    // has changed.
    if (kept == met) return;
    QXPrefs::SetString(metLevelKey, met);
    kept.empty() ? Preferences::SaveForGood() : Preferences::Save();  // later only the score rises
}

// Once it is decided, the level still stands behind its closing door.
Routine LevelLauncher::KeepWinWhilePlaying() {
    // Looks the level up anew at each call, because it may be gone after any of the waits below.
    const auto isUndecided = [] { return LevelView::CurrentLevel() && !LevelView::CurrentLevel()->ending.Result(); };
    while (isUndecided() && !LevelView::CurrentLevel()->progress.AreAllObjectivesMet()) {
        co_await NextFrame();  // a pause may begin with the last goal, and end with the game
    }
    for (; isUndecided(); co_await Seconds(0.2)) KeepWin();
}

std::optional<PlayedLevel> LevelLauncher::ReadWin(const std::string& stored) {
    const std::vector<std::string> parts = RemoteValues::Split(stored);
    // A number that is absent or unreadable counts as 0. Only the node has to be valid, with at
    // least one more part behind it.
    const auto number = [&parts](std::size_t i) {
        return i < parts.size() ? RemoteValues::Parse<int>(parts[i]).value_or(0) : 0;
    };
    const auto node = RemoteValues::Parse<int>(parts.front());
    if (parts.size() < 2 || !node || !MapArithmetic::IsMapNodeALevel(*node)) return {};
    PlayedLevel play;
    play.levelIndex = MapArithmetic::GetLevelNumberForMapNodeIndex(*node) - 1;
    play.level = LevelsManager::Instance().GetLevel(play.levelIndex);
    play.result.won = true;
    // Only one score is stored, so it stands for the score before the bonus as well. The stars are
    // worked out again from the level's own thresholds.
    play.result.score = play.result.scoreBeforeBonus = number(1);
    play.result.stars = play.level.GetStarTypeFromScore(play.result.score);
    play.starsBefore = number(2);
    // The pairs follow node, score and stars: part 3 is a name and part 4 its gain, part 5 the
    // next name. A last name without a number gets 0.
    for (std::size_t i = 3; i < parts.size(); i += 2) play.gains[parts[i]] = number(i + 1);
    return play;
}

void LevelLauncher::FinishInterruptedWin() {
    lastPlay = ReadWin(QXPrefs::GetString(metLevelKey));
    if (!lastPlay) return;
    // The leaderboard id of a level serves as its map node here, just as between Written and
    // ReadWin. Selecting it also sets the levelIndex used below.
    SelectLevel(MapArithmetic::GetLeaderBoardIdForLevelIndex(lastPlay->levelIndex));
    const StatsManager& stats = *StatsManager::Instance();
    lastPlay->lossesBefore = stats.GetNumLostForLevel(levelIndex);
    if (lastPlay->gains.empty()) {  // earlier versions kept only the letters for the crew, in place of the stars
        // In that older text the third number was the letters, so the stars before the win come
        // from the statistics, and must be read before RecordWin raises them. The crew's letters
        // are set after CountGains, which replaces the whole map.
        const int crewLetters = std::exchange(lastPlay->starsBefore, stats.GetCachedStarsForLevel(levelIndex));
        CountGains(*lastPlay);
        lastPlay->gains["crew"] = crewLetters;
    }
    {
        // The change of keys and the record belong together. If the old key outlived the record,
        // the win would count twice; if the new one were not written, the features would get
        // nothing for it.
        const Preferences::Transaction together;
        QXPrefs::SetString(unsettledWinKey, Written(*lastPlay));
        QXPrefs::DeleteKey(metLevelKey);
        RecordWin(*lastPlay);
        // lastPlay stays set until the post is done: while it is there, OnGameEnded neither
        // summarizes nor settles.
        NotificationCenter::Post(NotificationType::GameWon);
    }
    lastPlay.reset();
}

void LevelLauncher::SettleInterruptedWin() {
    const std::optional<PlayedLevel> play = ReadWin(QXPrefs::GetString(unsettledWinKey));
    if (!play) return;
    // RecordWin has already run for this win, so only the features are left. The key goes in the
    // same transaction, which keeps them from earning twice.
    const Preferences::Transaction together;
    SettleFeatures(*play);
    QXPrefs::DeleteKey(unsettledWinKey);
}

// A level that is given up was not decided by its rules: it counts as lost with what was reached.
// The rounds of an endless game say nothing about the level below them.
void LevelLauncher::OnGameEnded() {
    // Stands before the check for endless games, so refused words are remembered from their rounds
    // too.
    RememberRefusedWords();
    if (lastPlay || (IsPlayingALevel() && LevelView::Current()->Level()->start.isEndless)) return;
    lastPlay = SummarizeRunningLevel();
    if (lastPlay) ReturnWaitingBoosts();
    if (!lastPlay || !StatsManager::Find() || !LevelView::Current()->Level()->ending.Result()) return;
    if (lastPlay->result.won) CountGains(*lastPlay);
    Settle(*lastPlay);
}

void LevelLauncher::Settle(PlayedLevel& play) {
    const Preferences::Transaction together;
    play.result.won ? RecordWin(play) : RecordLoss(play);
    SettleFeatures(play);
    QXPrefs::DeleteKey(metLevelKey);
}

void LevelLauncher::SettleFeatures(const PlayedLevel& play) {
    for (const Feature& feature : Features()) {
        const auto gain = play.gains.find(feature.name);
        // After a win, earn is called even for a feature without a counted gain, with 0. settle
        // follows for wins and losses alike, so a feature has its gain before it settles.
        if (feature.earn && play.result.won) feature.earn(gain != play.gains.end() ? gain->second : 0);
        if (feature.settle) feature.settle(play);
    }
}

void LevelLauncher::RecordWin(PlayedLevel& play) {
    StatsManager& stats = *StatsManager::Find();
    const int index = play.levelIndex;
    stats.SetTotalWins(stats.TotalWins() + 1);
    stats.IncrementWonLevel(index);
    stats.CalculateCachedStarsForLevelWithScore(index, play.result.score);
    stats.SetBestScoreForLeaderBoard(MapArithmetic::GetLeaderBoardIdForLevelIndex(index), play.result.score);

    Advance(index);
    BankCoins(play);

    Report("Won", play);
    const int triesForGold = RemoteValues::Get<int>("General Settings", "triggerThresholdForThirdSunAttemptEvent", 3);
    // Both values already include this win. With the default of 3, the third win sends the event
    // if the level still has two stars or fewer, and so does each later win until that changes.
    if (stats.GetNumWonForLevel(index) >= triesForGold && stats.GetCachedStarsForLevel(index) <= 2) {
        Analytics::Get().SendEvent("Third Sun Attempt");
    }
    constexpr int attributed[] = {1, 5, 8, 10, 15, 20, 30};
    const bool isFurthest = index + 1 == StatsManager::FurthestLevel();
    // The list holds level numbers, one above the index: index 4 is level 5. A replay of a level
    // behind the furthest one sends nothing.
    if (isFurthest && std::ranges::count(attributed, index + 1)) Analytics::Get().SendLevelAttribution(index + 1);
}

void LevelLauncher::Advance(int wonLevel) {
    StatsManager& stats = *StatsManager::Find();
    const bool isIslandEnd = MapArithmetic::IsLevelAtTheEndOfIsland(wonLevel);
    if (isIslandEnd && !stats.HasAlreadyWonLevel(wonLevel)) stats.JustWonLevel(wonLevel);
    // Winning index 9 announces 10 completed levels, but only if fewer were completed so far, so
    // replays stay silent.
    if (wonLevel + 1 > stats.NumOfLevelsCompleted()) {
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, wonLevel + 1);
    }
}

void LevelLauncher::RecordLoss(const PlayedLevel& play) {
    StatsManager& stats = *StatsManager::Find();
    stats.IncrementLostLevel(play.levelIndex);
    Report("Lost", play);
    const int manyLosses = RemoteValues::Get<int>("General Settings", "triggerThresholdForTotalFailureEvent", 5);
    const LiveManager* lives = LiveManager::Find();
    // The loss just added counts: with the default of 5, the fifth loss on this level sends the
    // event if no life is left.
    if (lives && lives->Lives() == 0 && stats.GetNumLostForLevel(play.levelIndex) >= manyLosses) {
        Analytics::Get().SendEvent("Total Failure");
    }
}

// Each star pays when it is reached for the first time, as much as fits.
void LevelLauncher::BankCoins(PlayedLevel& play) {
    if (!PiggyBankData::IsUnlocked()) return;
    play.bankBefore = PiggyBankData::Bank();
    int sum = 0;
    for (int tier = play.starsBefore; tier < play.starsBefore + play.NewStars(); ++tier) {
        // The room shrinks with each star paid. With room for 30 and two new stars worth 20 each,
        // the first banks 20 and the second 10. With one star before, those are tiers 1 and 2. A
        // tier that pays nothing is left out of banked.
        const int room = PiggyBankData::MaxValue() - play.bankBefore - sum;
        const int coins = std::min(PiggyBankData::CoinsByTier(tier), room);
        if (coins <= 0) continue;
        play.banked.push_back({tier, coins});
        sum += coins;
    }
    PiggyBankData::Fill(sum);
}

void LevelLauncher::OnKillLevel() {
    if (!IsPlayingALevel()) return;
    NotificationCenter::Post(NotificationType::DespawnTiles);
    LevelView::Current()->Kill();
}
