// The rival's turn: it looks for a word as long as the player's, picks its letters, and the two words are compared.
#include <algorithm>
#include <utility>

#include "board/ScoreTable.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "levels/Letters.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ui/dialogs/WaitingCover.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

using enum NotificationType;
using Mode = EndlessModeManager;

namespace {

// As long as the slide in EndlessHud::MovePhoenix, so the rival has arrived when the wait is over.
constexpr double slideSeconds = 0.25;

TilePuzzleController& Level() { return *LevelView::Current()->Level(); }

int GetScoreForWord(std::string_view word) {
    return ScoreTable::GetScoreForWord(word, Letters::Of(Localization::Language()));
}

// Only those that the player could take, too.
std::vector<Tile*> FindLetters() {
    std::vector<Tile*> tiles = Level().grid.FindAllLetterTiles(true);
    std::erase_if(tiles,
                  [](const Tile* tile) { return !Level().player.IsLetterSelectable(tile->currentHolder->gridCoord); });
    return tiles;
}

}  // namespace

// A refused word leaves the turn to the player.
void Mode::OnWordMatched(const Notification& note) {
    // Words matched in any other state are ignored, so the rival's own can't replace playerWord
    // before the comparison.
    if (!Is(EndlessModeState::PlayerFormingWord)) return;
    playerWord = note.Get<std::string_view>();
    playerWordScore = GetScoreForWord(playerWord);
    Perform(EndlessModeTransition::WordSubmitted);
}

// Runs as a routine from the entry into PhoenixThinking to the end of the comparison. DeInit can
// stop it at any of its pauses, which is why DeInit clears the flags set here itself.
Routine Mode::PlayPhoenixTurn() {
    constexpr double patience = 5;
    canFastForward = isPhoenixOnStage = true;
    NotificationCenter::Post(EnableLetterSelection, false);
    const std::vector<Tile*> tiles = FindLetters();
    std::string letters;
    for (const Tile* tile : tiles) letters += tile->letter;
    // Started before the slide, so that the search uses the time in which the rival comes in.
    Search(letters);
    co_await Seconds(slideSeconds);
    if (!foundWords) {  // as a rule it is found before the rival has sat down
        const WaitingCover cover(patience);
        co_await Until([&] { return foundWords || cover.HasEnded(); });
    }
    // No value means that no answer came within the patience, an empty list that no word fits.
    // Either way the rival loses the round.
    if (!foundWords || foundWords->empty()) {
        co_await LoseWithoutWord();
        co_return;
    }

    // Has to come before the word is submitted: only from PhoenixFormingWord does the idle board
    // that follows give the turn back to the player.
    Perform(EndlessModeTransition::PhoenixFoundWord);
    const std::string word = ChooseWord();
    phoenixWordScore = GetScoreForWord(word);
    co_await SelectLetters(word, tiles);
    co_await Seconds(1);
    // The two flags change together, without a pause between them, so the HUD sends the rival off
    // and dims the board in the same frame.
    isPhoenixOnStage = false;
    isComparing = true;
    NotificationCenter::Post(ShowEndlessModeComparePanel);
    co_await Seconds(0.5);
    NotificationCenter::Post(CompareWordScoresForEndlessModeRound, true);
    // isComparing is already set here, so IsPhoenixWord answers true while this word is accepted.
    Level().word.Submit();
    co_await CompareWords();
}

void Mode::Search(std::string letters) {
    // Cleared before asking, or the words of the last round would pass for the answer to this one.
    foundWords.reset();
    // Each search keeps its own number. If search 4 answers when the count is already 5, its words
    // are dropped.
    const auto take = [this, search = ++searches](const std::vector<std::string>& found) {
        if (search == searches) foundWords = found;
    };
    WordMatcher::Instance()->GetWordsSameLengthAsLastWordWithLetters(*this, playerWord, std::move(letters), take);
}

// A beginner meets a rival who takes whatever comes to mind.
std::string Mode::ChooseWord() const {
    constexpr int easyRounds = 5;
    const StatsManager* stats = StatsManager::Find();
    // The rival is serious from round 6 on, and only for a player who has lost an endless game
    // before. The list must not be empty in either case, which PlayPhoenixTurn has checked.
    const bool isSerious = stats && stats->TimesPlayedEndless() > 0 && roundNumber > easyRounds;
    if (isSerious) return *std::ranges::max_element(*foundWords, {}, GetScoreForWord);
    return (*foundWords)[static_cast<std::size_t>(Random::Below(static_cast<int>(foundWords->size())))];
}

// Word and tiles are taken by value, so the routine has its own copies across its pauses.
Routine Mode::SelectLetters(std::string word, std::vector<Tile*> tiles) {
    for (const char letter : word) {
        // Skipping selected tiles gives a double letter two different ones; it relies on Add
        // marking the tile. A letter without a free tile is left out.
        const auto isFree = [letter](const Tile* tile) { return tile->letter == letter && !tile->isLetterSelected; };
        const auto tile = std::ranges::find_if(tiles, isFree);
        if (tile == tiles.end()) continue;
        Level().word.Add(**tile);
        NotificationCenter::Post(EnableLetterSelection, false);
        co_await Seconds(0.25);
    }
}

Routine Mode::LoseWithoutWord() {
    phoenixWordScore = 0;
    isComparing = true;
    // This makes it the player's turn again at once. isComparing, set just before, still holds the
    // player back for the two seconds of messages.
    Perform(EndlessModeTransition::NoWordFound);
    NotificationCenter::Post(EncouragePlayer, std::string_view("endlessMode.noWordFoundByPhoenix"));
    NotificationCenter::Post(CompareWordScoresForEndlessModeRound, false);
    co_await Seconds(1);
    NotificationCenter::Post(EncouragePlayer, std::string_view("endlessMode.turnResult.win"));
    co_await Seconds(1);
    canFastForward = isPhoenixOnStage = isComparing = false;
    NotificationCenter::Post(EnableLetterSelection, true);
    NextRound(true);
}

Routine Mode::CompareWords() {
    using namespace EndlessComparison;
    // With 12 points against 15 the difference is -3 and costs a life. At 0 nobody wins: no life
    // is lost, but the round doesn't count as won and sounds like a lost one.
    const int difference = playerWordScore - phoenixWordScore;
    co_await Seconds(verdict);
    SoundManager::Play(difference > 0 ? SoundEvent::WordMatched : SoundEvent::WordNotMatched);
    // The two pauses add up to 3.75 seconds, the end given in EndlessComparison.
    co_await Seconds(ends - verdict);
    canFastForward = isComparing = false;
    NotificationCenter::Post(EnableLetterSelection, true);
    if (difference < 0) SetLivesLeft(livesLeft - 1);
    NextRound(difference > 0);
}
