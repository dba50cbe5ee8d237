// Names a screen template. Each exists once, so its address is its identity.
#pragma once

#include <string_view>

struct ResourceRef {
    std::string_view name;
    std::string_view path;

    ResourceRef(std::string_view resourceName, std::string_view resourcePath)
        : name(resourceName), path(resourcePath) {}
    ResourceRef(const ResourceRef&) = delete;
    ResourceRef& operator=(const ResourceRef&) = delete;
};
