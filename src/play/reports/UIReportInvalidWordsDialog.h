// The words that the player missed in the dictionary: some or all can be sent to its makers.
#pragma once

#include <vector>

#include "engine/input/ScrollView.h"
#include "engine/net/Http.h"
#include "play/reports/ElementInvalidWord.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class UIReportInvalidWordsDialog : public UIScreenBase {
  public:
    Handle<GrowingPaper> paper;
    Handle<Object> reportButton;
    Handle<Label> reportButtonText;
    Handle<Object> deleteButton;
    Handle<Object> selectAllButton;
    Handle<Object> allSelectedTick;
    Handle<Object> emptyPanel;
    Handle<ScrollView> list;

    // Where players may send reports, and have something to send.
    static bool IsOffered();

    void ShowData() override { FillWordList(); }
    void FillWordList();
    void wordSelected(bool isSelected);
    void OnClickSelectAll();
    void OnClickDeleteWords();
    void OnClickReportWords();
    static void Describe(Class<UIReportInvalidWordsDialog>& c);

  private:
    int AmountSelected() const;
    void ShowSelection();
    Routine Report(std::vector<std::string> words, HttpFields form);
    void OnReported(const std::vector<std::string>& words);

    std::vector<Handle<ElementInvalidWord>> invalidWordsElements;
};

// Tells once that refused words can be reported.
class UIInvalidWordsWarningDialog : public UIScreenBase {
  public:
    void ShowData() override {}
    static void Describe(Class<UIInvalidWordsWarningDialog>& c) { c.Include<UIScreenBase>(); }
};
