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

constexpr float heightOfWords = 130;  // from their middle to that of a number beside them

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
    const Vec2 place = FindRoom(Host().ToLocal(info.position) + offset);
    pool->Spawn<ScoreNotification>().Rise(info, Host(), place);
}

// Above the numbers that stand there already.
Vec2 GameUINotificationManager::FindRoom(Vec2 place) const {
    constexpr Vec2 needed{170, 56};
    const auto isTaken = [&](const Object* other) {
        const Vec2 way = other->Position() - place;
        const bool isWords = other->Get<EncouragementAnimation>();
        return other->IsActive() && std::abs(way.x) < (isWords ? 540 : needed.x) &&
               std::abs(way.y) < (isWords ? heightOfWords : needed.y);
    };
    for (int tries = 0; tries < 4 && std::ranges::any_of(Host().Children(), isTaken); ++tries) place.y += needed.y;
    return place;
}

// In the middle of the board, or as near as no number is covered.
Vec2 GameUINotificationManager::FindRoomForWords() const {
    for (const float height : {0.0f, 1.5f, -1.5f, 2.5f, -2.5f}) {
        const Vec2 place{0, height * heightOfWords};
        const auto covers = [place](const Object* other) {
            return other->IsActive() && other->Get<ScoreNotification>() &&
                   std::abs(other->Position().y - place.y) < heightOfWords;
        };
        if (std::ranges::none_of(Host().Children(), covers)) return place;
    }
    return {};
}

void GameUINotificationManager::OnMultiplier(const Notification& note) {
    const Tile& tile = *note.Get<const Tile*>();
    Pool* pool = Host().IsActive() ? Pool::Get("play/hudMultiplierPopup", 4) : nullptr;
    if (!pool) return;
    const Vec2 place = LevelView::Current()->ToWorld(tile.currentHolder->gridCoord);
    pool->Spawn<MultiplierNotification>().Leap(tile.multiplier, Host(), Host().ToLocal(place));
}

void GameUINotificationManager::OnWordMatched(const Notification& note) {
    constexpr std::size_t lengthToPraise = 4;
    const TilePuzzleController* level = LevelView::CurrentLevel();
    const bool isLong = note.Get<std::string_view>().size() >= lengthToPraise;
    if (!isLong || !level || level->start.isEndless) return;
    const AwesomenessNotification& next = praise.Next();
    NotificationCenter::Post(NotificationType::EncouragePlayer, next.textKey);
    SoundManager::Play(next.soundEvent);
}

void GameUINotificationManager::OnEncouragePlayer(const Notification& note) {
    Encourage(note, "play/hudEncouragement");
}
void GameUINotificationManager::OnEncourageFromLeft(const Notification& note) {
    Encourage(note, "play/hudEncouragementFromLeft");
}

// A finished text is no key and comes back as it is.
void GameUINotificationManager::Encourage(const Notification& note, std::string_view templateName) {
    Pool* pool = Host().IsActive() ? Pool::Get(templateName) : nullptr;
    for (auto* shown : Host().GetAllInChildren<EncouragementAnimation>()) shown->MakeRoom();
    const auto said = note.Get<std::string_view>();
    const std::string text = Localization::Get(said, true);
    // Whoever is about to begin studies the board.
    constexpr Vec2 lowerEdge{0, -BoardLayout::halfBoard};
    const Vec2 place = said == "encouragementText.go" ? lowerEdge : FindRoomForWords();
    if (pool) pool->Spawn<EncouragementAnimation>().Show(StringExtension::ToUpper(text), Host(), place);
}
