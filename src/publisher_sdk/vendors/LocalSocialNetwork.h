// Stands in for the network on a desk. The people live on the development server; whoever sits at the desk says who
// logs in, and what fails.
#pragma once

#include "engine/net/Http.h"
#include "engine/object/Component.h"
#include "publisher_sdk/vendors/SocialNetwork.h"

namespace Quorvane {

// The network's own screen, which the game draws for it here.
struct SocialCard {
    struct Person {
        std::string id;
        std::string name;
    };
    std::vector<Person> people;
    bool isLogin = true;       // as one of them; otherwise something is sent to some
    std::string message = {};  // that is sent

    enum class End { Agreed, Refused, Failed };
    std::function<void(End end, const std::vector<std::string>& chosen)> then = {};
};

class LocalSocialNetwork : public SocialNetwork {
  public:
    explicit LocalSocialNetwork(Component& owner);
    static inline std::function<void(const SocialCard&)> showCard;  // without it everybody refuses

    void Start(const std::string& graphRoot, std::function<void()> then) override;
    void LogIn(const std::vector<std::string>& permissions,
               std::function<void(const std::string& error)> then) override;
    void LogOut() override;
    const std::optional<SocialSession>& Session() const override { return session; }

    void Ask(const std::string& path, const Then& then) override;
    void Delete(const std::string& id, const Then& then) override;
    void Send(const SocialRequest& request, const Then& then) override;
    void Share(const std::string& link) override;
    void Post(const SocialPost& post, const Then& then) override;
    void Pay(const SocialPayment& payment, const Then& then) override;  // on the sheet of the desk's shop
    void LogEvent(const std::string& name, const std::vector<std::pair<std::string, double>>& numbers) override;
    void LogPurchase(double amount, const std::string& currency) override;

  private:
    Routine Transfer(std::string path, std::optional<HttpFields> form, Then then);
    void ShowCard(const std::string& peoplePath, SocialCard card);
    void OpenSession(const std::string& userId, const std::vector<std::string>& permissions, const std::string& token);

    Component& owner;
    std::string root;
    std::optional<SocialSession> session;
};

}  // namespace Quorvane
