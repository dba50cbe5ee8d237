// The player's session with the social network and the game server: logs in and out, tells the server who plays, and
// joins the journey on the device with that of the account. OnlineStep.h has its states.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "ports/SocialPort.h"
#include "social/account/JourneysDialog.h"
#include "social/account/OnlineStep.h"
#include "ui/dialogs/WaitingCover.h"

class Notification;
class SocialManager;
struct MapStatusData;
struct RegisteredUser;

class FacebookHelper : public SingleInstance<FacebookHelper>, public SocialPort {
  public:
    static inline auto askWhichJourney =
        std::function<void(const JourneysDialog::Journey& device, const JourneysDialog::Journey& account,
                           JourneysDialog::Answer)>(JourneysDialog::Ask);

    static std::string PreviousFBId();  // whose journey the device holds; empty while only guests have played
    bool IsLoggedIn() const;            // and the network can be asked
    bool IsReporting() const { return reportsRunning > 0; }  // a score
    bool HasPermission(std::string_view permission) const;

    void LogIn() override;
    void LogIn(const std::string& specificPermission);  // one more, of whoever is logged in
    void LogOut() override;

    // Something has changed: what is due now is done, one step after the other.
    void GoOn();
    // A score goes its own way (social/scores/). Meanwhile the steps that would cross it wait.
    void BeginReport() { ++reportsRunning; }
    void EndReport(bool isTaken);
    void UploadWaitingScores();

    std::string GetServerIdFromFacebookId(const std::string& facebookId) const;
    std::string GetFacebookIdFromServerId(const std::string& serverUserId) const;

    // What lower floors ask.
    std::string FirstName() const override;
    std::string LastName() const override;
    std::string Email() const override;
    std::string ServerUserId() const override;
    bool WasLoggedInLastRun() const override;
    std::string UserId() const override;
    bool HasNetwork() const override;
    void ShowFacebookLoginRequired() override;
    std::string PictureAddress(const std::string& userId) const override;
    void GetFacebookProfilePicture(const std::string& userId, const TakePicture& take) override;
    void MapFacebookIdToServerId(const std::string& userId, const std::string& serverId) override;
    void LoadMapStatus(const std::function<void(const std::string& reply)>& onComplete) override;
    bool CanShareLinks() const override { return IsLoggedIn(); }
    void ShareLink(const std::string& link) override;

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnApplicationPause(bool isPaused) override;

    OnlineFacts Facts() const;

  private:
    static constexpr const char* previousUserKey = "PreviousFBId";
    static constexpr const char* askedAboutKey = "AskedAboutFBId";

    void OnConnectivityChange(const Notification& note);
    void OnGameWon();
    void OnFinishedTutorial();
    void OnChangedLanguage();

    void RunLogin(std::vector<std::string> permissions, std::function<void(const std::string& error)> then);
    SocialManager& Identity() const;

    void TryAgain();  // also what has failed
    Routine TryAgainLater();
    Routine TakeSteps();
    static bool IsAnswerOverdue(const std::string& person);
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
    static void PayGift(int coins);

    bool isNetworkReady = false;
    bool isLoggingIn = false;
    bool hasMetFriends = false;
    bool hasToldOfFailure = false;
    int reportsRunning = 0;
    std::optional<std::string> registered;
    std::set<OnlineStep> failed;
    std::vector<std::function<void(const std::string& reply)>> waitingForMap;
    std::optional<WaitingCover> cover;  // while a player who has logged in waits for it
    std::map<std::string, std::string> friendIdsToServerUserIds;
    RoutineId steps;
    RoutineId nextTry;
};
