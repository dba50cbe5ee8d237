// Shows what a level brings for the first time, and helps beginners whose swaps fail.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"
#include "play/hints/UILevelHintDialog.h"

struct LevelTemplate;

class HintDialogsManager : public Component {
  public:
    void OnCreate() override;

  private:
    void OnGameStart();
    void OnFailedTileSwap();
    void OnSuccessfulTileSwap() { _numOfFailedSwaps = 0; }
    void StopCountingSwaps();
    void ShowLetterTimeOnce(const LevelTemplate& level);
    Routine ShowHint(UILevelHintDialog::LevelHintType hint);

    int _numOfFailedSwaps = 0;  // since the last successful one
    Handle<Object> letterHelp;
};
