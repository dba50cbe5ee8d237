// The words that the player missed in the dictionary: some or all can be sent to its makers.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/input/ScrollView.h"
#include "play/launch/GamePause.h"
#include "play/reports/ElementInvalidWord.h"
#include "play/reports/SentLetters.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/text/UITextLocalizer.h"
#include "ui/widgets/GrowingPaper.h"

class Character;

class UIReportInvalidWordsDialog : public UIScreenBase {
  public:
    Handle<GrowingPaper> paper;
    Handle<Object> reportButton;
    Handle<Label> reportButtonText;
    Handle<Object> deleteButton;
    Handle<Object> selectAllButton;
    Handle<Object> question;  // what the list is for
    Handle<Object> allSelectedTick;
    Handle<Object> emptyPanel;
    Handle<ScrollView> list;

    // The page turns to thanks for what was sent.
    Handle<UITextLocalizer> title;
    Handle<Character> reader;
    std::vector<Handle<Object>> onlyBefore;
    std::vector<Handle<Object>> onlyInThanks;
    Handle<Label> thanksText;
    Handle<SentLetters> letters;

    // Where players may send reports.
    static bool TakesReports();
    // And have something to send.
    static bool IsOffered();

    void ShowData() override { FillWordList(); }
    void FillWordList();
    void wordSelected(bool isSelected);
    void OnClickSelectAll();
    void OnClickDeleteWords();  // asks first
    void OnClickReportWords();
    void OnClickContinue();  // back to the words that are left
    bool IsThanking() const { return isThanking; }
    static void Describe(Class<UIReportInvalidWordsDialog>& c);

  private:
    void DeleteWords();
    int AmountSelected() const;
    void ShowSelection();
    Routine AskForTicks();
    Routine Report(std::vector<std::string> words, std::string text);
    void OnReported(const std::vector<std::string>& words);
    void SetThanking(bool thanks);
    void Thank(const std::vector<std::string>& words);
    void SendLettersOff();

    std::vector<Handle<ElementInvalidWord>> invalidWordsElements;
    RoutineId askForTicks{};
    bool isThanking = false;
};

// Tells once that an unknown word costs a move, and that it can be reported where that is so.
class UIInvalidWordsWarningDialog : public UIScreenBase {
  public:
    Handle<Label> text;
    Handle<Object> word;  // its letters hang here

    void ShowData() override;
    void CloseScreen() override;
    static void Describe(Class<UIInvalidWordsWarningDialog>& c);

  private:
    void HangUp(std::string_view letters);

    std::optional<GamePause::Scope> pause;  // of the level behind
};
