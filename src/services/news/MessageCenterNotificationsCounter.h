// The red number on the envelope: letters of friends that wait, and news that nobody has read.
#pragma once

#include "engine/text/Label.h"

class MessageCenterNotificationsCounter : public Component {
  public:
    bool countsNews = true;

    void OnCreate() override;
    static void Describe(Class<MessageCenterNotificationsCounter>& c);

  private:
    void ShowCount();

    Handle<Label> count;
};
