/*
 * Words the exception from the message's name and the two payload types' implementation-defined
 * names.
 */
#include "core/messages/Notification.h"

#include "engine/base/Text.h"

WrongPayload::WrongPayload(NotificationType type, const std::type_info& asked, const std::type_info& carried)
    : std::logic_error(Text(NameOf(type), " carries a payload of type ", carried.name(), ", not ", asked.name())) {}
