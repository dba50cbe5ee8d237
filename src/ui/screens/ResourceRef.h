// Names a screen template. Each exists once, so its address is its identity.
#pragma once

#include <string_view>

struct ResourceRef {
    const std::string_view name;
    const std::string_view path;

    ResourceRef(std::string_view resourceName, std::string_view resourcePath)
        : name(resourceName), path(resourcePath), madeBefore(newest) {
        newest = this;
    }
    // By default its name is the file's.
    explicit ResourceRef(std::string_view resourcePath)
        : ResourceRef(resourcePath.substr(resourcePath.rfind('/') + 1), resourcePath) {}
    ResourceRef(const ResourceRef&) = delete;
    ResourceRef& operator=(const ResourceRef&) = delete;

    // None for an unknown one.
    static const ResourceRef* Find(std::string_view name) {
        const ResourceRef* found = newest;
        while (found && found->name != name) found = found->madeBefore;
        return found;
    }

  private:
    const ResourceRef* const madeBefore;
    static inline const ResourceRef* newest = nullptr;
};
