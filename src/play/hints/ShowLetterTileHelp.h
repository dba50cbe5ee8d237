// Explains letter tiles a moment after the level's first points: by then there are letters on the board.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"
#include "engine/text/Label.h"
#include "ui/screens/ScreenBase.h"

class ShowLetterTileHelp : public Component {
  public:
    Handle<ScreenBase> letterTileHelpDialog;
    Handle<Label> text;
    Handle<Object> ticking;
    Handle<Object> frozen;  // in its place where the player has stopped the clocks already

    void OnClickClose();

    void OnStart() override;
    void OnDestroy() override;
    static void Describe(Class<ShowLetterTileHelp>& c);

  private:
    void OnUpdatedScore();
    Routine ShowSoon();
};
