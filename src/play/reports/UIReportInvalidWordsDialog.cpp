/*
 * Lists the refused words, sends the ticked ones to the dictionary's makers and then turns the
 * same page to thanks. FillWordList builds the rows; their ticks come back through wordSelected,
 * and the selection is counted from the rows each time. A report runs as a routine that waits for
 * the server, marks the words on success and lets their letters fly from the rows, which therefore
 * stay until the next fill. Continue fills the list again or closes. The second dialog shows the
 * latest refused word of the running level and holds the game until it closes.
 */
#include "play/reports/UIReportInvalidWordsDialog.h"

#include <algorithm>
#include <utility>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "levels/Letters.h"
#include "play/board/LevelView.h"
#include "play/reports/ReportWords.h"
#include "player/words/InvalidWordsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/SocialPort.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/WaitingCover.h"
#include "ui/text/CountedText.h"
#include "ui/text/LetterArch.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"
#include "ui/utils/UIUtils.h"

REGISTER(UIReportInvalidWordsDialog);
REGISTER(UIInvalidWordsWarningDialog);

namespace {

constexpr float rowHeight = 132;
// Five rows are visible. Scrolling, the paper's height and the start of the flying letters are all
// measured by this.
constexpr float listHeight = 5 * rowHeight;
constexpr float heightWithoutList = 440;
constexpr float heightOfThanks = 400;

}  // namespace

void UIReportInvalidWordsDialog::Describe(Class<UIReportInvalidWordsDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UIReportInvalidWordsDialog::paper);
    c.Field("reportButton", &UIReportInvalidWordsDialog::reportButton);
    c.Field("reportButtonText", &UIReportInvalidWordsDialog::reportButtonText);
    c.Field("deleteButton", &UIReportInvalidWordsDialog::deleteButton);
    c.Field("selectAllButton", &UIReportInvalidWordsDialog::selectAllButton);
    c.Field("allSelectedTick", &UIReportInvalidWordsDialog::allSelectedTick);
    c.Field("question", &UIReportInvalidWordsDialog::question);
    c.Field("emptyPanel", &UIReportInvalidWordsDialog::emptyPanel);
    c.Field("list", &UIReportInvalidWordsDialog::list);
    c.Field("title", &UIReportInvalidWordsDialog::title);
    c.Field("reader", &UIReportInvalidWordsDialog::reader);
    c.Field("onlyBefore", &UIReportInvalidWordsDialog::onlyBefore);
    c.Field("onlyInThanks", &UIReportInvalidWordsDialog::onlyInThanks);
    c.Field("thanksText", &UIReportInvalidWordsDialog::thanksText);
    c.Field("letters", &UIReportInvalidWordsDialog::letters);
    c.Handler("OnClickSelectAll", &UIReportInvalidWordsDialog::OnClickSelectAll);
    c.Handler("OnClickDeleteWords", &UIReportInvalidWordsDialog::OnClickDeleteWords);
    c.Handler("OnClickReportWords", &UIReportInvalidWordsDialog::OnClickReportWords);
    c.Handler("OnClickContinue", &UIReportInvalidWordsDialog::OnClickContinue);
}

// Off unless the remote settings turn it on.
bool UIReportInvalidWordsDialog::TakesReports() {
    return RemoteValues::Get<bool>("General Settings", "isPlayerReportingInvalidWordsEnabled", false);
}

bool UIReportInvalidWordsDialog::IsOffered() {
    return TakesReports() && InvalidWordsManager::Instance().GetNumOfInvalidWords() > 0;
}

// ---- the list

void UIReportInvalidWordsDialog::FillWordList() {
    // Comes first: it may bring parts back that are hidden again below when no words are left, and
    // it stops a fold of the paper still under way from overruling the height set here.
    SetThanking(false);
    for (const auto& row : invalidWordsElements) {
        if (row) row->Host().Destroy();
    }
    invalidWordsElements.clear();
    const std::vector<std::string> words = InvalidWordsManager::Instance().GetInvalidWordsSortedByFrequency();
    for (const std::string& word : words) {
        Object* made = Template::Make("play/invalidWord", list->content.Get());
        if (!made) break;
        // The order matters. Init remembers the position set here, and switching the row on starts
        // its drop to that place. The third row lies at -264.
        made->SetPosition({0, -rowHeight * static_cast<float>(invalidWordsElements.size())});
        invalidWordsElements.push_back(made->Get<ElementInvalidWord>());
        invalidWordsElements.back()->Init(word, *this);
        made->SetActive(true);
    }
    // Two words need 264: nothing to scroll, and the paper takes its least height for three rows,
    // 440 + 396 = 836. Eight need 1056: the list scrolls by 396 and the paper stops at 440 + 660 =
    // 1100.
    const float needed = rowHeight * static_cast<float>(words.size());
    list->reach = {0, std::max(0.0f, needed - listHeight)};
    paper->SetHeight(heightWithoutList + std::clamp(needed, 3 * rowHeight, listHeight));
    list->SetProgress(0);
    for (const auto& part : {Handle<Object>(list->Host()), question, reportButton, deleteButton})
        part->SetActive(!words.empty());
    // With a single word its own box does the same.
    selectAllButton->SetActive(words.size() > 1);
    emptyPanel->SetActive(words.empty());
    ShowSelection();
}

int UIReportInvalidWordsDialog::AmountSelected() const {
    return static_cast<int>(
        std::ranges::count_if(invalidWordsElements, [](const auto& row) { return row->IsSelected(); }));
}

// The argument isn't needed, as the rows are counted afresh.
void UIReportInvalidWordsDialog::wordSelected(bool) { ShowSelection(); }

// Brings the button's text and colour and the tick for all in line with the rows. Has to be called
// after any change of ticks that goes through ForceSelect, which reports nothing.
void UIReportInvalidWordsDialog::ShowSelection() {
    const int amount = AmountSelected();
    const std::string text =
        amount == 0 ? Localization::Get("reportInvalidWordsDialog.button.send")
                    : Format(CountedText("reportInvalidWordsDialog.button.report", amount), {Text(amount)});
    reportButton->Get<Sprite>()->image = amount > 0 ? "buttonAction" : "buttonPaper";
    reportButtonText->SetText(StringExtension::ArabicFix(text));
    // Without the first condition an empty list, 0 of 0, would count as wholly selected.
    allSelectedTick->SetActive(amount > 0 && amount == static_cast<int>(invalidWordsElements.size()));
}

void UIReportInvalidWordsDialog::OnClickSelectAll() {
    // With 2 of 5 ticked it ticks the rest; with 5 of 5 it clears them all.
    const bool selectsAll = AmountSelected() < static_cast<int>(invalidWordsElements.size());
    for (const auto& row : invalidWordsElements) row->ForceSelect(selectsAll);
    ShowSelection();
}

void UIReportInvalidWordsDialog::OnClickDeleteWords() {
    // Counts all rows, ticked or not, because the deletion takes every word.
    const int count = static_cast<int>(invalidWordsElements.size());
    // The player may answer after this dialog has gone, so the question holds a handle and not a
    // bare pointer.
    const Handle<UIReportInvalidWordsDialog> self = *this;
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = "reportInvalidWordsDialog.throwAway.title",
                        .textKey = Format(CountedText("reportInvalidWordsDialog.throwAway.text", count), {Text(count)}),
                        .okButtonTextKey = "reportInvalidWordsDialog.throwAway.yes",
                        .cancelButtonTextKey = "reportInvalidWordsDialog.throwAway.no",
                        .onOk =
                            [self] {
                                if (self) self->DeleteWords();
                            },
                        .isOkToLeave = true});
}

void UIReportInvalidWordsDialog::DeleteWords() {
    InvalidWordsManager::Instance().DeleteAllInvalidWords();
    // Posted after the deletion, so that whoever asks for the words now finds them gone.
    NotificationCenter::Post(NotificationType::InvalidWordsModified);
    CloseScreen();
}

// ---- the report

void UIReportInvalidWordsDialog::OnClickReportWords() {
    std::vector<std::string> words;
    // The same words twice: the vector to mark them later, the text for the server, with a comma
    // after each, as in "cat,dog,".
    std::string text;
    for (const auto& row : invalidWordsElements) {
        if (!row->IsSelected()) continue;
        words.push_back(row->GetWord());
        text += row->GetWord() + ",";
    }
    // Ends the reminder of an earlier press. Otherwise pressing twice without a tick would bring
    // the message twice.
    Stop(askForTicks);
    if (words.empty()) {
        askForTicks = Start(AskForTicks());
        return;
    }
    // Sent before the server answers, so it counts attempts and not successes.
    Analytics::Get().SendEvent("Reported Invalid Words", {{"words", text}});
    // The routine takes both by value, since it goes on after this method and its locals have
    // ended.
    Start(Report(std::move(words), std::move(text)));
}

// The empty boxes hop. Whoever doesn't touch one of them is told.
Routine UIReportInvalidWordsDialog::AskForTicks() {
    // No row is ticked at this point, so all of them hop. The second that follows leaves time for
    // the hop of 0.35 s and for a tick, which makes the message needless.
    for (const auto& row : invalidWordsElements) row->HopIfEmpty();
    co_await RealSeconds(1);
    if (AmountSelected() > 0) co_return;
    ModalDialogsManager::Say("reportInvalidWordsDialog.errorSelectItems");
}

// Whoever closes the dialog meanwhile takes the cover away with it; the words can be reported again.
Routine UIReportInvalidWordsDialog::Report(std::vector<std::string> words, std::string text) {
    const auto reply = Ask(*this, ReportWords(Port<SocialPort>::Get().Email(), text));
    {
        // Lives just for this block, so the cover is gone before thanks or an error appears. If
        // the cover ends before a reply has come, the wait ends too, and without an answer the
        // error is shown.
        const WaitingCover cover;
        co_await Until([&] { return reply->hasCome || cover.HasEnded(); });
    }
    if (reply->answer) {
        OnReported(words);
    } else {
        UIUtils::ShowServerError("Error reporting words: " + reply->error);
    }
}

void UIReportInvalidWordsDialog::OnReported(const std::vector<std::string>& words) {
    // Marks first and posts afterwards, so that listeners see the new state. The rows aren't
    // rebuilt here, because the thanks still read the ticks from them.
    InvalidWordsManager::Instance().MarkAsReported(words);
    NotificationCenter::Post(NotificationType::InvalidWordsModified);
    Thank(words);
}

// ---- the thanks

void UIReportInvalidWordsDialog::SetThanking(bool thanks) {
    // Stores the new state and leaves if it is the old one. On the first fill both are false, so
    // nothing is switched and the reader isn't set again.
    if (std::exchange(isThanking, thanks) == thanks) return;
    for (const Handle<Object>& part : onlyBefore) part->SetActive(!thanks);
    for (const Handle<Object>& part : onlyInThanks) part->SetActive(thanks);
    title->key = thanks ? "reportInvalidWordsDialog.successDialog.title" : "reportInvalidWordsDialog.title";
    title->OnLocalize();
    reader->IdleWith(thanks ? "HoldUp" : "Read");
    // Needed in both directions: on the way to the thanks it resets the count, so that the first
    // word stays in the arch, and on the way back it takes the arch down.
    letters->Clear();
}

void UIReportInvalidWordsDialog::Thank(const std::vector<std::string>& words) {
    // Must come before SendLettersOff, as it clears the letters.
    SetThanking(true);
    const std::string text =
        Format(Localization::Get("reportInvalidWordsDialog.successDialog.text"), {Text(words.size())});
    thanksText->SetText(StringExtension::ArabicFix(text));
    SendLettersOff();
    for (const auto& part : {Handle<Object>(list->Host()), question, reportButton, deleteButton, selectAllButton})
        part->SetActive(false);
    const auto fold = [this](float height) {
        // If the player goes on within the 0.4 s, FillWordList has already set the height for the
        // list, and a late step must not fold the paper again.
        if (isThanking) paper->SetHeight(height);
    };
    // Starts from the paper's present height, taken as twice the height of its top edge above the
    // middle.
    MyTween::ValueTo(*this, paper->top->Position().y * 2, heightOfThanks, 0.4f, fold,
                     {.ease = Ease::easeInOutCubic, .useRealTime = true, .alwaysArrives = true});
}

void UIReportInvalidWordsDialog::SendLettersOff() {
    constexpr int mostWords = 5;  // as many as the list shows
    int flying = 0;
    for (const auto& row : invalidWordsElements) {
        if (!row->IsSelected()) continue;
        // Five words fly and the sixth ends the loop. The first ticked row goes first, so its word
        // is the one that stays in the arch.
        if (flying++ == mostWords) return;
        Vec2 card = list->Host().ToLocal(row->Host().WorldPosition());
        // A row scrolled out of sight lets its letters go from the list's edge: one at -800 starts
        // at -330.
        card.y = std::clamp(card.y, -listHeight / 2, listHeight / 2);
        letters->FlyOut(row->GetWord(), list->Host().ToWorld(card));
    }
}

void UIReportInvalidWordsDialog::OnClickContinue() {
    // Counts what the manager still holds after the report. Filling the list also turns the page
    // back from the thanks.
    InvalidWordsManager::Instance().GetNumOfInvalidWords() > 0 ? FillWordList() : CloseScreen();
}

// ---- the first refused word

void UIInvalidWordsWarningDialog::Describe(Class<UIInvalidWordsWarningDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("text", &UIInvalidWordsWarningDialog::text);
    c.Field("word", &UIInvalidWordsWarningDialog::word);
}

// Over the friend's head. Those of long words are smaller.
void UIInvalidWordsWarningDialog::HangUp(std::string_view letters) {
    constexpr float longest = 940, spaced = 141, largest = 1.12f;
    // Five letters would allow 1.33 and are held at 1.12; eight get 940 / 141 / 8, about 0.83.
    const float size = std::min(largest, longest / spaced / static_cast<float>(letters.size()));
    const LetterArch arch{.radius = {960, 960}, .widestStep = 9.4f, .longest = 56, .lean = 0.64f, .size = size};
    arch.Spell(*word, Letters::Of(Localization::Language()).GetWordWithProperCharacters(letters));
}

void UIInvalidWordsWarningDialog::ShowData() {
    // Reporting is mentioned just where the other dialog takes reports.
    const bool hasPencil = UIReportInvalidWordsDialog::TakesReports();
    const char* sentence = hasPencil ? "invalidWordsWarning.text" : "invalidWordsWarning.textWithoutPencil";
    text->SetText(StringExtension::ArabicFix(Localization::Get(sentence)));
    const TilePuzzleController* level = LevelView::CurrentLevel();
    // Without a running level or a refused word the dialog shows its sentence alone.
    const bool hasRefused = level && !level->progress.statistics.wordsSpelledIncorrectly.empty();
    // If letters already hang here, a repeated ShowData doesn't hang a second set over them.
    if (hasRefused && word->Children().empty()) HangUp(level->progress.statistics.wordsSpelledIncorrectly.back());
    // Held once, however often the data is shown, until CloseScreen lets go of it.
    if (!pause) pause.emplace("unknown word");
}

void UIInvalidWordsWarningDialog::CloseScreen() {
    pause.reset();
    UIScreenBase::CloseScreen();
}
