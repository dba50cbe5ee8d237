#include "play/reports/ElementInvalidWord.h"

#include "play/reports/UIReportInvalidWordsDialog.h"
#include "ui/text/StringExtension.h"

REGISTER(ElementInvalidWord);

void ElementInvalidWord::Describe(Class<ElementInvalidWord>& c) {
    c.Field("wordText", &ElementInvalidWord::wordText);
    c.Field("tickImage", &ElementInvalidWord::tickImage);
    c.Field("card", &ElementInvalidWord::card);
    c.Handler("OnClickSelect", &ElementInvalidWord::OnClickSelect);
}

void ElementInvalidWord::Init(const std::string& newWord, UIReportInvalidWordsDialog& ownDialog) {
    word = newWord;
    dialog = ownDialog;
    wordText->SetText(StringExtension::ArabicFix(word));
    ForceSelect(false);
}

void ElementInvalidWord::ForceSelect(bool selected) {
    isSelected = selected;
    tickImage->SetActive(selected);
    card->image = selected ? "cardChosen" : "cardRaised";
}

void ElementInvalidWord::OnClickSelect() {
    ForceSelect(!isSelected);
    if (dialog) dialog->wordSelected(isSelected);
}
