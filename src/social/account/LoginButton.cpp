/*
 * Reports a tap on the login button with its origin, and notes the button's place on screen as the
 * source of coins before the login starts.
 */
#include "social/account/LoginButton.h"

#include "engine/object/Object.h"
#include "play/hud/InfoBar.h"
#include "ports/AnalyticsPort.h"
#include "social/account/FacebookHelper.h"

REGISTER(LoginButton);

void LoginButton::Describe(Class<LoginButton>& c) {
    c.Field("origin", &LoginButton::origin);
    c.Handler("OnClickLogin", &LoginButton::OnClickLogin);
}

void LoginButton::OnClickLogin() {
    Analytics::Get().SendEvent("User: Facebook Login", {{"origin", origin}});
    InfoBar::sourceOfCoins = Host().WorldPosition();  // the first time brings some
    FacebookHelper::Instance()->LogIn();
}
