// One button for the next level, until the island map and the level on screen answer the flow themselves.
#pragma once

#include "app/flow/FlowStage.h"
#include "core/messages/Notification.h"
#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class MapStandIn : public Component, public FlowStage {
  public:
    Handle<Object> map;
    Handle<Label> levelNumber;

    void LoadCurrentMap() override;
    void HideCurrentMap() override;
    int LevelIndex() override { return levelIndex; }
    int NumOfLevelsCompleted() override;

    void OnNextLevelClickedMsg();

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Class<MapStandIn>& c);

  private:
    void OnSelectedMapNode(const Notification& note);
    void OnLaunchLevel();

    int levelIndex = 0;
};
