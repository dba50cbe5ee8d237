// What components announce to each other. Authored data names message types by number or by name.
#pragma once

#include <optional>
#include <string_view>

enum class NotificationType : int {
#define MESSAGE_TYPE(number, name) name = number,
#include "core/messages/NotificationTypes.inc"
#undef MESSAGE_TYPE
};

inline constexpr int notificationTypeCount = 262;

std::string_view ToString(NotificationType type);
std::optional<NotificationType> NotificationTypeFromNumber(int number);
std::optional<NotificationType> NotificationTypeFromName(std::string_view name);
