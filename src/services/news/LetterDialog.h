// Letters of the makers: the postman holds one up, and its gifts lie on the envelope. Those that wait lie behind it,
// and each opens as the one before it is taken.
#pragma once

#include "ports/MakersLetter.h"
#include "ui/dialogs/UIModalDialog.h"

class LetterDialog : public UIModalDialog {
  public:
    void Set(const ModalDialogInfo& newInfo) override;
    void OnTake();

    void OnEnable() override;
    static void Describe(Class<LetterDialog>& c);

  private:
    void LayOut(const std::vector<ChestPrizeData>& prizes);
    void SendGiftsHome();
    void Paint();
    Routine Turn();
    void OpenNext();
    void StandStill();

    Handle<Object> light;  // for gifts
    Handle<Object> gifts;
    Handle<Object> opened;               // the letter that is read
    Handle<Object> page;                 // comes out of its envelope
    std::vector<Handle<Sprite>> behind;  // envelopes of letters that wait
    Handle<Sprite> pocket;
    Handle<Sprite> flap;
    Handle<Sprite> inside;
    Handle<Label> buttonText;

    std::optional<ModalDialogInfo> next;  // while the last one falls
    std::size_t number = 0;
    RoutineId turning;
};
