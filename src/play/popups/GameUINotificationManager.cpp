/*
 * Turns game notifications into pooled popups that become children of the host. Numbers search for
 * a free place, multipliers leap from their tile, and words appear below the board. Praise takes a
 * detour: a matched word posts EncouragePlayer, which this class also hears and then shows like
 * any other text. While the host is inactive no popup is spawned.
 */
#include "play/popups/GameUINotificationManager.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/pool/Pool.h"
#include "play/board/BoardLayout.h"
#include "play/board/LevelView.h"
#include "play/popups/EncouragementAnimation.h"
#include "play/popups/MultiplierNotification.h"
#include "play/popups/ScoreNotification.h"
#include "ports/MessagePayloads.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(GameUINotificationManager);

namespace {

constexpr float heightOfWords = 90;  // from their middle to that of a number beside them

// The keys must keep the prefix "encouragementText.", by which OnEncouragePlayer tells praise from
// other texts.
constexpr AwesomenessNotification allPraise[] = {{"encouragementText.oohLaLa", SoundEvent::OohLaLa},
                                                 {"encouragementText.voila", SoundEvent::Voila},
                                                 {"encouragementText.bombala", SoundEvent::Bombala},
                                                 {"encouragementText.tombola", SoundEvent::Tombola},
                                                 {"encouragementText.hopla", SoundEvent::Hopla}};

}  // namespace

void GameUINotificationManager::OnCreate() {
    using enum NotificationType;
    using Manager = GameUINotificationManager;
    for (const AwesomenessNotification& one : allPraise) praise.Add(one);
    NotificationCenter::AddListener({this, &Manager::OnScore}, CreateGameTextNotification);
    NotificationCenter::AddListener({this, &Manager::OnLastMoveTotal}, CreateLastMoveTotalScoreNotification);
    NotificationCenter::AddListener({this, &Manager::OnMultiplier}, CreateMultiplierNotificationForTile);
    NotificationCenter::AddListener({this, &Manager::OnWordMatched}, WordMatched);
    NotificationCenter::AddListener({this, &Manager::OnEncouragePlayer}, EncouragePlayer);
    NotificationCenter::AddListener({this, &Manager::OnEncourageFromLeft}, EncouragePlayerFromLeftOfScreen);
}

void GameUINotificationManager::OnScore(const Notification& note) { ShowNumber(note, "play/hudScorePopup"); }
void GameUINotificationManager::OnLastMoveTotal(const Notification& note) { ShowNumber(note, "play/hudTotalPopup"); }

void GameUINotificationManager::ShowNumber(const Notification& note, std::string_view templateName) {
    const auto info = note.Get<GameTextNotificationInfo>();
    Pool* pool = Host().IsActive() ? Pool::Get(templateName, 4) : nullptr;
    if (!pool) return;
    constexpr Vec2 offset{0, BoardLayout::cellSize};  // what was made there stays in sight
    // The position arrives in world space, while FindRoom compares with children in the host's
    // space.
    const Vec2 place = FindRoom(Host().ToLocal(info.position) + offset);
    pool->Spawn<ScoreNotification>().Rise(info, Host(), place);
}

// Above the numbers that stand there already.
Vec2 GameUINotificationManager::FindRoom(Vec2 place) const {
    // A place is taken when an active child is nearer than 170 across and 56 in height, or 540 and
    // 90 for words. With a number at (100, 20), the place (0, 0) moves up to 56, still too near,
    // and then to 112, which is free.
    constexpr Vec2 needed{170, 56};
    const auto isTaken = [&](const Object* other) {
        const Vec2 way = other->Position() - place;
        const bool isWords = other->Get<EncouragementAnimation>();
        return other->IsActive() && std::abs(way.x) < (isWords ? 540 : needed.x) &&
               std::abs(way.y) < (isWords ? heightOfWords : needed.y);
    };
    // After four moves, 224 units up, the place is used even if it is still taken.
    for (int tries = 0; tries < 4 && std::ranges::any_of(Host().Children(), isTaken); ++tries) place.y += needed.y;
    return place;
}

// Below the lowest cells: new letters stay in sight.
Vec2 GameUINotificationManager::PlaceOfWords() {
    constexpr float below = 34;
    const TilePuzzleController* level = LevelView::CurrentLevel();
    // Lift is the height of the lowest row, shifted with the grid, so words move up under a board
    // that does not reach its full depth. Without a level it is 0 and the words stand 34 units
    // below the full board.
    const float lift = level
                           ? BoardLayout::ShiftOf(level->grid).y +
                                 BoardLayout::cellSize * static_cast<float>(BoardLayout::ExtentOf(level->grid).lowest.y)
                           : 0;
    return {0, lift - BoardLayout::halfBoard - below};
}

void GameUINotificationManager::OnMultiplier(const Notification& note) {
    const Tile& tile = *note.Get<const Tile*>();
    Pool* pool = Host().IsActive() ? Pool::Get("play/hudMultiplierPopup", 4) : nullptr;
    if (!pool) return;
    // The tile must still have its holder, and a level view must exist: neither is checked here.
    const Vec2 place = LevelView::Current()->ToWorld(tile.currentHolder->gridCoord);
    pool->Spawn<MultiplierNotification>().Leap(tile.multiplier, Host(), Host().ToLocal(place));
}

void GameUINotificationManager::OnWordMatched(const Notification& note) {
    constexpr std::size_t lengthToPraise = 4;
    const TilePuzzleController* level = LevelView::CurrentLevel();
    const bool isLong = note.Get<std::string_view>().size() >= lengthToPraise;
    // Four letters such as "word" are enough and three are not; the endless mode gives no praise.
    if (!isLong || !level || level->start.isEndless) return;
    const AwesomenessNotification& next = praise.Next();
    // Only the key is posted; its text is looked up in Encourage.
    NotificationCenter::Post(NotificationType::EncouragePlayer, next.textKey);
    SoundManager::Play(next.soundEvent);
}

// What has to be read stays longer than praise.
void GameUINotificationManager::OnEncouragePlayer(const Notification& note) {
    const bool isPraise = note.Get<std::string_view>().starts_with("encouragementText.");
    Encourage(note, isPraise ? "play/hudPraise" : "play/hudEncouragement");
}
void GameUINotificationManager::OnEncourageFromLeft(const Notification& note) {
    Encourage(note, "play/hudEncouragementFromLeft");
}

// A finished text is no key and comes back as it is.
void GameUINotificationManager::Encourage(const Notification& note, std::string_view templateName) {
    Pool* pool = Host().IsActive() ? Pool::Get(templateName) : nullptr;
    // Sends the texts on show into their fade-out. This has to happen before the spawn, or the new
    // text would be hurried away too.
    for (auto* shown : Host().GetAllInChildren<EncouragementAnimation>()) shown->MakeRoom();
    const std::string text = Localization::Get(note.Get<std::string_view>(), true);
    // Capitals come after the lookup, since a key in capitals would be a different key.
    if (pool) pool->Spawn<EncouragementAnimation>().Show(StringExtension::ToUpper(text), Host(), PlaceOfWords());
}
