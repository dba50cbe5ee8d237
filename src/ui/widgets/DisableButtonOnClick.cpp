/*
 * A tap posts a message that reaches each of these components, and those on active objects then
 * switch themselves on as a shield for a moment.
 */
#include "ui/widgets/DisableButtonOnClick.h"

#include "core/messages/NotificationCenter.h"
#include "engine/input/Button.h"

REGISTER(DisableButtonOnClick);

void DisableButtonOnClick::Describe(Class<DisableButtonOnClick>& c) {
    c.Include<TouchArea>();
    c.Handler("OnClick", &DisableButtonOnClick::OnClick);
}

void DisableButtonOnClick::OnCreate() {
    SetEnabled(false);
    NotificationCenter::AddListener({this, &DisableButtonOnClick::OnButtonClick}, NotificationType::ButtonClick);
}

// Whoever switches all touch areas of a screen on doesn't mean this one.
void DisableButtonOnClick::OnEnable() {
    if (!isResting) SetEnabled(false);
}

void DisableButtonOnClick::OnDisable() {
    isResting = false;
    SetEnabled(false);
}

void DisableButtonOnClick::OnClick() { NotificationCenter::Post(NotificationType::ButtonClick); }

void DisableButtonOnClick::OnButtonClick() {
    if (!Host().IsActive()) return;
    // The shield takes the button's present size, so it covers it exactly.
    if (const auto* button = Host().Get<Button>()) size = button->size;
    // An earlier Rest would otherwise end the new pause too soon.
    StopAll();
    // Has to be set before switching on, or OnEnable would switch it off again. OnDisable clears
    // it.
    isResting = true;
    SetEnabled(true);
    Start(Rest());
}

Routine DisableButtonOnClick::Rest() {
    co_await RealSeconds(DISABLED_TIME);
    SetEnabled(false);
}
