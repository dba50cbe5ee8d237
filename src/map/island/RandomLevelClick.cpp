/*
 * Switches between a locked and an unlocked picture and answers a click to match. OnEnable
 * compares the completed levels with the full number and keeps the result; OnClick goes by that
 * kept answer and doesn't ask again.
 */
#include "map/island/RandomLevelClick.h"

#include "core/GameConstants.h"
#include "map/MapViewManager.h"
#include "map/island/LevelNode.h"
#include "play/launch/Feature.h"
#include "player/stats/StatsManager.h"

REGISTER(RandomLevelClick);

void RandomLevelClick::Describe(Class<RandomLevelClick>& c) {
    c.Field("lockedSprite", &RandomLevelClick::lockedSprite);
    c.Field("unlockedSprite", &RandomLevelClick::unlockedSprite);
    c.Field("eventMark", &RandomLevelClick::eventMark);
    c.Handler("OnClick", &RandomLevelClick::OnClick);
}

void RandomLevelClick::OnEnable() {
    playedEveryLevel = StatsManager::NumOfLevelsCompleted() >= GameConstants::NUM_OF_LEVELS;
    lockedSprite->Host().SetActive(!playedEveryLevel);
    unlockedSprite->Host().SetActive(playedEveryLevel);
    eventMark->image = LevelMark();
    // The mark needs both an unlocked die and an image that isn't plain.
    eventMark->Host().SetActive(playedEveryLevel && !eventMark->image.IsPlain());
}

void RandomLevelClick::OnClick() {
    if (!playedEveryLevel) return LevelNode::ShakeHead(*lockedSprite);
    MapViewManager::Instance()->ThrowDie();
}
