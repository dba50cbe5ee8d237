// What the game server is asked about payments in the social network's own pages. Their fields carry the player's
// token.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/net/Question.h"

struct CanvasProduct {
    std::string id;
    std::string title;
    std::string description;
    double dollars = 0;
};

struct CanvasPayment {
    std::string id;
    std::string status;                        // "completed", "failed", "initiated"
    std::map<std::string, int> products = {};  // how many of each

    // One charge may be told of several times; its items are counted once.
    static std::optional<CanvasPayment> Read(const std::string& json);
};

// What can be paid with a phone's bill, in one country.
struct PricePoint {
    std::string country;
    std::string id;
    std::string amount;  // as the network writes it
    std::string currency;
};

struct PricePoints {
    std::string country;  // where the player is
    std::vector<PricePoint> all;

    void Read(const std::string& graphAnswer);   // what can't be read stays as it was
    std::vector<std::string> Countries() const;  // each once
};

struct NewCanvasPayment {
    std::string id;
    std::string productUrl;
};

namespace CanvasPayments {

Question<std::vector<CanvasProduct>> GetProducts(const std::vector<std::string>& ids);
Question<NewCanvasPayment> CreatePayment(const std::string& token, const std::string& product);
Question<bool> ProcessPayment(const std::string& token, const std::string& payment);  // whether the server confirms it
Question<std::vector<CanvasPayment>> GetPendingPayments(const std::string& token);
Question<std::vector<CanvasPayment>> GetNonConsumablePayments(const std::string& token);

}  // namespace CanvasPayments
