/*
 * Counts the player's feats from game messages and keeps each count in the preferences, no further
 * than its target. Messages that prove a feat by themselves run through one table; power-ups,
 * words, goals and chests have handlers that check more first. All of them end in Increment, and
 * the only state held in memory is whether the last power-up message was a cancellation.
 */
#include "services/analytics/AchievementsHelper.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "play/powerups/PowerUpUse.h"
#include "player/words/WordMatcher.h"
#include "ports/RewardChest.h"

REGISTER(AchievementsHelper);

using enum Achievement;
using enum NotificationType;

namespace {

constexpr int movesOfEarlyRetirement = 20;

// What a message alone says.
constexpr std::pair<NotificationType, Achievement> feats[] = {
    {ClearedBTBTile, LIBERATOR},         {WordMatchAnimationComplete, WORD_WIZARD},
    {WordDoesNotExist, CREATIVE_GENIUS}, {ActivatedBombTile, BOMBOLA},
    {ActivatedGemTile, BLING},           {LightningStruckCreature, PEW_PEW},
    {ConsumedEquippedItem, SUPER_POWERS}};

// BLING, for example, is kept under AchievementCurrentCountBLING.
std::string KeyOf(Achievement achievement) { return Text("AchievementCurrentCount", NameOf(achievement)); }

}  // namespace

int AchievementsHelper::TargetOf(Achievement achievement) {
    switch (achievement) {
        case WORD_WIZARD:
            return 250;
        case CREATIVE_GENIUS:
        case SUPER_POWERS:
            return 50;
        case BOMBOLA:
        case BLING:
            return 25;
        // The rest are reached by doing them once.
        default:
            return 1;
    }
}

int AchievementsHelper::CountOf(Achievement achievement) { return QXPrefs::GetInt(KeyOf(achievement)); }

void AchievementsHelper::Increment(Achievement achievement) {
    // The count stops at the target: BLING stays at 25. If a target were raised later, counting
    // would go on from there.
    if (!IsReached(achievement)) QXPrefs::SetInt(KeyOf(achievement), CountOf(achievement) + 1);
}

void AchievementsHelper::OnBegin() {
    // The same table serves for listening here and for counting in OnFeat, so a new row needs no
    // other code.
    for (const auto& [message, feat] : feats) {
        NotificationCenter::AddListener({this, &AchievementsHelper::OnFeat}, message);
    }
    for (const NotificationType message : {ClickedOnInGamePowerUp, CancelledPowerUp, FinishedInGamePowerUp}) {
        NotificationCenter::AddListener({this, &AchievementsHelper::OnPowerUp}, message);
    }
    NotificationCenter::AddListener({this, &AchievementsHelper::OnWord}, PreWordMatched);
    NotificationCenter::AddListener({this, &AchievementsHelper::OnObjectivesMet}, ObjectivesMet);
    NotificationCenter::AddListener({this, &AchievementsHelper::OnChestClosed}, ChestDialogClosed);
}

// What the rival does in the endless mode is no feat of the player's.
void AchievementsHelper::OnFeat(const Notification& note) {
    if (EndlessModeManager::IsPhoenixTurn()) return;
    for (const auto& [message, feat] : feats) {
        if (message == note.type) Increment(feat);
    }
}

void AchievementsHelper::OnPowerUp(const Notification& note) {
    // Reads the flag left by the message before, so it must come ahead of the next line. After
    // click, cancel, finish nothing is counted, and that finish clears the flag again.
    if (note.type == FinishedInGamePowerUp && !isPowerUpCancelled) Increment(SUPER_POWERS);
    isPowerUpCancelled = note.type == CancelledPowerUp;
}

void AchievementsHelper::OnWord(const Notification& note) {
    const PowerUpUse* powerUp = PowerUpUse::Current();
    // Words of the rival, words with a joker and words that were hinted count for none of the
    // feats below, the special word included.
    if (EndlessModeManager::IsPhoenixWord() || (powerUp && powerUp->JokersInWord() > 0)) return;
    const auto word = note.Get<std::string_view>();
    if (const WordMatcher* matcher = WordMatcher::Find(); matcher && matcher->WasHinted(word)) return;
    // The lengths are minimums, so one word can count several times: 9 letters give SEVEN_LETTER
    // and NINE_LETTER, 12 give all three.
    for (const auto& [letters, feat] : {std::pair(7u, SEVEN_LETTER), {9u, NINE_LETTER}, {12u, TWELVE_LETTER}}) {
        if (word.size() >= letters) Increment(feat);
    }
    if (word == "pellimos") Increment(SPELLED_PELLIMOS);
}

void AchievementsHelper::OnObjectivesMet() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    // Exactly 20 moves left are enough. Without a current level nothing is counted.
    if (level && level->progress.Moves().movesLeft >= movesOfEarlyRetirement) Increment(EARLY_RETIREMENT);
}

void AchievementsHelper::OnChestClosed(const Notification& note) {
    if (note.Get<ChestType>() == ChestType::forCollectingAllStars) Increment(SUNNY_DAY);
}
