// What components announce to each other.
#pragma once

#include <iterator>

#include "engine/base/EnumNames.h"

enum class NotificationType : int {
#define MESSAGE_TYPE(number, name) name = number,
#include "core/messages/NotificationTypes.inc"
#undef MESSAGE_TYPE
};

template <>
inline constexpr EnumMember<NotificationType> enumMembers<NotificationType>[] = {
#define MESSAGE_TYPE(number, name) \
    {NotificationType::name, NotificationType::name == NotificationType::Null ? "NULL" : #name},
#include "core/messages/NotificationTypes.inc"
#undef MESSAGE_TYPE
};

// Follows the list by itself, Null included. The .cpp files check that numbers start at 0 without
// gaps, so arrays of this size can be indexed by type.
inline constexpr int notificationTypeCount = std::size(enumMembers<NotificationType>);
