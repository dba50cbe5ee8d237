/*
 * One button that zooms the map out and in by turns. A click only asks MapViewManager for the
 * change; the icon and isZoomedIn wait for the MapZoomedIn or MapZoomedOut message, so they follow
 * the zoom whoever asked for it.
 */
#include "map/view/MapZoomOutButton.h"

#include "core/messages/NotificationCenter.h"
#include "map/MapViewManager.h"

REGISTER(MapZoomOutButton);

void MapZoomOutButton::Describe(Class<MapZoomOutButton>& c) {
    c.Field("icon", &MapZoomOutButton::icon);
    c.Handler("OnClick", &MapZoomOutButton::OnClick);
}

void MapZoomOutButton::OnCreate() {
    NotificationCenter::AddListener({this, &MapZoomOutButton::OnMapZoomedIn}, NotificationType::MapZoomedIn);
    NotificationCenter::AddListener({this, &MapZoomOutButton::OnMapZoomedOut}, NotificationType::MapZoomedOut);
}

void MapZoomOutButton::Show(bool newIsZoomedIn) {
    isZoomedIn = newIsZoomedIn;
    // The icon shows what a click will do, not how the map stands now.
    icon->image = isZoomedIn ? "iconZoomOut" : "iconZoomIn";
}

void MapZoomOutButton::OnClick() {
    MapViewManager* maps = MapViewManager::Instance();
    isZoomedIn ? maps->OnZoomOutButtonClicked() : maps->OnZoomInButtonClicked();
}
