/*
 * Fills the row of start boosts for a level and taps one on request. Show clears what was
 * equipped, decides which boosts stand in the row, lays out the cards and lets the features say
 * which streak gifts the level would start with. Choose finds a card by its boost, so it relies on
 * Show having set the cards up.
 */
#include "play/dialogs/StartBoosts.h"

#include <algorithm>

#include "board/LevelStart.h"
#include "play/dialogs/LevelInfoTutorial.h"
#include "play/launch/Feature.h"
#include "player/inventory/InventoryManager.h"

REGISTER(StartBoosts);

void StartBoosts::Describe(Class<StartBoosts>& c) {
    c.Field("powerups", &StartBoosts::powerups);
    c.Field("streakGifts", &StartBoosts::streakGifts);
}

void StartBoosts::Show(int levelNumber, const LevelTemplate& level) {
    using enum VorlandexInventoryItem;
    const VorlandexInventoryItem offered[] = {
        beginWithGem, beginWithBomb, level.StartsWithBlockers() ? beginWithRemoveAllBlockers : beginWithAdditionalMoves,
        beginWithStriped};
    InventoryManager::Instance()->ResetEquipped();
    // Stripes are never sold: their card is there for who has some, and once for everybody.
    constexpr int levelThatBringsStripes = 152;
    const bool hasStripes = InventoryManager::Instance()->GetItemCount(beginWithStriped) > 0 ||
                            (levelNumber >= levelThatBringsStripes &&
                             !LevelInfoTutorial::HasAlreadySeenLevelInfoTutorial(beginWithStriped));
    for (std::size_t i = 0; i < std::min(powerups.size(), std::size(offered)); ++i) {
        Object& card = powerups[i]->Host();
        card.SetActive(i < 3 || hasStripes);
        card.SetScale(hasStripes ? 0.85f : 1.0f);
        const auto place = static_cast<float>(i);
        // Places run from right to left: 256, 0 and -256 for three cards, 318, 106, -106 and -318
        // for four, which are also drawn smaller. The fourth is placed even when hidden, but isn't
        // initialized then.
        card.SetPosition({hasStripes ? 318 - 212 * place : 256 - 256 * place, card.Position().y});
        if (card.IsActive()) powerups[i]->Init(offered[i], levelNumber);
    }
    // A trial start that serves only to ask the features; its boosts go to the display.
    LevelStart foreseen;
    AskFeatures(&Feature::join, foreseen);
    streakGifts->Show(foreseen.winStreakBoosts);
}

void StartBoosts::Choose(VorlandexInventoryItem boost) {
    // A boost already equipped is left as it is, and one without a card is passed over. Otherwise
    // this goes the same way as a click on the card.
    if (InventoryManager::Instance()->HasEquipped(boost)) return;
    const auto card = std::ranges::find(powerups, boost, [](const auto& one) { return one->Powerup(); });
    if (card != powerups.end()) (*card)->OnClickPowerup();
}
