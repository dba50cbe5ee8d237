/*
 * Keeps a row of letter tiles equal to the word that is being built on the board. Each update
 * compares `letters` with the level's word, shrinks what is gone, adds what is new and lays the
 * rest out in one or two lines. Taps on the row go to the level's word, which stays the source of
 * truth. An accepted word's tiles leave `letters` at once and fly off on their own, so the row is
 * free for the next word; a wrong one blushes and shakes.
 */
#include "play/word/WordInProgressManager.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "core/pool/Pool.h"
#include "core/tween/MyTween.h"
#include "engine/input/TouchArea.h"
#include "engine/time/Clock.h"
#include "levels/Letters.h"
#include "play/board/LevelView.h"
#include "play/word/EndlessModeScoreCompareDialog.h"
#include "play/word/LetterRushFeedback.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(WordInProgressManager);

namespace {

constexpr int longestLine = 8;
constexpr float scaleOfTwoLines = 0.66f;  // what lies between the board and the power-ups

// Eight letters stay in one line; nine make an upper line of 5 and a lower one of 4.
int LettersInALine(int count) { return count > longestLine ? (count + 1) / 2 : count; }

}  // namespace

void WordInProgressManager::Describe(Class<WordInProgressManager>& c) {
    c.Field("maxWidth", &WordInProgressManager::maxWidth);
    c.Handler("OnClick", &WordInProgressManager::OnClick);
}

void WordInProgressManager::OnCreate() {
    using enum NotificationType;
    using Row = WordInProgressManager;
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &Row::OnWordUpdate}, WordBeingBuiltUpdate},
        {{this, &Row::OnWordAccepted}, PreWordMatched},
        {{this, &Row::OnWordDoesNotExist}, WordDoesNotExist},
        {{this, &Row::OnWordCancelled}, WordCancelled},
        {{this, &Row::OnShakeOffTiles}, ShakeOffTiles},
        {{this, &Row::OnGameStart}, GameStart},
        {{this, &Row::OnEnableLetterSelection}, EnableLetterSelection},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
}

// What flies behind an empty row can be touched.
void WordInProgressManager::OnUpdate() { Host().Get<TouchArea>()->SetEnabled(!letters.empty()); }

void WordInProgressManager::OnClick() {
    if (TilePuzzleController* level = isOpen ? LevelView::CurrentLevel() : nullptr) level->word.Submit();
}

void WordInProgressManager::OnGameStart() {
    isOpen = true;
    Clear(0);
}

// The level is over, and its word with it.
void WordInProgressManager::OnShakeOffTiles() {
    if (TilePuzzleController* level = LevelView::CurrentLevel()) level->word.Clear();
}

void WordInProgressManager::OnEnableLetterSelection(const Notification& note) { isOpen = note.Get<bool>(); }

// ---- letters come and go

// One step makes the row equal to the word: letters join at its end, one leaves, or the last joker is another letter.
void WordInProgressManager::OnWordUpdate() {
    constexpr float delayOfRefusedWord = 0.25f;
    const TilePuzzleController* level = LevelView::CurrentLevel();
    const auto word = level ? level->word.Letters() : std::span<const WordLetter>();
    // Three or more letters that vanish at once stay for a quarter of a second before they shrink;
    // fewer go immediately.
    if (word.empty()) return Clear(CurrentWordLength() >= 3 ? delayOfRefusedWord : 0);
    const auto isSame = [](const auto& shown, const WordLetter& letter) { return shown->Letter() == letter; };
    while (letters.size() > word.size()) {
        // The row is longer than the word here, so there is always a letter to find: C A R T
        // against C R T stops at A, and against C A R at the T beyond the word's end.
        const auto gone = std::ranges::mismatch(letters, word, isSame).in1;
        (*gone)->Shrink(0);
        letters.erase(gone);
    }
    for (std::size_t i = 0; i < letters.size(); ++i) {
        // A tapped letter removes itself from the word by this index, so it has to follow each
        // change in the row.
        letters[i]->letterIndex = static_cast<int>(i);
        if (letters[i]->Letter() != word[i]) letters[i]->Show(word[i]);
    }
    // The loop above has made sure that the row is no longer than the word. The span is taken
    // once, before Add lets `letters` grow.
    for (const WordLetter& letter : word.subspan(letters.size())) Add(letter);
    Arrange();
}

void WordInProgressManager::Add(const WordLetter& letter) {
    Pool* pool = Pool::Get("play/hudWordLetter", 8);
    if (!pool) return;
    auto& added = pool->Spawn<LetterTileInProgress>();
    const int index = CurrentWordLength();
    added.Host().SetParent(&Host());
    // Placed as the last of a row that already counts it, so it pops up about where it belongs
    // while Arrange moves the others aside.
    added.Host().SetPosition(PlaceInLines(index, index + 1, Localization::ReadsFromTheRight()));
    added.letterIndex = index;
    added.Show(letter);
    added.Appear();
    letters.push_back(added);
}

void WordInProgressManager::Clear(float delay) {
    // The list is emptied before any joker is announced, so a listener that leads back here finds
    // an empty row and nothing shrinks twice.
    for (const auto& letter : std::exchange(letters, {})) {
        if (!letter) continue;
        if (letter->IsJoker()) NotificationCenter::Post(NotificationType::RemovedJoker, letter.Get());
        letter->Shrink(delay);
    }
    Host().SetScale(1);
}

// ---- the row

float WordInProgressManager::PlaceOf(int index, int count, bool startsOnTheRight) {
    // Centred on 0: four letters stand at -1.5, -0.5, 0.5 and 1.5 offsets.
    const float fromStart = LETTER_OFFSET * (static_cast<float>(index) - static_cast<float>(count - 1) / 2);
    return startsOnTheRight ? -fromStart : fromStart;
}

Vec2 WordInProgressManager::PlaceInLines(int index, int count, bool startsOnTheRight) {
    const int upper = LettersInALine(count);
    if (upper == count) return {PlaceOf(index, count, startsOnTheRight), 0};
    // The lower line is centred by its own count: of nine letters, index 6 is the second of four
    // there and stands at -0.5 offsets.
    return index < upper ? Vec2{PlaceOf(index, upper, startsOnTheRight), LINE_OFFSET / 2}
                         : Vec2{PlaceOf(index - upper, count - upper, startsOnTheRight), -LINE_OFFSET / 2};
}

void WordInProgressManager::Arrange() {
    const int count = CurrentWordLength();
    for (int i = 0; i < count; ++i) {
        LetterTileInProgress& letter = *letters[static_cast<std::size_t>(i)];
        MyTween::MoveTo(letter, PlaceInLines(i, count, Localization::ReadsFromTheRight()), APPEAR_ANIM_TIME,
                        {.coordinateSystem = CoordinateSystem::Local});
    }
    const int inALine = LettersInALine(count);
    // An empty row counts as one letter, which keeps the division below from a width of 0.
    const float width = LETTER_OFFSET * static_cast<float>(std::max(inALine, 1));
    // The smaller limit wins. With a maxWidth of 900 and an offset of 150, say, seven letters are
    // 1050 wide and shrink to 0.86, while two lines never exceed 0.66.
    Host().SetScale(std::min(inALine == count ? 1 : scaleOfTwoLines, maxWidth / width));
}

// ---- what the dictionary says

int WordInProgressManager::NumOfGoldenTilesInCurrentWord() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level) return 0;
    // Reads the level's list of tiles for removal, so the answer holds only while the last word's
    // tiles are in it. Other tiles in that list do not count, golden or not.
    return static_cast<int>(std::ranges::count_if(
        level->tilesForRemoval, [](const Tile* tile) { return tile->isLetterPartOfLastWord && tile->isGolden; }));
}

void WordInProgressManager::OnWordAccepted() {
    const LevelView* view = LevelView::Current();
    Pool* gains = view->Level()->start.countsLetters ? Pool::Get("play/hudLetterRush") : nullptr;
    if (gains) gains->Spawn<LetterRushFeedback>().Rise(CurrentWordLength(), Host());
    Host().SetScale(1);
    // Taken before the letters are handed away below, after which the row would count 0.
    const int count = CurrentWordLength();
    Object* shelf = EndlessModeScoreCompareDialog::ShelfForWord();  // none outside the endless mode
    int index = 0;
    // Once out of the list, the flying tiles are out of reach for the updates and clears of the
    // next word.
    for (const auto& letter : std::exchange(letters, {})) {
        if (letter) shelf ? letter->FlyToShelf(index, count, *shelf) : letter->FlyHome(index, count, *view);
        // Counts an empty handle too, so the remaining letters keep their places in the word.
        ++index;
    }
}

void WordInProgressManager::OnWordDoesNotExist(const Notification& note) {
    const Letters& alphabet = Letters::Of(Localization::Language());
    const std::string word = alphabet.GetWordWithProperCharacters(note.Get<std::string_view>());
    const std::string text = Format(Localization::Get("feedback.wrongWord"), {word});
    NotificationCenter::Post(NotificationType::EncouragePlayer, StringExtension::ArabicFix(text));
    SoundManager::Play(SoundEvent::LightningHitsScore);
    for (auto* letter : Host().GetAllInChildren<LetterTileInProgress>()) letter->Blush();
    Start(ShakeHead());
}

Routine WordInProgressManager::ShakeHead() {
    constexpr float seconds = 0.4f;
    constexpr float reach = 26;
    // The swing dies down in a straight line, from a reach of 26 to 13 after 0.2 seconds and 0 at
    // the end, with about two and a half swings in all.
    for (float age = 0; age < seconds; age += Clock::Delta()) {
        Host().SetPosition({reach * (1 - age / seconds) * std::sin(age * 40), 0});
        co_await NextFrame();
    }
    // The last frame seldom falls on the middle, so the row is put back exactly.
    Host().SetPosition({});
}
