/*
 * Runs a WordMatcher in a World and checks how it judges words, replaces its dictionary and
 * searches for long words. Loading, updating and searching answer in later frames, so the tests
 * ask, run frames until the answer is there and then look. Language, preferences, servers and data
 * folder are global: SetUp and TearDown reset the first two, the download test the others.
 */
#include "player/words/WordMatcher.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <optional>
#include <thread>

#include "board/words/DawgBuilder.h"
#include "core/downloads/LiveUpdate.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "player/words/InvalidWordsManager.h"
#include "ports/ModalDialogInfo.h"
#include "tests/FramesUntil.h"
#include "tools/devserver/content/Content.h"
#include "ui/text/Localization.h"

namespace {

class WordMatcherTest : public testing::Test {
  protected:
    // The language has to be stored and the old texts unloaded before the WordMatcher is made,
    // because it starts to load the dictionary of the current language by itself.
    void SetUp() override {
        Clock::DriveByHand();
        QXPrefs::DeleteAll();
        QXPrefs::SetString("Language", "English");
        Localization::Unload();
        matcher = Object::Create("words").Add<WordMatcher>();
        WaitForDictionary();
    }
    void TearDown() override {
        World::Clear();
        QXPrefs::DeleteAll();
        Localization::Unload();
    }
    void WaitForDictionary() const {
        // Having no dictionary ends the wait too, so that a test fails at its own check.
        FramesUntil([this] { return matcher->IsDictionaryLoaded() || matcher->HasNoDictionary(); });
    }
    const Log::Capture quiet;
    Handle<WordMatcher> matcher;
};

TEST_F(WordMatcherTest, JudgesByTheLanguageAndKeepsWhatItHasWhenAnUpdateIsDamaged) {
    ASSERT_TRUE(matcher->IsDictionaryLoaded());
    EXPECT_TRUE(matcher->IsWordValid("island"));
    EXPECT_FALSE(matcher->IsWordValid("islamd"));
    EXPECT_TRUE(matcher->IsWordRude("shit"));
    EXPECT_FALSE(matcher->IsWordValid("shit"));

    const std::uint8_t damaged[] = {1, 2, 3};
    // Empty until the answer comes, which keeps a refusal apart from no answer yet.
    std::optional<bool> isInUse;
    const auto remember = [&isInUse](bool isTaken) { isInUse = isTaken; };
    matcher->UpdateFrom(damaged, remember);
    FramesUntil([&isInUse] { return isInUse.has_value(); });
    EXPECT_EQ(isInUse, false);
    EXPECT_TRUE(matcher->IsWordValid("island"));

    Localization::SetLanguage("German");
    matcher->InitialiseWordDictionary();
    // The new language is loaded in later frames, and until then the English dictionary no longer
    // counts as loaded.
    EXPECT_FALSE(matcher->IsDictionaryLoaded());
    matcher->UpdateFrom(damaged, {});  // before there is a dictionary to keep
    FramesUntil([this] { return matcher->IsDictionaryLoaded(); });
    EXPECT_TRUE(matcher->IsWordValid("m!dchen"));
}

// With the real server: the English file arrives while the player has moved on to German.
TEST_F(WordMatcherTest, ADownloadedDictionaryServesItsOwnLanguageAndIsTold) {
    const std::string folder = testing::TempDir() + "word_matcher";
    std::filesystem::remove_all(folder);
    Files::SetDataFolder(folder);
    const std::vector<std::uint8_t> bytes = BuildDawgFile({"qqq"});
    const std::string file(bytes.begin(), bytes.end());
    // The last number in a file name is its version; 8 and 2 differ so that the test can tell
    // which language arrived.
    Files::Write(folder + "/net/Dictionaries/English/EnglishData_1.01_8", file);
    Files::Write(folder + "/net/Dictionaries/German/GermanData_1.01_2", file);
    DevServer server;
    AddDataSets(server, folder + "/net");
    Servers::Set(Servers::gameServer, server.Url());
    Servers::Set(Servers::contentNetwork, server.Url());
    Http::AllowPlainHttp(true);
    struct Notice {
        Notice() { NotificationCenter::AddListener({this, &Notice::OnShow}, NotificationType::UI_TellOnMap); }
        ~Notice() { NotificationCenter::RemoveReceiver(this); }
        void OnShow(const Notification& note) { texts.push_back(note.Get<ModalDialogInfo>().textKey); }
        std::vector<std::string> texts;
    } notice;

    matcher->InitialiseWordDictionary();
    Localization::SetLanguage("German");
    // Reported before a dictionary with this word arrives, so that there is something to tell the
    // player. Both files hold the word, yet one notice is expected.
    InvalidWordsManager::Instance().MarkAsReported(std::vector<std::string>{"QQQ"});
    matcher->InitialiseWordDictionary();
    const auto kept = [](const char* set) { return LiveUpdate::GetLocalDataVersion(set, "1.01", 0); };
    FramesUntil([&] { return kept("Dictionaries/German") == 2 && kept("Dictionaries/English") == 8; });
    EXPECT_EQ(kept("Dictionaries/English"), 8) << "for when the player comes back to it";
    EXPECT_TRUE(matcher->IsWordValid("qqq"));
    FramesUntil([&notice] { return !notice.texts.empty(); });
    ASSERT_EQ(notice.texts.size(), 1u);
    EXPECT_NE(notice.texts[0].find("QQQ"), std::string::npos);
    // Both settings would outlive the test.
    Servers::Reload();
    Files::SetDataFolder({});
}

TEST_F(WordMatcherTest, SearchesAnswerInALaterFrameUnlessTheirOwnerIsGone) {
    std::vector<std::string> found;
    Object& asker = Object::Create("asker");
    struct Asker : Component {};
    // These are the letters of "island" backwards. The answer must not come within the call, so
    // found is still empty right after it.
    matcher->GetLongestWordsWithLetters(asker.Add<Asker>(), "dnalsi", [&found](const auto& words) { found = words; });
    EXPECT_TRUE(found.empty());
    FramesUntil([&found] { return !found.empty(); });
    EXPECT_EQ(found, std::vector<std::string>{"island"});
    EXPECT_TRUE(matcher->WasHinted("island"));

    bool isAnswered = false;
    matcher->GetLongestWordsWithLetters(*asker.Get<Asker>(), "dnalsi",
                                        [&isAnswered](const auto&) { isAnswered = true; });
    asker.DestroyNow();
    // That something does not happen can't be waited for, so 50 frames with a millisecond of real
    // time each give the search a chance to answer wrongly.
    for (int i = 0; i < 50; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RunFrame();
    }
    EXPECT_FALSE(isAnswered);
}

}  // namespace
