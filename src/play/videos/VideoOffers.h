// To whom a video is offered, and how often. The remote group "Ads" has the same few settings for each kind of offer.
//
//     if (IsVideoOfferOn(VideoOffer::Boost) && DrawVideoOffer(VideoOffer::Boost)) ShowButton();
#pragma once

#include "ports/VorlandexInventoryItem.h"

enum class VideoOffer { Boost, PowerUps, Life, ExtraMoves, DoubleDailyReward, IslandGate };

// Not switched off, and the player has won enough levels.
bool IsVideoOfferOn(VideoOffer offer);
// Once for each occasion, such as a dialog that opens. The chance falls with the levels that the player has reached,
// and is another one for those who have bought something.
bool DrawVideoOffer(VideoOffer offer);

// Starts at the base, takes the factor `multiplier` each `levelRange` levels, and never falls below the minimum.
float ChanceOfVideoOffer(float baseChance, float minChance, float multiplier, int levelRange, int lastUnlockedLevel);
bool CanPlayerViewAdWithChance(float baseChance, float minChance, float multiplier, int levelRange);

// Which power-ups can be had for a video. Settled with the first question of a run.
bool HasOptInVideoEnabledForPowerup(VorlandexInventoryItem item);
VorlandexInventoryItem BoostRewardType();
