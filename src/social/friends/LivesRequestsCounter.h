// The envelope beside the counter of hearts, while friends have written about them. A tap leads to the inbox.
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

    Handle<Object> envelope;
    Handle<Label> count;
};
