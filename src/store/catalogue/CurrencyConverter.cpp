/*
 * Keeps a table of exchange rates and turns shop prices into US dollars with it. The table is
 * asked for at the start, and again when a connection comes while no rate has been read yet.
 * UpdateFrom reads the data that arrives, and ConvertToCurrencyUSD looks rates up by code in
 * capitals, the form in which they are stored.
 */
#include "store/catalogue/CurrencyConverter.h"

#include <algorithm>

#include "core/downloads/LiveUpdate.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"

REGISTER(CurrencyConverter);

namespace {

std::string InCapitals(std::string_view code) {
    std::string capitals(code);
    // The unsigned parameter matters: toupper is undefined for negative values other than EOF.
    std::ranges::transform(capitals, capitals.begin(), [](unsigned char c) { return std::toupper(c); });
    return capitals;
}

}  // namespace

void CurrencyConverter::OnStart() {
    GetCurrencyConversions();
    NotificationCenter::AddListener({this, &CurrencyConverter::OnConnectivityChange},
                                    NotificationType::ConnectivityChange);
}

void CurrencyConverter::GetCurrencyConversions() {
    LiveUpdate::CheckForDataUpdate(
        *this, *this,
        {.name = "CurrencyConversions", .dataFormatVersion = DATA_FORMAT_VERSION, .defaultLocalVersion = 1});
}

void CurrencyConverter::OnConnectivityChange(const Notification& note) {
    if (!alreadyDownloaded && note.Get<bool>()) GetCurrencyConversions();
}

void CurrencyConverter::UpdateFrom(std::span<const uint8_t> bytes, Taken taken) {
    // Rates are gathered apart and merged afterwards, so data without a usable line changes
    // nothing, and codes missing from a new table keep their old rate.
    std::map<std::string, double> read;
    const std::vector<std::string> lines =
        RemoteValues::Split({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, '\n');
    // The first line is skipped without being read; each later one is "code,rate".
    for (std::size_t i = 1; i < lines.size(); ++i) {
        std::string line = lines[i];
        // With Windows line ends the carriage return would otherwise stay attached to the number.
        if (line.ends_with('\r')) line.pop_back();
        const std::size_t comma = line.find(',');
        if (comma == line.npos) continue;
        const auto rate = RemoteValues::Parse<double>(std::string_view(line).substr(comma + 1));
        // Zero and negative rates are left out, which keeps the division in ConvertToCurrencyUSD
        // from meeting a zero.
        if (rate && *rate > 0) read[InCapitals(std::string_view(line).substr(0, comma))] = *rate;
    }
    alreadyDownloaded = alreadyDownloaded || !read.empty();
    for (const auto& [code, rate] : read) conversions[code] = rate;
    taken(!read.empty());
}

double CurrencyConverter::ConvertToCurrencyUSD(const IAPProduct& product, std::string_view currencyCode) const {
    const std::string code = InCapitals(currencyCode);
    if (code == "USD") return product.priceDecimal;
    const auto rate = conversions.find(code);
    // A rate is the amount of that currency for one dollar: at 4, a price of 20 becomes 5. An
    // unknown code gives the constant, which callers must tell from a price.
    return rate == conversions.end() ? NO_CURRENCY_CONVERSION_AVAILABLE : product.priceDecimal / rate->second;
}
