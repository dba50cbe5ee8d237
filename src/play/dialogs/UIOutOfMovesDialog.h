// Out of moves: what is still missing, and what going on costs. Below it lies the store's bundle when one is due.
#pragma once

#include "play/dialogs/GoalCards.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class Button;

class UIOutOfMovesDialog : public UIScreenBase {
  public:
    void Init(int newCost, const std::string& offer, bool isBundleDue);

    // Where the bundle goes, as high as it is announced to be.
    static constexpr float bundleHeight = 286;
    Object& BundlePlace() const { return *bundlePlace; }
    // The way out rests only while a purchase runs.
    void SetCloseable(bool isCloseable);

    void OnClickAccept();
    void OnClickVideo();
    void OnClickCancel();
    void OnClickBack();

    void OnUpdate() override;
    void ShowData() override {}
    static void Describe(Class<UIOutOfMovesDialog>& c);

  private:
    void ShowGoals();
    void ShowVideo();
    void Arrange(bool isBundleDue);

    Handle<Object> panel;
    Handle<GrowingPaper> paper;
    Handle<Label> title;
    Handle<GoalCards> goals;
    Handle<Label> text;
    Handle<Object> accept;
    Handle<Label> moves;
    Handle<Label> price;
    Handle<Object> videoButton;
    Handle<Label> videoMoves;
    Handle<Button> cancel;
    Handle<Object> noMoves;  // the level's disc, gone red
    Handle<Object> bundlePlace;
    int cost = 0;
};
