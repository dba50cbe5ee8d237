// What a friend has sent through the social network: a heart, a ticket, or the wish for one.
#pragma once

#include <string>
#include <vector>

struct RequestInfo {
    std::string requestID;
    std::string senderID;
    std::string senderName;
    std::vector<std::string> recipientIDs;
    std::vector<std::string> recipientNames;
    std::string message;
    std::string data;  // "type=lifegift"
    std::string createdTime;

    friend bool operator==(const RequestInfo& a, const RequestInfo& b) { return a.requestID == b.requestID; }
};
