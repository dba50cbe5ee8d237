/*
 * Follows words that the dictionary refused: they are counted, reported by the player, and
 * rewarded once a newer dictionary holds them. The record keeps its lists for each language, so
 * the language must be set before words are added or looked up. An update removes the accepted
 * words from the reported ones, raises a counter and tells the player in a dialog. The reward is
 * noted as owed before that dialog is answered.
 */
#include "board/words/DawgBuilder.h"
#include "board/words/SharpDawg.h"
#include "core/downloads/LiveUpdate.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "player/inventory/Owed.h"
#include "player/words/DictionaryUpdateNotice.h"
#include "player/words/InvalidWordsManager.h"
#include "ports/ModalDialogInfo.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

namespace {

using Words = std::vector<std::string>;

// Gathers dialogs from both messages in one list, in order of arrival, so that a test can answer
// them as the player would.
struct Dialogs {
    Dialogs() {
        for (const auto type : {NotificationType::UI_TellOnMap, NotificationType::UI_ShowModalDialog}) {
            NotificationCenter::AddListener({this, &Dialogs::OnShow}, type);
        }
    }
    ~Dialogs() { NotificationCenter::RemoveReceiver(this); }
    void OnShow(const Notification& note) { shown.push_back(note.Get<ModalDialogInfo>()); }
    std::vector<ModalDialogInfo> shown;
};

class InvalidWordsTest : public PlayerTest {
  protected:
    void SetUp() override {
        // The texts are unloaded after the language is stored, so that the next use has to load
        // them for English.
        QXPrefs::SetString("Language", "English");
        Localization::Unload();
    }
    void TearDown() override { Localization::Unload(); }
    // Builds the dictionary file in memory from the given words and reads it back, so lookups run
    // on the real format.
    static std::shared_ptr<const SharpDawg> Dictionary(const Words& words) {
        std::string reason;
        return SharpDawg::Read(BuildDawgFile(words), reason);
    }
    InvalidWordsManager& record = InvalidWordsManager::Instance();
};

TEST_F(InvalidWordsTest, CountsTriedWordsForEachLanguageUntilTheyAreReported) {
    record.AddInvalidWords(Words{"cat", "", "dgo", "cat"});
    // Words and counts are two lists in the same order: cat was tried twice, dgo once.
    EXPECT_EQ(QXPrefs::GetString("EnglishDFGgij5%4545F12"), "cat,dgo,");
    EXPECT_EQ(QXPrefs::GetString("EnglishugRjsBl34058#@"), "2,1,");
    record.AddInvalidWords(Words{"dgo", "dgo", "owl"});
    // dgo now stands at 1 + 2 = 3, ahead of cat with 2 and owl with 1.
    EXPECT_EQ(record.GetInvalidWordsSortedByFrequency(), (Words{"dgo", "cat", "owl"}));

    // Reporting moves words out of the counted list, which leaves dgo alone. Deleting that list
    // afterwards does not touch the reported words.
    record.MarkAsReported(Words{"cat", "owl"});
    EXPECT_EQ(record.GetNumOfInvalidWords(), 1);
    record.DeleteAllInvalidWords();
    EXPECT_EQ(record.GetNumOfInvalidWords(), 0);
    EXPECT_EQ(record.GetReportedWords(), (Words{"cat", "owl"}));

    Localization::SetLanguage("German");
    EXPECT_TRUE(record.GetReportedWords().empty());
}

TEST_F(InvalidWordsTest, AnUpdateIsToldOnceAndReportedWordsThatItHoldsArePaid) {
    const auto words = Dictionary({"cat", "owl"});
    const Dialogs dialogs;
    // With 8 accepted before, the two reports of cat make 10. That earns the reward, and the
    // counter is back at 0.
    record.SetNumAcceptedWords(8);
    record.MarkAsReported(Words{"cat", "cat", "dgo", "D\xC3\x9C"});
    TellOfDictionaryUpdate(*words);
    EXPECT_TRUE(dialogs.shown.empty()) << "it is the version that came with the game";

    // Only a downloaded version is news. The second call finds the update already told and adds no
    // dialog.
    LiveUpdate::SetLocalDataVersion("Dictionaries/English", "1.01", 8);
    TellOfDictionaryUpdate(*words);
    TellOfDictionaryUpdate(*words);
    ASSERT_EQ(dialogs.shown.size(), 1u);
    EXPECT_NE(dialogs.shown[0].textKey.find("CAT, CAT"), std::string::npos);
    EXPECT_EQ(record.GetReportedWords(), (Words{"dgo", "D\xC3\x9C"}));
    EXPECT_EQ(record.NumAcceptedWords(), 0);
    EXPECT_EQ(Owed::Open().size(), 1u) << "also if the game ends before anybody reads it";

    // Confirming the first dialog opens a second. Cancelling that one still pays the 5 coins and
    // settles what was owed.
    dialogs.shown[0].onOk();
    ASSERT_EQ(dialogs.shown.size(), 2u);
    dialogs.shown[1].onCancel();
    EXPECT_EQ(inventory->GetItemCount(VorlandexInventoryItem::coins), 5);
    EXPECT_TRUE(Owed::Open().empty());
}

// Words are kept as the player saw them, and looked up as the dictionary spells them.
TEST_F(InvalidWordsTest, PlayersOfAllLanguagesAreThanked) {
    Localization::SetLanguage("Arabic");
    // The Arabic word is found under the spelling abc and BÄR under b!r, yet both come back as the
    // player wrote them. XY is in no dictionary here and earns nothing.
    record.MarkAsReported(Words{"ايل", "XY"});
    EXPECT_EQ(record.CheckForRewardForReportedWords(*Dictionary({"abc"})), (Words{"ايل"}));
    Localization::SetLanguage("German");
    record.MarkAsReported(Words{"BÄR"});
    EXPECT_EQ(record.CheckForRewardForReportedWords(*Dictionary({"b!r"})), (Words{"BÄR"}));
    // One word from each language: the lists are separate, but the counter is shared.
    EXPECT_EQ(record.NumAcceptedWords(), 2);
}

}  // namespace
