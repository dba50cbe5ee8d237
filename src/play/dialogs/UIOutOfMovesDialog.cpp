#include "play/dialogs/UIOutOfMovesDialog.h"

#include <algorithm>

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
    c.Field("rows", &UIOutOfMovesDialogPanel::rows);
    c.Field("text", &UIOutOfMovesDialogPanel::text);
    c.Field("price", &UIOutOfMovesDialogPanel::price);
    c.Field("videoButton", &UIOutOfMovesDialogPanel::videoButton);
    c.Field("videoMoves", &UIOutOfMovesDialogPanel::videoMoves);
    c.Field("title", &UIOutOfMovesDialogPanel::title);
    c.Field("objectives", &UIOutOfMovesDialogPanel::objectives);
}

void UIOutOfMovesDialogPanel::Init(int cost, const std::string& offer) {
    constexpr float rowHeight = 125, others = 665, videoHeight = 165;
    const OutOfMovesManager* offers = OutOfMovesManager::Find();
    const bool hasVideo = offers && offers->CanViewAdForExtraMoves();
    text->SetText(StringExtension::ArabicFix(offer));
    const bool isEndless = EndlessModeManager::IsPlayingEndlessMode();
    title->SetText(Localization::Get(isEndless ? "playSubMenu.endless" : "outOfMoves.title", true));
    price->SetText(GroupedDigits(cost));
    videoButton->SetActive(hasVideo);
    videoMoves->SetText(Text("+", OutOfMovesManager::ExtraMovesOfferMoves()));
    paper->SetHeight(others + (hasVideo ? videoHeight : 0) + rowHeight * static_cast<float>(ShowObjectives()));
}

std::size_t UIOutOfMovesDialogPanel::ShowObjectives() {
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return 0;
    const TilePuzzleController& level = *view->Level();
    const auto& progress = level.progress.objectives.All();
    const int bronze = level.levelTemplate.bronzeThreshold;
    const std::size_t shown = level.start.isEndless ? 0 : std::min(objectives.size(), progress.size() + 1);
    for (std::size_t i = 0; i < objectives.size(); ++i) {
        ElementLevelObjective& row = *objectives[i];
        row.Host().SetActive(i < shown);
        if (i >= shown) continue;
        i == 0 ? row.SetScoreObjective(bronze) : row.SetObjective(*progress[i - 1].objective);
        row.SetRemaining(i == 0 ? bronze - level.progress.Score() : progress[i - 1].Remaining());
    }
    return shown;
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
    OutOfMovesManager::Instance()->OnPlayVideoButtonMsg(OutOfMovesManager::ExtraMovesOfferMoves());
}
void UIOutOfMovesDialog::OnClickCancel() { OutOfMovesManager::Instance()->RejectedOffer(); }
