/*
 * Posts the chosen transition as a message when clicked, so the button needs to know no screen.
 * The variant for friends puts the social port's answers before that.
 */
#include "ui/widgets/ButtonMenuTransitionEvent.h"

#include "core/messages/NotificationCenter.h"
#include "engine/object/Object.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

namespace {
REGISTER(ButtonMenuTransitionEvent);
REGISTER(ButtonMenuTransitionEventWithFacebookRequired);
}  // namespace

void ButtonMenuTransitionEvent::Describe(Class<ButtonMenuTransitionEvent>& c) {
    c.Field("transition", &ButtonMenuTransitionEvent::transition);
    c.Handler("OnClick", &ButtonMenuTransitionEvent::OnClick);
}

void ButtonMenuTransitionEvent::OnClick() { NotificationCenter::Post(NotificationType::MenuTransition, transition); }

void ButtonMenuTransitionEventWithFacebookRequired::OnClick() {
    SocialPort& social = Port<SocialPort>::Get();
    // An empty user id means nobody is logged in; the request to log in then takes the place of
    // the transition.
    social.UserId().empty() ? social.ShowFacebookLoginRequired() : ButtonMenuTransitionEvent::OnClick();
}

void ButtonMenuTransitionEventWithFacebookRequired::OnEnable() {
    if (!Port<SocialPort>::Get().HasNetwork()) Host().SetActive(false);
}
