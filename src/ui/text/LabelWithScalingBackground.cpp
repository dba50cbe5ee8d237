#include "ui/text/LabelWithScalingBackground.h"

static const Registered<LabelWithScalingBackground> registered("LabelWithScalingBackground");

void LabelWithScalingBackground::Describe(Class<LabelWithScalingBackground>& c) {
    c.Field("margin", &LabelWithScalingBackground::margin);
}

void LabelWithScalingBackground::SetText(std::string_view s) {
    if (!_label) _label = Host().GetInChildren<Label>(Search::All);
    if (!_background) _background = Host().GetInChildren<Sprite>(Search::All);
    if (!_label) return;
    _label->SetText(s);
    if (_background) _background->size.x = _label->PrintedSize().x + 2 * margin;
}
