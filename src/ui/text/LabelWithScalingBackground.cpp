/*
 * Fits the background's width to the text, finding label and background at the first call, and
 * shifts the text to make room for an icon.
 */
#include "ui/text/LabelWithScalingBackground.h"

REGISTER(LabelWithScalingBackground);

void LabelWithScalingBackground::Describe(Class<LabelWithScalingBackground>& c) {
    c.Field("margin", &LabelWithScalingBackground::margin);
    c.Field("icon", &LabelWithScalingBackground::icon);
}

void LabelWithScalingBackground::SetText(std::string_view s, const Image& unit) {
    if (!_label) _label = Host().GetInChildren<Label>(Search::All);
    if (!_background) _background = Host().GetInChildren<Sprite>(Search::All);
    if (!_label) return;
    _label->SetText(s);
    const float width = _label->PrintedSize().x;
    const float room = icon && !unit.IsPlain() ? icon->Size().x : 0;
    if (_background) _background->size.x = width + room + 2 * margin;
    if (!icon) return;
    icon->Host().SetActive(room > 0);
    if (room > 0) icon->image = unit;
    // For pieces centred on their positions, a width of 200, room of 60 and margin of 40 make the
    // text end at 70 and the icon reach from 80 to 140.
    icon->Host().SetPosition({width / 2 + margin / 4, icon->Host().Position().y});
    _label->Host().SetPosition({-room / 2, _label->Host().Position().y});
}
