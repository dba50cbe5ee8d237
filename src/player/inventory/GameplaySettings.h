// Prices, refill rules and loot, as the remote settings give them. A value that is no number leaves the old one.
#pragma once

#include <array>
#include <map>
#include <vector>

#include "board/LevelStart.h"
#include "core/SingleInstance.h"
#include "levels/TileColor.h"
#include "ports/RewardChest.h"

struct PowerUpSetting {
    int cost = 0;  // coins for one
    bool isRechargeable = false;
    int maxRechargingValue = 0;
    int replenishTime = 0;  // seconds for each; 0: time refills nothing
    friend bool operator==(const PowerUpSetting&, const PowerUpSetting&) = default;
};

class GameplaySettings : public SingleInstance<GameplaySettings> {
  public:
    GameplaySettings() { ApplyRemoteValues(); }

    // At boot with the built-in values, and again when remote ones have arrived.
    void ApplyRemoteValues();
    void OnBegin() override;

    // None for an item that is neither sold nor refilled.
    const PowerUpSetting* GetPowerUpSetting(VorlandexInventoryItem item) const;
    int getBeginWithPowerupLevelUnlock(VorlandexInventoryItem item) const;
    std::vector<ChestLoot> GetChestLoot(ChestType type) const;  // empty where an event has its own
    int MaxMultiplayerWinPrize() const;

    LevelSettings level;  // what a running level needs of them
    // The element of each creature of a tribe, from a to z.
    static const std::array<TileColor, 26> characterElementAssociation;
    int continueGameOfferPrice = 5;
    int timeToExpireContinueOffer = 6;
    std::vector<int> coinPacks = {10, 22, 60, 130, 280, 750, 1600};

    static constexpr int BeginWithGemLevelUnlock = 6;
    static constexpr int BeginWithBombLevelUnlock = 14;
    static constexpr int BeginWithMovesLevelUnlock = 35;

  private:
    void ApplyItems();
    void ApplyLetterWeights();

    std::map<VorlandexInventoryItem, PowerUpSetting> powerUps;
    std::map<ChestType, std::vector<ChestLoot>> loot;
};
