// One message: its type and what it carries.
#pragma once

#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "core/messages/NotificationType.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"

// A listener asked for another kind of payload than the message carries.
struct WrongPayload : std::logic_error {
    WrongPayload(NotificationType type, const std::type_info& asked, const std::type_info& carried);
};

// How a payload reads in the log. A record has a ToText of its own; of others only that they are there.
template <class Payload>
std::string PayloadText(const Payload& payload) {
    if constexpr (requires { payload.ToText(); }) {
        return payload.ToText();
    } else if constexpr (std::is_enum_v<Payload>) {
        const std::string_view name = NameOf(payload);
        return name.empty() ? Text(static_cast<int>(payload)) : std::string(name);
    } else if constexpr (std::is_arithmetic_v<Payload>) {
        return Text(payload);
    } else {
        return "...";
    }
}

// Lives as long as its delivery and refers to the poster's value: listeners copy what they keep.
// Texts are read as std::string_view, whatever kind of text was posted.
class Notification {
  public:
    explicit Notification(NotificationType messageType) : type(messageType) {}

    template <class Payload>
    Notification(NotificationType messageType, const Payload& payload) : type(messageType) {
        if constexpr (std::convertible_to<const Payload&, std::string_view>) {
            text = payload;
            kind = &typeid(std::string_view);
        } else {
            value = &payload;
            kind = &typeid(Payload);
            tell = [](const void* carried) { return PayloadText(*static_cast<const Payload*>(carried)); };
        }
    }

    bool HasData() const { return *kind != typeid(void); }

    template <class Payload>
    bool Has() const {
        return *kind == typeid(Payload);
    }

    // Throws WrongPayload, which the hub logs; the other listeners still hear the message.
    template <class Payload>
    Payload Get() const {
        static_assert(!std::same_as<Payload, std::string>, "texts are read as std::string_view");
        if (!Has<Payload>()) throw WrongPayload(type, typeid(Payload), *kind);
        if constexpr (std::same_as<Payload, std::string_view>) {
            return text;
        } else {
            return *static_cast<const Payload*>(value);
        }
    }

    std::string PayloadAsText() const { return tell ? tell(value) : std::string(text); }

    const NotificationType type;

  private:
    const void* value = nullptr;
    std::string_view text;
    const std::type_info* kind = &typeid(void);
    std::string (*tell)(const void*) = nullptr;
};
