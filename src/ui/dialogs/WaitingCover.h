// Covers the screens with the spinner for as long as it lives, on every way out: kept in a routine, it goes when the
// routine ends or is dropped. It never stays longer than its time.
//
//     Routine Friends::Load() {
//         const WaitingCover cover;
//         const HttpTransfer transfer({.url = page});
//         co_await Until([&] { return transfer.IsDone(); });
//     }
#pragma once

#include "engine/object/Handle.h"

class CoverTimer;

class WaitingCover {
  public:
    explicit WaitingCover(double longestSeconds = 30);
    ~WaitingCover();
    WaitingCover(const WaitingCover&) = delete;
    WaitingCover& operator=(const WaitingCover&) = delete;

    bool HasEnded() const;  // it has lifted by itself: whoever still waits does so in the open

  private:
    Handle<CoverTimer> timer;
};
