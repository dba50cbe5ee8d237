/*
 * Flashes a sprite over an island in an endless routine: a random wait, a strike at a random x, a
 * short while lit, then dark again. OnCreate finds the sprite; each enabling starts the routine
 * from its wait.
 */
#include "map/life/IslandLightning.h"

#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "map/MapViewManager.h"
#include "map/PinchPan.h"
#include "ui/sound/SoundManager.h"

REGISTER(IslandLightning);

void IslandLightning::Describe(Class<IslandLightning>& c) {
    c.Field("deltaX", &IslandLightning::deltaX);
    c.Field("minIdle", &IslandLightning::minIdle);
    c.Field("maxIdle", &IslandLightning::maxIdle);
    c.Field("minActive", &IslandLightning::minActive);
    c.Field("maxActive", &IslandLightning::maxActive);
    c.Field("islandNumber", &IslandLightning::islandNumber);
}

void IslandLightning::OnCreate() { lightning = Host().GetInChildren<Sprite>(Search::All); }

void IslandLightning::OnEnable() {
    // The island may have been disabled in the middle of a strike, with the sprite still lit.
    lightning->Host().SetActive(false);
    Start(Strike());
}

Routine IslandLightning::Strike() {
    while (true) {
        co_await Seconds(Random::Between(minIdle, maxIdle));
        const PinchPan* camera = Host().GetInParents<PinchPan>();
        // The index counts from 0 and islandNumber from 1, so index 4 matches island 5. It is
        // asked after the wait, during which the player may have moved on.
        const bool isLookedAt = MapViewManager::Instance()->CurrentVisibleIslandIndex() + 1 == islandNumber;
        if (isLookedAt && camera && !camera->IsZoomedOut()) SoundManager::Play(SoundEvent::ThunderClap);
        lightning->Host().SetPosition({Random::Between(-deltaX, deltaX), 0});
        lightning->Host().SetActive(true);
        co_await Seconds(Random::Between(minActive, maxActive));
        lightning->Host().SetActive(false);
    }
}
