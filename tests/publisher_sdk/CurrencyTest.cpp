/*
 * Converts amounts to dollars through a test server, whose rates can be made to fail or to be
 * nonsense. Dollars() runs frames until the answer is there and gives no value for an error, so a
 * test compares plain results.
 */
#include "publisher_sdk/fronts/TrevashCurrencyService.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

class CurrencyTest : public PublisherTest {
  protected:
    std::optional<double> Dollars(double value, const char* code) {
        const auto answer = TrevashCurrencyService::ConvertToUSD(value, code);
        EXPECT_TRUE(FramesUntil([&] { return answer->Completed(); }));
        if (const auto* dollars = std::get_if<0>(&answer->Result()->outcome)) return *dollars;
        return {};
    }
    const Log::Capture quiet;
};

TEST_F(CurrencyTest, EachRateIsAskedForOnce) {
    EXPECT_EQ(Dollars(9.999, "usd"), 9.999);
    // 37.5 at 3.75 to the dollar are 10. The case of the code doesn't matter, and the rate is kept
    // for SAR below, where 10 / 3.75 is rounded to 2.67.
    EXPECT_EQ(Dollars(37.5, "sar"), 10.0);
    server.Order("/publisher/trevash/v1/SAR", DevFault::Wrong);
    EXPECT_EQ(Dollars(10, "SAR"), 2.67) << "from memory";
}

TEST_F(CurrencyTest, WhatIsNoRateIsNoAnswer) {
    EXPECT_EQ(Dollars(1, "XYZ"), std::nullopt);
    EXPECT_EQ(Dollars(1, "../events"), std::nullopt);
    EXPECT_EQ(Dollars(1, ""), std::nullopt);
    for (const DevFault fault : {DevFault::Nonsense, DevFault::Wrong, DevFault::Broken}) {
        server.Order("/publisher/trevash/v1/", fault);
        EXPECT_EQ(Dollars(1, "EGP"), std::nullopt) << NameOf(fault);
    }
    // An amount can't be divided by 0, and 1e999 is too large for a double.
    for (const char* rate : {"0", "-2", "null", "\"much\"", "1e999"}) {
        server.Add("/publisher/trevash/v1/BRL", [rate](const DevRequest&) {
            return DevReply{.body = Text(R"({"currency_code":"BRL","rate":)", rate, "}")};
        });
        EXPECT_EQ(Dollars(1, "BRL"), std::nullopt) << rate;
    }
}

}  // namespace
}  // namespace Quorvane
