// The power goes at any moment around a purchase, with the shop's answer early, late or lost, and the offer still open,
// declined or gone: whatever has been paid for is there at the next start, once. POWER_CUTS=1000 tries more moments.
#include "tests/PowerCut.h"

#include <random>

#include "play/dialogs/OutOfMovesManager.h"
#include "ports/MessagePayloads.h"
#include "store/offers/EndGamePurchaseManager.h"
#include "tests/store/StoreTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

// Each round compares what the player owns with what the shop has charged, so the fixture keeps
// count of both.
class KilledGames : public StoreTest {
  protected:
    struct Things {
        int coins = 0, jokers = 0, moves = 0;
        Things operator+(const Things& more) const {
            return {coins + more.coins, jokers + more.jokers, moves + more.moves};
        }
        // Compares all three counts, so a missing joker fails as surely as a missing coin.
        bool operator==(const Things&) const = default;
        friend std::ostream& operator<<(std::ostream& out, const Things& things) {
            return out << things.coins << " coins, " << things.jokers << " jokers, " << things.moves << " times moves";
        }
    };

    KilledGames() {
        NotificationCenter::AddListener({this, &KilledGames::OnAnswer},
                                        NotificationType::UserProcessedOfferToContinuePlayingDialog);
    }
    ~KilledGames() override { GUIManager::DisableGUI(SRResources::CanvasScreens::GUI_OutOfMoves); }
    void AddManagers(Object& managers) override {
        offers = &managers.Add<OutOfMovesManager>();
        bundle = &managers.Add<EndGamePurchaseManager>();
    }
    // Adds one for each answer that carries moves, however many these are. This matches the
    // inventory, where the bundle's moves are one item.
    void OnAnswer(const Notification& note) { movesUsed += note.Get<OfferData>().moves > 0; }

    // What the player has, and has had in a level.
    Things Owned() const { return {Coins(), Count(Item::joker), Count(Item::beginWithAdditionalMoves) + movesUsed}; }
    static bool IsCharged() {
        // While a payment isn't finished, the local shop's file holds its transaction. No file
        // counts as no charge.
        return Files::Read(Quorvane::LocalShop::StateFile()).value_or("").find("transaction") != std::string::npos;
    }

    OutOfMovesManager* offers = nullptr;
    EndGamePurchaseManager* bundle = nullptr;
    int movesUsed = 0;
};

}  // namespace

TEST_F(KilledGames, PayEachWishOnce) {
    PowerCut power(folder);
    Begin();
    // The fixed seed gives the same rounds on every run, so a failing cut can be repeated.
    std::mt19937 random(3);
    const auto isOneOf = [&random](unsigned int count) { return random() % count == 0; };
    int told = 0, late = 0, used = 0, kept = 0;
    for (int round = 0, rounds = PowerCut::Rounds(40); round < rounds; ++round) {
        constexpr Answer answers[] = {Answer::Pays, Answer::Pays, Answer::PaysLater, Answer::LosesAnswer,
                                      Answer::Refuses};
        answer = answers[random() % std::size(answers)];
        const bool isBundle = isOneOf(2);
        const Things price = isBundle ? Things{10, 2, 1} : Things{60, 0, 0};
        movesUsed = 0;
        const Things before = Owned();
        if (isBundle) {
            NotificationCenter::Post(NotificationType::OfferToContinuePlaying);
            bundle->PurchaseBundle();
        } else {
            Purchase(*inventory, {.reason = "a pack", .contents = {{Item::coins, 60}}, .product = "coins_3"},
                     PurchaseLocation::BUNDLE, [](bool) {});
        }
        // Two rounds in three stop within the first 25 frames, where most steps of a purchase lie;
        // the others run up to 899, long enough for late answers.
        const int frames = static_cast<int>(random() % (isOneOf(3) ? 900 : 25));
        const int patience = isOneOf(2) ? static_cast<int>(random() % 900) : frames;
        // With 600 frames and a patience of 200, the offer is declined after 200 and the power
        // goes 400 later. Without a shorter patience it is still open at the cut.
        Frames(std::min(frames, patience));
        if (patience < frames) {
            offers->RejectedOffer();  // the level is over before the answer comes
            Frames(frames - patience);
        }
        // Told means that the things have arrived and no charge is open any more. The price is due
        // if either holds; a refused or unfinished wish is due nothing.
        const bool isTold = Owned() != before && !IsCharged();
        const Things due = before + (isTold || IsCharged() ? price : Things{});
        told += isTold;
        late += isTold && answer == Answer::PaysLater;
        used += movesUsed;
        // The files are taken as they are at the cut. Closing the world and the preferences may
        // still write, so the copy is put back afterwards, and the next start finds what a real
        // power cut would leave.
        const PowerCut::Files left = power.Left();
        GUIManager::DisableGUI(SRResources::CanvasScreens::GUI_OutOfMoves);
        World::Clear();
        Preferences::Close();
        power.Leave(left);
        // The first start must bring what is due, and the second must not bring it again.
        for (int start = 0; start < 2; ++start) {
            Begin();
            Frames(5);
            ASSERT_EQ(Owned(), due) << "cut " << round << ", start " << start << ", " << frames
                                    << " frames after asking";
        }
        kept += isBundle && due.moves > before.moves && movesUsed == 0;
    }
    // Random rounds could miss the interesting moments without notice. The counters make sure that
    // answers came in time and late, and that moves were both used at once and kept.
    EXPECT_GT(told, 0);
    EXPECT_GT(late, 0);
    EXPECT_GT(used, 0);
    EXPECT_GT(kept, 0);
}
