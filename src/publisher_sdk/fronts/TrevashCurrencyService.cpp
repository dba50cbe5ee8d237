/*
 * Turns sums into US dollars with rates from the server, remembered in a map for as long as the
 * program runs. ConvertToUSD completes its result at once for dollars or a known rate, and
 * otherwise goes through GetCurrencyToUSDRate, whose answer TakeRate checks and stores. The map
 * has no lock; answers are handed to the main thread's dispatcher.
 */
#include "publisher_sdk/fronts/TrevashCurrencyService.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include "engine/base/Text.h"
#include "publisher_sdk/base/ApiRequest.h"
#include "publisher_sdk/base/QVMainThreadDispatcher.h"
#include "publisher_sdk/base/QVRecord.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"

namespace Quorvane {
namespace {

std::map<std::string, double, std::less<>> conversions;  // units for one dollar

std::string ToUpper(std::string_view code) {
    std::string upper(code);
    // Changes plain ASCII letters only, whatever the locale, so that "sar" and "SAR" share one
    // entry.
    std::ranges::transform(upper, upper.begin(),
                           [](char letter) { return letter >= 'a' && letter <= 'z' ? letter - 'a' + 'A' : letter; });
    return upper;
}

bool IsCode(std::string_view code) {
    // The code becomes part of the request's address, so nothing but capital letters may pass.
    return !code.empty() && std::ranges::all_of(code, [](char letter) { return letter >= 'A' && letter <= 'Z'; });
}

// The rate counts units for one dollar, hence the division: 10 at a rate of 3.75 is 2.666...,
// which is rounded to 2.67.
double InDollars(double value, double rate) { return std::nearbyint(value / rate * 100) / 100; }

// Nothing to divide by is no rate.
std::optional<double> TakeRate(const std::string& body) {
    const QVRecord answer = QVRecord::FromJson(body).value_or(QVRecord());
    const std::string code = ToUpper(TextOf(answer.Get("currency_code")));
    const auto rate = NumberOf(answer.Get("rate"));
    // Only a finite rate above zero gets into the map, because InDollars divides by it without
    // looking.
    if (!IsCode(code) || !rate || !std::isfinite(*rate) || *rate <= 0) return {};
    conversions[code] = *rate;
    return rate;
}

}  // namespace

std::shared_ptr<IBinOnce<double>> TrevashCurrencyService::ConvertToUSD(double value, std::string_view currencyCode) {
    const auto dollars = std::make_shared<BinOnce<double>>();
    const std::string code = ToUpper(currencyCode);
    if (code == "USD") {
        // Dollars come back as they are, without the rounding to cents that other currencies get.
        dollars->CompleteTrue(value);
    } else if (const auto known = conversions.find(code); known != conversions.end()) {
        dollars->CompleteTrue(InDollars(value, known->second));
    } else {
        // A rate is known only after its answer has come: two conversions before that send two
        // requests. The lambdas share `dollars` and so keep it alive until then.
        GetCurrencyToUSDRate(code)
            ->OnTrue([dollars, value](double rate) { dollars->CompleteTrue(InDollars(value, rate)); })
            .OnFalse([dollars] { dollars->CompleteFalse(); });
    }
    return dollars;
}

std::shared_ptr<IBinOnce<double>> TrevashCurrencyService::GetCurrencyToUSDRate(std::string_view currencyCode) {
    const auto rate = std::make_shared<BinOnce<double>>();
    const std::string code = ToUpper(currencyCode);
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    // Fails without a request, but the caller still gets a result to listen to, not a null
    // pointer.
    if (!config || !IsCode(code)) {
        rate->CompleteFalse();
        return rate;
    }
    const HttpFields headers = {{"Content-Type", "application/json"},
                                {"Authorization", "Bearer " + config->trevashKey}};
    const auto answer = ApiRequest::Send(QVMainThreadDispatcher::Instance(),
                                         {.url = Text(config->apiHost, "/trevash/v1/", code), .headers = headers});
    answer->OnTrue([rate](const std::string& body) {
        const auto known = TakeRate(body);
        known ? rate->CompleteTrue(*known) : rate->CompleteFalse();
    });
    answer->OnFalse([rate] { rate->CompleteFalse(); });
    return rate;
}

}  // namespace Quorvane
