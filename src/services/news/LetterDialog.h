// A letter of the makers: the postman holds it up, and its gifts lie on the envelope.
#pragma once

#include "ports/MakersLetter.h"
#include "ui/dialogs/UIModalDialog.h"

class LetterDialog : public UIModalDialog {
  public:
    void Set(const ModalDialogInfo& newInfo) override;
    void OnTake();

    static void Describe(Class<LetterDialog>& c);

  private:
    void LayOut(const std::vector<ChestPrizeData>& prizes);
    void SendGiftsHome();

    Handle<Object> light;  // for gifts
    Handle<Object> gifts;
    Handle<Label> buttonText;
};
