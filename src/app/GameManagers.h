// Makes the managers that live for the whole run, in the order in which they hear messages.
#pragma once

#include "engine/object/ClassInfo.h"

class GameManagers : public Component {
  public:
    void OnCreate() override;
    void OnStart() override;
    void OnApplicationQuit() override;
};
