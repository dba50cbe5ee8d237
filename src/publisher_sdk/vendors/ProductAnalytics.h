// The company whose charts show the makers how the game is played and what it earns.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "publisher_sdk/base/QVRecord.h"

namespace Quorvane {

struct ProductEvent {
    std::string name;
    QVRecord properties;
    QVRecord economyChange = {};  // "hard_coins": -100; the property "economy_change" is a dictionary there
};

struct ProductRevenue {
    std::string productId;
    double dollars = 0;
    std::string receipt = {};
    std::string receiptSignature = {};
    std::string revenueType = {};  // the currency that was paid in
    QVRecord properties = {};
    QVRecord economyChange = {};
};

class ProductAnalytics {
  public:
    // That of the desk, unless another has been put in its place.
    static std::unique_ptr<ProductAnalytics> Make();
    static inline std::function<std::unique_ptr<ProductAnalytics>()> makeOther;

    virtual ~ProductAnalytics() = default;
    virtual void Start(const std::string& key, const std::string& userId) = 0;  // the id may be empty
    virtual void SetUserProperties(const QVRecord& properties) = 0;
    virtual void AddToUserProperty(const std::string& name, double amount) = 0;
    virtual void LogEvent(const ProductEvent& event) = 0;
    virtual void LogRevenue(const ProductRevenue& revenue) = 0;
};

}  // namespace Quorvane
