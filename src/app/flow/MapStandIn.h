// One button for the next level, until the island map answers the flow itself. The level is the real one.
#pragma once

#include "app/flow/FlowStage.h"
#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class MapStandIn : public Component, public FlowStage {
  public:
    Handle<Object> map;
    Handle<Label> levelNumber;

    void LoadCurrentMap() override;
    void HideCurrentMap() override;
    int LevelIndex() override;
    int NumOfLevelsCompleted() override;
    Dictionary DictionaryState() override;
    void RemoveLevel() override;
    void IncrementLostLevel(int index) override;
    void ShowPauseScreen(int number) override;
    void ClearMoveToNextLevel() override;

    void OnNextLevelClickedMsg();

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Class<MapStandIn>& c);

  private:
    Routine GoOnToNextLevel();
};
