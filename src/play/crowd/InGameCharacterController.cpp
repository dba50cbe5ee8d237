/*
 * Gives the creatures of a level their places and lets them react to the game. GameStart starts
 * one routine: a normal level draws cards and free places and walks the creatures in, an endless
 * game puts one creature on the bridge for each life left. Points, explosions and selected letters
 * turn their faces, and a word that does not exist makes one idle creature kick its nearest idle
 * neighbour. New places come from FindFreePlace, which is given the spots where the others are
 * heading. In an endless game, life n belongs to characters[n - 1].
 */
#include "play/crowd/InGameCharacterController.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/utils/ShuffleBag.h"
#include "creatures/CreatureFace.h"
#include "engine/base/Random.h"
#include "engine/draw/UiFrame.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessBridge.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "player/stats/StatsManager.h"
#include "ports/MessagePayloads.h"

REGISTER(InGameCharacterController);

namespace {

template <class Item>
Item OneOf(const std::vector<Item>& items) {
    // The items must not be empty; both callers test that first.
    return items[static_cast<std::size_t>(Random::Below(static_cast<int>(items.size())))];
}

}  // namespace

void InGameCharacterController::Describe(Class<InGameCharacterController>& c) {
    c.Field("characters", &InGameCharacterController::characters);
    c.Field("halfWidth", &InGameCharacterController::halfWidth);
}

void InGameCharacterController::OnCreate() {
    using Crowd = InGameCharacterController;
    NotificationCenter::AddListener({this, &Crowd::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &Crowd::OnWordDoesNotExist}, NotificationType::WordDoesNotExist);
    NotificationCenter::AddListener({this, &Crowd::OnPointsEarned}, NotificationType::CreateGameTextNotification);
    NotificationCenter::AddListener({this, &Crowd::OnExplosion}, NotificationType::ExplosionEffect);
    NotificationCenter::AddListener({this, &Crowd::OnLetterSelected}, NotificationType::LetterSelected);
    NotificationCenter::AddListener({this, &Crowd::OnEndlessLifeLost}, NotificationType::EndlessLifeLost);
    NotificationCenter::AddListener({this, &Crowd::OnEndlessLifeGained}, NotificationType::EndlessLifeGained);
}

// ---- the start of a level

void InGameCharacterController::OnGameStart() {
    if (EndlessModeManager::HasNewBoard()) return;
    // A walk-in of the last level may still be waiting between two creatures; left running, it
    // would place the same ones a second time.
    Stop(walkIn);
    walkIn = Start(EndlessModeManager::IsPlayingEndlessMode() ? WalkOntoBridge() : WalkIn());
}

// All freed creatures, without the one that this level's island holds; two guests where there is room.
std::vector<int> InGameCharacterController::ChooseCards() const {
    constexpr int guests[] = {26, 27};
    const LevelLauncher* launcher = LevelLauncher::Find();
    const StatsManager* stats = StatsManager::Find();
    const int level = launcher ? std::max(launcher->CurrentLevelIndex(), 0) : 0;
    // -1 equals no card, so on other levels nothing is left out.
    const int caged = MapArithmetic::IsLevelAtTheEndOfIsland(level) ? MapArithmetic::GetMaskIndexForLevel(level) : -1;
    std::vector<int> cards;
    for (int card = 0; stats && card < stats->NumOfUnlockedCharacters(); ++card) {
        if (card != caged) cards.push_back(card);
    }
    // One creature is held back, because CreateCharacterAtX needs an inactive one for whoever is
    // let out of a cage. The size is unsigned, so there must be at least one creature.
    const std::size_t places = characters.size() - 1;
    for (const int guest : guests) {
        // The room is tested for each guest: with 7 places, 5 cards get both guests, 6 get only
        // card 26, and 7 get none.
        if (cards.size() < places) cards.push_back(guest);
    }
    // Shuffled before the list is cut; the other way round, the cards with high numbers would
    // never appear once there are more cards than places.
    for (std::size_t i = cards.size(); i > 1; --i) {
        std::swap(cards[i - 1], cards[static_cast<std::size_t>(Random::Below(static_cast<int>(i)))]);
    }
    cards.resize(std::min(cards.size(), places));
    return cards;
}

// Low screens have no room for them below what a lesson says.
bool InGameCharacterController::IsHiddenByLesson() const {
    constexpr float lowerEdgeOfBubble = -805, height = 190;
    // At y -1000 the top is at -810 and they may come; at -990 it is at -800, and in a level with
    // a lesson they stay away.
    return Host().Position().y + height > lowerEdgeOfBubble && TutorialManager::IsLevelWithTutorial();
}

Routine InGameCharacterController::WalkIn() {
    // Waits one frame in any case, then tests again in every frame, so the crowd walks in as soon
    // as the lesson no longer hides it.
    do {
        co_await NextFrame();
    } while (IsHiddenByLesson());
    const std::vector<int> cards = ChooseCards();
    std::vector<float> places;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const std::optional<float> place = FindFreePlace(places);
        // There may be fewer places than cards; the loop below goes by the places, and the cards
        // left over are not used.
        if (!place) break;
        places.push_back(*place);
    }
    for (std::size_t i = places.size(); i-- > 0;) {
        characters[i]->SetCard(cards[i]);
        characters[i]->Host().SetActive(true);
        // Something takes up room at the left, so they enter from the other side.
        if (takenAtLeft > 0) ComeFromTheRight(*characters[i]);
        BringToTheEdge(*characters[i]);
        characters[i]->WalkXTo(places[i], true);
        co_await Seconds(Random::Between(0.5f, 1.2f));
    }
}

void InGameCharacterController::ComeFromTheRight(InGameCharacter& creature) {
    const Vec2 outside = creature.Host().Position();
    // An x of -600 becomes 600; one that is already on the right stays.
    creature.Host().SetPosition({std::abs(outside.x), outside.y});
}

// The board is there already: nobody walks a long way unseen.
void InGameCharacterController::BringToTheEdge(InGameCharacter& creature) const {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    constexpr float halfCreature = 90;
    const Vec2 outside = creature.Host().Position();
    // Half the frame in the crowd's own units, plus half a creature: a width of 1080 at scale 0.5
    // gives 1080 + 90 = 1170. Whoever waits farther out is brought in to that edge, still out of
    // sight.
    const float edge = frame->Size().x / 2 / Host().Scale().x + halfCreature;
    creature.Host().SetPosition({std::clamp(outside.x, -edge, edge), outside.y});
}

std::optional<float> InGameCharacterController::FindFreePlace(const std::vector<float>& taken) const {
    // Places are guessed, not calculated. After 100 misses the result is empty, even if a narrow
    // gap is left, so callers must cope with having no place.
    for (int attempt = 0; attempt < 100; ++attempt) {
        const float x = Random::Between(takenAtLeft - halfWidth, halfWidth - takenAtRight);
        if (std::ranges::all_of(taken, [x](float other) { return std::abs(x - other) >= MIN_SPACING; })) return x;
    }
    return std::nullopt;
}

// ---- an endless game

Routine InGameCharacterController::WalkOntoBridge() {
    co_await NextFrame();
    constexpr int cards = 28;
    ShuffleBag<int> bag;
    for (int card = 0; card < cards; ++card) bag.Add(card);
    // All of them get a card, also those beyond the present lives, so that a life gained later
    // finds its creature ready.
    for (const auto& one : characters) one->SetCard(bag.Next());
    // The lives are read anew on each pass, as one may be lost or gained during the waits.
    for (int life = 1; life <= EndlessModeManager::Instance()->LivesLeft(); ++life) {
        StepOntoBridge(life);
        co_await Seconds(Random::Between(1, 2));
    }
}

// They all come from the shore that the bridge leads to.
void InGameCharacterController::StepOntoBridge(int life) {
    const EndlessBridge* bridge = EndlessBridge::Current();
    if (!bridge) return;
    // Lives count from 1, and there must be at least as many creatures as lives.
    InGameCharacter& creature = *characters[static_cast<std::size_t>(life - 1)];
    const Vec2 place = Host().ToLocal(bridge->PlaceOfLife(life));
    creature.ResetOffScreen();
    ComeFromTheRight(creature);
    // Only the height is taken from the bridge here; x stays outside, and the walk covers the
    // rest.
    creature.Host().SetPosition({creature.Host().Position().x, place.y});
    creature.WalkXTo(place.x, true);
}

void InGameCharacterController::OnEndlessLifeLost(const Notification& note) {
    // The message carries the number of the life: for 3, the creature at index 2 falls and those
    // at 0 and 1 shake their heads.
    const auto lost = static_cast<std::size_t>(note.Get<int>() - 1);
    if (!characters[lost]->IsRunning()) return;
    characters[lost]->StopSteps();
    characters[lost]->Start(characters[lost]->FallIntoWater());
    for (std::size_t i = 0; i < lost; ++i) {
        characters[i]->PlayAnimationIfIdle("Nonono", [one = characters[i]] { one->Idle(); });
    }
}

void InGameCharacterController::OnEndlessLifeGained(const Notification& note) { StepOntoBridge(note.Get<int>()); }

void InGameCharacterController::EndlessModeCharactersWorshipPlayer() {
    const auto lives = static_cast<std::size_t>(EndlessModeManager::Instance()->LivesLeft());
    for (std::size_t i = 0; i < lives; ++i) {
        characters[i]->PlayAnimationIfIdle("Worship", [one = characters[i]] { one->Idle(); });
    }
}

// ---- what they see

void InGameCharacterController::LookAt(Vec2 worldPoint) {
    for (const auto& one : characters) {
        if (one->IsRunning()) one->Face().LookAt(worldPoint);
    }
}

void InGameCharacterController::OnPointsEarned(const Notification& note) {
    LookAt(note.Get<GameTextNotificationInfo>().position);
}

void InGameCharacterController::OnExplosion(const Notification& note) { LookAt(note.Get<Vec2>()); }

void InGameCharacterController::OnLetterSelected(const Notification& note) {
    const LevelView* level = LevelView::Current();
    if (level) LookAt(level->ToWorld(note.Get<const Tile*>()->currentHolder->gridCoord));
}

// ---- their life

InGameCharacter* InGameCharacterController::CreateCharacterAtX(float worldX, int card) {
    // Inactive creatures are the reserve; if all are out, the caller gets null and must do
    // without.
    const auto resting = std::ranges::find_if(characters, [](const auto& one) { return !one->Host().IsActive(); });
    if (resting == characters.end()) return nullptr;
    InGameCharacter& freed = **resting;
    freed.SetCard(card);
    freed.Host().SetActive(true);
    freed.Host().SetPosition({Host().ToLocal({worldX, 0}).x, freed.Host().Position().y});
    freed.Idle(true);
    for (InGameCharacter* other : IdleOnes(&freed)) {
        // The newcomer keeps its place above the spot where the cage broke, and idle creatures
        // closer than MIN_SPACING make way.
        if (std::abs(other->Host().Position().x - freed.Host().Position().x) < MIN_SPACING) GoToAnotherPosition(*other);
    }
    return &freed;
}

std::vector<InGameCharacter*> InGameCharacterController::IdleOnes(const InGameCharacter* except) const {
    std::vector<InGameCharacter*> found;
    for (const auto& one : characters) {
        if (one && one.Get() != except && one->IsRunning() && one->IsIdle()) found.push_back(one.Get());
    }
    return found;
}

bool InGameCharacterController::GoToAnotherPosition(InGameCharacter& creature, std::function<void()> onArrived) {
    // True here means that nothing more needs doing: the creature does not move and onArrived is
    // not called.
    if (EndlessModeManager::IsPlayingEndlessMode()) return true;  // it stays where its life is
    // Its present place counts as taken, so a move leads at least MIN_SPACING away.
    std::vector<float> taken{creature.Host().Position().x};
    for (const auto& one : characters) {
        // The goal of a walking creature counts, not where it is now, or two could end up on the
        // same spot.
        if (one && one.Get() != &creature && one->IsRunning()) taken.push_back(one->TargetXPos());
    }
    const std::optional<float> place = FindFreePlace(taken);
    if (place) creature.WalkXTo(*place, true, std::move(onArrived));
    return place.has_value();
}

void InGameCharacterController::SwapWithAnotherCharacter(InGameCharacter& creature) {
    const auto others = IdleOnes(&creature);
    if (others.empty()) return;
    InGameCharacter& other = *OneOf(others);
    const float x = creature.Host().Position().x;
    creature.WalkXTo(other.Host().Position().x, true);
    other.WalkXTo(x, true);
}

InGameCharacter* InGameCharacterController::ClosestTo(const InGameCharacter& creature) const {
    const auto others = IdleOnes(&creature);
    const float x = creature.Host().Position().x;
    const auto found = std::ranges::min_element(
        others, {}, [x](const InGameCharacter* other) { return std::abs(other->Host().Position().x - x); });
    // With no other idle creature the search ends at end(), which becomes null.
    return found == others.end() ? nullptr : *found;
}

// Somebody must have been wrong.
void InGameCharacterController::OnWordDoesNotExist() {
    if (EndlessModeManager::IsPlayingEndlessMode()) return;
    const auto idle = IdleOnes();
    if (idle.empty()) return;
    InGameCharacter& kicker = *OneOf(idle);
    InGameCharacter* kickee = ClosestTo(kicker);
    if (!kickee) return;
    constexpr float reach = 90;
    const float distance = kickee->TargetXPos() - kicker.Host().Position().x;
    // The kicker stops 90 short of the other: from 100 to one at 400 the distance is 300, so it
    // walks 210 to 310. Closer than 90 it steps back instead: 60 gives -30.
    kicker.WalkXBy(distance > 0 ? distance - reach : distance + reach, false,
                   [this, &kicker, kickee, distance] { Kick(kicker, *kickee, distance); });
}

void InGameCharacterController::Kick(InGameCharacter& kicker, InGameCharacter& kickee, float distance) {
    // The other was idle when the kicker set out but may have left or started something since, so
    // it is tested again on arrival.
    if (!kickee.IsRunning() || !kickee.IsIdle()) return kicker.FaceAudience();
    kicker.PlayAnimation("Kick", [&kicker] { kicker.FaceAudience(); });
    kickee.FlyByKick(distance > 0 ? 1 : -1, [this, &kickee] {
        const auto complain = [&kickee] { kickee.PlayAnimation("Nonono", [&kickee] { kickee.Idle(); }); };
        // If no place is free it walks to the middle, so that the complaint still plays and leads
        // it back to idling.
        if (!GoToAnotherPosition(kickee, complain)) kickee.WalkXTo(0, true, complain);
    });
}
