// Friends who were invited have begun to play: coins for the player, and a heart for each of them, if he likes.
#pragma once

#include "play/features/FeatureScreens.h"
#include "social/friends/SelectableFriendsRowDialogBase.h"

struct Debt;

class FriendsJoinedDialog : public SelectableFriendsRowDialogBase {
  public:
    // The coins are owed from here on, whatever becomes of the dialog.
    static void Welcome(const std::vector<std::string>& ids, Urgency urgency = Urgency::Owed);

    void OnSendLiveButtonMsg();
    static void Describe(Class<FriendsJoinedDialog>& c);

  private:
    static void ShowNewcomers(const std::vector<std::string>& ids, const Debt& coins);
    static void Collect(const Debt& coins);
    static void OfferBonus();

    Handle<Label> title;
};
