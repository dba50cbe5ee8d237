// For some days each newly won level is a step on the way to three chests. Whoever has come far enough joins as the map
// shows it. With the gold chest the hunt is over.
#pragma once

#include <array>

#include "core/SingleInstance.h"
#include "core/time/PersonalEnd.h"
#include "play/launch/Feature.h"
#include "ports/RewardChest.h"

class TreasureHuntData : public SingleInstance<TreasureHuntData> {
  public:
    struct Chest {
        int levels = 0;  // of the hunt, until it is won
        ChestType type = ChestType::bronze;
        std::vector<ChestPrizeData> prizes = {};
    };

    static Feature AsFeature();

    bool IsRunning() const { return SecondsLeft() > 0; }
    long long SecondsLeft() const;  // for this player; not above 0: it isn't on
    int Progress() const;
    const std::array<Chest, 3>& Chests() const { return chests; }

    void CheckForActivation();
    void IncrementProgress();

    void OnBegin() override;

  private:
    PersonalEnd End() const { return {Id + "LocalEndDate"}; }
    int Gain(const PlayedLevel& play) const;
    void Earn(int steps);
    std::optional<MapSign> Sign() const;
    std::optional<RunningEvent> Running() const;
    void ParseFromDynamicData();
    void Announce() const;

    std::string Id = {};
    TimeWindow window;
    int MinLevel = 0;
    std::array<Chest, 3> chests;
};
