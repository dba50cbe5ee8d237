// Makes the managers that live for the whole run, in the order in which they hear messages.
#pragma once

#include "engine/object/ClassInfo.h"

class GameManagers : public Component {
  public:
    bool logsMessages = false;  // each in the log, to follow the order of events

    void OnCreate() override;
    void OnStart() override;
    void OnApplicationQuit() override;
    static void Describe(Class<GameManagers>& c) { c.Field("logsMessages", &GameManagers::logsMessages); }
};
