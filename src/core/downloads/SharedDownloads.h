// Downloads each address once, however many ask for it meanwhile.
#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/net/Http.h"
#include "engine/object/Component.h"

class SharedDownloads {
  public:
    // The transfers are routines of the owner, and end with it. Whatever is larger is refused.
    SharedDownloads(Component& ownOwner, std::size_t ownLargest) : owner(ownOwner), largest(ownLargest) {}

    // Null where nothing usable came. Never within the call.
    using Then = std::function<void(const std::string* bytes)>;
    using OnProgress = std::function<void(float)>;
    void Get(const std::string& url, Then then, OnProgress onProgress = {});

  private:
    struct Waiting {
        Then then;
        OnProgress onProgress;
    };
    Routine Fetch(std::string url);
    void Finish(const std::string& url, const std::string* bytes);

    Component& owner;
    std::size_t largest;
    std::map<std::string, std::vector<Waiting>> running;  // by address
};
