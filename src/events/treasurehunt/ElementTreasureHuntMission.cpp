/*
 * Shows one chest of the hunt as either closed with the levels left or opened and found. Init sets
 * every part from progress and target, and OnTouchChest relies on the state it left.
 */
#include "events/treasurehunt/ElementTreasureHuntMission.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(ElementTreasureHuntMission);

void ElementTreasureHuntMission::Describe(Class<ElementTreasureHuntMission>& c) {
    c.Field("closedChest", &ElementTreasureHuntMission::closedChest);
    c.Field("openedChest", &ElementTreasureHuntMission::openedChest);
    c.Field("plaque", &ElementTreasureHuntMission::plaque);
    c.Field("found", &ElementTreasureHuntMission::found);
    c.Field("objectiveText", &ElementTreasureHuntMission::objectiveText);
    c.Field("slider", &ElementTreasureHuntMission::slider);
    c.Field("contents", &ElementTreasureHuntMission::contents);
    c.Handler("OnTouchChest", &ElementTreasureHuntMission::OnTouchChest);
}

void ElementTreasureHuntMission::Init(int progress, int target, const ChestMultiplePrizeData& prizes) {
    // Reaching the target exactly is enough.
    const bool isFound = progress >= target;
    closedChest->SetActive(!isFound);
    openedChest->SetActive(isFound);
    plaque->SetActive(!isFound);
    found->SetActive(isFound);
    // Progress runs on past earlier chests: at 12 steps a chest at 10 has 0 left, not -2.
    const int left = std::max(0, target - progress);
    objectiveText->SetText(
        StringExtension::ArabicFix(Format(CountedText("treasureHuntProgressDialog.toBeat", left), {Text(left)})));
    // Capped for the same reason, so that this chest reads 10 of 10 and not 12 of 10.
    slider->Init(std::min(progress, target), target, isFound, true);
    contents->SetChestData(prizes);
}

void ElementTreasureHuntMission::OnTouchChest() {
    // An opened chest doesn't answer a touch.
    if (closedChest->IsActive()) contents->OnClick();
}
