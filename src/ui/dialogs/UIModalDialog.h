// A message or a question with one or two buttons.
#pragma once

#include <optional>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/ModalDialogInfo.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class UIModalDialog : public UIScreenBase {
  public:
    virtual void Set(const ModalDialogInfo& newInfo);
    void ShowData() override {}

    void OnOKClickedButtonMsg();
    void OnCloseClickedButtonMsg();

    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Class<UIModalDialog>& c);

  protected:
    std::optional<ModalDialogInfo> info;
    Handle<GrowingPaper> paper;
    Handle<Label> titleText;
    Handle<Label> descriptionText;

  private:
    void ShowButtons();
    void Answer(std::function<void()> ModalDialogInfo::*action);

    int shownSecond = 0;
    Handle<Object> messenger;
    Handle<Object> giver;  // in his place where there is something to hold up
    Handle<Sprite> held;
    Handle<Object> okButtonParent;
    Handle<Object> okCancelButtonsParent;
    Handle<Object> leaveStayButtonsParent;  // where staying is the golden way
    std::vector<Handle<Label>> okTexts;
    std::vector<Handle<Label>> cancelTexts;
    Handle<Object> privacy;
    Handle<Object> termsOfUse;
};
