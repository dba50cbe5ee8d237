// What a sum of money is worth in US dollars. Each rate is asked for once a run.
//
//     TrevashCurrencyService::ConvertToUSD(37.5, "SAR")->OnTrue([](double dollars) { ... });
#pragma once

#include <memory>
#include <string_view>

#include "publisher_sdk/base/Once.h"

namespace Quorvane::TrevashCurrencyService {

// Fails where the server doesn't know the currency, or can't be reached.
std::shared_ptr<IBinOnce<double>> ConvertToUSD(double value, std::string_view currencyCode);
// Units of the currency for one dollar; always asks the server.
std::shared_ptr<IBinOnce<double>> GetCurrencyToUSDRate(std::string_view currencyCode);

}  // namespace Quorvane::TrevashCurrencyService
