/*
 * Finds the body part named by grip under the parent, then moves the host there in each late
 * update, in the parent's coordinates.
 */
#include "creatures/Held.h"

REGISTER(Held);

void Held::Describe(Class<Held>& c) { c.Field("grip", &Held::grip); }

void Held::OnEnable() {
    // Only while no hand is found: afterwards the position includes the hand's, and taking it as
    // rest would add that twice.
    if (!hand) {
        rest = Host().Position();
        hand = Host().Parent()->FindChild("model/hop/stand/torso/" + grip);
    }
    OnLateUpdate();
}

void Held::OnLateUpdate() {
    if (hand) Host().SetPosition(Host().Parent()->ToLocal(hand->WorldPosition()) + rest);
}
