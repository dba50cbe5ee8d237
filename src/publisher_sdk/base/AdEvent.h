// What there is to tell of an advertisement.
#pragma once

#include <string>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"

namespace Quorvane {

enum class AdType { RewardedVideo, Interstitial, Offerwall };
enum class AdEvent {
    WillLoad,
    DidLoad,
    FailedLoad,
    WillShow,
    DidShow,
    FailedShow,
    WasClicked,
    WasRewarded,
    WasClosed,
    WasCompleted,
    // Known to the ad service alone; no event comes of them.
    ad_view,
    ad_clicked,
    ad_completed,
    ad_skipped,
    rewarded_video_init_failure,
    interstitial_init_failure
};

// What a rewarded video pays, and for which offer in the game.
struct AdsPlacement {
    std::string RewardName;
    int RewardAmount = 0;
    std::string PlacementName;

    std::string ToString() const { return Text(RewardAmount, " ", RewardName, " from ", PlacementName); }
};

struct AdsError {
    int ErrorCode = 0;
    std::string Description;

    std::string ToString() const { return Text(ErrorCode, " : ", Description); }
};

}  // namespace Quorvane

template <>
inline constexpr EnumMember<Quorvane::AdType> enumMembers<Quorvane::AdType>[] = {
    {Quorvane::AdType::RewardedVideo, "RewardedVideo"},
    {Quorvane::AdType::Interstitial, "Interstitial"},
    {Quorvane::AdType::Offerwall, "Offerwall"}};
