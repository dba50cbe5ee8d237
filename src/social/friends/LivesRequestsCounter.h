// The red number on the counter of hearts: letters of friends about them. A tap there leads to the inbox.
#pragma once

#include "engine/text/Label.h"
#include "social/friends/MessageCenter.h"

class LivesRequestsCounter : public Component {
  public:
    void OpenInbox() { MessageCenter::Open(); }

    void OnCreate() override;
    static void Describe(Class<LivesRequestsCounter>& c);

  private:
    void ShowCount();

    Handle<Label> count;
};
