// A letter of the makers: the postman holds it up, and its gifts lie on the envelope.
#pragma once

#include "ports/MakersLetter.h"
#include "ui/dialogs/UIModalDialog.h"

class LetterDialog : public UIModalDialog {
  public:
    void Set(const ModalDialogInfo& newInfo) override;
    static void Describe(Class<LetterDialog>& c);

  private:
    void LayOut(const std::vector<ChestPrizeData>& prizes);

    Handle<Object> light;  // for gifts
    Handle<Object> gifts;
    std::vector<Handle<Object>> behind;  // letters that wait
    Handle<Label> buttonText;
};
