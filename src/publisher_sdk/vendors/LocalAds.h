// Stands in for the company on a desk: a card of the game's own, which the player watches to its end or closes early.
// What shall go wrong can be told beforehand, in code or in ads.json in the private data folder:
//
//     ["Fails", "Card", "Silent"]
//
// One word for each video, in that order; after them there are cards.
#pragma once

#include <deque>

#include "engine/base/EnumNames.h"
#include "engine/object/Component.h"
#include "publisher_sdk/vendors/AdMediation.h"

namespace Quorvane {

class LocalAds : public AdMediation {
  public:
    enum class Turn {
        Card,
        Fails,  // to show
        Silent  // asked to show, it never answers
    };
    static inline std::deque<Turn> turns;
    static inline bool hasVideos = true;      // otherwise none is ready
    static inline bool hasOfferwall = false;  // looked through to its end, it earns a credit

    // Shows a card and tells whether it was watched to its end. Without it each is.
    using Answer = std::function<void(bool isWatched)>;
    static inline std::function<void(AdType, Answer)> showCard;

    explicit LocalAds(Component& owner);

    void SetUserId(const std::string&) override {}
    void SetConsent(bool hasConsent) override;
    void Start(const std::string& appKey) override;
    void SetPaused(bool) override {}  // the card waits by itself

    bool IsReady(AdType type) const override;
    void LoadInterstitial() override;
    void Show(AdType type, const std::string& placement) override;
    void GetOfferwallCredits() override;
    void ValidateIntegration() override;

  private:
    void TellLater(AdNotice notice);
    void Later(std::function<void()> tell);
    void End(AdType type, const std::string& placement, bool isWatched);

    Component& owner;
    bool isStarted = false;
    bool isAskedForInterstitial = false;  // before the start
    bool hasInterstitial = false;
    int credits = 0;  // that the game hasn't heard of
};

}  // namespace Quorvane

template <>
inline constexpr EnumMember<Quorvane::LocalAds::Turn> enumMembers<Quorvane::LocalAds::Turn>[] = {
    {Quorvane::LocalAds::Turn::Card, "Card"},
    {Quorvane::LocalAds::Turn::Fails, "Fails"},
    {Quorvane::LocalAds::Turn::Silent, "Silent"}};
