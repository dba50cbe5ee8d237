// A receiver and one of its member functions. Two listeners are equal when both are the same, so that a
// subscription is found again by building its listener anew.
#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>

#include "core/messages/Notification.h"
#include "engine/object/Handle.h"

class Listener {
  public:
    template <class Receiver, std::derived_from<Receiver> Object>
    Listener(Object* object, void (Receiver::*handler)(const Notification&))
        : Listener(static_cast<Receiver*>(object), handler, &Call<Receiver, decltype(handler)>) {}

    // For handlers that need nothing from the message.
    template <class Receiver, std::derived_from<Receiver> Object>
    Listener(Object* object, void (Receiver::*handler)())
        : Listener(static_cast<Receiver*>(object), handler, &Call<Receiver, decltype(handler)>) {}

    void operator()(const Notification& note) const { call(*this, note); }
    bool Belongs(const void* object) const { return receiver == object; }
    // Components and other tracked receivers stop listening by being destroyed.
    bool IsGone() const { return tracked != Tracked::Key{} && !Tracked::Find(tracked); }
    friend bool operator==(const Listener&, const Listener&) = default;

  private:
    using Method = std::array<std::byte, sizeof(void (Listener::*)())>;

    template <class Receiver, class Handler>
    Listener(Receiver* object, Handler handler, void (*caller)(const Listener&, const Notification&))
        : receiver(object), call(caller) {
        static_assert(sizeof handler == sizeof method);
        std::memcpy(method.data(), &handler, sizeof handler);
        if constexpr (std::derived_from<Receiver, Tracked>) tracked = object->TrackedKey();
    }

    template <class Receiver, class Handler>
    static void Call(const Listener& listener, const Notification& note) {
        Handler handler;
        std::memcpy(&handler, listener.method.data(), sizeof handler);
        Receiver& object = *static_cast<Receiver*>(listener.receiver);
        if constexpr (std::invocable<Handler, Receiver&, const Notification&>) {
            (object.*handler)(note);
        } else {
            (object.*handler)();
        }
    }

    void* receiver;
    Tracked::Key tracked;
    Method method;
    void (*call)(const Listener&, const Notification&);
};
