#include "ui/widgets/ClickForwarder.h"

namespace {
const Registered<ClickForwarder> registeredForwarder("ClickForwarder");
const Registered<ChangePositionOnClick> registeredPosition("ChangePositionOnClick");
}  // namespace

void ClickForwarder::Describe(Class<ClickForwarder>& c) {
    c.Field("target", &ClickForwarder::target);
    c.Handler("OnClick", &ClickForwarder::OnClick);
}

void ClickForwarder::OnClick() {
    if (target) target->Send("OnClick");
}

void ChangePositionOnClick::Describe(Class<ChangePositionOnClick>& c) {
    c.Field("offset", &ChangePositionOnClick::offset);
    c.Field("target", &ChangePositionOnClick::target);
    c.Handler("OnClick", &ChangePositionOnClick::OnClick);
}

void ChangePositionOnClick::OnClick() {
    if (target) target->SetWorldPosition(Host().WorldPosition() + offset);
}
