// Dates as texts, in the one form in which the game stores them, and the game server's time.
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
    // "2019-03-05T17:04:09". The text names no time zone: whether it is UTC is up to who writes and reads it.
    static constexpr std::string_view DATE_FORMAT = "yyyy-MM-ddTHH:mm:ss";
    using Date = std::chrono::sys_seconds;

    static std::optional<Date> ParseTime(std::string_view text);  // exactly this form, and a date that exists
    // Also the forms that earlier versions stored, such as "12/17/2020 8:05:03 PM".
    static std::optional<Date> ParseStoredTime(std::string_view text);
    static std::string DateToString(Date date);

    // None where there is none.
    static ServerTime* Instance();

    // None after any failure.
    void RetrieveServerTime(std::function<void(std::optional<Date>)> onComplete);

    void OnCreate() override;  // a second one goes without a word

  private:
    static inline Handle<ServerTime> _instance;
};
