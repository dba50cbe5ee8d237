// Coins for whoever logs in for the first time.
#pragma once

namespace SocialIncentive {

int Coins();
bool IsPaid();
void Pay();  // once

}  // namespace SocialIncentive
