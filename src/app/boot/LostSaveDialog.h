// Tells whoever has lost a journey what can be done. The story begins anew in any case; help or login follow as soon as
// the player rests on the map.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class LostSaveDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void OnLogInButtonMsg();
    void OnWriteButtonMsg();
    void OnBeginAnewButtonMsg();
    static void Describe(Class<LostSaveDialog>& c);

  private:
    Handle<GrowingPaper> paper;
    Handle<Label> text;
};
