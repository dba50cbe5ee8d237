/*
 * Gives each tracked thing a slot and a generation, so that a handle can tell whether its target
 * still lives without holding a pointer. Slots are reused, but each Forget moves the generation
 * on, which makes older keys miss.
 */
#include "engine/object/Handle.h"

#include <vector>

namespace {

struct Slot {
    Tracked* target = nullptr;
    std::uint32_t generation = 1;
};

// Slot 0 stays empty: it is what a default handle names.
struct Slots {
    std::vector<Slot> all = std::vector<Slot>(1);
    std::vector<std::uint32_t> free;
};

Slots& TheSlots() {
    static Slots& slots = *new Slots;  // outlives static objects that hold handles
    return slots;
}

}  // namespace

Tracked::Tracked() {
    Slots& slots = TheSlots();
    if (slots.free.empty()) {
        slots.free.push_back(static_cast<std::uint32_t>(slots.all.size()));
        slots.all.emplace_back();
    }
    key.slot = slots.free.back();
    slots.free.pop_back();
    slots.all[key.slot].target = this;
    key.generation = slots.all[key.slot].generation;
}

void Tracked::Forget() {
    Slots& slots = TheSlots();
    Slot& slot = slots.all[key.slot];
    // The destructor calls this again after an early Forget; without the check the slot would
    // enter the free list twice and serve two things.
    if (slot.generation != key.generation) return;
    slot.target = nullptr;
    ++slot.generation;
    slots.free.push_back(key.slot);
}

Tracked* Tracked::Find(Key key) {
    const Slot& slot = TheSlots().all[key.slot];
    return slot.generation == key.generation ? slot.target : nullptr;
}
