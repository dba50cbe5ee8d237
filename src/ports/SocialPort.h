// The player's account and friends. Offline there are none.
#pragma once

#include <string>

struct SocialPort {
    virtual ~SocialPort() = default;
    virtual std::string Email() const { return {}; }
    virtual std::string ServerUserId() const { return {}; }
    virtual bool WasLoggedInLastRun() const { return false; }
    virtual void SubmitScore() {}   // of the finished level
    virtual void RequestLives() {}  // from friends, within today's limit
};
