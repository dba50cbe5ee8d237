// What friends give each other. Offline there are none.
#pragma once

struct FriendsPort {
    virtual ~FriendsPort() = default;
    virtual void RequestLives() {}                     // within today's limit
    virtual int PendingRequests() const { return 0; }  // in the inbox
};
