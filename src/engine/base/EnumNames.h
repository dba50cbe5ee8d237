// Enumerations whose members have names: in files, templates, keys and texts.
#pragma once

#include <cstddef>
#include <optional>
#include <string_view>
#include <type_traits>

template <class Enum>
struct EnumMember {
    Enum value;
    std::string_view name;
};

// An enumeration lists its members beside its definition:
// template <> inline constexpr EnumMember<Fruit> enumMembers<Fruit>[] = {{Fruit::Apple, "Apple"}, ...};
template <class Enum>
inline constexpr std::nullptr_t enumMembers = nullptr;

template <class Enum>
concept NamedEnum = std::is_array_v<std::remove_reference_t<decltype((enumMembers<Enum>))>>;

template <NamedEnum Enum>
constexpr std::string_view NameOf(Enum value) {
    for (const auto& member : enumMembers<Enum>) {
        if (member.value == value) return member.name;
    }
    return {};
}

template <NamedEnum Enum>
constexpr std::optional<Enum> FromName(std::string_view name) {
    for (const auto& member : enumMembers<Enum>) {
        if (member.name == name) return member.value;
    }
    return {};
}

template <NamedEnum Enum>
constexpr std::optional<Enum> FromNumber(long long number) {
    for (const auto& member : enumMembers<Enum>) {
        if (static_cast<long long>(member.value) == number) return member.value;
    }
    return {};
}
