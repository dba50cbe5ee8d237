/*
 * Exercises small helpers that do not depend on each other: two random bags, records joined into
 * one text, the wide-screen check, the query parser and the check for Android's immersive mode.
 * Chance is kept out of the ShuffleBag results either by comparing whole rounds regardless of
 * order or by handing the bag its own number source.
 */
#include <gmock/gmock.h>

#include <limits>
#include <nlohmann/json.hpp>
#include <set>

#include "core/GameConstants.h"
#include "core/utils/DisableAndroidNavigationUI.h"
#include "core/utils/JsonArrayHelper.h"
#include "core/utils/ShuffleBag.h"
#include "core/utils/WebUtils.h"
#include "core/utils/WeightedBag.h"
#include "engine/base/Log.h"

namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::UnorderedElementsAre;

TEST(ShuffleBagTest, EachRoundHandsOutEverythingOnce) {
    ShuffleBag<char> bag;
    bag.Add('a');
    bag.Add('b', 2);
    bag.Add('c');
    bag.Add('d', -1);
    for (int round = 0; round < 20; ++round) {
        std::multiset<char> drawn;
        // The bag holds a, b twice and c, as a count of -1 adds nothing; four draws are therefore
        // one round.
        for (int i = 0; i < 4; ++i) drawn.insert(bag.Next());
        EXPECT_THAT(drawn, ElementsAre('a', 'b', 'b', 'c'));
    }
    bag.Remove('b');
    EXPECT_EQ(bag.Size(), 2);
}

TEST(ShuffleBagTest, DrawsAreSwapsFromTheEndAndTheLastComesWithoutOne) {
    std::vector<int> limits;
    ShuffleBag<char> bag([&limits](int count) {
        limits.push_back(count);
        // Picking index 0 takes a and swaps it with the last, giving c b a; then c, giving b c a;
        // b is left and needs no number. The next round starts from that order and yields b, a, c.
        return 0;
    });
    for (const char letter : {'a', 'b', 'c'}) bag.Add(letter);
    std::string drawn;
    for (int i = 0; i < 6; ++i) drawn += bag.Next();
    EXPECT_EQ(drawn, "acbbac");
    EXPECT_THAT(limits, ElementsAre(3, 2, 3, 2));
}

TEST(ShuffleBagTest, AnEmptyBagRaisesAnError) { EXPECT_THROW(ShuffleBag<int>().Next(), std::logic_error); }

TEST(WeightedBagTest, HeavyItemsTakeNoRoom) {
    WeightedBag<char> bag;
    bag.Add('a', 0);
    for (const char item : {'b', 'c'}) bag.Add(item, std::numeric_limits<int>::max());
    std::set<char> drawn;
    for (int i = 0; i < 100; ++i) drawn.insert(bag.Next());
    EXPECT_THAT(drawn, ElementsAre('b', 'c'));
}

TEST(JsonArrayHelperTest, RecordsSurviveTheirSeparatorAndBrokenNeighbours) {
    const std::vector<Json> records = {{{"title", "gold | silver"}}, {{"title", "\xD9\x83"}}};
    const std::string text = JsonArrayHelper::GetJsonFromArray(records);
    EXPECT_EQ(std::ranges::count(text, '|'), 1);

    const auto readTitle = [](const Json& json) { return json.at("title").get<std::string>(); };
    EXPECT_THAT(JsonArrayHelper::GetArrayFromJson<std::string>(text, readTitle),
                ElementsAre("gold | silver", "\xD9\x83"));

    Log::Capture log;
    // The second record is no JSON and the fourth lacks its title, so readTitle throws; each costs
    // one log line and the others are kept.
    EXPECT_THAT(
        JsonArrayHelper::GetArrayFromJson<std::string>(R"({"title":"a"}|{"title":|{"title":"b"}|{})", readTitle),
        ElementsAre("a", "b"));
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_TRUE(log.Has("Pellimos-JsonUtility:"));
}

TEST(GameConstantsTest, SuperWideBeginsAboveItsThreshold) {
    EXPECT_TRUE(GameConstants::IsSuperWide({1080, 2160}));
    EXPECT_FALSE(GameConstants::IsSuperWide({1080, 1920}));
    EXPECT_FALSE(GameConstants::IsSuperWide({1080, 2028}));  // equal
}

TEST(WebUtilsTest, OnlyWholePairsAreParameters) {
    // The later level wins; flag has no equals sign and k has two, so both of these are dropped.
    EXPECT_THAT(WebUtils::ParseParametersFromQueryString("x://open?level=12&mode=a%20b&flag&k=1=2&level=13"),
                UnorderedElementsAre(Pair("level", "13"), Pair("mode", "a b")));
    // Without a question mark the whole text is the query, and a percent sign without two hex
    // digits after it stays as it is.
    EXPECT_THAT(WebUtils::ParseParametersFromQueryString("a=100%&b=%zz%4"),
                UnorderedElementsAre(Pair("a", "100%"), Pair("b", "%zz%4")));
}

TEST(NavigationBarTest, HidesFromAndroidFiveOn) {
    const Log::Capture quiet;
    const auto isSupported = DisableAndroidNavigationUI::IsImmersiveModeSupportedProperly;
    for (const char* system : {"Android OS 5.0 / API-21", "Android OS 8.1.0 / API-27", "Android OS 10 / API-29"}) {
        EXPECT_TRUE(isSupported(system)) << system;
    }
    // The API number decides, so a bare version such as Android OS 10 is not enough.
    for (const char* system : {"Android OS 4.4.2 / API-19", "Android OS 10", "Android OS ? / API", "Linux"}) {
        EXPECT_FALSE(isSupported(system)) << system;
    }
}

}  // namespace
