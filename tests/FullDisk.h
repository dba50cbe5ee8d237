// Any further byte in a file is refused, as by a full disk.
#pragma once

#include <signal.h>
#include <sys/resource.h>

class FullDisk {
  public:
    FullDisk() {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit nothing{0, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }

  private:
    rlimit usual{};
};
