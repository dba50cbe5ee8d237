#include "map/island/WorkInProgressClick.h"

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"

static const Registered<WorkInProgressClick> registered("WorkInProgressClick");

void WorkInProgressClick::Describe(Class<WorkInProgressClick>& c) {
    c.Field("label", &WorkInProgressClick::label);
    c.Handler("OnClick", &WorkInProgressClick::OnClick);
}

// The letter of the creature that is to come next.
void WorkInProgressClick::UpdateLabel() {
    label->SetText(std::string(1, static_cast<char>('A' + GameConstants::NUM_OF_ISLANDS % 26)));
}

void WorkInProgressClick::OnClick() { NotificationCenter::Post(NotificationType::ShowWorkInProgress); }
