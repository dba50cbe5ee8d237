// The letters of friends: wishes for a heart or a ticket, and such gifts. The social network keeps them until they are
// answered. Each is answered once and each gift paid once, wherever the game is interrupted.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "social/account/SocialManager.h"
#include "social/friends/AppRequests.h"

// In the order in which they lie in the inbox.
enum class LetterKind { TicketDemand, TicketGift, LifeDemand, LifeGift };

struct Letter {
    LetterKind kind;
    RequestInfo request;
};

class MessageCenter : public SingleInstance<MessageCenter> {
  public:
    std::vector<Letter> Letters() const;  // sorted by kind, the oldest first
    int PendingRequests() const;

    // Sends what the friend wishes, or takes what they give. Tells the player why where it fails.
    void Answer(const Letter& letter, const AppRequests::Done& then);

    // All that the network holds for the player; nothing: it didn't answer.
    void OnReceivedFacebookRequests(const SocialManager::Requests& batch);

    void OnBegin() override;

  private:
    void OnLoggedOut();
    void Sort(const RequestInfo& request);
    bool IsWelcome(const Letter& letter) const;
    void Strike(const RequestInfo& request);
    void DeleteRequest(const RequestInfo& request, const AppRequests::Done& then);
    void Send(const Letter& letter, const AppRequests::Done& then);
    void AcceptLife(const RequestInfo& request, const AppRequests::Done& then);

    std::vector<Letter> letters;
    std::set<std::string> leaving;  // their ids; a list that is on its way may still hold them
    bool hasReceivedFacebookRequestsOnLaunch = false;
};
