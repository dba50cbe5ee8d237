// Answers the screen flow with the real map, level, record and dialogs.
#pragma once

#include "app/flow/FlowStage.h"
#include "engine/object/ClassInfo.h"

class GameStage : public Component, public FlowStage {
  public:
    Handle<Object> backdrop;  // of the screens without a map

    void LoadCurrentMap() override;
    void HideCurrentMap() override;
    int LevelIndex() override;
    int NumOfLevelsCompleted() override;
    Dictionary DictionaryState() override;
    bool IsLevelPlayable() override;
    void RemoveLevel() override;
    void IncrementLostLevel(int index) override;
    void ShowPauseScreen(int number) override;
    void ClearMoveToNextLevel() override;
    void ClearCalledFromMap() override;
    void ShowFreePowerUpDialogWhenDue(Object* powerUpButtons, Object* handPointer) override;
    AnalyticsProperties ReportOnLevel() override;
    void ShowNoMoreLivesDialog() override;

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Class<GameStage>& c);
};
