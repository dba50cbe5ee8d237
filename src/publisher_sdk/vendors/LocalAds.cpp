/*
 * Plays the part of an ad network without a network. Each Show takes one turn from a shared queue,
 * which decides whether it fails, stays silent or leads to a card. All notices pass through Later,
 * so they reach the game a frame after the call that caused them. Start with a key must come
 * before anything is ready.
 */
#include "publisher_sdk/vendors/LocalAds.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace Quorvane {
namespace {

void ReadTurns() {
    // A missing file counts as an empty list. Words that name no turn are skipped, and the rest go
    // behind whatever code has already queued.
    const Json words = ReadJson(Files::Read(Files::DataFolder() + "/ads.json").value_or("[]"));
    if (!words.is_array()) return;
    for (const Json& word : words) {
        const auto turn = FromName<LocalAds::Turn>(word.is_string() ? word.get<std::string>() : "");
        if (turn) LocalAds::turns.push_back(*turn);
    }
}

LocalAds::Turn TakeTurn() {
    if (LocalAds::turns.empty()) return LocalAds::Turn::Card;
    const LocalAds::Turn turn = LocalAds::turns.front();
    LocalAds::turns.pop_front();
    return turn;
}

}  // namespace

std::unique_ptr<AdMediation> AdMediation::Make(Component& owner) {
    return makeOther ? makeOther(owner) : std::make_unique<LocalAds>(owner);
}

LocalAds::LocalAds(Component& ownOwner) : owner(ownOwner) { ReadTurns(); }

void LocalAds::SetConsent(bool hasConsent) {
    Log::Info("Advertisers may ", hasConsent ? "" : "not ", "know the player");
}

void LocalAds::Start(const std::string& appKey) {
    isStarted = !appKey.empty();
    Later([this] {
        // Readiness is asked when the notice goes out, a frame later, not when Start is called.
        for (const AdType type : {AdType::RewardedVideo, AdType::Offerwall}) onAvailability(type, IsReady(type));
    });
    // The flag is cleared first because LoadInterstitial sets it again if the key was empty and
    // nothing has started.
    if (std::exchange(isAskedForInterstitial, false)) LoadInterstitial();
}

bool LocalAds::IsReady(AdType type) const {
    if (!isStarted) return false;
    if (type == AdType::Offerwall) return hasOfferwall;
    if (!hasVideos) return false;
    return type == AdType::RewardedVideo || (type == AdType::Interstitial && hasInterstitial);
}

void LocalAds::LoadInterstitial() {
    isAskedForInterstitial = !isStarted;
    if (!isStarted) return;
    hasInterstitial = hasVideos;
    TellLater({.type = AdType::Interstitial, .event = hasVideos ? AdEvent::DidLoad : AdEvent::FailedLoad});
}

void LocalAds::Show(AdType type, const std::string& placement) {
    // The loaded interstitial is used up even if this turn fails or stays silent, so the next
    // needs another LoadInterstitial.
    if (type == AdType::Interstitial) hasInterstitial = false;
    const Turn turn = TakeTurn();
    Log::Info("A video for \"", placement, "\": ", NameOf(turn));
    switch (turn) {
        case Turn::Silent:
            return;
        case Turn::Fails:
            return TellLater({.type = type, .event = AdEvent::FailedShow, .error = {520, "Told to fail"}});
        case Turn::Card:
            break;
    }
    TellLater({.type = type, .event = AdEvent::DidShow});
    TellLater({.type = type, .event = AdEvent::ad_view});
    // The card may answer long after this call, so the handle is checked before `this` is touched.
    const auto end = [this, self = Handle<Component>(owner), type, placement](bool isWatched) {
        if (self) End(type, placement, isWatched);
    };
    showCard ? showCard(type, end) : end(true);
}

void LocalAds::End(AdType type, const std::string& placement, bool isWatched) {
    if (isWatched && type == AdType::Offerwall) {
        ++credits;
        GetOfferwallCredits();
    }
    if (isWatched && type == AdType::RewardedVideo) {
        TellLater({.type = type, .event = AdEvent::ad_completed});
        TellLater({.type = type, .event = AdEvent::WasRewarded, .placement = {"video", 1, placement}});
    }
    // Sent last, and also after a card that was closed early.
    TellLater({.type = type, .event = AdEvent::WasClosed});
}

void LocalAds::GetOfferwallCredits() {
    Later([this] {
        // The count is taken and zeroed in one step. Two requests in one frame with 2 credits
        // report 2 once, and the second finds 0 and says nothing.
        if (const int earned = std::exchange(credits, 0)) onCredits({{"credits", earned}});
    });
}

void LocalAds::ValidateIntegration() {
    Log::Info("Advertising of the desk: ", isStarted ? "started" : "no key is configured");
}

void LocalAds::TellLater(AdNotice notice) {
    Later([this, notice = std::move(notice)] { onNotice(notice); });
}

// As the real one, it never answers within the call.
void LocalAds::Later(std::function<void()> tell) {
    // `then` is a parameter because a coroutine keeps its parameters in its own frame. A capture
    // would live in this lambda, which is gone before the next frame.
    const auto wait = [](std::function<void()> then) -> Routine {
        co_await NextFrame();
        then();
    };
    owner.Start(wait(std::move(tell)));
}

}  // namespace Quorvane
