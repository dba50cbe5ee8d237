// Who plays on this device, as the game server knows them. With the token of a login it is whoever logged in, on every
// device the same.
#pragma once

#include "social/questions/Scripts.h"

struct RegisteredUser {
    std::string id;
    bool isNewFacebookUser = false;
    int gift = 0;             // coins
    std::string giftId = {};  // the server repeats them under this name until it hears that they have arrived
};
Question<RegisteredUser> RegisterUser(const std::string& deviceId, const std::string& accessToken);
