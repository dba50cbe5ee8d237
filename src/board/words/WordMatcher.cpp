/*
 * Loads the dictionary of the current language, answers questions about words, and keeps the word
 * that the player is putting together. Files are parsed and letters searched on worker threads
 * that touch no member; OnUpdate and Deliver poll for their results each frame. Notifications
 * change `selected` and `word`, which must hold the same letters in the same order, until
 * ProcessSelectedLetters hands them to the level's player. Until TakeOver has stored a first
 * graph, no word counts as valid.
 */
#include "board/words/WordMatcher.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <fstream>
#include <iterator>

#include "board/BuiltInWords.h"
#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "levels/Letters.h"
#include "ports/LiveUpdatePort.h"
#include "ports/Port.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

namespace {

const Registered<WordMatcher> registered("WordMatcher");

// Below SharpDawg::longestPossibleLength: words of 13 to 15 letters may be in a graph, but
// GetLongestWordsWithLetters doesn't look for them.
constexpr int longestSearched = 12;
constexpr int builtInVersion = 7;

std::vector<std::uint8_t> ReadBuiltIn(const std::string& name) {
    std::ifstream file("assets/dictionaries/" + name + "/dawg", std::ios::binary);
    // A file that can't be opened gives an empty vector here, so it is left to SharpDawg::Read to
    // judge it.
    return {std::istreambuf_iterator<char>(file), {}};
}

std::shared_ptr<const SharpDawg> Parse(const std::vector<std::uint8_t>& bytes, const std::string& name) {
    std::string reason;
    auto graph = SharpDawg::Read(bytes, reason);
    if (!graph) Log::Error("Dictionary \"", name, "\" can't be used: ", reason);
    return graph;
}

template <class Type>
bool IsReady(const std::future<Type>& future) {
    // An empty future must not be waited on, hence valid() first. get() empties a future, so each
    // result is reported as ready until it is taken, and not again.
    return future.valid() && future.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

struct Subscription {
    Listener listener;
    NotificationType type;
};

}  // namespace

void WordMatcher::OnBegin() {
    if (!words) InitialiseWordDictionary();
}

void WordMatcher::InitialiseWordDictionary() {
    isLoaded = false;
    // From here until the new graph is taken over, IsWordValid refuses every word, so that none is
    // judged by the old language.
    words = nullptr;
    const std::string language = Localization::Language();
    Read([language] { return ReadBuiltIn(language); });
    // A newer one may have been downloaded, or come later.
    Port<LiveUpdatePort>::Get().CheckForDataUpdate(*this, *this,
                                                   {.name = "Dictionaries/" + language,
                                                    .dataFormatVersion = std::string(DATA_FORMAT_VERSION),
                                                    .defaultLocalVersion = builtInVersion});
}

void WordMatcher::UpdateFrom(std::span<const std::uint8_t> bytes) {
    // The worker reads the bytes after this call has returned, when the caller's span may be gone,
    // so it needs a copy of its own.
    Read([copy = std::vector<std::uint8_t>(bytes.begin(), bytes.end())] { return copy; });
}

// A later call wins: the earlier result is dropped.
void WordMatcher::Read(std::function<std::vector<std::uint8_t>()> load) {
    // Asked here and copied into the task, so that the worker doesn't read the setting while it
    // may change.
    const std::string language = Localization::Language();
    reading = std::async(std::launch::async, [load = std::move(load), language] {
        // Arabic uses the letter codes for other letters, so its rude words are a list of their own.
        const std::string rude = language == "Arabic" ? "RudeWordsArabic" : "RudeWords";
        // Both graphs come from one task, so TakeOver exchanges them together and the words never
        // meet the rude words of another language.
        return Graphs{Parse(load(), language), Parse(ReadBuiltIn(rude), rude)};
    });
}

void WordMatcher::TakeOver(Graphs graphs) {
    if (!graphs.words) return;  // the one in use stays
    words = std::move(graphs.words);
    // May be null if only this list was damaged; the dictionary is used all the same.
    rudeWords = std::move(graphs.rudeWords);
    isLoaded = true;
}

void WordMatcher::OnUpdate() {
    // get() leaves `reading` empty, so the following frames pass over it until Read starts another
    // task.
    if (IsReady(reading)) TakeOver(reading.get());
}

bool WordMatcher::IsWordValid(std::string_view asked) const {
    return words && !IsWordRude(asked) && words->ContainsWord(asked);
}

std::string WordMatcher::Get3LetterWordThatCanBeFormedWith(std::string_view letters) const {
    return words ? FindThreeLetterWord(*words, letters) : std::string();
}

void WordMatcher::GetLongestWordsWithLetters(Component& owner, std::string letters, Found found) {
    Search(owner, std::move(letters), MIN_WORD_LENGTH, longestSearched, std::move(found));
}

void WordMatcher::GetWordsSameLengthAsLastWordWithLetters(Component& owner, std::string letters, Found found) {
    // The word that ProcessSelectedLetters submitted last. As both minimum and maximum, its length
    // admits words of just that size: after "HOUSE", only those of five letters.
    const int length = static_cast<int>(lastWord.size());
    Search(owner, std::move(letters), length, length, std::move(found));
}

// The worker holds its own share of the graphs: a new dictionary may come meanwhile.
void WordMatcher::Search(Component& owner, std::string letters, int minimum, int maximum, Found found) {
    const std::string alphabet(Letters::Of(Localization::Language()).Alphabet());
    auto search = std::make_shared<std::future<std::vector<std::string>>>(
        std::async(std::launch::async,
                   [graph = words, rude = rudeWords, letters = std::move(letters), minimum, maximum, alphabet] {
                       // Without a dictionary the answer is an empty list, so `found` is still
                       // called.
                       return graph ? graph->GetLongestWordsWithLetters(letters, minimum, maximum, alphabet, rude.get())
                                    : std::vector<std::string>();
                   }));
    owner.Start(Deliver(std::move(search), std::move(found)));
}

// Looks once a frame instead of blocking, and calls `found` from the routine, not from the worker,
// so the callback may touch game objects.
Routine WordMatcher::Deliver(std::shared_ptr<std::future<std::vector<std::string>>> search, Found found) {
    while (!IsReady(*search)) co_await NextFrame();
    found(search->get());
}

// ---- the word

void WordMatcher::OnEnable() {
    using enum NotificationType;
    // WordCancelled and GameStart both empty the word, but only ResetWord, on GameStart, also
    // posts the emptied word to its listeners.
    const Subscription all[] = {{{this, &WordMatcher::OnLetterSelected}, LetterSelected},
                                {{this, &WordMatcher::OnAddJokerLetter}, AddJokerLetter},
                                {{this, &WordMatcher::OnSetJokerLetter}, SetJokerLetter},
                                {{this, &WordMatcher::OnLetterDeselected}, LetterDeselected},
                                {{this, &WordMatcher::OnSelectedLetterRemoved}, SelectedLetterRemoved},
                                {{this, &WordMatcher::Clear}, WordCancelled},
                                {{this, &WordMatcher::ResetWord}, GameStart},
                                {{this, &WordMatcher::ProcessSelectedLetters}, ProcessWordImmediately}};
    for (const Subscription& one : all) NotificationCenter::AddListener(one.listener, one.type);
}

void WordMatcher::OnDisable() {
    if (!App::isQuitting) NotificationCenter::RemoveReceiver(this);
}

void WordMatcher::PlayOn(TilePuzzleController* newLevel) {
    // Clear() isn't used here because it would write to the tiles through their pointers.
    selected.clear();  // its tiles belong to the old level
    word.clear();
    level = newLevel;
}

void WordMatcher::TellWord() const { NotificationCenter::Post(NotificationType::WordBeingBuiltUpdate, word); }

// The one place where letters are added. Both lists grow before anyone is told, so a listener
// finds them in step.
void WordMatcher::Append(WordLetter letter) {
    selected.push_back(letter);
    word += letter.letter;
    TellWord();
    if (SoundManager* sounds = SoundManager::Find()) sounds->PlayLetterSound(letter.letter, CurrentWordLength());
}

int WordMatcher::PositionOf(const Tile& tile) const {
    // Compares addresses, so two tiles with the same letter stay apart. Jokers have a null tile
    // and are never found.
    const auto found = std::ranges::find(selected, &tile, &WordLetter::tile);
    return found == selected.end() ? -1 : static_cast<int>(found - selected.begin());
}

void WordMatcher::OnLetterSelected(const Notification& note) {
    Tile* tile = note.Get<Tile*>();
    tile->isLetterSelected = true;
    Append({tile, tile->letter});
}

// A joker belongs to no tile. Its null pointer is what Clear and OnLetterDeselected test before
// they reset a tile's mark.
void WordMatcher::OnAddJokerLetter(const Notification& note) { Append({nullptr, LowerLetter(note.Get<char>())}); }

void WordMatcher::OnSetJokerLetter(const Notification& note) {
    if (word.empty()) return;
    // Only the last letter can be exchanged: it is taken off and the chosen one appended, which
    // also posts the word and plays the sound again.
    selected.pop_back();
    word.pop_back();
    Append({nullptr, LowerLetter(note.Get<char>())});
}

void WordMatcher::OnLetterDeselected(const Notification& note) {
    const int index = note.Get<int>();
    // The index comes from the notification, and erasing outside the lists would be undefined.
    if (index < 0 || index >= CurrentWordLength()) return;
    if (Tile* tile = selected[static_cast<std::size_t>(index)].tile) tile->isLetterSelected = false;
    // Later letters move up by one: without index 1, "CAT" becomes "CT", and T is now at 1. The
    // same place must go from both lists.
    selected.erase(selected.begin() + index);
    word.erase(static_cast<std::size_t>(index), 1);
    TellWord();
}

// One lost letter gives up the whole word. Clear does the work, as it listens to WordCancelled
// itself, and other listeners hear of it too.
void WordMatcher::OnSelectedLetterRemoved() { NotificationCenter::Post(NotificationType::WordCancelled); }

void WordMatcher::Clear() {
    for (const WordLetter& letter : selected) {
        if (letter.tile) letter.tile->isLetterSelected = false;
    }
    selected.clear();
    word.clear();
}

void WordMatcher::ResetWord() {
    Clear();
    TellWord();
}

void WordMatcher::ProcessSelectedLetters() {
    // When the player isn't awaited, the letters stay selected and nothing is submitted.
    if (!level || word.empty() || !level->player.IsAwaited()) return;
    lastWord = word;
    // Copied before Clear() empties the list, since the player gets the letters afterwards.
    const std::vector<WordLetter> submitted = selected;
    Clear();  // the tiles of a refused word can be chosen again
    level->player.SubmitWord(submitted);
    TellWord();
}
