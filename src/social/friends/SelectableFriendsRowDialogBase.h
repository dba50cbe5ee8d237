// News of some friends, who stand side by side and can be ticked.
#pragma once

#include <string>
#include <vector>

#include "social/friends/SelectableFriendItem.h"
#include "ui/layout/LongList.h"
#include "ui/screens/UIScreenBase.h"

class SelectableFriendsRowDialogBase : public UIScreenBase {
  public:
    void ShowData() override {}
    static void Describe(Class<SelectableFriendsRowDialogBase>& c);

  protected:
    struct Friend {
        Score score;  // below 0: it isn't about one
        bool isTicked = true;
    };
    void ShowFriends(std::vector<Friend> newFriends);
    std::vector<std::string> TickedIds() const;

  private:
    void Fill(Object& row, int index);
    void PopUp(Object& row, int index);

    Handle<LongList> list;
    std::vector<Friend> friends;
    int seen = 0;  // so many have come up
};
