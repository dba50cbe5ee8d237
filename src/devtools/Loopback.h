// Whether an address leads to this machine.
#pragma once

#include <string_view>

inline bool IsOnThisMachine(std::string_view url) {
    const std::size_t scheme = url.find("://");
    if (scheme == url.npos) return false;
    std::string_view host = url.substr(scheme + 3);
    host = host.substr(0, host.find_first_of("/?#"));
    if (host.find('@') != host.npos) return false;  // "127.0.0.1:1@elsewhere"
    // This address has colons of its own, so it is handled before the cut at the first colon. Only
    // a port may follow the bracket.
    if (host.starts_with("[::1]")) return host.size() == 5 || host[5] == ':';
    host = host.substr(0, host.find(':'));
    return host == "127.0.0.1" || host == "localhost";
}
