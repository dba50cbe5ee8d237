// The way to the makers' page, offered once.
#pragma once

#include "ui/screens/UIScreenBase.h"

class FollowUsDialog : public UIScreenBase {
  public:
    // On the second map of a run, for who knows the game. Without a page there is nothing to offer.
    static bool IsDue(int mapsSeen);
    static void Offer();

    void ShowData() override {}
    void OnFollowMsg();
    static void Describe(Class<FollowUsDialog>& c);
};
