/*
 * Fills the piggy bank, leaves it full and empties it, checking content and state after each step.
 * PiggyBankData is asked through static calls, while NumOfLevelsCompleted notifications give the
 * won levels to a StatsManager in the test's World. State() is more than a getter: asking it can
 * begin or end a discount, so the order and number of calls matter.
 */
#include "player/piggybank/PiggyBankData.h"

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"

using enum PiggyBankState;

class PiggyBank : public PlayerTest {
  protected:
    PiggyBank() {
        Object::Create("stats").Add<StatsManager>();
        Win(20);
    }
    ~PiggyBank() override { RemoteValues::ReturnToBuiltIn(); }
    static void Win(int levels) { NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, levels); }
};

TEST_F(PiggyBank, FillsUpToItsRimAndNeverLosesACoin) {
    // The bank is breakable from 40 coins and full at 70: 69 + 5 stops at 70, and further coins
    // change nothing.
    for (const auto& [coins, content, state] :
         {std::tuple{39, 39, UNBREAKABLE}, {1, 40, BREAKABLE}, {29, 69, BREAKABLE}, {5, 70, FULL}, {5, 70, FULL}}) {
        PiggyBankData::Fill(coins);
        EXPECT_EQ(PiggyBankData::Bank(), content);
        EXPECT_EQ(PiggyBankData::State(), state) << content;
    }
    Json smaller = RemoteValues::Group("Piggy Bank");
    smaller["max_coins"] = 50;
    RemoteValues::Replace("Piggy Bank", smaller);
    // 70 coins are more than the new limit of 50, and must neither be cut to it nor grow by 3.
    PiggyBankData::Fill(3);
    EXPECT_EQ(PiggyBankData::Bank(), 70);
    EXPECT_EQ(PiggyBankData::Empty(), 70);
    EXPECT_EQ(PiggyBankData::State(), UNBREAKABLE);
    QXPrefs::SetString("piggybank_bank", "nonsense");
    EXPECT_EQ(PiggyBankData::Bank(), 0);
}

TEST_F(PiggyBank, AFullOneGetsCheaperAndCanBeShakenLater) {
    PiggyBankData::Fill(70);
    Win(39);
    EXPECT_EQ(PiggyBankData::State(), FULL);
    EXPECT_FALSE(PiggyBankData::DiscountEnd());
    Win(40);
    EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_1);
    const auto end = PiggyBankData::DiscountEnd();
    ASSERT_TRUE(end);
    ComeBackAfter(std::chrono::hours(23));
    // ComeBackAfter has cleared the World, StatsManager included.
    Object::Create("stats").Add<StatsManager>();
    EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_1);
    EXPECT_EQ(PiggyBankData::DiscountEnd(), end);
    Clock::Advance(3601);
    // 23 hours and 3601 seconds are one second more than a day. The first question reports the
    // lapse, the second begins a new discount.
    EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_2);
    EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_1) << "the next day begins";
    Win(60);
    EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_2);
    EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_2);
}

TEST_F(PiggyBank, ADiscountEndsWhateverItsStoredBeginning) {
    PiggyBankData::Fill(70);
    Win(45);
    for (const char* begun : {"1/2/2020 8:05:03 PM", "no date", "2999-01-01T00:00:00"}) {
        QXPrefs::SetString("piggybank_discount1pbtimestamp", begun);
        EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_2) << begun;
        EXPECT_EQ(PiggyBankData::State(), FULL_DISCOUNT_1);
    }
}
