/*
 * Puts the player's piggy bank on sale as a card among the coin packs. JoinPacks makes up a pack
 * for it, IsBank knows it again by its product, and the card shows how full it is and leaves the
 * buying to PiggyBankManager.
 */
#include "store/shelves/ElementStorePiggyBank.h"

#include <algorithm>

#include "store/piggybank/PiggyBankManager.h"
#include "ui/text/ShownNumber.h"

REGISTER(ElementStorePiggyBank);

void ElementStorePiggyBank::Describe(Class<ElementStorePiggyBank>& c) { c.Include<ElementStoreCoinPack>(); }

void ElementStorePiggyBank::JoinPacks(std::vector<BundleData>& packs) {
    const IAPProduct* bank = FindProduct(PiggyBankData::Sku());
    if (!bank || !PiggyBankManager::isPiggyBankHaveToBeShowedInTheStore()) return;
    const auto isDearer = [bank](const BundleData& pack) {
        return FindProduct(pack.ProductID)->priceDecimal > bank->priceDecimal;
    };
    BundleData card;
    card.ProductID = PiggyBankData::Sku();
    card.Items = {{VorlandexInventoryItem::coins, PiggyBankData::Bank()}};
    // Relies on packs sorted by rising price. Among 2, 5 and 10, a bank at 5 goes before the 10,
    // since an equal price isn't dearer; with none dearer it comes last.
    packs.insert(std::ranges::find_if(packs, isDearer), card);
}

bool ElementStorePiggyBank::IsBank(const BundleData& pack) { return pack.ProductID == PiggyBankData::Sku(); }

void ElementStorePiggyBank::Init(const BundleData& shown) {
    ElementStoreCoinPack::Init(shown);
    // Replaces the amount that the base has just written, so it has to come second.
    coinsText->SetText(Text(GroupedDigits(PiggyBankData::Bank()), "/", GroupedDigits(PiggyBankData::MaxValue())));
}

// Also at the lower price that its own dialog asks.
bool ElementStorePiggyBank::IsOnItsWay() const { return PiggyBankManager::IsOnItsWay(); }

// It bursts before the player's eyes: that is thanks enough.
void ElementStorePiggyBank::Buy(Component& asks, std::function<void(bool)> then) const {
    // The result is dropped: Sell still restocks when called back, but neither thanks nor calls
    // onBought.
    PiggyBankManager::BreakPiggyBank(asks, PiggyBankManager::BreakOffer(PiggyBankState::FULL),
                                     PurchaseLocation::PIGGY_BANK_STORE, [then](bool) { then(false); });
}
