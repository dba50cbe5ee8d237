// A player in front of the shop of the desk, whose answers the test gives.
#pragma once

#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/vendors/LocalShop.h"
#include "store/purchases/Purchase.h"
#include "store/purchases/StoreManager.h"
#include "store/purchases/StorePurchaseManager.h"
#include "tests/player/PlayerTest.h"

// Each derived fixture has to call Begin() in its constructor: network is null until then, and the
// destructor uses it.
class StoreTest : public PlayerTest {
  protected:
    using Item = VorlandexInventoryItem;
    using Answer = Quorvane::LocalShop::Answer;

    StoreTest() {
        KeepPreferencesInAFile();
        Files::SetDataFolder(folder);
        Quorvane::QuorvaneSDKConfig::LoadFromResources();
        // Outlives the test and holds this, so the destructor has to clear it. With an empty
        // answer, reply is never called.
        Quorvane::LocalShop::askPlayer = [this](const Quorvane::ShopProduct&, Quorvane::LocalShop::Reply reply) {
            ++questions;
            if (answer) reply(*answer);
        };
        NotificationCenter::AddListener({this, &StoreTest::OnMessage}, NotificationType::UI_ShowModalDialog);
    }
    ~StoreTest() override {
        // Must come before World::Clear(), which takes the object behind network with it.
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) network->hasPing(false);
        NotificationCenter::RemoveReceiver(this);
        Quorvane::LocalShop::askPlayer = {};
        Quorvane::QuorvaneSDKConfig::Use({});
        RemoteValues::ReturnToBuiltIn();
        World::Clear();
        Files::SetDataFolder({});
    }

    // As after a kill: only what stands on the disk is there.
    void Begin() {
        // Opened anew first, so that the game starts from saved values and not from those in
        // memory.
        Preferences::Open(folder / "preferences");
        StartGame();
        Object& managers = Object::Create("store managers");
        network = &managers.Add<ConnectivityPollManager>();
        managers.Add<StatsManager>();
        managers.Add<StoreManager>();
        managers.Add<StorePurchaseManager>();
        // Managers of derived fixtures join before the first frame and before GameInitialised.
        AddManagers(managers);
        Frames(1);
        network->StopAll();  // it is online when the test says so
        network->hasPing(true);
        RemoteValues::LetAllRead();
        Frames(5);
        // Posted only after the settings may be read and the managers have had frames to start.
        NotificationCenter::Post(NotificationType::GameInitialised);
        Frames(5);
    }
    virtual void AddManagers(Object&) {}

    int Count(Item item) const { return inventory->GetItemCount(item); }
    int Coins() const { return Count(Item::coins); }
    // Only the title is kept, in the order of posting.
    void OnMessage(const Notification& note) { messages.push_back(note.Get<ModalDialogInfo>().titleKey); }

    std::optional<Answer> answer = Answer::Pays;  // none: the player thinks about it
    // Counts how often the shop turned to the player; a purchase turned away before that leaves it
    // as it is.
    int questions = 0;
    std::vector<std::string> messages;
    ConnectivityPollManager* network = nullptr;
};
