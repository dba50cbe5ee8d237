// A game on a device of its own, and the servers beside it. What the player does at the network's card is scripted.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "publisher_sdk/vendors/LocalSocialNetwork.h"
#include "social/account/FacebookHelper.h"
#include "social/account/OnlineSteps.h"
#include "social/account/SocialManager.h"
#include "social/friends/MessageCenter.h"
#include "social/scores/ScoreReports.h"
#include "tests/FramesUntil.h"
#include "tools/devserver/Pages.h"

// Runs the game's objects against a server that belongs to the test. The constructor points the
// game at that server, whose pages share one world that tests may read and change, and starts on a
// phone. Start() rebuilds the objects and sets the pointers to them, so a pointer copied before it
// is stale; StartOn() first changes the folder in which a device remembers. The clock is driven by
// hand and the connection follows SetOnline(), so what takes time happens while FramesUntil() runs
// frames.
class OnlineTest : public testing::Test {
  protected:
    using Card = Quorvane::SocialCard;

    OnlineTest() {
        Clock::DriveByHand();
        AddGameServerPages(server, world);
        AddGraphPages(server, world);
        Servers::Set(Servers::gameServer, server.Url());
        Servers::Set(Servers::socialNetwork, server.Url("socialnetwork/v3.0/"));
        Http::AllowPlainHttp(true);
        // Reads person and answer when a card appears, so a test can change them until then. A
        // card that isn't a login is answered with the first of its people, so it must have one.
        Quorvane::LocalSocialNetwork::showCard = [this](const Card& card) {
            card.then(answer, {card.isLogin ? person : card.people.front().id});
        };
        // Tests in one process share this folder's name, and anything left in it would be
        // remembered by the new phone.
        std::filesystem::remove_all(folder);
        StartOn("phone");
    }
    // The game ends first, while its folder and server are still there. The card's handler and the
    // screen's listeners point into this object, so they mustn't outlive it.
    ~OnlineTest() override {
        EndGame();
        Quorvane::LocalSocialNetwork::showCard = {};
        Files::SetDataFolder({});
        Servers::Reload();
        std::filesystem::remove_all(folder);
        NotificationCenter::RemoveReceiver(&screen);
    }

    // Each device remembers for itself.
    void StartOn(const std::string& device) {
        EndGame();
        Files::SetDataFolder(folder / device);
        Preferences::Open(folder / device / "preferences");
        Start();
    }
    void Start() {
        World::Clear();
        Object& managers = Object::Create("managers");
        connection = &managers.Add<ConnectivityPollManager>();
        connection->SetEnabled(false);  // the test says when it is there
        // SetOnline() overwrites isOnline, so the old state is kept for the end. Until then the
        // game is offline, and no part can reach the servers before the others exist.
        const bool wasOnline = isOnline;
        SetOnline(false);
        managers.Add<GameplaySettings>();
        inventory = &managers.Add<InventoryManager>();
        stats = &managers.Add<StatsManager>();
        maps = &Object::Create("maps").Add<MapViewManager>();
        sync = &Object::Create("sync").Add<MapSync>();
        identity = &Object::Create("identity").Add<SocialManager>();
        session = &Object::Create("session").Add<FacebookHelper>();
        steps = &Object::Create("steps").Add<OnlineSteps>();
        scores = &Object::Create("scores").Add<ScoreReports>();
        Object::Create("lives").Add<LiveManager>();
        Object::Create("inbox").Add<MessageCenter>();
        // The screen outlives a restart. Without this, a second Start() would add it again and a
        // message could be listed twice.
        NotificationCenter::RemoveReceiver(&screen);
        // Puts the question on the screen's list for the test to answer: true takes the account's
        // journey, false keeps the one on the device.
        OnlineSteps::askWhichJourney = [](const auto&, const auto&, const JourneysDialog::Answer& tell) {
            NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                     ModalDialogInfo{.titleKey = "facebook.twoJourneys.title",
                                                     .onOk = [tell] { tell(true); },
                                                     .onCancel = [tell] { tell(false); }});
        };
        for (const auto type : {NotificationType::UI_ShowModalDialog, NotificationType::UI_TellOnMap}) {
            NotificationCenter::AddListener({&screen, &Screen::Show}, type);
        }
        SetOnline(wasOnline);
    }
    void EndGame() {
        World::Clear();
        Preferences::Close();
    }

    // The ping is reported as often as the manager wants before it believes in a lost connection,
    // so no frames are needed for the change.
    void SetOnline(bool online) {
        isOnline = online;
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) {
            connection->hasPing(online);
        }
    }
    void LeaveForAMoment() {
        session->OnApplicationPause(false);
        steps->OnApplicationPause(false);
    }
    void LogInAs(const std::string& newPerson) {
        person = newPerson;
        session->LogIn();
    }
    // The score is stored first, because RecordWin() asks for it through the callback. Nodes count
    // from 0, so a win at node 2 makes 3 levels; with 3 completed, winning node 0 again still
    // posts 3 and not 1.
    void Win(int node, int score) {
        stats->SetBestScoreForLeaderBoard(node, score);
        maps->Progress().RecordWin(node, [this](int one) { return stats->GetBestScoreForLeaderBoard(one); });
        const int completed = std::max(stats->NumOfLevelsCompleted(), node + 1);
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, completed);
        scores->Report(node, score);
    }
    int NodesHere() { return maps->FurthestNode(); }

    // The game's minutes pass in moments.
    template <class Condition>
    static bool FramesUntil(const Condition& hasCome) {
        return ::FramesUntil(hasCome, 0.01, 50);
    }
    // Done is also reached with a login card left open or after a step has failed, so wait for a
    // login's own effect before relying on this.
    bool HasSettled() const { return NextOnlineStep(steps->Facts()) == OnlineStep::Done; }
    bool Settle() {
        return FramesUntil([this] { return HasSettled(); });
    }
    int Asked(std::string_view script) const {
        const auto isIt = [&](const DevRequest& one) { return one.path.ends_with(Text("/", script, ".php")); };
        return static_cast<int>(std::ranges::count_if(server.Requests(), isIt));
    }

    struct Screen {
        std::vector<ModalDialogInfo> shown;
        void Show(const Notification& note) { shown.push_back(note.Get<ModalDialogInfo>()); }
    };

    // The process id keeps test programs that run side by side out of each other's folders.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Text("online_test_", getpid());
    const std::shared_ptr<DeskWorld> world = std::make_shared<DeskWorld>();
    DevServer server;
    std::string person = "1005";
    Card::End answer = Card::End::Agreed;
    Screen screen;
    bool isOnline = false;
    ConnectivityPollManager* connection = nullptr;
    InventoryManager* inventory = nullptr;
    StatsManager* stats = nullptr;
    MapViewManager* maps = nullptr;
    MapSync* sync = nullptr;
    SocialManager* identity = nullptr;
    FacebookHelper* session = nullptr;
    OnlineSteps* steps = nullptr;
    ScoreReports* scores = nullptr;
};
