/*
 * Fills a friend's card from a Score: face, name in capitals, place and points.
 */
#include "social/friends/FriendCard.h"

#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

void FriendCard::Describe(Class<FriendCard>& c) {
    c.Field("card", &FriendCard::card);
    c.Field("avatar", &FriendCard::avatar);
    c.Field("medal", &FriendCard::medal);
    c.Field("rankBadge", &FriendCard::rankBadge);
    c.Field("rankLabel", &FriendCard::rankLabel);
    c.Field("scoreLabel", &FriendCard::scoreLabel);
    c.Field("nameLabel", &FriendCard::nameLabel);
    c.Handler("OnTapped", &FriendCard::OnTapped);
}

void FriendCard::ShowFriend(const Score& score, const char* picture) {
    card->image = picture;
    ShowRank(score.rank);
    nameLabel->SetPlainText(StringExtension::ArabicFix(StringExtension::ToUpper(score.user.name)));
    // A negative score means that there is none and leaves the label empty; 0 is shown as a
    // number.
    scoreLabel->SetText(score.score < 0 ? "" : GroupedDigits(score.score));
    avatar->Show(score.user.id);
}

void FriendCard::ShowRank(int rank) {
    // Medal and badge exclude each other: rank 2 shows the picture "2PlaceStar", rank 4 the badge,
    // and rank 0 or less neither.
    const bool hasMedal = rank >= 1 && rank <= 3;
    medal->Host().SetActive(hasMedal);
    rankBadge->SetActive(rank > 3);
    if (hasMedal) medal->image = Text(rank, "PlaceStar");
    rankLabel->SetText(Text(rank));
}
