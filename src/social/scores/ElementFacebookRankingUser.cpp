/*
 * Fills one card of a level's ranking and switches its parts by the kind of row. Init hands score
 * and look to ShowFriend of the base card, then sets labels, buttons and online sign both ways, so
 * a card that is filled again keeps nothing of its former kind.
 */
#include "social/scores/ElementFacebookRankingUser.h"

#include <algorithm>

#include "social/friends/SocialStatusManager.h"
#include "social/match/MultiplayerManager.h"

REGISTER(ElementFacebookRankingUser);

namespace {

bool IsOnline(const std::string& facebookId) {
    const SocialStatusManager* status = SocialStatusManager::Find();
    // Without the manager or its cached list, everybody counts as offline.
    if (!status || !status->CachedFriendsOnlineStatus()) return false;
    return std::ranges::any_of(*status->CachedFriendsOnlineStatus(), [&facebookId](const FriendOnlineStatus& one) {
        return one.facebookId == facebookId && one.isOnline;
    });
}

}  // namespace

void ElementFacebookRankingUser::Describe(Class<ElementFacebookRankingUser>& c) {
    c.Include<FriendCard>();
    c.Field("onlineSign", &ElementFacebookRankingUser::onlineSign);
    c.Field("sendLifeButton", &ElementFacebookRankingUser::sendLifeButton);
    c.Field("challengeButton", &ElementFacebookRankingUser::challengeButton);
    c.Handler("OnClickSendLife", &ElementFacebookRankingUser::OnClickSendLife);
    c.Handler("OnClickChallenge", &ElementFacebookRankingUser::OnClickChallenge);
}

void ElementFacebookRankingUser::Init(const Score& score, Kind kind) {
    // The names stand in the order of Kind, whose value is the index: Self is 1 and takes
    // friendCardOwn.
    static constexpr const char* cards[] = {"friendCard", "friendCardOwn", "friendCardChosen"};
    ShowFriend(score, cards[static_cast<int>(kind)]);
    const bool isChosen = kind == Kind::Chosen;
    const bool offersDuel = isChosen && MultiplayerManager::Find();
    // The duel button replaces the score and the heart replaces the name; where there is no
    // MultiplayerManager, a chosen card keeps its score.
    scoreLabel->Host().SetActive(!offersDuel);
    nameLabel->Host().SetActive(!isChosen);
    sendLifeButton->SetActive(isChosen);
    challengeButton->SetActive(offersDuel);
    onlineSign->SetActive(kind != Kind::Self && IsOnline(score.user.id));
}
