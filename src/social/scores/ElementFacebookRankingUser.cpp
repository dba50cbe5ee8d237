#include "social/scores/ElementFacebookRankingUser.h"

#include <algorithm>

#include "social/friends/SocialStatusManager.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

static const Registered<ElementFacebookRankingUser> registered("ElementFacebookRankingUser");

namespace {

bool IsOnline(const std::string& facebookId) {
    const SocialStatusManager* status = SocialStatusManager::Find();
    if (!status || !status->CachedFriendsOnlineStatus()) return false;
    return std::ranges::any_of(*status->CachedFriendsOnlineStatus(), [&](const FriendOnlineStatus& one) {
        return one.facebookId == facebookId && one.isOnline;
    });
}

}  // namespace

void ElementFacebookRankingUser::Describe(Class<ElementFacebookRankingUser>& c) {
    c.Field("card", &ElementFacebookRankingUser::card);
    c.Field("medal", &ElementFacebookRankingUser::medal);
    c.Field("rankBadge", &ElementFacebookRankingUser::rankBadge);
    c.Field("rankLabel", &ElementFacebookRankingUser::rankLabel);
    c.Field("scoreLabel", &ElementFacebookRankingUser::scoreLabel);
    c.Field("nameLabel", &ElementFacebookRankingUser::nameLabel);
    c.Field("avatar", &ElementFacebookRankingUser::avatar);
    c.Field("onlineSign", &ElementFacebookRankingUser::onlineSign);
    c.Field("sendLifeButton", &ElementFacebookRankingUser::sendLifeButton);
    c.Handler("ShowActionsPopupMsg", &ElementFacebookRankingUser::ShowActionsPopupMsg);
    c.Handler("OnClickSendLife", &ElementFacebookRankingUser::OnClickSendLife);
}

void ElementFacebookRankingUser::Init(const Score& score, Kind kind) {
    static constexpr const char* cards[] = {"friendCard", "friendCardOwn", "friendCardChosen"};
    card->image = cards[static_cast<int>(kind)];
    ShowRank(score.rank);
    nameLabel->SetText(StringExtension::ArabicFix(StringExtension::ToUpper(score.user.name)));
    scoreLabel->SetText(GroupedDigits(score.score));
    avatar->Show(score.user.id);
    onlineSign->SetActive(kind != Kind::Self && IsOnline(score.user.id));
    const bool isChosen = kind == Kind::Chosen;
    scoreLabel->Host().SetActive(!isChosen);
    nameLabel->Host().SetActive(!isChosen);
    sendLifeButton->SetActive(isChosen);
}

void ElementFacebookRankingUser::ShowRank(int rank) {
    const bool hasMedal = rank >= 1 && rank <= 3;
    medal->Host().SetActive(hasMedal);
    rankBadge->SetActive(!hasMedal);
    if (hasMedal) {
        medal->image = Text(rank, "PlaceStar");
    } else {
        rankLabel->SetText(Text(rank));
    }
}
