/*
 * Checks what the SDK keeps between runs and how it reads it back: named states with their
 * versions, the conversion of loosely typed values, and the difference between the server's clock
 * and the device's. The state tests change values and then ask which states are new. Asking uses
 * the changes up, so the order of these calls matters. A restart ends the game and opens the same
 * folder again, which shows what was really written down.
 */
#include "publisher_sdk/states/QVStateStore.h"

#include "publisher_sdk/base/QVUtils.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

class StatesTest : public PublisherTest {
  protected:
    StatesTest() { Begin(); }
    // The preferences are opened before the store is made, because the store compares a version
    // kept there when it loads.
    void Begin() {
        Preferences::Open(folder + "/preferences.db");
        store = &Object::Create("store").Add<QVStateStore>();
    }
    // The store is a new object afterwards, so references to states taken earlier must not be used
    // again.
    void Restart() {
        EndGame();
        Begin();
    }
    // The names or variants that are new since the last event.
    std::vector<std::string> Changed() {
        // Not a mere look: capturing gives changed states their version and marks them as told, so
        // a second call right after gives nothing.
        std::vector<std::string> keys;
        for (const auto& state : store->CaptureStates().changed) keys.push_back(state->Key());
        return keys;
    }
    using Keys = std::vector<std::string>;
    QVStateStore* store = nullptr;
};

TEST_F(StatesTest, OnlyRealChangesMakeANewVersion) {
    QVDataState& player = (*store)["player"];
    player.Set("coins", 5);
    EXPECT_EQ(Changed(), Keys{"player"});
    const std::string first = player.Id();
    // None of the next three is news: the same value again, an empty value for a name that wasn't
    // there, and a quiet change. The quiet one still stores the level, under a name in small
    // letters, while the list is left out.
    player.Set("coins", 5);
    player.Set("name", {});
    player.Set({{"Level", 3}, {"list", QVList{"a"}}}, QVDataState::Notice::Quiet);
    EXPECT_EQ(Changed(), Keys{});
    EXPECT_EQ(player.Id(), first);
    EXPECT_EQ(TextOf(player.Get("level")), "3");
    EXPECT_FALSE(player.Properties().Find("list"));
    // Meets "coins" in spite of the capital, and 6 instead of 5 is a real change. The old version
    // is dropped at once; a new one is given at the next capture.
    player.Set("Coins", 6);
    EXPECT_EQ(player.Id(), "");
    EXPECT_EQ(Changed(), Keys{"player"});
    EXPECT_NE(player.Id(), first);
}

TEST_F(StatesTest, AnExpiredVariantTravelsOnceMore) {
    store->GetState("alpha", "red");
    store->GetState("alpha", "blue");
    Changed();
    EXPECT_FALSE(store->RemoveState("alpha", "green")) << "nobody knows it";
    // The function says which variants stay. Red does; blue expires, travels one last time marked
    // as expired, and is then gone, which leaves a single id.
    store->RemoveVariantsByDiff("alpha", [](std::string_view variant) { return variant == "red"; });
    const auto capture = store->CaptureStates();
    ASSERT_EQ(capture.changed.size(), 1u);
    EXPECT_EQ(capture.changed[0]->Variant(), "blue");
    EXPECT_TRUE(capture.changed[0]->Expired());
    EXPECT_EQ(Changed(), Keys{});
    EXPECT_TRUE(IsMissing(store->Value("blue", "state_name")));
    EXPECT_EQ(store->CaptureStates().ids.size(), 1u);
}

TEST_F(StatesTest, StatesAndTheirVersionsOutliveTheRun) {
    (*store)["player"].Set("coins", 5);
    Changed();
    const std::string id = (*store)["player"].Id();
    Restart();
    EXPECT_EQ((*store)["player"].Id(), id);
    EXPECT_EQ(Changed(), Keys{});
    EXPECT_EQ(TextOf(store->Value("player", "coins")), "5");

    // With another version noted, the loaded states count as new although their values are the
    // same.
    Preferences::SetText("state_ver_check", "an older one");
    Restart();
    EXPECT_EQ(Changed(), Keys{"player"}) << "another library may read states in another way";

    EndGame();
    // Written between two runs, so the running store can't write over it. Of the three lines the
    // first is no JSON and the last is cut off; the good one in the middle has to survive.
    Files::Write(folder + "/qvssdata/states_v4", "nonsense\n{\"state_name\":\"player\",\"coins\":7}\n{\"state_na");
    Begin();
    EXPECT_EQ(TextOf(store->Value("player", "coins")), "7");
    store->Reset();
    // A reset store isn't empty: it begins again with these three, and they are new.
    EXPECT_EQ(Changed(), (Keys{"device", "game", "attribution"}));
}

TEST_F(StatesTest, ValuesConvertAsPeopleExpect) {
    const QVRecord group = {{"number", "12"}, {"fraction", 2.5}, {"flag", true}, {"text", "many"}, {"none", {}}};
    EXPECT_EQ(QVUtils::GetValue(&group, "number", 0), 12);
    EXPECT_EQ(QVUtils::GetValue(&group, "fraction", 0), 2) << "halves go to the even one";
    EXPECT_EQ(QVUtils::GetValue(&group, "flag", std::string()), "True");
    // Text that is no number gives the default, just as a missing name or a missing group does
    // below.
    EXPECT_EQ(QVUtils::GetValue(&group, "text", 7), 7);
    EXPECT_EQ(QVUtils::GetValue(&group, "missing", 7), 7);
    EXPECT_EQ(QVUtils::GetValue<bool>(nullptr, "flag", true), true);
    const std::string json = QVRecord{{"a", "\"\n\\\xff"}, {"b", 0.1}, {"c", {}}, {"d", QVList{"x", "y"}}}.ToJson();
    EXPECT_EQ(json, "{\"a\":\"\\\"\\u000a\\\\\uFFFD\",\"b\":0.1,\"c\":null,\"d\":[\"x\",\"y\"]}");
}

TEST_F(StatesTest, TheServersTimeIsBelievedOnlyWhereItCanBe) {
    // The stored difference is the server's time minus the local one, in milliseconds: 10000
    // becomes 8500. It has to be there before the keeper is created, which then is ready without
    // asking a server.
    Preferences::SetText("time_diff", "-1500");
    Object::Create("clock").Add<QVTimeKeeper>();
    EXPECT_TRUE(QVTimeKeeper::ServerTimeReady().Completed());
    EXPECT_EQ(QVTimeKeeper::LocalToServerInt64(10'000), 8'500);
    // "12" is a number but no believable time, and the last one begins well but has words after
    // it. All leave the old difference alone.
    for (const char* nonsense : {"", "NaN", "inf", "12", "1e300", "<html>", "1800000000000 or so"}) {
        QVTimeKeeper::UpdateTimeDiff(nonsense);
        EXPECT_EQ(QVTimeKeeper::Diff(), -1500) << nonsense;
    }
    QVTimeKeeper::UpdateTimeDiff(std::to_string(QVTimeKeeper::LocalInt64() + 10'000));
    // A millisecond may pass between the two readings of the clock.
    EXPECT_NEAR(QVTimeKeeper::Diff(), 10'000, 1);
    QVTimeKeeper::ResetSync();
    EXPECT_FALSE(QVTimeKeeper::ServerTimeReady().Completed());
    EXPECT_FALSE(Preferences::Has("time_diff"));
    EXPECT_EQ(QVTimeKeeper::LocalToServerInt64(10'000), 10'000);
}

}  // namespace
}  // namespace Quorvane
