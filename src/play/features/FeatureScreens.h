// The kinds of screens that advertise a feature on the map. The remote group "WindowsManager" names them, with which
// comes first and how often a day may show it.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"

struct ResourceRef;

// What comes up by itself, in the order in which it may.
enum class Urgency {
    Update,    // the game can't go on as it is
    Asked,     // what the player has asked for
    Owed,      // his own
    Gift,      // what the day brings him
    Decision,  // what only he can decide
    Advert,    // between two levels
    News,      // what he doesn't know yet
    Event,     // what he could take part in
    Question,  // what we would like to know, or have
    Offer,     // for money
    Standing   // how he does, after a level: it can be seen elsewhere, too
};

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

Urgency UrgencyOf(FeatureScreens kind);

struct FeatureTurn {
    std::function<bool()> isDue = {};  // asked when its turn comes: much may have changed since it was queued
    int priority = 1;                  // of a kind that the remote group doesn't name
    std::string once = {};             // what it invites to: shown once under this name, also over later runs
};

struct WindowsManagerScreen {
    FeatureScreens screen;
    int priority = 1;     // the lowest comes first of those as urgent
    int cycleAmount = 1;  // a day
    const ResourceRef* screenTemplate = nullptr;
    std::vector<std::any> initValues = {};
    std::function<bool()> isDue = {};
    std::string once = {};
};

// One entry for each kind that the remote group knows.
std::vector<std::shared_ptr<WindowsManagerScreen>> ReadFeatureScreens();
