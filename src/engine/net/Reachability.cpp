/*
 * Judges from the local network interfaces and the host in a URL whether a request is worth
 * trying; no server is contacted.
 */
#include "engine/net/Reachability.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

#include <memory>

namespace {

std::string_view HostOf(std::string_view url) {
    const std::size_t scheme = url.find("://");
    if (scheme != url.npos) url.remove_prefix(scheme + 3);
    url = url.substr(0, url.find_first_of("/?#"));
    // Without an '@', npos + 1 wraps to 0 and nothing is removed.
    url.remove_prefix(url.rfind('@') + 1);  // a name and password may stand before the host
    // The colons inside an IPv6 address don't begin a port.
    if (url.starts_with('[')) return url.substr(0, url.find(']') + 1);
    return url.substr(0, url.find(':'));
}

}  // namespace

bool Reachability::HasNetwork() {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return true;  // not known: requests will tell
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(list, freeifaddrs);
    for (const ifaddrs* entry = list; entry; entry = entry->ifa_next) {
        const bool isAddress =
            entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        const bool isUp = (entry->ifa_flags & IFF_UP) && (entry->ifa_flags & IFF_RUNNING);
        // Loopback is up without any network, so it proves nothing.
        if (isAddress && isUp && !(entry->ifa_flags & IFF_LOOPBACK)) return true;
    }
    return false;
}

bool Reachability::IsThisMachine(std::string_view url) {
    const std::string_view host = HostOf(url);
    return host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

bool Reachability::CanReach(std::string_view url) { return !url.empty() && (IsThisMachine(url) || HasNetwork()); }
