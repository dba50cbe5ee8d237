/*
 * Draws one row of the league from a score and a place. SetData fills the whole row once, while
 * SetPosition can be called again on its own, as it is during the journey of the player's row, and
 * renews what hangs on the place. Name and face come from the stored score; a number made from the
 * user id stands in where a player has no name or picture.
 */
#include "events/letterrush/LetterRushLeaderboardItem.h"

#include <numeric>

#include "events/letterrush/LetterRushManager.h"
#include "player/inventory/ImageReferenceManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "social/account/SocialManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LetterRushLeaderboardItem);

namespace {

// The same for a player wherever he is seen.
unsigned NumberOf(const std::string& userId) {
    // Unsigned arithmetic wraps round on long ids, and the cast makes bytes above 127 count alike
    // everywhere. The id "ab" gives 7 * 31 + 97 = 314, then 314 * 31 + 98 = 9832.
    return std::accumulate(userId.begin(), userId.end(), 7u, [](unsigned number, char letter) {
        return number * 31 + static_cast<unsigned char>(letter);
    });
}

std::string NameOf(const EventLeaderboardScore& data) {
    const bool isOwn = data.userId == LeagueSeat::UserId();
    // The player's own name does not come from the scores, so a name he has just set appears
    // without asking the server again.
    const std::string name = isOwn ? SocialManager::Name() : data.name;
    if (!name.empty()) return name;
    if (isOwn) return Localization::Get("leaderboard.me");
    // The number lies between 1 and 999998 and has at most six digits, so the count of zeros below
    // cannot fall under zero. 9832 becomes "Player009833".
    const std::string number = Text(1 + NumberOf(data.userId) % 999'998);
    return Text("Player", std::string(6 - number.size(), '0'), number);
}

}  // namespace

void LetterRushLeaderboardItem::Describe(Class<LetterRushLeaderboardItem>& c) {
    c.Field("wake", &LetterRushLeaderboardItem::wake);
    c.Field("plate", &LetterRushLeaderboardItem::plate);
    c.Field("positionLabel", &LetterRushLeaderboardItem::positionLabel);
    c.Field("positionGraphic", &LetterRushLeaderboardItem::positionGraphic);
    c.Field("avatar", &LetterRushLeaderboardItem::avatar);
    c.Field("avatarRing", &LetterRushLeaderboardItem::avatarRing);
    c.Field("nameLabel", &LetterRushLeaderboardItem::nameLabel);
    c.Field("scoreLabel", &LetterRushLeaderboardItem::scoreLabel);
    c.Field("chestSprite", &LetterRushLeaderboardItem::chestSprite);
    c.Field("nextLeagueGraphic", &LetterRushLeaderboardItem::nextLeagueGraphic);
    c.Field("mark", &LetterRushLeaderboardItem::mark);
}

void LetterRushLeaderboardItem::SetData(const EventLeaderboardScore& data, int position, Look look) {
    constexpr const char* plates[] = {"leagueRow", "leagueRowOwn", "leagueRowPinned"};
    const Color inks[] = {Color::FromHex(0x4a3570), Color::FromHex(0x6b3510), Color::FromHex(0xffffff)};
    // Both tables follow the order of Look; a new look needs an entry in each.
    const auto number = static_cast<std::size_t>(look);
    plate->image = plates[number];
    for (Label* label : {positionLabel.Get(), nameLabel.Get(), scoreLabel.Get()}) label->color = inks[number];
    // ShowName and ShowFace read the stored score, so it must be set before them.
    player = data;
    ShowName();
    scoreLabel->SetText(Text(data.data));
    ShowFace();
    SetPosition(position);
}

void LetterRushLeaderboardItem::ShowName() { nameLabel->SetPlainText(StringExtension::ArabicFix(NameOf(player))); }

// Whoever has no picture has a creature's face.
void LetterRushLeaderboardItem::ShowFace() {
    constexpr unsigned faces = 12;
    // Set at once, so that the row has a face until a picture comes, or if none does. The number
    // 9832 gives face5.
    avatar->image = Text("face", 1 + NumberOf(player.userId) % faces);
    // A row that is filled a second time may still have the size and the ring of an earlier
    // picture.
    avatar->size = {};
    avatarRing->SetActive(false);
    if (player.fbId.empty()) return;
    // The picture may come after the row was destroyed.
    const Handle<LetterRushLeaderboardItem> self = *this;
    Port<SocialPort>::Get().GetFacebookProfilePicture(player.fbId, [self](bool hasCome, const Image& picture) {
        if (!hasCome || !self) return;
        self->avatar->image = picture;
        self->avatar->size = {100, 100};
        self->avatarRing->SetActive(true);
    });
}

void LetterRushLeaderboardItem::SetPosition(int position) {
    constexpr const char* chests[] = {"goldChestIcon", "silverChestIcon", "bronzeChestIcon", "placementChestIcon"};
    LetterRushManager& rush = *LetterRushManager::Instance();
    // The league that this place would lead to if the period ended now.
    const LetterRushLeague league = rush.Seat().CurrentLeague(), next = rush.Data().LeagueAfter(league, position);
    const bool hasStar = position < 4;
    positionLabel->SetText(Text(position));
    positionLabel->Host().SetActive(!hasStar);
    positionGraphic->Host().SetActive(hasStar);
    if (hasStar) positionGraphic->image = Text(position, "PlaceStar");
    chestSprite->Host().SetActive(position <= rush.Data().MaxRankForPlacement);
    // Places from 4 on share the last icon. The index needs a place of at least 1.
    chestSprite->image = chests[std::min(position, 4) - 1];
    nextLeagueGraphic->image = ImageReferenceManager::getLeagueIcon(next);
    // A place that changes nothing has no mark, so the image chosen below for it is not seen.
    mark->Host().SetActive(next != league);
    mark->image = next > league ? "leagueUp" : "leagueDown";
}
