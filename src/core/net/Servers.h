// Where the makers' servers are: assets/settings/servers.json, over which a file of that name in the private data
// folder prevails. A server without an address is never asked, and the game plays on offline.
#pragma once

#include <string>
#include <string_view>

namespace Servers {

inline constexpr std::string_view gameServer = "gameServer";          // its scripts
inline constexpr std::string_view contentNetwork = "contentNetwork";  // its pages and data files
inline constexpr std::string_view socialNetwork = "socialNetwork";    // where people and their friends are asked about
inline constexpr std::string_view publisher = "publisher";            // on a desk: all that the publisher runs

// Empty where the server has no address.
std::string Url(std::string_view server, std::string_view page);

// What the game server shares with the game, so that it knows whose questions are genuine. Never log it.
std::string Key();

// For this run only.
void Set(std::string_view server, std::string address);

void Reload();

}  // namespace Servers
