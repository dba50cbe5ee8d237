// The letters of friends: wishes for a heart or a ticket, and such gifts. The social network keeps them until they are
// answered. Each is answered once and each gift paid once, wherever the game is interrupted: what the player has begun
// is written down before the network hears of it, and the next run finishes it.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "play/launch/Feature.h"
#include "ports/FriendsPort.h"
#include "social/account/SocialManager.h"
#include "social/friends/AppRequests.h"

// In the order in which they lie in the inbox.
enum class LetterKind { TicketDemand, TicketGift, LifeDemand, LifeGift };

struct Letter {
    LetterKind kind;
    RequestInfo request;
};

class MessageCenter : public SingleInstance<MessageCenter>, public FriendsPort {
  public:
    using Done = AppRequests::Done;

    static std::optional<Letter> Read(const RequestInfo& request);  // none where it is nothing for the inbox

    std::vector<Letter> Letters() const;  // sorted by kind, the oldest first
    bool Holds(const RequestInfo& request) const;
    void RequestLives() override;
    int PendingRequests() const override;
    int PendingLives() const;  // those about hearts
    int Hearts() const;        // that friends give

    // Sends what the friend wishes, or takes what they give. Tells the player why where it fails.
    void Answer(const Letter& letter, const Done& then);

    // All that the network holds for the player; nothing: it didn't answer.
    void OnReceivedFacebookRequests(const SocialManager::Requests& batch);

    // On the first start of a day the inbox opens, once it is known that somebody has written.
    static Feature AsFeature();
    static void Open();

    void OnBegin() override;
    void OnDestroy() override;

  private:
    template <class Condition>
    int Count(const Condition& counts) const;
    void OnLoggedOut();
    void Sort(const RequestInfo& request);
    bool IsWelcome(const Letter& letter) const;
    void Strike(const RequestInfo& request);
    std::size_t LetGoOfThoseAnsweredElsewhere(const std::vector<RequestInfo>& held);
    void OpenOnceToday();

    void Delete(const RequestInfo& request, const Quorvane::SocialNetwork::Then& then = {});
    void Send(const Letter& letter, const Done& then);
    void Give(const Letter& letter, const Done& then);
    void AcceptLife(const RequestInfo& gift, const Done& then);
    void LookWhetherItIsGone(const std::function<void()>& then);

    std::vector<Letter> letters;
    std::set<std::string> leaving;  // their ids; a list that is on its way may still hold them
    bool hasReceivedFacebookRequestsOnLaunch = false;
    bool opensToday = false;
};
