// The publisher's servers: they register devices, tell the time, take events and know what currencies are worth.
#pragma once

#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "tools/devserver/DevServer.h"

class Publisher {
  public:
    // Of the game's settings for trying things out.
    Publisher();

    // What has arrived, in that order and without doubles, each as JSON.
    std::vector<std::string> Events() const;
    int Doubles() const;

    // The pages.
    DevReply Register(const DevRequest& request);
    DevReply UtcTime(const DevRequest& request) const;
    DevReply Analytics(const DevRequest& request);
    DevReply Rate(const DevRequest& request) const;
    DevReply ShowEvents(const DevRequest& request) const;

    bool makesTestDevices = false;

  private:
    // The page, but only for those who have the game's key. All carry the servers' time.
    DevReply Answer(const DevRequest& request, DevReply page) const;
    bool Keep(const std::string& identity, std::string event);

    std::string apiKey;
    std::string rateKey;
    mutable std::mutex mutex;
    std::vector<std::string> events;
    std::set<std::string> known;
    int doubles = 0;
};

// Below /publisher/.
std::shared_ptr<Publisher> AddPublisherPages(DevServer& server);
