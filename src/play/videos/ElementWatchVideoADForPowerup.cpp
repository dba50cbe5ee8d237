/*
 * Offers a start boost for a video in a level's dialog. The first Init draws a decision that all
 * instances share and that stands until ResetBool. Each Init fits its boost to the level and
 * checks again whether it is unlocked and a video is ready. A click shows the video, and only a
 * paid one calls `play`.
 */
#include "play/videos/ElementWatchVideoADForPowerup.h"

#include <optional>
#include <utility>

#include "play/videos/CrystalBoostAdData.h"
#include "play/videos/RewardedVideo.h"
#include "play/videos/VideoOffers.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/ImageReferenceManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(ElementWatchVideoADForPowerup);

namespace {

using enum VorlandexInventoryItem;

struct Decision {
    bool isOffered = false;
    VorlandexInventoryItem boost = beginWithGem;
};
// Empty until an Init asks. A refusal is kept too, so opening the dialog again can't draw a second
// time.
std::optional<Decision> decision;  // for the next level that is played

Decision Decide() {
    Decision made{IsVideoOfferOn(VideoOffer::Boost) && DrawVideoOffer(VideoOffer::Boost), BoostRewardType()};
    if (CrystalBoostAdData::IsEnabled()) made.boost = CrystalBoostAdData::GetRandomReward();
    // Coins are no start boost; they come from an empty bag or an unreadable name.
    if (made.boost == coins) made.boost = beginWithGem;
    return made;
}

// Of two boosts a level has use for one.
VorlandexInventoryItem FitFor(const LevelTemplate& level, VorlandexInventoryItem boost) {
    // Remove-all-blockers drawn for a level without blockers becomes additional moves, and the
    // other way round.
    if (boost != beginWithRemoveAllBlockers && boost != beginWithAdditionalMoves) return boost;
    return level.StartsWithBlockers() ? beginWithRemoveAllBlockers : beginWithAdditionalMoves;
}

}  // namespace

void ElementWatchVideoADForPowerup::Describe(Class<ElementWatchVideoADForPowerup>& c) {
    c.Field("label", &ElementWatchVideoADForPowerup::label);
    c.Field("sprite", &ElementWatchVideoADForPowerup::sprite);
    c.Handler("OnClickWatchAD", &ElementWatchVideoADForPowerup::OnClickWatchAD);
}

bool ElementWatchVideoADForPowerup::IsBoostUnlocked(VorlandexInventoryItem boost, int levelNumber) {
    // Strictly below: a boost with unlock level 10 is first offered at level 11.
    return GameplaySettings::Instance()->getBeginWithPowerupLevelUnlock(boost) < levelNumber;
}

void ElementWatchVideoADForPowerup::ResetBool() { decision.reset(); }

bool ElementWatchVideoADForPowerup::Init(int levelNumber, const LevelTemplate& level,
                                         std::function<void(VorlandexInventoryItem)> newPlay) {
    if (!decision) decision = Decide();
    play = std::move(newPlay);
    rewardedItem = FitFor(level, decision->boost);
    // The unlock is tested on the fitted boost, the one the player would get, which may differ
    // from the one drawn.
    const bool isOffered = decision->isOffered && IsBoostUnlocked(rewardedItem, levelNumber) && CanWatchVideo();
    Host().SetActive(isOffered);
    if (!isOffered) return false;
    const std::string boost = Localization::Get(Text("watchAdForBoost.", NameOf(rewardedItem)));
    label->SetText(StringExtension::ArabicFix(Format(Localization::Get("watchAdForBoost.text"), {boost})));
    sprite->image = ImageReferenceManager::getBundleItemIcon(rewardedItem);
    return true;
}

void ElementWatchVideoADForPowerup::OnClickWatchAD() {
    // The boost is copied at the click, so a later Init can't change which one is passed on. If
    // the dialog is gone by then, `play` isn't called, though the prize has been given.
    const auto then = [self = Handle<ElementWatchVideoADForPowerup>(*this), boost = rewardedItem](bool hasPaid) {
        if (self && hasPaid) self->play(boost);
    };
    WatchVideo("Boost", {.reason = "boost for a video", .contents = {{rewardedItem, 1}}}, then,
               {{"items", std::string(NameOf(rewardedItem)), 1}});
}
