// What differs on phones and tablets with a back key, the devices that this build is made for.
#pragma once

#include "engine/object/Object.h"

class ToggleOnAndroid : public Component {
  public:
    bool isObjectEnabled = true;

    void OnEnable() override { Host().SetActive(isObjectEnabled); }
    static void Describe(Class<ToggleOnAndroid>& c) { c.Field("isObjectEnabled", &ToggleOnAndroid::isObjectEnabled); }
};

class DisableOnAndroid : public Component {
  public:
    void OnStart() override { Host().SetActive(false); }
};

class DisplaceOnAndroid : public Component {
  public:
    Vec2 newPos;

    void OnStart() override { Host().SetPosition(newPos); }
    static void Describe(Class<DisplaceOnAndroid>& c) { c.Field("newPos", &DisplaceOnAndroid::newPos); }
};
