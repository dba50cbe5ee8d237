// A device with the publisher's library on it, and the publisher's servers beside it.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/device/QVTimeKeeper.h"
#include "publisher_sdk/events/QVEventService.h"
#include "publisher_sdk/vendors/Journal.h"
#include "tests/FramesUntil.h"
#include "tools/devserver/publisher/Publisher.h"

namespace Quorvane {

// As the game does it.
inline QuorvaneSDK& StartGameIn(const std::string& folder) {
    // The preferences are opened before the library is first touched. An id known from an earlier
    // run is set as the player's before Initialize; in an empty folder there may be none, and that
    // step is left out.
    Preferences::Open(folder + "/preferences.db");
    QuorvaneSDK& sdk = QuorvaneSDK::Instance();
    if (!ConsentHelper::Data().IsSet()) ConsentHelper::Data().SetValue(true);
    if (!sdk.Qvdid().empty()) sdk.SetPlayerID(sdk.Qvdid());
    sdk.Initialize();
    return sdk;
}

// Gives each test an empty data folder, a server of its own and a clock that moves only when told.
// Within a test the game can be ended and started again on the same folder, as if the player had
// come back.
class PublisherTest : public testing::Test {
  protected:
    PublisherTest() {
        std::filesystem::remove_all(folder);
        Files::SetDataFolder(folder);
        Clock::DriveByHand();
        QuorvaneSDKConfig::LoadFromResources();
        QuorvaneSDKConfig::UseServer(server.Url("publisher/"));
    }
    ~PublisherTest() override {
        // The game ends before the settings and the data folder are taken from it, and while the
        // server still stands, since members are destroyed only after this body.
        EndGame();
        QuorvaneSDKConfig::Use({});
        Files::SetDataFolder({});
    }

    QuorvaneSDK& StartGame() { return StartGameIn(folder); }
    static void EndGame() {
        // The components hear of the end while they still exist, and the preferences stay open
        // until they are gone, so both can still be used for saving.
        World::Tell(&Component::OnApplicationQuit);
        World::Clear();
        Preferences::Close();
    }

    static bool IsRegistered() { return !QuorvaneSDK::Instance().PlayerId().empty(); }

    // Those of one name that have arrived.
    std::vector<Json> Arrived(std::string_view name) const {
        std::vector<Json> events;
        for (const std::string& text : publisher->Events()) {
            Json event = ParseJson(text);
            // An event without an event_name goes by its qvdb_target, and one with neither matches
            // only an empty name.
            if (event.value("event_name", event.value("qvdb_target", "")) == name) events.push_back(std::move(event));
        }
        return events;
    }

    // What outside services have heard of it, in their order: "product event level_won {...}".
    static std::vector<std::string> Told(std::string_view part) {
        std::vector<std::string> lines;
        // Before anything has been told there may be no file, which counts as an empty journal.
        std::istringstream journal(Files::Read(Journal::File()).value_or(""));
        for (std::string line; std::getline(journal, line);) {
            if (line.find(part) != line.npos) lines.push_back(line);
        }
        return lines;
    }

    const std::string folder = std::filesystem::path(testing::TempDir()) / "publisher";
    // Declared before the publisher, which is built from it and therefore also goes first.
    DevServer server;
    const std::shared_ptr<Publisher> publisher = AddPublisherPages(server);
};

}  // namespace Quorvane
