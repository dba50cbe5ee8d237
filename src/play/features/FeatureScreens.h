// The kinds of screens that advertise a feature on the map. The remote group "WindowsManager" names them, with how
// urgent each is and how often a run may show it.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/EnumNames.h"

struct ResourceRef;

enum class FeatureScreens {
    PiggyBankFull,
    PiggyBankFeature,
    BundleScreen,
    TreasureHuntFeature,
    LetterRushFeature,
    WordfestFeature,
    ChallengesFeature,
    CrewEventFeature,
    RateGameScreen,
    SaleOffer
};

template <>
inline constexpr EnumMember<FeatureScreens> enumMembers<FeatureScreens>[] = {
    {FeatureScreens::PiggyBankFull, "PiggyBankFull"},
    {FeatureScreens::PiggyBankFeature, "PiggyBankFeature"},
    {FeatureScreens::BundleScreen, "BundleScreen"},
    {FeatureScreens::TreasureHuntFeature, "TreasureHuntFeature"},
    {FeatureScreens::LetterRushFeature, "LetterRushFeature"},
    {FeatureScreens::WordfestFeature, "WordfestFeature"},
    {FeatureScreens::ChallengesFeature, "ChallengesFeature"},
    {FeatureScreens::CrewEventFeature, "CrewEventFeature"},
    {FeatureScreens::RateGameScreen, "RateGameScreen"},
    {FeatureScreens::SaleOffer, "SaleOffer"}};

struct FeatureTurn {
    std::function<bool()> isDue = {};  // asked when its turn comes: much may have changed since it was queued
    int priority = 1;                  // of a kind that the remote group doesn't name
};

struct WindowsManagerScreen {
    FeatureScreens screen;
    int priority = 1;  // the lowest comes first
    int cycleAmount = 1;
    int amountShowed = 0;
    const ResourceRef* screenTemplate = nullptr;
    std::vector<std::any> initValues = {};
    std::function<bool()> isDue = {};
};

// One entry for each kind that the remote group knows.
std::vector<std::shared_ptr<WindowsManagerScreen>> ReadFeatureScreens();
