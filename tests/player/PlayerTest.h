// A player with empty preferences and the managers of what is owned, on a clock that the test moves.
#pragma once

#include "core/prefs/QXPrefs.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "tests/core/DrivenWorld.h"

class PlayerTest : public DrivenWorld {
  protected:
    PlayerTest() {
        QXPrefs::DeleteAll();
        StartGame();
    }
    ~PlayerTest() override { QXPrefs::DeleteAll(); }

    void StartGame() {
        World::Clear();
        Object& managers = Object::Create("managers");
        managers.Add<GameplaySettings>();
        inventory = &managers.Add<InventoryManager>();
        lives = &managers.Add<LiveManager>();
        Frames(1);
    }

    // Away from the game for so long.
    void ComeBackAfter(std::chrono::seconds time) {
        Clock::Advance(static_cast<double>(time.count()));
        StartGame();
    }
    void MoveWallClock(std::chrono::seconds time) { Clock::SetUtc(Clock::Utc() + time); }

    InventoryManager* inventory = nullptr;
    LiveManager* lives = nullptr;
};
