#include "ui/widgets/DisableButtonOnClick.h"

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "engine/input/TouchArea.h"

static const Registered<DisableButtonOnClick> registered("DisableButtonOnClick");

void DisableButtonOnClick::Describe(Class<DisableButtonOnClick>& c) {
    c.Handler("OnClick", &DisableButtonOnClick::OnClick);
}

void DisableButtonOnClick::OnEnable() {
    NotificationCenter::AddListener({this, &DisableButtonOnClick::OnAnyClick}, NotificationType::ButtonClick);
    SetTouchable(true);
}

void DisableButtonOnClick::OnDisable() {
    if (!App::isQuitting) NotificationCenter::RemoveReceiver(this);
}

void DisableButtonOnClick::SetTouchable(bool isTouchable) {
    if (TouchArea* area = Host().Get<TouchArea>()) area->SetEnabled(isTouchable);
}

void DisableButtonOnClick::OnClick() { NotificationCenter::Post(NotificationType::ButtonClick); }

void DisableButtonOnClick::OnAnyClick() {
    if (!Host().IsActive()) return;
    SetTouchable(false);
    Stop(wait);
    wait = Start(ListenAgain());
}

Routine DisableButtonOnClick::ListenAgain() {
    co_await RealSeconds(DISABLED_TIME);
    SetTouchable(true);
}
