// A player with empty preferences and the managers of what is owned, on a clock that the test moves.
#pragma once

#include <unistd.h>

#include <filesystem>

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
    ~PlayerTest() override {
        QXPrefs::DeleteAll();
        if (!folder.empty()) Preferences::Close();
        if (!folder.empty()) std::filesystem::remove_all(folder);
    }

    // Otherwise nothing reaches a disk, and nobody outside may be told that something is paid.
    void KeepPreferencesInAFile() {
        folder = std::filesystem::temp_directory_path() / Text("player_test_", getpid());
        std::filesystem::remove_all(folder);
        Preferences::Open(folder / "preferences");
        StartGame();
    }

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

    std::filesystem::path folder;
    InventoryManager* inventory = nullptr;
    LiveManager* lives = nullptr;
};
