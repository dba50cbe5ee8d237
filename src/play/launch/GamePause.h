// The pauses of a running level. Several may hold at once: the game goes on when the last has ended.
#pragma once

#include <string_view>

namespace GamePause {

void Hold(std::string_view reason);
void Release(std::string_view reason);

// For as long as it lives. The reason is a literal.
class Scope {
  public:
    explicit Scope(std::string_view ownReason) : reason(ownReason) { Hold(reason); }
    ~Scope() { Release(reason); }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

  private:
    std::string_view reason;
};

}  // namespace GamePause
