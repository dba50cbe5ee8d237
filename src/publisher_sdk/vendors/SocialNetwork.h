// The network on which players know their friends: its login, its questions about people, and what friends send each
// other. Its own screens lie over the game while it asks somebody.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class Component;

namespace Quorvane {

struct SocialSession {
    std::string userId;
    std::string token;  // opens the account to whoever has it: never log it, never put it into an address
    std::vector<std::string> permissions = {};
};

struct SocialAnswer {
    std::string error = {};   // why there is none
    bool isLost = false;      // on the way: it may have been done all the same
    std::string result = {};  // JSON
};

struct SocialRequest {
    std::string title = {};
    std::string message = {};
    std::string data = {};             // for the game of whoever receives it
    std::vector<std::string> to = {};  // without anybody the network asks whom
};

// On the page of a friend.
struct SocialPost {
    std::string to;
    std::string link = {};
    std::string name = {};  // of the link
    std::string caption = {};
    std::string description = {};
    std::string picture = {};
};

// For a game that runs within the network's own pages.
struct SocialPayment {
    std::string productUrl;
    std::string requestId;
    std::string title = {};
    std::string price = {};
    int quantity = 1;
    std::string pricePoint = {};  // paid with the phone's bill, at one of the prices that the country knows
};

class SocialNetwork {
  public:
    // That of the desk, unless another has been put in its place. Works as routines of the owner.
    static std::unique_ptr<SocialNetwork> Make(Component& owner);
    static inline std::function<std::unique_ptr<SocialNetwork>(Component& owner)> makeOther;

    virtual ~SocialNetwork() = default;
    using Then = std::function<void(const SocialAnswer&)>;

    // All answer in a later frame, each once.
    virtual void Start(const std::string& graphRoot, std::function<void()> then) = 0;
    virtual void LogIn(const std::vector<std::string>& permissions,
                       std::function<void(const std::string& error)> then) = 0;
    virtual void LogOut() = 0;  // at once
    // Of whoever is logged in. It outlives the run; none while it isn't valid any more.
    virtual const std::optional<SocialSession>& Session() const = 0;

    virtual void Ask(const std::string& path, const Then& then) = 0;  // "me?fields=name"
    virtual void Delete(const std::string& id, const Then& then) = 0;
    virtual void Send(const SocialRequest& request, const Then& then) = 0;

    virtual void Share(const std::string& link) = 0;  // asks with whom
    virtual void Post(const SocialPost& post, const Then& then) = 0;
    // Asks whether to pay. The answer describes the payment.
    virtual void Pay(const SocialPayment& payment, const Then& then) = 0;

    virtual void LogEvent(const std::string& name, const std::vector<std::pair<std::string, double>>& numbers) = 0;
    virtual void LogPurchase(double amount, const std::string& currency) = 0;
};

}  // namespace Quorvane
