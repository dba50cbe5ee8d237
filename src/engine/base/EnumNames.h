// Enumerations whose members have names in files, keys and texts.
#pragma once

#include <optional>
#include <string_view>

template <class Enum>
struct EnumMember {
    Enum value;
    std::string_view name;
};

// An enumeration lists its members beside its definition:
// template <> inline constexpr EnumMember<Fruit> enumMembers<Fruit>[] = {{Fruit::Apple, "Apple"}, ...};
template <class Enum>
inline constexpr EnumMember<Enum> enumMembers[] = {};

template <class Enum>
constexpr std::string_view NameOf(Enum value) {
    for (const auto& member : enumMembers<Enum>) {
        if (member.value == value) return member.name;
    }
    return {};
}

template <class Enum>
constexpr std::optional<Enum> FromName(std::string_view name) {
    for (const auto& member : enumMembers<Enum>) {
        if (member.name == name) return member.value;
    }
    return {};
}

template <class Enum>
constexpr std::optional<Enum> FromNumber(long long number) {
    for (const auto& member : enumMembers<Enum>) {
        if (static_cast<long long>(member.value) == number) return member.value;
    }
    return {};
}
