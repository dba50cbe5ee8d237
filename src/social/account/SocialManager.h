// Who the player is: at the social network, and under which number at the game server. What is known stays on the
// device until somebody logs out.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "core/downloads/RemotePicture.h"
#include "engine/draw/Image.h"
#include "publisher_sdk/vendors/SocialNetwork.h"
#include "social/account/RequestInfo.h"

class SocialManager : public SingleInstance<SocialManager> {
  public:
    static constexpr double MONITORING_TIME = 3;  // seconds between two looks for requests

    static std::string Name();
    static std::string Surname();
    static std::string Email();
    static std::string FbUserId();
    static constexpr const char* serverIdKey = "PellimosServerId";
    static std::string ServerUserId();  // at the game server; empty until it has answered once
    void SetEmail(const std::string& email);

    Quorvane::SocialNetwork& Network() { return *network; }
    std::string UserId() const;  // of whoever is logged in, also without a connection
    bool IsLoggedIn() const;     // and the network can be asked

    // Friends who play, joined by commas; asked for once a login. Empty for a guest.
    const std::string& FriendIds() const { return friendIds; }
    void GetFriendsUsingApp(std::function<void(bool haveCome)> then);
    std::string GetFriendFirstNameForId(const std::string& socialId) const;

    // Who has none, or can't be asked, gets a picture that suits everybody.
    static constexpr const char* anonymousProfilePic = "avatarNobody";
    static std::string PictureAddress(const std::string& socialId);  // empty where nobody can be asked
    void GetFacebookProfilePicture(const std::string& socialId,
                                   const std::function<void(bool hasCome, const Image& picture)>& then);

    // Requests of friends. While somebody is logged in they are looked for every few seconds; nothing means that the
    // network didn't answer.
    using Requests = std::optional<std::vector<RequestInfo>>;
    std::vector<std::function<void(const Requests&)>> OnReceivedRequests;
    void GetRequests(const std::function<void(const Requests&)>& then);
    void DeleteRequest(const std::string& requestId, const Quorvane::SocialNetwork::Then& then);
    void StartMonitoring();
    void StopMonitoring() { isMonitoring = false; }

    void SetName(const std::string& name);  // that other players see
    void SaveNameOnServer(const std::string& name);
    void ReportScore(int score);  // to the social network's own list

    void OnBegin() override;

  private:
    void OnLoggedIn();
    void OnLoggedOut();
    void TakeProfile(const std::string& json);
    Routine Read(std::string requests, std::function<void(const Requests&)> then);
    Routine Monitor();

    std::unique_ptr<Quorvane::SocialNetwork> network;
    std::string friendIds;
    std::map<std::string, std::string> friendIdToName;
    std::map<std::string, PictureRef> pictures;  // that somebody shows without a share of his own
    std::string lastRequests;                    // as they came: mostly nothing has changed since
    Requests readRequests;
    bool isMonitoring = false;
    RoutineId monitor;  // one at a time, however fast somebody logs out and in
};
