// The news of the day. They are fetched when the game has started, before each level but the first, in a new language
// and after a purchase; where that has failed, also when the connection comes. What is read and what is taken is
// remembered.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "services/news/NewsPost.h"

class Notification;

class NewsFeedManager : public SingleInstance<NewsFeedManager> {
  public:
    static constexpr const char* settings = "News Feed";  // their group

    void LoadNews();
    const std::vector<NewsPost>& GetNews() const { return news; }  // the new ones first
    int GetUnreadCount() const;
    bool IsOutOfReach() const { return hasFailed; }

    void MarkAsRead(const std::string& id);
    // Follows the link of its button. A gift leaves the list, stored together with what it brings; an offer leaves it
    // when it is paid for.
    void HandleAction(const NewsPost& post);

    static bool IsAlreadyRead(std::string_view id);
    static bool IsAlreadyClaimed(std::string_view id);

    void OnBegin() override;
    void OnStart() override;

  private:
    void OnGameStart();
    void OnConnectivityChange(const Notification& note);
    void Take(const std::string& reply);
    void MarkAsClaimed(const std::string& id);
    void OnPaid(const Notification& note);
    void OnRefused(const Notification& note);

    std::vector<NewsPost> news;
    bool isLoading = false;
    bool hasFailed = false;
    bool isFirstGameStart = true;
};
