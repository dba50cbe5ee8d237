// Friends who don't play yet are asked aboard. Whoever was asked is left in peace, and counts for the reward once they
// play (MapSync).
#pragma once

#include <string>
#include <vector>

namespace Invitations {

constexpr const char* invitedKey = "FbInviteExcludeIds";

// Without ids the network asks whom.
void Send(const std::vector<std::string>& ids = {});

// "['12','34']", as the network wants to hear whom to leave out. Empty: nobody.
std::string GetAlreadyInvitedIds();

}  // namespace Invitations
