// On a button: closes its screen and opens a level to play, as a tap on the map does. Within a level that one goes on.
#pragma once

#include "engine/object/ClassInfo.h"

class LetsPlay : public Component {
  public:
    void OnLetsPlayMsg();
    static void Describe(Class<LetsPlay>& c) { c.Handler("OnLetsPlayMsg", &LetsPlay::OnLetsPlayMsg); }
};
