// Out of moves: what is still missing, and what going on costs.
#pragma once

#include "play/dialogs/ElementLevelObjective.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class UIOutOfMovesDialog : public UIScreenBase {
  public:
    Handle<GrowingPaper> paper;
    Handle<Label> text;
    Handle<Label> price;
    Handle<Label> coins;
    std::vector<Handle<ElementLevelObjective>> objectives;  // the first is the score's

    void Init(int cost, const std::string& offer);

    void OnClickAccept();
    void OnClickCancel();

    void ShowData() override {}
    static void Describe(Class<UIOutOfMovesDialog>& c);
};
