// All friends, to be asked for a heart: those who play and those who may begin for it. Whoever is tired of choosing
// leaves it to the network.
#pragma once

#include <vector>

#include "social/account/FriendInviteItem.h"
#include "ui/layout/LongList.h"
#include "ui/screens/UIScreenBase.h"

class FacebookFriendsSelectorDialog : public UIScreenBase {
  public:
    void ShowData() override;

    void OnSelectAllMsg();
    void SendRequestsMsg();
    void OnMoreButtonMsg();
    static void Describe(Class<FacebookFriendsSelectorDialog>& c);

  private:
    struct Entry {
        FriendData data;
        bool isSelected = true;
    };

    void UpdateView();
    void EndWaiting();
    Routine LosePatience();
    void CallFacebookEndPoint(const std::string& endPoint, const std::function<void()>& onComplete);
    void Populate(const std::string& reply);
    void ShowEntries();
    void Toggle(int index);
    void ShowCount();
    std::vector<std::string> SelectedIds() const;

    Handle<LongList> list;
    Handle<Object> waiting;
    Handle<Object> nobody;
    Handle<Object> allTick;
    Handle<Label> count;

    std::vector<Entry> entries;
};
