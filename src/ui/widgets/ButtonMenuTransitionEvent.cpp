#include "ui/widgets/ButtonMenuTransitionEvent.h"

#include "core/messages/NotificationCenter.h"

static const Registered<ButtonMenuTransitionEvent> registered("ButtonMenuTransitionEvent");

void ButtonMenuTransitionEvent::Describe(Class<ButtonMenuTransitionEvent>& c) {
    c.Field("transition", &ButtonMenuTransitionEvent::transition);
    c.Handler("OnClick", &ButtonMenuTransitionEvent::OnClick);
}

void ButtonMenuTransitionEvent::OnClick() { NotificationCenter::Post(NotificationType::MenuTransition, transition); }
