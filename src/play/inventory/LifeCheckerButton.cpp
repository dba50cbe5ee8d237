/*
 * Answers a click with one of two notifications: the chosen transition if LiveManager lets the
 * player play, else the news that no lives are left. The button changes no screen itself and
 * leaves that to whoever listens.
 */
#include "play/inventory/LifeCheckerButton.h"

#include "core/messages/NotificationCenter.h"
#include "play/inventory/LiveManager.h"

static const Registered<LifeCheckerButton> registered("LifeCheckerButton");

void LifeCheckerButton::Describe(Class<LifeCheckerButton>& c) {
    c.Field("transition", &LifeCheckerButton::transition);
    c.Handler("OnClick", &LifeCheckerButton::OnClick);
}

void LifeCheckerButton::OnClick() {
    if (LiveManager::Instance()->CanPlay()) {
        NotificationCenter::Post(NotificationType::MenuTransition, transition);
    } else {
        NotificationCenter::Post(NotificationType::TriedPlayingWithoutLivesLeft);
    }
}
