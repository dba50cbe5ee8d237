// Asks the game server once a start whether the store has a newer game, and tells the player on the map. Without a
// connection its last answer counts.
#pragma once

#include <optional>
#include <string>

#include "core/SingleInstance.h"

class Notification;

struct VersionInfo {
    float version = 0;
    bool forceUpdate = false;  // there is no way around it
    std::string whatsNew;
};

class NewVersionManager : public SingleInstance<NewVersionManager> {
  public:
    static float LocalVersion();
    void Check(const std::string& language);

    // Three lines: the newest version, "ForceUpdate" or something else, what is new. Nothing where the game is as new.
    static std::optional<VersionInfo> ParseVersionUpdate(const std::string& text);

    void OnBegin() override;

  private:
    void OnMenuStarted();
    void OnClientUpdateAvailable(const Notification& note);
};
