// Out of moves: what is still missing, and what going on costs. The smaller panel leaves room for the store's bundle.
#pragma once

#include "play/dialogs/GoalCards.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class UIOutOfMovesDialogPanel : public Component {
  public:
    Handle<GrowingPaper> paper;
    Handle<Label> title;
    Handle<Label> text;
    Handle<Label> price;
    Handle<Object> videoButton;
    Handle<Label> videoMoves;
    Handle<GoalCards> goals;

    void Init(int cost, const std::string& offer);
    static void Describe(Class<UIOutOfMovesDialogPanel>& c);
};

class UIOutOfMovesDialog : public UIScreenBase {
  public:
    Handle<UIOutOfMovesDialogPanel> bigPanel;
    Handle<UIOutOfMovesDialogPanel> smallPanel;

    void Init(int cost, const std::string& offer, bool isBundleDue);

    void OnClickAccept();
    void OnClickVideo();
    void OnClickCancel();

    void ShowData() override {}
    static void Describe(Class<UIOutOfMovesDialog>& c);
};
