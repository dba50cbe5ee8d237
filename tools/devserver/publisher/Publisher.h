// The publisher's servers: they register devices, tell the time, take events, know what currencies are worth,
// and run the campaigns.
#pragma once

#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/desk/RelativeDates.h"

class Publisher {
  public:
    // Of the game's settings for trying things out.
    Publisher();

    // What has arrived, in that order and without doubles, each as JSON.
    std::vector<std::string> Events() const;
    int Doubles() const;

    // Of the folder of campaigns, with dates that count from today. Null where there is none; throws where it has a
    // slip.
    Json ReadCampaignFile(const std::string& name, const DevRequest& request) const;

    // The pages.
    DevReply Register(const DevRequest& request);
    DevReply UtcTime(const DevRequest& request) const;
    DevReply Analytics(const DevRequest& request);
    DevReply Rate(const DevRequest& request) const;
    DevReply Campaigns(const DevRequest& request) const;
    DevReply CampaignFile(const DevRequest& request) const;
    DevReply Products(const DevRequest& request) const;
    DevReply ShowEvents(const DevRequest& request) const;

    bool makesTestDevices = false;
    std::string campaignFolder;  // groups/*.json; actions, inbox, news and products.json, each if it is wanted

  private:
    // The page, but only for those who have the game's key. All carry the servers' time.
    DevReply Answer(const DevRequest& request, DevReply page) const;
    bool Keep(const std::string& identity, std::string event);

    const DeskTime started = DeskTime::Read();
    std::string apiKey;
    std::string rateKey;
    std::set<std::string> campaignKeys;
    mutable std::mutex mutex;
    std::vector<std::string> events;
    std::set<std::string> known;
    int doubles = 0;
};

// Below /publisher/.
std::shared_ptr<Publisher> AddPublisherPages(DevServer& server);
