// What subscribers find in the settings: the way to the shop's own page, and back to what they bought elsewhere.
#pragma once

#include "engine/object/ClassInfo.h"

class SubscriptionButtons : public Component {
  public:
    void OnClickManage();
    void OnClickRestore();
    static void Describe(Class<SubscriptionButtons>& c);
};
