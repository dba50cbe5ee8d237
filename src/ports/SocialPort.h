// Who plays: the account, and what the game server knows of its way. Offline there is none.
#pragma once

#include <functional>
#include <string>

#include "engine/draw/Image.h"

struct SocialPort {
    virtual ~SocialPort() = default;
    virtual std::string FirstName() const { return {}; }
    virtual std::string LastName() const { return {}; }
    virtual std::string Email() const { return {}; }
    virtual std::string ServerUserId() const { return {}; }
    virtual bool WasLoggedInLastRun() const { return false; }
    virtual std::string UserId() const { return {}; }  // at the social network; empty while logged out
    virtual bool HasNetwork() const { return false; }  // to log in to
    virtual void LogIn() {}
    virtual void LogOut() {}
    virtual void ShowFacebookLoginRequired() {}  // tells why, and logs in whoever agrees
    virtual std::string PictureAddress(const std::string& /*userId*/) const { return {}; }
    // Calls back with whether it came.
    using TakePicture = std::function<void(bool hasCome, const Image& picture)>;
    virtual void GetFacebookProfilePicture(const std::string& /*userId*/, const TakePicture& /*take*/) {}
    virtual void MapFacebookIdToServerId(const std::string& /*userId*/, const std::string& /*serverId*/) {}

    // What the game server knows of the player's way, as it sent it; empty where it can't be asked.
    virtual void LoadMapStatus(const std::function<void(const std::string& reply)>& onComplete) { onComplete({}); }

    virtual bool CanShareLinks() const { return false; }
    virtual void ShareLink(const std::string& /*link*/) {}  // the network adds who it is
};
