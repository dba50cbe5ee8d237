// Asks the posts service only for what is meant for this player now.
#pragma once

#include <string>

#include "core/time/Windows.h"

class URLQueryFilter {
  public:
    URLQueryFilter() : now(NowUtc()) {}
    std::string GetFilteredURL() const;

  private:
    Moment now;
};
