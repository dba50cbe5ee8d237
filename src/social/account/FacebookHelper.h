// The player's session with the social network: logs in and out, and knows the people there. What the game server hears
// of it, and what becomes of the journey on the device, follows in OnlineSteps.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "ports/SocialPort.h"

class SocialManager;

class FacebookHelper : public SingleInstance<FacebookHelper>, public SocialPort {
  public:
    static std::string PreviousFBId();  // whose journey the device holds; empty while only guests have played
    static void SetPreviousFBId(const std::string& person);
    bool IsNetworkReady() const { return isNetworkReady; }
    bool IsLoggingIn() const { return isLoggingIn; }
    bool IsLoggedIn() const;  // and the network can be asked
    bool HasPermission(std::string_view permission) const;

    void LogIn() override;
    void LogIn(const std::string& specificPermission);  // one more, of whoever is logged in
    void LogOut() override;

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

  private:
    void OnGameWon();
    void OnFinishedTutorial();
    void OnChangedLanguage();

    void RunLogin(std::vector<std::string> permissions, std::function<void(const std::string& error)> then);
    static SocialManager& Identity();

    bool isNetworkReady = false;
    bool isLoggingIn = false;
    std::map<std::string, std::string> friendIdsToServerUserIds;
};
