// Downloads each address once, however many ask for it meanwhile.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/object/Component.h"

class SharedDownloads {
  public:
    // The transfers are routines of the owner, and end with it.
    explicit SharedDownloads(Component& ownOwner) : owner(ownOwner) {}

    // Null where nothing usable came. Never within the call.
    using Then = std::function<void(const std::string* bytes)>;
    using OnProgress = std::function<void(float)>;
    void Get(const std::string& url, Then then, OnProgress onProgress = {});

  private:
    struct Waiting {
        Then then;
        OnProgress onProgress;
    };
    void Finish(const std::string& url, const std::string* bytes);

    Component& owner;
    std::map<std::string, std::vector<Waiting>> running;  // by address
};
