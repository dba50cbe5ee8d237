/*
 * Checks the shelf of power-ups that unfolds from a button on the map. The fixture sets the stock
 * and builds button and shelf from one template; a click opens or closes the shelf, and Shown
 * reads its slots as icon and amount.
 */
#include "map/menu/Inventory.h"

#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "tests/player/PlayerTest.h"

using enum VorlandexInventoryItem;

class InventoryTest : public PlayerTest {
  protected:
    InventoryTest() {
        // Empties the stock first, so the test does not depend on what a new player is given.
        for (const auto& [item, name] : enumMembers<VorlandexInventoryItem>) Hold(item, 0);
        // Coins are held too but must not appear among the slots.
        Hold(coins, 50);
        Hold(placeBombTilePowerUp, 1);
        Hold(joker, 2);
        Object* made = Template::Make("menu/Inventory");
        made->SetActive(true);
        button = made->Get<InventoryButton>();
        shelf = made->Get<Inventory>();
        Frames(1);
    }
    void Hold(VorlandexInventoryItem item, int count) {
        // AddToItem takes a difference, so the wanted count is turned into one: from 2 jokers to 5
        // it adds 3.
        inventory->AddToItem("test", item, count - inventory->GetItemCount(item));
    }
    std::vector<std::string> Shown() const {
        std::vector<std::string> shown;
        for (const auto& slot : shelf->Slots()) shown.push_back(slot->icon->image.Name() + " " + slot->amount->text);
        return shown;
    }

    InventoryButton* button = nullptr;
    Inventory* shelf = nullptr;
};

TEST_F(InventoryTest, ShowsWhatIsHeldAndWhatIsBoughtMeanwhile) {
    EXPECT_TRUE(Shown().empty());
    button->OnClick();
    Frames(30);
    EXPECT_EQ(Shown(), (std::vector<std::string>{"powerUpIcon_joker 2", "powerUpIcon_placeBombTilePowerUp 1"}));

    Hold(joker, 5);
    NotificationCenter::Post(NotificationType::PurchaseSuccessful, "jokers");
    Frames(10);
    // A purchase folds the shelf in before it comes out again with the new count, so it is empty
    // after 10 frames and filled 30 later.
    EXPECT_TRUE(Shown().empty());
    Frames(30);
    EXPECT_EQ(Shown().front(), "powerUpIcon_joker 5");
    button->OnClick();
    Frames(30);
    EXPECT_TRUE(Shown().empty());
}
