// Who likes the game, who needs help, and phones that run out of memory.
#include "core/messages/NotificationCenter.h"
#include "engine/base/Log.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "publisher_sdk/vendors/CrashReporter.h"
#include "services/care/LowMemoryTrigger.h"
#include "services/care/RateGameManager.h"
#include "services/care/RatingDialogs.h"
#include "services/care/SupportWrapper.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

namespace {

using namespace SRResources::CanvasScreens;

// Fixture with the managers that decide when to ask for a rating, queue the dialogs and open the
// help pages. A test posts a notification, then looks into the window queue or at the open screens
// and presses the dialogs' buttons by calling their handlers. Which screens are open is shared
// state, so the destructor closes the three dialogs used here even if a test stopped half way.
class CareTest : public PlayerTest {
  protected:
    CareTest() {
        Object& managers = Object::Create("care");
        managers.Add<StatsManager>();
        managers.Add<RewardChestManager>();
        managers.Add<WindowsManager>();
        managers.Add<RateGameManager>();
        managers.Add<SupportWrapper>();
    }
    ~CareTest() override {
        for (const ResourceRef* screen : {&GUI_DoYouLikeTheGameDialog, &GUI_RateGameDialog, &GUI_HelpDialog}) {
            GUIManager::DisableGUI(*screen);
        }
    }

    // What is queued; queueing is for the map.
    static bool IsAsked() {
        // Posts the trigger, then takes the dialog out of the queue; whether there was something
        // to take is the answer. As the queue is left without it, calls can be repeated and do not
        // see each other's question.
        NotificationCenter::Post(NotificationType::TriggerRateGamePopup);
        return WindowsManager::Find()->DeleteFromQueue(GUI_DoYouLikeTheGameDialog);
    }
    const Log::Capture quiet;
};

TEST_F(CareTest, WhoHasGoneToTheStoreIsNeverAskedAgain) {
    EXPECT_TRUE(IsAsked());
    EXPECT_TRUE(IsAsked()) << "later means later";
    // Another screen in the queue must neither block the question nor be mistaken for it.
    GUIManager::ShowGUIQueue(GUI_BundleDialog, FeatureScreens::BundleScreen);
    EXPECT_TRUE(IsAsked()) << "whatever else waits";
    auto* question = GUIManager::ShowGUI<UILikeTheGameDialog>(GUI_DoYouLikeTheGameDialog);
    ASSERT_TRUE(question);
    question->QueueInit({std::string("doYouLikeGameDialog.button.no")});
    question->OnClickYes();
    // Gives the dialog time to close after the click before its state is checked.
    Frames(10);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_DoYouLikeTheGameDialog));
    auto* thanks = GUIManager::ShowGUI<UIRateGameDialog>(GUI_RateGameDialog);
    // Liking the game is not yet rating it. Only the click on the rate button sets the mark that
    // stops further questions.
    EXPECT_FALSE(RateGameManager::HasAlreadyRatedGame());
    thanks->OnClickRate();
    EXPECT_TRUE(RateGameManager::HasAlreadyRatedGame());
    EXPECT_FALSE(IsAsked());
}

// Other screens may come first, for days.
TEST_F(CareTest, AQuestionThatHadToWaitFitsTheMomentInWhichItComes) {
    const ScreenFlow flow;
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 18);
    StatsManager::Instance()->SetTotalWins(18);
    // The question is queued in English and shown in French. The label "Non" below proves that its
    // texts are chosen when it opens and not when it is queued.
    Localization::SetLanguage("English");
    NotificationCenter::Post(NotificationType::TriggerRateGamePopup);
    Localization::SetLanguage("French");
    RemoteValues::LetAllRead();
    Frames(400);
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_DoYouLikeTheGameDialog));
    // The dialog is already open, as just checked; this call is used to get hold of it.
    auto* question = GUIManager::ShowGUI<UILikeTheGameDialog>(GUI_DoYouLikeTheGameDialog);
    EXPECT_EQ(question->Host().FindChild("question/later/label")->Get<Label>()->text, "Non") << "there is no later";
    EXPECT_TRUE(QXPrefs::HasKey("LikeQuestionIsDue")) << "the game may end before the answer";
    question->OnClickCanel();
    // The mark goes only with an answer, so a game that ends earlier can still ask at its next
    // start.
    EXPECT_FALSE(QXPrefs::HasKey("LikeQuestionIsDue"));
    // The language is kept for the whole process and would otherwise stay French for later tests.
    Localization::SetLanguage(Localization::firstLanguage);
}

TEST_F(CareTest, AButtonForHelpOpensThePages) {
    NotificationCenter::Post(NotificationType::ShowFeedbackDialog, "16");
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_HelpDialog));
}

TEST_F(CareTest, WithoutMemoryTheLinesOfTheLogAreCountedAndReportedOnce) {
    // Registers itself as the reporter while it lives and steps back in its destructor, so no
    // pointer to this local object is left behind.
    struct Reports : Quorvane::CrashReporter {
        Reports() { Use(this); }
        ~Reports() override { Use(nullptr); }
        void Log(const std::string& line) override { lines.push_back(line); }
        void ReportError(const std::string&) override { ++errors; }
        std::vector<std::string> lines;
        int errors = 0;
    } reports;
    Object::Create("memory").Add<LowMemoryTrigger>();
    // Writes the same line several times and then runs one frame, so the trigger can work on what
    // has gathered.
    const auto write = [](int times) {
        for (int i = 0; i < times; ++i) Log::Info("a picture");
        Frames(1);
    };
    write(20);
    EXPECT_EQ(reports.errors, 0) << "there is memory";
    // Two warnings in a row must give one line and one error.
    for (int i = 0; i < 2; ++i) World::Tell(&Component::OnLowMemory);
    EXPECT_EQ(reports.lines, std::vector<std::string>{"Low Memory Warning!!! Internet:False"});
    EXPECT_EQ(reports.errors, 1);

    Log::Info("a level");
    // Ten repetitions are still tolerated. The eleventh, written next, brings the second error,
    // and the twenty after it change nothing: the report says 11 and not 31.
    write(10);
    EXPECT_EQ(reports.errors, 1);
    write(1);
    write(20);
    EXPECT_EQ(reports.errors, 2);
    EXPECT_EQ(reports.lines.back(), "a picture -- NUMBER OF TIMES: 11");
    EXPECT_EQ(reports.lines.size(), 3u);
}

}  // namespace
