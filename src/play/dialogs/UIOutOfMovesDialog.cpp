#include "play/dialogs/UIOutOfMovesDialog.h"

#include <algorithm>

#include "play/board/LevelView.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/hud/ShownNumber.h"
#include "play/inventory/InventoryManager.h"

static const Registered<UIOutOfMovesDialog> registered("UIOutOfMovesDialog");

void UIOutOfMovesDialog::Describe(Class<UIOutOfMovesDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UIOutOfMovesDialog::paper);
    c.Field("text", &UIOutOfMovesDialog::text);
    c.Field("price", &UIOutOfMovesDialog::price);
    c.Field("coins", &UIOutOfMovesDialog::coins);
    c.Field("objectives", &UIOutOfMovesDialog::objectives);
    c.Handler("OnClickAccept", &UIOutOfMovesDialog::OnClickAccept);
    c.Handler("OnClickCancel", &UIOutOfMovesDialog::OnClickCancel);
}

void UIOutOfMovesDialog::Init(int cost, const std::string& offer) {
    text->SetText(offer);
    price->SetText(GroupedDigits(cost));
    coins->SetText(GroupedDigits(InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins)));

    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const TilePuzzleController& level = *view->Level();
    const auto& progress = level.progress.objectives.All();
    constexpr float rowHeight = 125, others = 780;
    paper->SetHeight(others + rowHeight * static_cast<float>(std::min(objectives.size(), progress.size() + 1)));
    for (std::size_t i = 0; i < objectives.size(); ++i) {
        ElementLevelObjective& row = *objectives[i];
        row.Host().SetActive(i <= progress.size());
        if (i == 0) {
            row.SetScoreObjective(level.levelTemplate.bronzeThreshold);
            row.SetRemaining(level.levelTemplate.bronzeThreshold - level.progress.Score());
        } else if (i <= progress.size()) {
            row.SetObjective(*progress[i - 1].objective);
            row.SetRemaining(progress[i - 1].Remaining());
        }
    }
}

void UIOutOfMovesDialog::OnClickAccept() { OutOfMovesManager::Instance()->OnAcceptedOfferMsg(); }
void UIOutOfMovesDialog::OnClickCancel() { OutOfMovesManager::Instance()->RejectedOffer(); }
