// The pauses of a running level. Several may hold at once: the game goes on when the last has ended.
#pragma once

#include <string_view>

namespace GamePause {

void Hold(std::string_view reason);
void Release(std::string_view reason);

}  // namespace GamePause
