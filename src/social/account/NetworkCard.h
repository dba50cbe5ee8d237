// The social network's own screen, as far as a desk needs one: asks who logs in, or whom something is sent to. It can
// be refused, and told to fail.
#pragma once

#include <optional>

#include "publisher_sdk/vendors/LocalSocialNetwork.h"
#include "social/account/FriendInviteItem.h"
#include "ui/layout/LayoutGroup.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class NetworkCard : public UIScreenBase {
  public:
    static void Ask(const Quorvane::SocialCard& card);

    void ShowData() override {}
    void OnAgree() { End(Quorvane::SocialCard::End::Agreed); }
    void OnRefuse() { End(Quorvane::SocialCard::End::Refused); }
    void OnFail() { End(Quorvane::SocialCard::End::Failed); }
    void OnDisable() override;
    static void Describe(Class<NetworkCard>& c);

  private:
    void Init(const Quorvane::SocialCard& newCard);
    void Choose(std::size_t tapped);
    void End(Quorvane::SocialCard::End end);

    Handle<GrowingPaper> paper;
    Handle<LayoutGroup> rows;
    Handle<Label> title;
    Handle<Label> agree;
    std::vector<Handle<FriendInviteItem>> people;
    std::vector<bool> isChosen;
    std::optional<Quorvane::SocialCard> card;
};
