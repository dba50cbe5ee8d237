/*
 * Turns message types into names, and numbers or names into types, from a table filled by the .inc
 * list, whose row index the compile-time checks hold equal to the type's number.
 */
#include "core/messages/NotificationType.h"

#include <algorithm>
#include <array>

namespace {

struct NamedType {
    int number;
    std::string_view name;
};

constexpr auto namedTypes = std::to_array<NamedType>({
#define MESSAGE_TYPE(number, name) NamedType{number, #name},
#include "core/messages/NotificationTypes.inc"
#undef MESSAGE_TYPE
});
static_assert(namedTypes.size() == notificationTypeCount, "a new type also counts in NotificationType.h");

constexpr bool NumbersFollowEachOther() {
    for (int i = 0; i < notificationTypeCount; ++i) {
        if (namedTypes[i].number != i) return false;
    }
    return true;
}
static_assert(NumbersFollowEachOther(), "the next type has the next number");

}  // namespace

std::string_view ToString(NotificationType type) {
    return type == NotificationType::Null ? "NULL" : namedTypes.at(static_cast<std::size_t>(type)).name;
}

std::optional<NotificationType> NotificationTypeFromNumber(int number) {
    // As the numbers run from 0 without gaps, the range alone proves that the type exists.
    if (number < 0 || number >= notificationTypeCount) return std::nullopt;
    return static_cast<NotificationType>(number);
}

std::optional<NotificationType> NotificationTypeFromName(std::string_view name) {
    for (const NamedType& type : namedTypes) {
        // Compares through ToString, because the table spells the first-class name \"Null\" where
        // ToString gives \"NULL\"; only the latter is found.
        if (ToString(static_cast<NotificationType>(type.number)) == name)
            return static_cast<NotificationType>(type.number);
    }
    return std::nullopt;
}
