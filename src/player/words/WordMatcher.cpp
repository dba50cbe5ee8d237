/*
 * Loads the word dictionary of the current language on a worker thread and answers word questions
 * from it. Each load goes through Read, which leaves a future that OnUpdate polls; UseWhatWasRead
 * then swaps the result in, so the worker itself never touches the words in use. Downloads arrive
 * through an Update for their language and are either loaded the same way or only test-parsed.
 * Whoever delivered an update learns through its Taken callback whether it was good. Searches run
 * on workers too, and a routine started on the asking component delivers their result.
 */
#include "player/words/WordMatcher.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <utility>

#include "board/LetterSelection.h"
#include "core/downloads/LiveUpdate.h"
#include "engine/storage/Files.h"
#include "levels/Letters.h"
#include "player/words/DictionaryUpdateNotice.h"
#include "ui/text/Localization.h"

namespace {

REGISTER(WordMatcher);

constexpr int shortestSearched = LetterSelection::MIN_WORD_LENGTH;
constexpr int longestSearched = 12;

std::string BuiltInFile(std::string_view name) { return Text("assets/dictionaries/", name, "/dawg"); }

// Gives null for bytes that SharpDawg can't read, with the reason in the log; callers take null as
// damaged.
std::shared_ptr<const SharpDawg> Parse(const std::vector<std::uint8_t>& bytes, const std::string& name) {
    std::string reason;
    auto graph = SharpDawg::Read(bytes, reason);
    if (!graph) Log::Error("Dictionary \"", name, "\" can't be used: ", reason);
    return graph;
}

template <class Type>
bool IsReady(const std::future<Type>& future) {
    // Polls without blocking. The check for valid comes first because waiting on a future without
    // a state, such as one already taken with get, is undefined.
    return future.valid() && future.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Newer ones are counted from there.
int VersionOfBuiltIn(std::string_view language) {
    return language == "English" || language == "Arabic" ? WordMatcher::LOCAL_ENGLisH_VERSION : 1;
}

std::string DownloadedFile(std::string_view language) {
    return LiveUpdate::GetCachedFile(Text("Dictionaries/", language), WordMatcher::DATA_FORMAT_VERSION,
                                     VersionOfBuiltIn(language));
}

}  // namespace

void WordMatcher::OnBegin() {
    if (!words) InitialiseWordDictionary();
}

void WordMatcher::InitialiseWordDictionary() {
    isLoaded = false;
    words = nullptr;
    // Nobody waits for a server to play with what is on the device.
    if (HasDictionary(Localization::Language())) ReadDictionaryOnDevice();
    // Comes after the read has started, so an update that arrives at once finds a valid future and
    // waits its turn in TakeInTurn.
    CheckForUpdate(Localization::Language(), {}, {});  // a newer one may have been downloaded, or come later
}

bool WordMatcher::HasBuiltInDictionary(std::string_view language) { return Files::Exists(BuiltInFile(language)); }

bool WordMatcher::HasDictionary(std::string_view language) {
    return HasBuiltInDictionary(language) ||
           LiveUpdate::HasCachedDataUpdate(Text("Dictionaries/", language), DATA_FORMAT_VERSION,
                                           VersionOfBuiltIn(language));
}

void WordMatcher::DownloadWordDictionary(std::string_view language, std::function<void(float)> progress,
                                         std::function<void(bool)> completion) {
    CheckForUpdate(language, std::move(progress), std::move(completion));
}

void WordMatcher::CheckForUpdate(std::string_view language, std::function<void(float)> progress,
                                 std::function<void(bool)> completion) {
    // An Update is made once for a language and then reused. LiveUpdate gets a reference to it,
    // which stays good because a std::map doesn't move its elements when others are added.
    const auto consumer = updates.try_emplace(std::string(language), *this, language).first;
    auto complete = [this, completion = std::move(completion)](bool isUpdated) {
        isNoticeDue = true;  // only now the version is recorded
        if (completion) completion(isUpdated);
    };
    LiveUpdate::CheckForDataUpdate(*this, consumer->second,
                                   {.name = Text("Dictionaries/", language),
                                    .dataFormatVersion = std::string(DATA_FORMAT_VERSION),
                                    .defaultLocalVersion = VersionOfBuiltIn(language),
                                    .onUpdateProgress = std::move(progress),
                                    .onComplete = std::move(complete)});
}

void WordMatcher::Update::UpdateFrom(std::span<const std::uint8_t> bytes, Taken taken) {
    matcher.Start(matcher.TakeInTurn({bytes.begin(), bytes.end()}, language, std::move(taken)));
}

// The same words may be on their way twice, for the game's start and for whoever waits for his language: neither turns
// the other away.
Routine WordMatcher::TakeInTurn(std::vector<std::uint8_t> bytes, std::string language, Taken taken) {
    while (reading.valid() && language == Localization::Language()) co_await NextFrame();
    // The language is asked again after the wait, since it may have changed meanwhile: only data
    // for the current one may replace the words in use.
    if (language == Localization::Language()) {
        UpdateFrom(bytes, std::move(taken));
        co_return;
    }
    // The worker refers to bytes and language in the routine's frame. The future is destroyed
    // before them and its destructor waits for the worker, so they outlast it.
    auto isReadable = std::async(std::launch::async, [&] { return Parse(bytes, language) != nullptr; });
    while (!IsReady(isReadable)) co_await NextFrame();
    const bool isGood = isReadable.get();
    if (taken) taken(isGood);
}

void WordMatcher::ReadDictionaryOnDevice() {
    const std::string& language = Localization::Language();
    Read([file = HasBuiltInDictionary(language) ? BuiltInFile(language) : DownloadedFile(language)] {
        const std::string bytes = Files::Read(file).value_or("");
        return std::vector<std::uint8_t>(bytes.begin(), bytes.end());
    });
}

void WordMatcher::UpdateFrom(std::span<const std::uint8_t> bytes, Taken taken) {
    Read([copy = std::vector<std::uint8_t>(bytes.begin(), bytes.end())] { return copy; });
    // Set after Read, which answers false to whatever updateTaken holds. An empty callback becomes
    // one that does nothing, because a filled updateTaken also tells UseWhatWasRead that an update
    // was being read.
    updateTaken = taken ? std::move(taken) : [](bool) {};
}

void WordMatcher::Answer(bool isInUse) {
    // The member is emptied before the call, so an update is answered once, even if the callback
    // starts another read.
    if (const Taken taken = std::exchange(updateTaken, {})) taken(isInUse);
}

// A later call wins: the earlier result is dropped.
void WordMatcher::Read(std::function<std::vector<std::uint8_t>()> load) {
    Answer(false);
    const std::string language = Localization::Language();
    // A future waits for its worker before it goes: the next worker does that, not the frame.
    reading = std::async(std::launch::async, [load = std::move(load), language,
                                              earlier = std::move(reading)]() mutable {
        // Dropping the earlier future blocks until its worker has ended, so reads run one after
        // another.
        earlier = {};
        auto dictionary = Parse(load(), language);
        return dictionary
                   ? std::make_shared<const LanguageWords>(LanguageWords::Read(".", language, std::move(dictionary)))
                   : nullptr;
    });
}

void WordMatcher::OnUpdate() {
    if (IsReady(reading)) UseWhatWasRead();
    // The exchange stands last, so the notice stays due until there are words and no read is
    // running.
    if (words && !reading.valid() && std::exchange(isNoticeDue, false)) TellOfDictionaryUpdate(*words->dictionary);
}

void WordMatcher::UseWhatWasRead() {
    // Taking the result leaves the future invalid, which HasNoDictionary and OnUpdate take as the
    // end of reading.
    Words read = reading.get();
    const bool isInUse = read != nullptr;
    // A damaged update leaves the dictionary in use, or comes before there is one.
    const bool needsBuiltIn = !isInUse && !words && updateTaken && HasBuiltInDictionary(Localization::Language());
    if (isInUse) {
        words = std::move(read);
        isLoaded = true;
    }
    Answer(isInUse);
    // Happens only after a failed update: a built-in file that fails itself had no updateTaken, so
    // it isn't read over and over.
    if (needsBuiltIn) ReadDictionaryOnDevice();
}

std::string WordMatcher::Get3LetterWordThatCanBeFormedWith(std::string_view letters) const {
    return words ? words->FindThreeLetterWord(letters) : std::string();
}

void WordMatcher::GetLongestWordsWithLetters(Component& owner, std::string letters, Found found) {
    Search(owner, std::move(letters), shortestSearched, longestSearched, [this, found = std::move(found)](auto all) {
        // Only the first word is kept, as the hint; when nothing is found, the earlier hintedWord
        // stays.
        all.resize(std::min<std::size_t>(all.size(), 1));
        if (!all.empty()) hintedWord = all.front();
        found(all);
    });
}

void WordMatcher::GetWordsSameLengthAsLastWordWithLetters(Component& owner, std::string_view lastWord,
                                                          std::string letters, Found found) {
    const int length = static_cast<int>(lastWord.size());
    Search(owner, std::move(letters), length, length, std::move(found));
}

// The worker holds its own share of the words: a new dictionary may come meanwhile.
void WordMatcher::Search(Component& owner, std::string letters, int minimum, int maximum, Found found) {
    const std::string alphabet(Letters::Of(Localization::Language()).Alphabet());
    auto search = std::make_shared<std::future<std::vector<std::string>>>(
        std::async(std::launch::async, [known = words, letters = std::move(letters), minimum, maximum, alphabet] {
            // Without a dictionary the search gives an empty list, so the answer still arrives.
            return known ? known->FindLongest(letters, minimum, maximum, alphabet) : std::vector<std::string>();
        }));
    owner.Start(Deliver(std::move(search), std::move(found)));
}

Routine WordMatcher::Deliver(std::shared_ptr<std::future<std::vector<std::string>>> search, Found found) {
    while (!IsReady(*search)) co_await NextFrame();
    found(search->get());
}
