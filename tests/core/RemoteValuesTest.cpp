#include "core/settings/RemoteValues.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

TEST(RemoteValues, BuiltInOnesHoldUntilRemoteOnesArrive) {
    EXPECT_EQ(RemoteValues::Get<std::string>("Items", "lives"), "3,0,true,5,1800");
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameOfferPrice"), 5);
    EXPECT_EQ(RemoteValues::GetSingle<int>("Starter Bundle"), 1440);
    EXPECT_EQ(RemoteValues::Group("Milestone Bundles")["Milestone Bundle 1"]["min_level"], 12);
    EXPECT_EQ(RemoteValues::Keys("Chest: Bronze"), (std::vector<std::string>{"item1", "item2", "item3", "item4"}));

    RemoteValues::Replace("Continue Offer", Json{{"continueGameExtraMoves", 7}});
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameExtraMoves"), 7);
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameOfferPrice"), 0) << "groups are replaced whole";
    RemoteValues::ReturnToBuiltIn();
    EXPECT_EQ(RemoteValues::Get<int>("Continue Offer", "continueGameOfferPrice"), 5);
}

TEST(RemoteValues, ConvertWhereThatHasAMeaning) {
    RemoteValues::Replace("Test",
                          Json{{"fraction", 2.5}, {"text", "12"}, {"flag", "true"}, {"word", "soon"}, {"huge", 1e99}});
    EXPECT_EQ(RemoteValues::Get<int>("Test", "fraction"), 2);
    EXPECT_EQ(RemoteValues::Get<int>("Test", "text"), 12);
    EXPECT_TRUE(RemoteValues::Get<bool>("Test", "flag"));
    EXPECT_TRUE(RemoteValues::Get<bool>("Test", "fraction"));
    EXPECT_EQ(RemoteValues::Get<int>("Test", "word", 9), 9);
    EXPECT_EQ(RemoteValues::Get<int>("Test", "huge", 9), 9);
    EXPECT_EQ(RemoteValues::Get<std::string>("Test", "absent", "none"), "none");
    RemoteValues::ReturnToBuiltIn();
}
