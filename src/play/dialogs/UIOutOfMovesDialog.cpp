#include "play/dialogs/UIOutOfMovesDialog.h"

#include "play/board/LevelView.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/endless/EndlessModeManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

static const Registered<UIOutOfMovesDialogPanel> registeredPanel("UIOutOfMovesDialogPanel");
static const Registered<UIOutOfMovesDialog> registered("UIOutOfMovesDialog");

void UIOutOfMovesDialogPanel::Describe(Class<UIOutOfMovesDialogPanel>& c) {
    c.Field("paper", &UIOutOfMovesDialogPanel::paper);
    c.Field("text", &UIOutOfMovesDialogPanel::text);
    c.Field("price", &UIOutOfMovesDialogPanel::price);
    c.Field("videoButton", &UIOutOfMovesDialogPanel::videoButton);
    c.Field("videoMoves", &UIOutOfMovesDialogPanel::videoMoves);
    c.Field("goals", &UIOutOfMovesDialogPanel::goals);
    c.Field("title", &UIOutOfMovesDialogPanel::title);
}

void UIOutOfMovesDialogPanel::Init(int cost, const std::string& offer) {
    constexpr float others = 665, videoHeight = 165;
    const OutOfMovesManager* offers = OutOfMovesManager::Find();
    const bool hasVideo = offers && offers->CanViewAdForExtraMoves();
    text->SetText(StringExtension::ArabicFix(offer));
    const bool isEndless = EndlessModeManager::IsPlayingEndlessMode();
    title->SetText(Localization::Get(isEndless ? "playSubMenu.endless" : "outOfMoves.title", true));
    price->SetText(GroupedDigits(cost));
    videoButton->SetActive(hasVideo);
    videoMoves->SetText(Text("+", offers ? offers->ExtraMovesOfferMoves() : 0));
    const LevelView* view = LevelView::Current();
    goals->Host().SetActive(!isEndless);
    if (!isEndless && view && view->Level()) goals->ShowProgress(*view->Level());
    paper->SetHeight(others + (hasVideo ? videoHeight : 0) + (isEndless ? 0 : goals->Height()));
}

void UIOutOfMovesDialog::Describe(Class<UIOutOfMovesDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("bigPanel", &UIOutOfMovesDialog::bigPanel);
    c.Field("smallPanel", &UIOutOfMovesDialog::smallPanel);
    c.Handler("OnClickAccept", &UIOutOfMovesDialog::OnClickAccept);
    c.Handler("OnClickVideo", &UIOutOfMovesDialog::OnClickVideo);
    c.Handler("OnClickCancel", &UIOutOfMovesDialog::OnClickCancel);
}

void UIOutOfMovesDialog::Init(int cost, const std::string& offer, bool isBundleDue) {
    bigPanel->Host().SetActive(!isBundleDue);
    smallPanel->Host().SetActive(isBundleDue);
    (isBundleDue ? smallPanel : bigPanel)->Init(cost, offer);
}

void UIOutOfMovesDialog::OnClickAccept() { OutOfMovesManager::Instance()->OnAcceptedOfferMsg(); }
void UIOutOfMovesDialog::OnClickVideo() {
    OutOfMovesManager* offers = OutOfMovesManager::Instance();
    offers->OnPlayVideoButtonMsg(offers->ExtraMovesOfferMoves());
}
void UIOutOfMovesDialog::OnClickCancel() { OutOfMovesManager::Instance()->RejectedOffer(); }
