// The dictionary of the player's language. It is read on a worker; the one in use stays until the next is whole.
#pragma once

#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "board/WordJudge.h"
#include "board/words/LanguageWords.h"
#include "core/SingleInstance.h"
#include "core/downloads/ILiveUpdateable.h"

class WordMatcher : public SingleInstance<WordMatcher>, public WordJudge, public ILiveUpdateable {
  public:
    static constexpr int LOCAL_ENGLisH_VERSION = 7;  // of the dictionaries that come with the game
    static constexpr std::string_view DATA_FORMAT_VERSION = "1.01";

    // Reads the one of the current language anew.
    void InitialiseWordDictionary();
    // Fetches the newest one of a language; `progress` goes from 0 to 1. The one in use stays until it is here.
    void DownloadWordDictionary(std::string_view language, std::function<void(float)> progress,
                                std::function<void(bool)> completion);
    // Some languages come with the game, others are downloaded when they are first chosen.
    static bool HasBuiltInDictionary(std::string_view language);
    static bool HasDictionary(std::string_view language);  // of either kind, on this device
    bool IsDictionaryLoaded() const { return isLoaded; }
    // Reading has ended without a dictionary to play with: nobody needs to wait any longer.
    bool HasNoDictionary() const { return !isLoaded && !reading.valid(); }
    void UpdateFrom(std::span<const std::uint8_t> bytes, Taken taken) override;

    bool IsWordRude(std::string_view asked) const { return words && words->IsRude(asked); }
    bool IsWordValid(std::string_view asked) const override { return words && words->IsValid(asked); }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const override;

    // Searches on a worker, first among the words that people know. The answer comes in a later frame, unless the owner
    // is gone by then.
    using Found = std::function<void(const std::vector<std::string>&)>;
    // One word, of the longest the one that most people know.
    void GetLongestWordsWithLetters(Component& owner, std::string letters, Found found);
    bool WasHinted(std::string_view word) const { return word == hintedWord; }  // and isn't the player's own find
    void GetWordsSameLengthAsLastWordWithLetters(Component& owner, std::string_view lastWord, std::string letters,
                                                 Found found);

    void OnBegin() override;
    void OnUpdate() override;

  private:
    using Words = std::shared_ptr<const LanguageWords>;
    // What is downloaded for one language. Where the player plays in another, it is only looked through, to be kept.
    class Update : public ILiveUpdateable {
      public:
        Update(WordMatcher& ownMatcher, std::string_view ownLanguage) : matcher(ownMatcher), language(ownLanguage) {}
        void UpdateFrom(std::span<const std::uint8_t> bytes, Taken taken) override;

      private:
        WordMatcher& matcher;
        const std::string language;
    };

    void CheckForUpdate(std::string_view language, std::function<void(float)> progress,
                        std::function<void(bool)> completion);
    void ReadDictionaryOnDevice();
    void Read(std::function<std::vector<std::uint8_t>()> load);
    void Answer(bool isInUse);
    Routine TakeInTurn(std::vector<std::uint8_t> bytes, std::string language, Taken taken);
    void UseWhatWasRead();
    void Search(Component& owner, std::string letters, int minimum, int maximum, Found found);
    Routine Deliver(std::shared_ptr<std::future<std::vector<std::string>>> search, Found found);

    Words words;
    std::future<Words> reading;  // none where the dictionary is damaged
    Taken updateTaken;           // while an update is being read
    std::map<std::string, Update> updates;
    bool isNoticeDue = false;
    bool isLoaded = false;
    std::string hintedWord;
};
