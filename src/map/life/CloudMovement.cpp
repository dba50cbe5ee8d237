/*
 * Drifts a cloud across the map and thins it while the map is zoomed in. OnCreate fixes the
 * direction and keeps the panel's own alpha; each enabling draws a speed, a height and a spot
 * along the way and begins to listen for zoom notifications, and disabling ends that. OnUpdate
 * moves the cloud and calls Reset once it is past the far side.
 */
#include "map/life/CloudMovement.h"

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Random.h"
#include "engine/draw/Panel.h"
#include "engine/time/Clock.h"
#include "map/PinchPan.h"
#include "map/life/HideMapWhenNotVisibleContainer.h"

REGISTER(CloudMovement);

namespace {

constexpr float farSide = 1200;  // there a cloud begins anew

}  // namespace

void CloudMovement::Describe(Class<CloudMovement>& c) {
    c.Field("minSpeed", &CloudMovement::minSpeed);
    c.Field("maxSpeed", &CloudMovement::maxSpeed);
    c.Field("minY", &CloudMovement::minY);
    c.Field("maxY", &CloudMovement::maxY);
    c.Field("comesInFromLeftOfMap", &CloudMovement::comesInFromLeftOfMap);
}

void CloudMovement::OnCreate() {
    HideMapWhenNotVisibleContainer::Add(Host());
    direction = comesInFromLeftOfMap ? 1 : -1;
    cloud = Host().Get<Panel>();
    originalAlpha = cloud->alpha;
}

void CloudMovement::OnDestroy() { HideMapWhenNotVisibleContainer::Remove(Host()); }

void CloudMovement::Reset() {
    currentSpeed = Random::Between(minSpeed, maxSpeed);
    // This is the side it comes from: x = -2400 for direction 1, x = 2400 for -1.
    Host().SetPosition({direction * -CLOUD_X_RANGE, Random::Between(minY, maxY)});
}

void CloudMovement::OnEnable() {
    Reset();
    const auto range = static_cast<int>(CLOUD_X_RANGE);
    // Below(3600) - 2400 gives -2400 to 1199, so clouds enabled together are spread over the way
    // instead of all starting at the edge.
    const auto along = static_cast<float>(Random::Below(range + static_cast<int>(farSide)) - range);
    Host().SetPosition({along * direction, Host().Position().y});
    const PinchPan* camera = Host().GetInParents<PinchPan>();
    // A zoom that happened while the cloud was disabled sent it no notification, so the state is
    // read from the camera here.
    cloud->alpha = camera && !camera->IsZoomedOut() ? ZOOMED_IN_ALPHA : originalAlpha;
    NotificationCenter::AddListener({this, &CloudMovement::OnMapZoomedIn}, NotificationType::MapZoomedIn);
    NotificationCenter::AddListener({this, &CloudMovement::OnMapZoomedOut}, NotificationType::MapZoomedOut);
}

void CloudMovement::OnDisable() {
    NotificationCenter::RemoveListener({this, &CloudMovement::OnMapZoomedIn}, NotificationType::MapZoomedIn);
    NotificationCenter::RemoveListener({this, &CloudMovement::OnMapZoomedOut}, NotificationType::MapZoomedOut);
}

void CloudMovement::OnUpdate() {
    const Vec2 place = Host().Position() + Vec2{currentSpeed * direction * Clock::Delta(), 0};
    Host().SetPosition(place);
    // The product lets one test serve both ways: heading left, x = -1201 gives 1201 and starts
    // again.
    if (place.x * direction > farSide) Reset();
}

void CloudMovement::FadeTo(float alpha, float seconds) {
    // Two fades at once would both write the alpha, so the older one stops and the new one goes on
    // from the value reached.
    if (fade) MyTween::StopAnimation(*this, fade);
    fade = MyTween::ValueTo(*this, cloud->alpha, alpha, seconds, [this](float value) { cloud->alpha = value; });
}

void CloudMovement::OnMapZoomedIn(const Notification& note) {
    FadeTo(ZOOMED_IN_ALPHA, note.Has<float>() ? note.Get<float>() : 0.5f);
}

void CloudMovement::OnMapZoomedOut() { FadeTo(originalAlpha, 0.5f); }
