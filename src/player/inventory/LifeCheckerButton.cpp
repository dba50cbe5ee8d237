/*
 * A click goes on to the base class only while LiveManager::CanPlay() holds; otherwise the screen
 * stays and a notification is posted instead.
 */
#include "player/inventory/LifeCheckerButton.h"

#include "core/messages/NotificationCenter.h"
#include "player/inventory/LiveManager.h"

static const Registered<LifeCheckerButton> registered("LifeCheckerButton");

void LifeCheckerButton::OnClick() {
    if (LiveManager::Instance()->CanPlay()) return ButtonMenuTransitionEvent::OnClick();
    NotificationCenter::Post(NotificationType::TriedPlayingWithoutLivesLeft);
}
