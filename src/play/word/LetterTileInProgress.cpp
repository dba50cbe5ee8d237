/*
 * Draws one letter of the word being built and animates its way in and out: it pops up in the row,
 * then shrinks away, flies home to the board or flies to a shelf. Whatever sends it off first
 * clears isEnabled, so that a tap cannot take back a letter that is already leaving; OnSpawnMsg
 * sets it again for the next use. Shrink and FlyHome end in Despawn, while a letter on a shelf
 * stays until the shelf's owner despawns it.
 */
#include "play/word/LetterTileInProgress.h"

#include <algorithm>

#include "board/grid/PlaceHolder.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "play/board/LetterFace.h"
#include "play/board/LevelView.h"
#include "play/word/WordInProgressManager.h"
#include "ui/text/Localization.h"

REGISTER(LetterTileInProgress);

void LetterTileInProgress::Describe(Class<LetterTileInProgress>& c) {
    PoolObject::Describe(c);
    c.Field("txtLetter", &LetterTileInProgress::txtLetter);
    c.Field("txtLetterPoints", &LetterTileInProgress::txtLetterPoints);
    c.Field("tileSprite", &LetterTileInProgress::tileSprite);
    c.Handler("OnClick", &LetterTileInProgress::OnClick);
}

// A level that is left in the middle of their flight keeps no letters for the next.
void LetterTileInProgress::OnCreate() {
    NotificationCenter::AddListener({this, static_cast<void (PoolObject::*)()>(&PoolObject::Despawn)},
                                    NotificationType::GameStart);
}

void LetterTileInProgress::OnSpawnMsg() { isEnabled = true; }

void LetterTileInProgress::Show(const WordLetter& newLetter) {
    letter = newLetter;
    const Letters& alphabet = Letters::Of(Localization::Language());
    txtLetter->SetText(alphabet.GetCharacterToDisplay(letter.letter));
    txtLetterPoints->SetText(Text(alphabet.GetPointsForLetter(letter.letter)));
    // A joker has no tile behind it, so its face is drawn from a blank one and then tinted.
    LetterFace::Show(letter.tile ? *letter.tile : Tile{}, *tileSprite);
    if (IsJoker()) tileSprite->color = Color::FromHex(0x9cf08c);
}

void LetterTileInProgress::Appear() {
    Host().SetScale(0);
    MyTween::ScaleTo(*this, {1, 1}, 1.5f * WordInProgressManager::APPEAR_ANIM_TIME, {.ease = Ease::easeOutBack});
}

void LetterTileInProgress::OnClick() {
    const auto* row = Host().GetInParents<WordInProgressManager>();
    // A letter on its way to the board or a shelf has been given another parent, so it may have no
    // row above it.
    if (!isEnabled || !row || !row->IsOpen()) return;
    // Cleared before the removal: a second tap would otherwise remove whichever letter has this
    // index by then.
    isEnabled = false;
    if (IsJoker()) NotificationCenter::Post(NotificationType::RemovedJoker, this);
    if (TilePuzzleController* level = LevelView::CurrentLevel()) level->word.Remove(letterIndex);
}

void LetterTileInProgress::Shrink(float delay) {
    isEnabled = false;
    MyTween::ScaleTo(*this, {0, 0}, WordInProgressManager::DISAPPEAR_ANIM_TIME,
                     {.delay = delay, .OnComplete = [this] { Despawn(); }});
}

// Its place in the row no longer counts: it flies within what holds the board.
// On its way it shows itself as large as the whole word has room for.
void LetterTileInProgress::FlyHome(int index, int count, const LevelView& level) {
    constexpr float rise = 90;
    constexpr float room = 1000;
    constexpr float largest = 1.6f;
    isEnabled = false;
    // Ten letters get at most 1000 / 10 = 100 units each, while a short word is held at 1.6 times
    // the usual spacing.
    const float spacing = std::min(room / static_cast<float>(count), largest * WordInProgressManager::LETTER_OFFSET);
    // Read before the parent changes, since it is the place of the old one that is needed.
    const Vec2 row = Host().Parent()->WorldPosition();
    Host().SetParent(level.Host().Parent(), Keep::WorldPlace);
    const Vec2 home =
        IsJoker() ? level.RulesToWorld(PlayerMoves::placeOfWord) : level.ToWorld(letter.tile->currentHolder->gridCoord);
    const Vec2 target = Host().Parent()->ToLocal(home);
    const float size = spacing / WordInProgressManager::LETTER_OFFSET;
    const float x = size * WordInProgressManager::PlaceOf(index, count, Localization::ReadsFromTheRight());
    Start(Fly(DELAY_TIME_PER_TILE * static_cast<float>(index), {x, Host().Parent()->ToLocal(row).y + rise}, size,
              target));
}

void LetterTileInProgress::FlyToShelf(int index, int count, Object& shelf) {
    constexpr float room = 880;
    isEnabled = false;
    // The letter keeps its place on the screen, so the flight starts from where it stood.
    Host().SetParent(&shelf, Keep::WorldPlace);
    constexpr float gap = 1.2f;  // they may swell there
    // The whole word fits into 880 units, gaps included. With an offset of 100, say, ten letters
    // get 880 / 1200 = 0.73, while four would get 1.83 and are held at 1.2.
    const float size = std::min(1.2f, room / (gap * WordInProgressManager::LETTER_OFFSET * static_cast<float>(count)));
    const float x = gap * size * WordInProgressManager::PlaceOf(index, count, Localization::ReadsFromTheRight());
    const float delay = DELAY_TIME_PER_TILE * static_cast<float>(index);
    MyTween::ScaleTo(*this, {size, size}, ANIMATION_UP_TIME, {.delay = delay});
    MyTween::MoveTo(*this, {x, 0}, ANIMATION_UP_TIME, {.delay = delay, .coordinateSystem = CoordinateSystem::Local});
}

void LetterTileInProgress::Blush() { tileSprite->color = Color::FromHex(0xff9c8f); }

Routine LetterTileInProgress::Fly(float delay, Vec2 top, float size, Vec2 target) {
    constexpr auto Local = CoordinateSystem::Local;
    if (delay > 0) co_await Seconds(delay);
    MyTween::ScaleTo(*this, {size, size}, ANIMATION_UP_TIME, {.ease = Ease::easeOutBack});
    MyTween::MoveTo(*this, top, ANIMATION_UP_TIME, {.coordinateSystem = Local});
    // The tweens run on their own, so each wait has to match their length. The letter with index 3
    // is gone after 0.15 + 0.4 + 0.25 = 0.8 seconds.
    co_await Seconds(ANIMATION_UP_TIME);
    MyTween::ScaleTo(*this, {1, 1}, ANIMATION_SLAM_TIME, {.ease = Ease::easeInSine});
    MyTween::MoveTo(*this, target, ANIMATION_SLAM_TIME, {.ease = Ease::easeInSine, .coordinateSystem = Local});
    co_await Seconds(ANIMATION_SLAM_TIME);
    Despawn();
}
