// A player with empty preferences and the managers of what is owned, on a clock that the test moves.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "tests/core/DrivenWorld.h"

class PlayerTest : public DrivenWorld {
  protected:
    PlayerTest() {
        QXPrefs::DeleteAll();
        UseOwnSettings();
        StartGame();
    }
    ~PlayerTest() override {
        RemoteValues::ReturnToBuiltIn();
        QXPrefs::DeleteAll();
        if (!folder.empty()) Preferences::Close();
        if (!folder.empty()) std::filesystem::remove_all(folder);
    }

    // Tests count with these, whatever the game asks and gives today.
    static void UseOwnSettings() {
        const auto change = [](std::string_view group, const Json& values) {
            Json settings = RemoteValues::Group(group);
            settings.update(values);
            RemoteValues::Replace(group, settings);
        };
        change("Items", {{"joker", "5,1,true,1,14400"},
                         {"findLongestWord", "6,1,true,1,86400"},
                         {"lives", "3,0,true,5,1800"},
                         {"Sunchest", "3,0,true,20,0"}});
        change("Continue Offer", {{"continueGameExtraMoves", 5}, {"continueGameOfferPrice", 5}});
        change("General Settings", {{"livesStackSize", 5}, {"powerUpStackSize", 3}});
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
