/*
 * Checks when a video may be offered: first the pure arithmetic of the chance, then the switches
 * and first levels of each kind under built-in and replaced settings.
 */
#include "play/videos/VideoOffers.h"

#include <nlohmann/json.hpp>

#include "core/settings/RemoteValues.h"
#include "tests/player/PlayerTest.h"

namespace {

TEST(VideoOffers, TheChanceFallsWithTheLevelsReached) {
    struct Case {
        float base, least, multiplier;
        int range, level;
        float chance;
    };
    // With 0.3, 0.8 and a range of 10, level 45 has passed four full ranges: 0.3 * 0.8^4 =
    // 0.12288. The first case would fall to 0.9 * 0.98^2 = 0.864, so its least chance of 0.9
    // holds. A range of 0 leaves the base as it is.
    for (const Case& one :
         {Case{0.9f, 0.9f, 0.98f, 30, 65, 0.9f}, Case{0.3f, 0.05f, 0.8f, 10, 45, 0.12288f},
          Case{0.3f, 0.05f, 0.8f, 0, 45, 0.3f}, Case{0.5f, 0.1f, 0, 10, 10, 0.1f}, Case{0.5f, 0.1f, 0, 10, 9, 0.5f}}) {
        EXPECT_NEAR(ChanceOfVideoOffer(one.base, one.least, one.multiplier, one.range, one.level), one.chance, 1e-5f);
    }
}

using VideoOffersTest = PlayerTest;

TEST_F(VideoOffersTest, EachKindHasItsSwitchAndItsFirstLevel) {
    EXPECT_FALSE(IsVideoOfferOn(VideoOffer::Boost)) << "too early";
    EXPECT_FALSE(IsVideoOfferOn(VideoOffer::Life)) << "switched off";
    RemoteValues::Replace("Ads", Json{{"lifeEnabled", true}, {"lifeMinLevel", 0}, {"lifeOfferChance", 1}});
    EXPECT_TRUE(IsVideoOfferOn(VideoOffer::Life));
    EXPECT_TRUE(DrawVideoOffer(VideoOffer::Life));
    EXPECT_EQ(BoostRewardType(), VorlandexInventoryItem::beginWithGem);
    RemoteValues::ReturnToBuiltIn();
    EXPECT_TRUE(HasOptInVideoEnabledForPowerup(VorlandexInventoryItem::joker));
    EXPECT_FALSE(HasOptInVideoEnabledForPowerup(VorlandexInventoryItem::findLongestWord));
}

}  // namespace
