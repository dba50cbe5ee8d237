/*
 * Switches a button between its plain and its selected pair of objects, and keeps the choice so
 * that OnEnable can apply it again.
 */
#include "map/menu/MainMenuButtonSelected.h"

REGISTER(MainMenuButtonSelected);

void MainMenuButtonSelected::Describe(Class<MainMenuButtonSelected>& c) {
    c.Field("selected", &MainMenuButtonSelected::_selected);
    c.Field("background", &MainMenuButtonSelected::_background);
    c.Field("selectedBackground", &MainMenuButtonSelected::_background_selected);
    c.Field("icon", &MainMenuButtonSelected::_icon);
    c.Field("selectedIcon", &MainMenuButtonSelected::_icon_selected);
}

void MainMenuButtonSelected::SetSelected(bool selected) {
    _selected = selected;
    const auto show = [](const Handle<Object>& look, bool isOn) {
        // A look that isn't set is skipped, so a button can do without, say, a separate selected
        // icon.
        if (look) look->SetActive(isOn);
    };
    show(_background, !selected);
    show(_icon, !selected);
    show(_background_selected, selected);
    show(_icon_selected, selected);
}
