/*
 * Drives the dialog in which players report invalid words, from ticking rows to the server's
 * answer. Words go into InvalidWordsManager first, since the dialog builds its rows from there
 * when it is opened, and clicks are plain calls of the dialog's handlers. What follows is read
 * from the dialog's fields, the manager and the notifications that a listener records. The later
 * tests share a fixture that points the game server address at a local DevServer, so that a report
 * makes the whole trip.
 */
#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "play/reports/UIReportInvalidWordsDialog.h"
#include "player/words/InvalidWordsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "tests/FramesUntil.h"
#include "tests/player/PlayerTest.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/Pages.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

class ReportWords : public PlayerTest {
  protected:
    UIReportInvalidWordsDialog& Open() {
        using SRResources::CanvasScreens::GUI_ReportInvalidWordsDialog;
        auto* dialog = GUIManager::ShowGUI<UIReportInvalidWordsDialog>(GUI_ReportInvalidWordsDialog);
        dialog->FillWordList();
        return *dialog;
    }
    // Gathers the rows anew from the list at each call, so a test sees the rows of the moment and
    // not pointers from before a refill.
    static std::vector<ElementInvalidWord*> Rows(UIReportInvalidWordsDialog& dialog) {
        return dialog.list->content->GetAllInChildren<ElementInvalidWord>();
    }
};

// Three words with "dgo" twice make two rows. One tick is enough for the gold button, but the tick
// for all appears only with the second. Selecting all when all are ticked clears them, so the gold
// goes too.
TEST_F(ReportWords, ATickForAllFollowsTheTicksOfEach) {
    const std::vector<std::string> words = {"dgo", "cta", "dgo"};
    InvalidWordsManager::Instance().AddInvalidWords(words);
    EXPECT_TRUE(UIReportInvalidWordsDialog::IsOffered());
    UIReportInvalidWordsDialog& dialog = Open();
    ASSERT_EQ(Rows(dialog).size(), 2u);
    EXPECT_EQ(Rows(dialog)[0]->GetWord(), "dgo");
    const auto isGold = [&dialog] { return dialog.reportButton->Get<Sprite>()->image == "buttonAction"; };
    EXPECT_FALSE(isGold());
    Rows(dialog)[0]->OnClickSelect();
    EXPECT_TRUE(isGold());
    EXPECT_FALSE(dialog.allSelectedTick->IsActive());
    Rows(dialog)[1]->OnClickSelect();
    EXPECT_TRUE(dialog.allSelectedTick->IsActive());
    dialog.OnClickSelectAll();
    EXPECT_FALSE(isGold());
}

TEST_F(ReportWords, AreStillCountedOnceAnotherDialogHasCoveredThem) {
    const std::vector<std::string> words = {"dgo", "cta"};
    InvalidWordsManager::Instance().AddInvalidWords(words);
    UIReportInvalidWordsDialog& dialog = Open();
    Frames(1);
    dialog.OnClickSelectAll();
    const std::string counted = dialog.reportButtonText->text;
    // Switching the host off and on is what being covered amounts to here; the count on the button
    // must come through it unchanged.
    dialog.Host().SetActive(false);
    dialog.Host().SetActive(true);
    EXPECT_EQ(dialog.reportButtonText->text, counted);
}

// Deleting only asks: the words stay on offer after the click and go when the onOk of the question
// is called.
TEST_F(ReportWords, AreThrownAwayOnlyByWhoeverSaysYes) {
    struct Question {
        Question() {
            NotificationCenter::AddListener({this, &Question::OnAsked}, NotificationType::UI_ShowModalDialog);
        }
        // The centre holds a pointer to this local object, so it has to be withdrawn before the
        // object dies.
        ~Question() { NotificationCenter::RemoveReceiver(this); }
        void OnAsked(const Notification& note) { asked = note.Get<ModalDialogInfo>(); }
        ModalDialogInfo asked;
    } question;
    const std::vector<std::string> words = {"dgo"};
    InvalidWordsManager::Instance().AddInvalidWords(words);
    Open().OnClickDeleteWords();
    EXPECT_TRUE(UIReportInvalidWordsDialog::IsOffered());
    ASSERT_TRUE(question.asked.onOk);
    question.asked.onOk();
    EXPECT_FALSE(UIReportInvalidWordsDialog::IsOffered());
}

// What the player sees of a report: the cover, and how it ends.
struct Watcher : Component {
    void OnCreate() override {
        NotificationCenter::AddListener({this, &Watcher::OnCover}, NotificationType::UI_ShowBlockingThrobbler);
        NotificationCenter::AddListener({this, &Watcher::OnLift}, NotificationType::UI_HideBlockingThrobbler);
        NotificationCenter::AddListener({this, &Watcher::OnShow}, NotificationType::UI_ShowModalDialog);
    }
    // A balance, not a total: each cover adds one and each lift takes one away, so 0 means the
    // player can see the page again.
    void OnCover() { ++covers; }
    void OnLift() { --covers; }
    void OnShow(const Notification& note) { shown = note.Get<ModalDialogInfo>().titleKey; }
    int covers = 0;
    std::string shown;
};

// A report without ticks makes the rows hop and brings the error dialog later. A tick given during
// the hop, 0.2 seconds in, calls that dialog off: 1.5 seconds on, nothing has been shown. The
// second click takes the tick away again, so the next report does end in the error.
TEST_F(ReportWords, WithoutTicksHopBeforeThePlayerIsTold) {
    const Watcher& watcher = Object::Create("watcher").Add<Watcher>();
    const std::vector<std::string> words = {"dgo", "cta"};
    InvalidWordsManager::Instance().AddInvalidWords(words);
    UIReportInvalidWordsDialog& dialog = Open();
    ElementInvalidWord& row = *Rows(dialog)[0];
    Frames(20, 0.05);
    dialog.OnClickReportWords();
    Frames(4, 0.05);
    EXPECT_GT(row.box->Position().y, 10);
    row.OnClickSelect();
    Frames(30, 0.05);
    EXPECT_EQ(watcher.shown, "") << "it has been understood";
    row.OnClickSelect();
    dialog.OnClickReportWords();
    Frames(30, 0.05);
    EXPECT_EQ(watcher.shown, "reportInvalidWordsDialog.errorSelectItems.title");
}

class SentReports : public ReportWords {
  protected:
    // The server and the watcher are members, so both exist before this body runs, although they
    // are declared further down. The address is static state that outlives the fixture, hence the
    // reload in the destructor.
    SentReports() {
        AddAllPages(server);
        Servers::Set(Servers::gameServer, server.Url());
        Http::AllowPlainHttp(true);
        const std::vector<std::string> words = {"dgo", "cta"};
        InvalidWordsManager::Instance().AddInvalidWords(words);
    }
    ~SentReports() override { Servers::Reload(); }

    // Ticks every row, or just the first, and reports. The cover has to be up as soon as the click
    // returns, with no frame between, and no earlier cover may still be open or the count would
    // not be 1.
    UIReportInvalidWordsDialog& Send(bool all = true) {
        UIReportInvalidWordsDialog& dialog = Open();
        all ? dialog.OnClickSelectAll() : Rows(dialog)[0]->OnClickSelect();
        dialog.OnClickReportWords();
        EXPECT_EQ(watcher.covers, 1);
        return dialog;
    }
    // Waits for the cover to lift and not for the words to leave, so it serves failed reports as
    // well.
    void WaitForServer() {
        FramesUntil([this] { return watcher.covers == 0; }, 0.001);
    }

    DevServer server;
    Watcher& watcher = Object::Create("watcher").Add<Watcher>();
};

TEST_F(SentReports, LeaveTheListOnceTheServerHasThem) {
    UIReportInvalidWordsDialog& dialog = Send();
    WaitForServer();
    EXPECT_EQ(watcher.covers, 0);
    // Each word is followed by a comma, the last one too, and "cta" comes first although "dgo" was
    // added first.
    EXPECT_EQ(server.Requests().back().Field("words"), "cta,dgo,");
    EXPECT_EQ(InvalidWordsManager::Instance().GetNumOfInvalidWords(), 0);
    EXPECT_TRUE(dialog.IsThanking());
    EXPECT_EQ(watcher.shown, "");  // the page itself says it
    EXPECT_EQ(dialog.letters->Host().Children().size(), 6u);
    dialog.OnClickContinue();
    EXPECT_TRUE(dialog.IsClosing());
}

// Only the first row is sent. That is "cta", as "dgo" is what remains. With a word left,
// continuing leads back to the list, whereas it closes the dialog when none is left.
TEST_F(SentReports, AreThankedForBeforeTheOthersCanBeSent) {
    UIReportInvalidWordsDialog& dialog = Send(false);
    WaitForServer();
    EXPECT_TRUE(dialog.IsThanking());
    EXPECT_FALSE(dialog.reportButton->IsActive());
    Frames(3, 0.05);
    dialog.OnClickContinue();  // while the paper still folds
    // Read right after the click and compared a second later: the fold that was interrupted must
    // not go on moving the paper.
    const float height = dialog.paper->top->Position().y;
    Frames(20, 0.05);
    EXPECT_FALSE(dialog.IsThanking());
    EXPECT_FALSE(dialog.IsClosing());
    EXPECT_TRUE(dialog.reportButton->IsActive());
    EXPECT_EQ(dialog.paper->top->Position().y, height);
    ASSERT_EQ(Rows(dialog).size(), 1u);
    EXPECT_EQ(Rows(dialog)[0]->GetWord(), "dgo");
}

TEST_F(SentReports, StayWhereTheServerFailsAndTheCoverNeverDoes) {
    struct Makers : AnalyticsPort {
        Makers() { Port<AnalyticsPort>::Register(this); }
        ~Makers() override { Port<AnalyticsPort>::Register(nullptr); }
        void SendEvent(std::string_view name, const AnalyticsProperties& properties, const EconomyChange&) override {
            // Keeps the value of the event's first property, which has to be a string.
            if (name == "Server error") told = std::get<std::string>(properties.front().second);
        }
        std::string told;
    } makers;
    server.Add("/SocialPlatform/DbScripts_2_15/ReportWords.php",
               [](const DevRequest&) { return DevReply{.status = 500}; });
    Send();
    WaitForServer();
    EXPECT_EQ(watcher.covers, 0);
    EXPECT_EQ(watcher.shown, "serverError.title");
    EXPECT_EQ(makers.told, "Error reporting words: status 500");

    // This reply is held back for 60 seconds, so after a single frame only the destroyed dialog
    // can have lifted the cover. Both words stay, as no answer has confirmed them.
    server.Add("/SocialPlatform/DbScripts_2_15/ReportWords.php",
               [](const DevRequest&) { return DevReply{.secondsBefore = 60}; });
    Send();
    Open().Host().Destroy();  // the player goes back meanwhile
    Frames(1);
    EXPECT_EQ(watcher.covers, 0);
    EXPECT_EQ(InvalidWordsManager::Instance().GetNumOfInvalidWords(), 2);
}

}  // namespace
