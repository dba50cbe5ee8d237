// When something ends for this player alone: an offer, an event, a pause.
//
//     const PersonalEnd end{id + "LocalEndDate"};
//     end.SetOnce(id + "HasAlreadySeenOffer", NowUtc() + std::chrono::hours(24));
//     if (end.SecondsLeft(NowUtc()) > 0) ...
#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "core/time/Windows.h"

struct PersonalEnd {
    enum class Form { Date, Ticks };

    // Key and form are on players' devices: never change them.
    std::string key;
    std::chrono::seconds length{};  // where the beginning is stored and not the end
    Form form = Form::Date;
    bool isStoredOnTheWall = false;  // with the zone in which that was; all moments here are in UTC

    std::optional<Moment> At() const;         // none: it has never begun
    long long SecondsLeft(Moment now) const;  // 0: it is over, has never begun, or the clock stands long before that
    TimeWindow Window(Moment now) const;      // where the beginning is stored: a clock that was set back ends it, too
    void Set(Moment end) const;               // stored at once, or with the transaction around it
    // For what each player has but once. False: he has had it, and nothing changes.
    bool SetOnce(const std::string& seenKey, Moment end) const;
};
