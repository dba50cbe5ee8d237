/*
 * Shows one look of a button by activating its object and deactivating the others.
 */
#include "ui/widgets/ToggleButton.h"

namespace {

void Show(const Handle<Object>& look, bool isShown) {
    if (look) look->SetActive(isShown);
}

}  // namespace

// The two forms count differently: `true` is the enabled look, but as an int 1 is the disabled
// one, so the type of the argument matters.
void ToggleButton::SetEnabledState(bool isOn) {
    Show(enabledSprite, isOn);
    Show(disabledSprite, !isOn);
}

void ToggleButton::SetEnabledState(int state) {
    Show(enabledSprite, state == 0);
    Show(disabledSprite, state == 1);
    Show(LogoutSprite, state == 2);
}

void ToggleButton::Describe(Class<ToggleButton>& c) {
    c.Field("enabledSprite", &ToggleButton::enabledSprite);
    c.Field("disabledSprite", &ToggleButton::disabledSprite);
    c.Field("LogoutSprite", &ToggleButton::LogoutSprite);
}
