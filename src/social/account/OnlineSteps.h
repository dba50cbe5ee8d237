// The way from the first connection to the friends on the map: tells the game server who plays, joins the journey on
// the device with that of the account, and brings the scores there. One routine takes the steps, one after the other;
// OnlineStep.h tells which one is due.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "social/account/JourneysDialog.h"
#include "social/account/OnlineStep.h"
#include "ui/dialogs/WaitingCover.h"

class Notification;
struct MapStatusData;
struct RegisteredUser;

class OnlineSteps : public SingleInstance<OnlineSteps> {
  public:
    using Journey = JourneysDialog::Journey;
    static inline auto askWhichJourney =
        std::function<void(const Journey& device, const Journey& account, JourneysDialog::Answer)>(JourneysDialog::Ask);

    OnlineFacts Facts() const;
    void GoOn();                               // something has changed: what is due now is done
    void TryAgain();                           // also what has failed
    void LetPlayerWait() { cover.emplace(); }  // until all is done: he has just logged in

    // How far everybody has come, as the game server tells it; empty where it can't be asked.
    void LoadMapStatus(const std::function<void(const std::string& reply)>& onComplete);

    // A score goes its own way (social/scores/). Meanwhile the steps that would cross it wait.
    void BeginReport() { ++reportsRunning; }
    void EndReport(bool isTaken);
    bool IsReporting() const { return reportsRunning > 0; }
    void UploadWaitingScores();

    void OnBegin() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    void OnConnectivityChange(const Notification& note);
    void OnLoggedOut();

    Routine TakeSteps();
    Routine TryAgainLater();
    static void LogInAgain();
    Routine Register();
    Routine UploadScores();
    Routine MeetFriends();
    Routine AskForMap();

    enum class Choice { None, Device, Account };
    Routine ChooseJourney(std::string serverId, Choice* choice);
    static std::shared_ptr<Choice> AskWhichJourney(const MapStatusData& account, bool atOnce);
    void Join(const RegisteredUser& user, const std::string& person, bool beginsAnew);
    void FailToRegister(const std::string& person);
    void AnswerAboutMap(const std::string& reply);

    bool hasMetFriends = false;
    bool hasToldOfFailure = false;
    int reportsRunning = 0;
    std::optional<std::string> registered;
    std::set<OnlineStep> failed;
    std::vector<std::function<void(const std::string& reply)>> waitingForMap;
    std::optional<WaitingCover> cover;  // while a player who has logged in waits for it
    RoutineId steps;
    RoutineId nextTry;
};
