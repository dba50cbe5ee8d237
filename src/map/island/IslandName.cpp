/*
 * Keeps the banner of an island fitted to its text and readable on the screen. Refresh runs on
 * enabling and on each change of language, measures the printed text and picks the banner for one
 * line or for two. OnUpdate follows the camera and uses the width that Refresh stored.
 * IslandStarsInfo stands apart and is filled from outside through Show.
 */
#include "map/island/IslandName.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "levels/MapArithmetic.h"
#include "player/stats/StatsManager.h"
#include "ui/text/Localization.h"

REGISTER(IslandName);
REGISTER(IslandStarsInfo);

void IslandName::Describe(Class<IslandName>& c) {
    c.Field("singleLineBanner", &IslandName::singleLineBanner);
    c.Field("doubleLineBanner", &IslandName::doubleLineBanner);
    c.Field("label", &IslandName::label);
    c.Field("sizeOffset", &IslandName::sizeOffset);
    c.Field("islandNumber", &IslandName::islandNumber);
}

void IslandName::OnEnable() {
    NotificationCenter::AddListener({this, &IslandName::Refresh}, NotificationType::ChangedLanguage);
    camera = Host().GetInParents<PinchPan>();
    Refresh();
}

// From far away it stays large enough to be read. At the edge of the screen it moves inwards along its shore, past the
// round buttons in the lower corners.
void IslandName::OnUpdate() {
    constexpr float leastZoom = 0.68f, air = 24, button = 180, heightOfButtons = 560;
    if (!camera) return;
    // At zoom 0.34 the banner doubles its scale and so stays as large as at 0.68; closer in, it
    // keeps 1.
    const float scale = std::max(1.0f, leastZoom / camera->Zoom());
    if (Host().Scale().x != scale) Host().SetScale(scale);

    const Rect seen = camera->Seen();
    const bool isLow = land.min.y < seen.min.y + heightOfButtons / camera->Zoom();
    const float half = width * scale / 2 + (isLow ? button : air) / camera->Zoom();
    const float middle = land.Center().x, shore = 0.4f * land.Size().x;
    // 0 means that the name fits. With the view starting at 100, a half width of 200 and the
    // land's middle at 250 it becomes 50, and the clamp below stops it at 0.4 of the land's width.
    const float inwards = std::max(seen.min.x + half - middle, std::min(seen.max.x - half - middle, 0.0f));
    const Vec2 place{std::clamp(inwards, -shore, shore), Host().Position().y};
    if (Host().Position() != place) Host().SetPosition(place);
}

void IslandName::OnDisable() {
    NotificationCenter::RemoveListener({this, &IslandName::Refresh}, NotificationType::ChangedLanguage);
}

void IslandName::Refresh() {
    constexpr float highestLine = 79;
    // islandNumber counts from 1 and the arithmetic from 0, hence the step down and up again.
    label->SetText(Localization::Get(Text("map.island", MapArithmetic::GetDrawnIsland(islandNumber - 1) + 1), true));
    const Vec2 printed = label->PrintedSize();
    const bool isDouble = printed.y > highestLine;
    singleLineBanner->SetEnabled(!isDouble);
    doubleLineBanner->SetEnabled(isDouble);
    Sprite& banner = isDouble ? *doubleLineBanner : *singleLineBanner;
    banner.size.x = width = std::floor(printed.x + sizeOffset);
}

void IslandStarsInfo::Describe(Class<IslandStarsInfo>& c) { c.Field("label", &IslandStarsInfo::label); }

void IslandStarsInfo::Show(int island) {
    const StatsManager* stats = StatsManager::Find();
    const int won = stats ? stats->NumOfStarsForIsland(island) : 0;
    Host().SetActive(won > 0);
    label->SetText(Text(won, "/", 3 * MapArithmetic::GetNumberOfLevelsOnIsland(island)));
}
