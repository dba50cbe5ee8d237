/*
 * Looks servers up by name in one map that is filled on first use and shared by the whole
 * namespace. Two files feed it in turn, so entries of the later one replace those of the earlier.
 * Set changes a single entry in place, and Reload builds the map anew, which drops whatever Set
 * had put there.
 */
#include "core/net/Servers.h"

#include <map>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"

namespace {

using Addresses = std::map<std::string, std::string, std::less<>>;

void Read(const std::string& path, Addresses& addresses) {
    const auto text = Files::Read(path);
    if (!text) return;
    // A value of the wrong type ends the reading of this file, but entries stored before it stay.
    try {
        const Json settings = ParseJson(*text);
        for (const auto& [name, value] : settings.items()) {
            if (name == "allowPlainHttp") {
                Http::AllowPlainHttp(value.get<bool>());
            } else {
                addresses[name] = value.get<std::string>();
            }
        }
    } catch (const Json::exception& error) {
        Log::Error("Addresses of servers in ", path, ": ", error.what());
    }
}

Addresses ReadAll() {
    Addresses addresses;
    // Must come before both files: a reload would otherwise keep a permission that neither file
    // gives any longer.
    Http::AllowPlainHttp(false);
    Read("assets/settings/servers.json", addresses);
    Read(Files::DataFolder() + "/servers.json", addresses);
    return addresses;
}

Addresses& All() {
    static Addresses addresses = ReadAll();
    return addresses;
}

}  // namespace

std::string Servers::Url(std::string_view server, std::string_view page) {
    const auto found = All().find(server);
    // An empty address counts as none, so a later file can switch a server off with "".
    if (found == All().end() || found->second.empty()) return {};
    return Text(found->second, found->second.ends_with('/') ? "" : "/", page);
}

std::string Servers::Key() {
    const auto found = All().find("gameServerKey");
    return found == All().end() ? "" : found->second;
}

void Servers::Set(std::string_view server, std::string address) { All()[std::string(server)] = std::move(address); }

void Servers::Reload() { All() = ReadAll(); }
