/*
 * Writes a creature's letter on a sign at each enabling, and turns a click into a notification, so
 * that whoever listens decides what appears.
 */
#include "map/island/WorkInProgressClick.h"

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "creatures/CreatureLook.h"
#include "levels/MapArithmetic.h"

REGISTER(WorkInProgressClick);

void WorkInProgressClick::Describe(Class<WorkInProgressClick>& c) {
    c.Field("label", &WorkInProgressClick::label);
    c.Handler("OnClick", &WorkInProgressClick::OnClick);
}

// The letter of the creature that is to come next.
void WorkInProgressClick::UpdateLabel() {
    // The remainder keeps the index below masksInTribe: 12 islands with 5 masks would give 2.
    label->SetText(CreatureLook::Of(GameConstants::NUM_OF_ISLANDS % MapArithmetic::masksInTribe, 1).letter);
}

void WorkInProgressClick::OnClick() { NotificationCenter::Post(NotificationType::ShowWorkInProgress); }
