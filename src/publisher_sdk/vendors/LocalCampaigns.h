// Stands in for the company on a desk. The development server sends one document with settings, actions and letters;
// what the device must remember of them stands in campaigns.json in the private data folder.
#pragma once

#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <string>

#include "engine/object/Component.h"
#include "publisher_sdk/vendors/CampaignService.h"

namespace Quorvane {

class LocalCampaigns : public CampaignService {
  public:
    explicit LocalCampaigns(Component& owner);

    // The campaign that asks whether advertisers may know the player. Without it nobody is asked.
    static inline std::function<void(std::function<void(bool mayKnow)>)> askForAdsConsent;

    // When an action may run that comes without a message, and that no event asks for.
    static inline std::function<void(std::function<void()> run)> awaitTurn = [](const auto& run) { run(); };

    // Whether it is worth asking again.
    static inline std::function<bool()> isOnline = [] { return true; };

    void Start(std::function<CampaignAccess()> access) override;
    void SetPaused(bool isPaused) override;
    void DefineVariable(const std::string& name, const Json& builtIn) override;
    const Json& Variables() const override { return variables; }
    void ForceContentUpdate(std::function<void()> then) override;
    void DefineAction(const QVMsgOrAction& definition, std::function<void(const QVRecord&)> run) override;

    void SetUserId(const std::string& id) override { userId = id; }
    void SetUserAttributes(const QVRecord& attributes) override;
    void Track(const std::string& event, const QVRecord& parameters) override;
    void TrackPurchase(const std::string& event, double localPrice, const std::string& currency,
                       const QVRecord& parameters) override;

    int UnreadLetters() const override;
    int TotalLetters() const override { return static_cast<int>(state["letters"].size()); }
    void ReadLetter(const std::string& id) override;
    void RemoveLetter(const std::string& id) override;
    void RetrieveLetters(const std::function<void(const CampaignLetter&)>& each) override;

  private:
    struct Action {
        QVRecord defaults;
        std::function<void(const QVRecord&)> run;
    };

    void Update();
    Routine FetchUntilGood();
    void Tell(bool isGood);
    Routine Fetch(std::function<void(bool)> then);
    bool TakeDocument(const std::string& text);
    void TakeVariables();
    bool TakeLetters(const Json& letters);
    void RunNewActions();
    Routine RunActionsOf(std::string event);
    void RunOnce(const Json& action);
    void Run(const Json& action, const char* arguments);
    void Save() const;

    Component& owner;
    std::function<CampaignAccess()> currentAccess;  // empty before the start
    std::string userId;
    RoutineId update;
    bool hasBegun = false;    // the first attempt has ended
    long long lastPause = 0;  // in seconds of UTC: when it began, or ended
    std::map<std::string, Action> actions;
    Json state;      // "groups", "letters", "removed" letters and "done" actions by id, and those that wait "onEvents"
    Json defined;    // variables as they are built in
    Json variables;  // the same with what has arrived over them
    Json campaigns;  // actions of the last document
    std::set<std::string> begun;  // ids of actions, in this run
    bool hasNewVariables = true;
    bool hasNewLetters = false;
};

}  // namespace Quorvane
