// Dates as texts, and the game server's time.
#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"

class ServerTime : public Component {
  public:
    // "2019-03-05T17:04:09", as the game writes them. The text names no time zone: whether it is UTC is up to who
    // writes and reads it.
    static constexpr std::string_view DATE_FORMAT = "yyyy-MM-ddTHH:mm:ss";
    using Date = std::chrono::sys_seconds;

    static std::string DateToString(Date date);
    // Also in the forms of people and earlier versions: "12/17/2020 20:05:03", "12/17/2020 8:05 PM",
    // "2020-12-17CEST20:05:03". None where no such day or hour exists.
    static std::optional<Date> ParseTime(std::string_view text);
    static Date NeedTime(std::string_view text);  // throws where there is none

    // None where there is none.
    static ServerTime* Instance();

    // None after any failure.
    void RetrieveServerTime(std::function<void(std::optional<Date>)> onComplete);

    void OnCreate() override;  // a second one goes without a word

  private:
    static inline Handle<ServerTime> _instance;
};
