// When something is on: plain functions of now and the settings. An event takes `now` either from the clock in UTC or
// from the device's wall clock, and means all its dates in the same way.
//
//     const TimeWindow week = RepeatingPeriod(NowUtc(), settings.start, std::chrono::hours(84));
//     if (week.isOn) timeLeft->ShowUntil(week.end);
#pragma once

#include <chrono>
#include <optional>

using Moment = std::chrono::sys_seconds;

Moment NowUtc();
Moment NowOnTheWall();  // the device's local date and time

// Also where summer time begins or ends between now and then.
Moment ToWall(Moment utc);
Moment FromWall(Moment onTheWall);
long long SecondsUntilWall(Moment onTheWall);  // below zero once it has passed

struct TimeWindow {
    long long number = 0;  // of the period; stored keys carry it
    Moment start = {};
    Moment end = {};
    bool isOn = false;

    long long SecondsLeft(Moment now) const { return isOn && now < end ? (end - now).count() : 0; }
    long long SecondsLeftOnTheWall() const;  // where its dates are on the wall
};

// Without its first and last moment.
TimeWindow FixedWindow(Moment now, Moment start, Moment end);

// One period after the other. Before the first begins, the one that comes next to it counts back from 0.
TimeWindow RepeatingPeriod(Moment now, Moment first, std::chrono::seconds length);

// Periods of which only the first part is on, its last moment included. Never on before `first` has passed.
TimeWindow DutyCycle(Moment now, Moment first, std::chrono::seconds on, std::chrono::seconds off);

// Opens for each player apart. Off until it has begun.
TimeWindow PersonalWindow(Moment now, std::optional<Moment> begun, std::chrono::seconds length);

long long DaysBetween(Moment from, Moment to);  // by the calendar: from 23:59 to 00:01 is one
