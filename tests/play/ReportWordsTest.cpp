#include "play/reports/UIReportInvalidWordsDialog.h"
#include "player/words/InvalidWordsManager.h"
#include "tests/player/PlayerTest.h"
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
    static std::vector<ElementInvalidWord*> Rows(UIReportInvalidWordsDialog& dialog) {
        return dialog.list->content->GetAllInChildren<ElementInvalidWord>();
    }
};

TEST_F(ReportWords, ATickForAllFollowsTheTicksOfEach) {
    const std::vector<std::string> words = {"dgo", "cta", "dgo"};
    InvalidWordsManager::Instance().AddInvalidWords(words);
    EXPECT_TRUE(UIReportInvalidWordsDialog::IsOffered());
    UIReportInvalidWordsDialog& dialog = Open();
    ASSERT_EQ(Rows(dialog).size(), 2u);
    EXPECT_EQ(Rows(dialog)[0]->GetWord(), "dgo");
    EXPECT_FALSE(dialog.reportButton->IsActive());
    Rows(dialog)[0]->OnClickSelect();
    EXPECT_TRUE(dialog.reportButton->IsActive());
    EXPECT_FALSE(dialog.allSelectedTick->IsActive());
    Rows(dialog)[1]->OnClickSelect();
    EXPECT_TRUE(dialog.allSelectedTick->IsActive());
    dialog.OnClickSelectAll();
    EXPECT_FALSE(dialog.reportButton->IsActive());

    dialog.OnClickDeleteWords();
    Frames(1);
    EXPECT_TRUE(Rows(dialog).empty());
    EXPECT_TRUE(dialog.emptyPanel->IsActive());
    EXPECT_FALSE(UIReportInvalidWordsDialog::IsOffered());
}

}  // namespace
