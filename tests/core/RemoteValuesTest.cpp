/*
 * Pins down how settings are looked up by group and key, first from the built-in groups and then
 * from ones put in with Replace. What Replace puts in is static state that outlives a test, so
 * both tests end with ReturnToBuiltIn. The second test fills one group with awkward values and
 * reads them as other types than they were stored in.
 */
#include "core/settings/RemoteValues.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

TEST(RemoteValues, BuiltInOnesHoldUntilRemoteOnesArrive) {
    const int price = RemoteValues::Get<int>("Continue Offer", "continueGameOfferPrice");
    EXPECT_GT(price, 0);
    EXPECT_GT(RemoteValues::GetSingle<int>("Starter Bundle"), 0);
    EXPECT_TRUE(RemoteValues::Group("Milestone Bundles")["Milestone Bundle 1"].is_object());
    EXPECT_EQ(RemoteValues::Keys("Chest: Bronze").front(), "item1");

    RemoteValues::Replace("Continue Offer", Json{{"continueGameExtraMoves", 7}});
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameExtraMoves"), 7);
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameOfferPrice"), 0) << "groups are replaced whole";
    RemoteValues::ReturnToBuiltIn();
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameOfferPrice"), price);
}

TEST(RemoteValues, ConvertWhereThatHasAMeaning) {
    RemoteValues::Replace("Test", Json{{"fraction", 2.5},
                                       {"text", "12"},
                                       {"flag", "true"},
                                       {"Flag", "True"},
                                       {"off", "FALSE"},
                                       {"word", "soon"},
                                       {"huge", 1e99}});
    // A fraction is cut off, so 2.5 gives 2. As a bool the same 2.5 is true, being other than
    // zero.
    EXPECT_EQ(RemoteValues::Get<int>("Test", "fraction"), 2);
    EXPECT_EQ(RemoteValues::Get<int>("Test", "text"), 12);
    EXPECT_TRUE(RemoteValues::Get<bool>("Test", "flag"));
    EXPECT_TRUE(RemoteValues::Get<bool>("Test", "Flag"));
    // The fallback is true here, so false can only come from the text itself, whatever its case.
    EXPECT_FALSE(RemoteValues::Get<bool>("Test", "off", true));
    EXPECT_TRUE(RemoteValues::Get<bool>("Test", "fraction"));
    EXPECT_EQ(RemoteValues::Get<int>("Test", "word", 9), 9);
    EXPECT_EQ(RemoteValues::Get<int>("Test", "huge", 9), 9);
    EXPECT_EQ(RemoteValues::Get<std::string>("Test", "absent", "none"), "none");
    RemoteValues::ReturnToBuiltIn();
}
