/*
 * Remembers the place its object had at creation, slides it to yPosWhenHidden on BoardDoorClosed
 * and restores it on LaunchLevel or when enabled.
 */
#include "play/hud/HudPartHider.h"

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"

REGISTER(HudPartHider);

void HudPartHider::OnCreate() {
    shownPlace = Host().Position();
    NotificationCenter::AddListener({this, &HudPartHider::OnBoardDoorClosed}, NotificationType::BoardDoorClosed);
    NotificationCenter::AddListener({this, &HudPartHider::OnLaunchLevel}, NotificationType::LaunchLevel);
}

void HudPartHider::OnEnable() {
    // A slide still running would pull it away again.
    MyTween::StopAnimation(*this, slide);
    Host().SetPosition(shownPlace);
}

void HudPartHider::OnBoardDoorClosed() {
    slide = MyTween::MoveYTo(*this, yPosWhenHidden, 0.5f, {.coordinateSystem = CoordinateSystem::Local});
}
