/*
 * Keeps one list of subscriptions for each message type and delivers a post by walking that list
 * in order. Posts carry rising numbers shared by all types, and a removed subscription notes the
 * last post that may still reach it. Removal is thus only a mark while a delivery of the type
 * runs; the entries are erased once none is under way.
 */
#include "core/messages/NotificationCenter.h"

#include <array>
#include <cstdint>
#include <exception>
#include <limits>
#include <vector>

#include "engine/base/Log.h"

namespace {

constexpr std::uint64_t subscribed = std::numeric_limits<std::uint64_t>::max();

struct Subscription {
    Listener listener;
    std::uint64_t removedAfter = subscribed;  // the last post that still reaches it
};

// Removed entries stay while a delivery runs, so that its snapshot is a mere count.
struct Slot {
    std::vector<Subscription> subscriptions;
    int deliveries = 0;

    void Tidy() {
        // Erasing during a delivery would shift entries under the index of the loop in Post. With
        // nested posts of one type, the outermost one tidies.
        if (deliveries > 0) return;
        std::erase_if(subscriptions, [](const Subscription& entry) {
            return entry.removedAfter != subscribed || entry.listener.IsGone();
        });
    }
};

// The first post gets number 1, so 0 lies before every post.
std::uint64_t lastPost = 0;

constexpr bool NumbersFollowEachOther() {
    int next = 0;
    for (const auto& type : enumMembers<NotificationType>) {
        if (static_cast<int>(type.value) != next++) return false;
    }
    return true;
}
static_assert(NumbersFollowEachOther(), "the next type has the next number");

std::array<Slot, notificationTypeCount>& Slots() {
    static std::array<Slot, notificationTypeCount> slots;
    return slots;
}

Slot& SlotOf(NotificationType type) { return Slots().at(static_cast<std::size_t>(type)); }

void Deliver(const Listener& listener, const Notification& note) {
    try {
        listener(note);
    } catch (const std::exception& error) {
        Log::Error("A listener of ", NameOf(note.type), " failed: ", error.what());
    }
}

}  // namespace

void NotificationCenter::AddListener(const Listener& listener, NotificationType type) {
    SlotOf(type).subscriptions.push_back({listener});
}

void NotificationCenter::RemoveListener(const Listener& listener, NotificationType type) {
    Slot& slot = SlotOf(type);
    for (auto entry = slot.subscriptions.rbegin(); entry != slot.subscriptions.rend(); ++entry) {
        // Entries already marked are passed over, so removing a listener that was added twice ends
        // the earlier subscription on the second call.
        if (entry->removedAfter != subscribed || entry->listener != listener) continue;
        // If post 7 is the latest and still under way, the entry gets 7: post 7 reaches it, post 8
        // doesn't.
        entry->removedAfter = lastPost;
        slot.Tidy();
        return;
    }
}

bool NotificationCenter::IsAlreadyRegistered(const Listener& listener, NotificationType type) {
    for (const Subscription& entry : SlotOf(type).subscriptions) {
        if (entry.removedAfter == subscribed && entry.listener == listener) return true;
    }
    return false;
}

void NotificationCenter::RemoveReceiver(const void* receiver) {
    for (Slot& slot : Slots()) {
        for (Subscription& entry : slot.subscriptions) {
            if (entry.listener.Belongs(receiver)) entry.removedAfter = 0;
        }
        slot.Tidy();
    }
}

void NotificationCenter::Post(const Notification& note) {
    if (logsPosts) Log::Info("Message: ", NameOf(note.type), note.HasData() ? ": " : "", note.PayloadAsText());
    Slot& slot = SlotOf(note.type);
    const std::uint64_t post = ++lastPost;
    // Entries added from here on lie beyond this count and wait for the next post.
    const std::size_t count = slot.subscriptions.size();
    ++slot.deliveries;
    for (std::size_t i = 0; i < count; ++i) {
        const Subscription entry = slot.subscriptions[i];  // a copy: listeners may subscribe others
        if (entry.removedAfter >= post && !entry.listener.IsGone()) Deliver(entry.listener, note);
    }
    --slot.deliveries;
    slot.Tidy();
}
