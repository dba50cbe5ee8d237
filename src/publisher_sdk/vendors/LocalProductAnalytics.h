// Stands in for the company on a desk: writes down what it is told.
#pragma once

#include "publisher_sdk/vendors/ProductAnalytics.h"

namespace Quorvane {

class LocalProductAnalytics : public ProductAnalytics {
  public:
    void Start(const std::string& key, const std::string& userId) override;
    void SetUserProperties(const QVRecord& properties) override;
    void AddToUserProperty(const std::string& name, double amount) override;
    void LogEvent(const ProductEvent& event) override;
    void LogRevenue(const ProductRevenue& revenue) override;
};

}  // namespace Quorvane
