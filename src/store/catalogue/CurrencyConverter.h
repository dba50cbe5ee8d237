// What prices are worth in US dollars, also without the publisher's servers: rates come as a file of data that the game
// keeps up to date.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "core/SingleInstance.h"
#include "core/downloads/ILiveUpdateable.h"
#include "store/catalogue/IAPProduct.h"

class Notification;

class CurrencyConverter : public SingleInstance<CurrencyConverter>, public ILiveUpdateable {
  public:
    static constexpr double NO_CURRENCY_CONVERSION_AVAILABLE = -1;
    static constexpr const char* DATA_FORMAT_VERSION = "1.01";

    double ConvertToCurrencyUSD(const IAPProduct& product, std::string_view currencyCode) const;

    // A line of headings, then one for each currency: "SAR,3.75". They add to those that are known.
    void UpdateFrom(std::span<const uint8_t> bytes, Taken taken) override;

    void OnStart() override;

  private:
    void GetCurrencyConversions();
    void OnConnectivityChange(const Notification& note);

    std::map<std::string, double> conversions;  // of the currency for one dollar
    bool alreadyDownloaded = false;
};
