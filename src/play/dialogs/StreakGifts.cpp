/*
 * Shows which gifts a row of wins brings, as a flame and up to as many pictures as there are
 * handles for. Show first folds repeated gifts into distinct kinds, then sizes the pill by their
 * number, and lets the caption have what is left of the row. Positions are counted from the pill's
 * middle and multiplied by the reading direction, so the row is mirrored as a whole.
 */
#include "play/dialogs/StreakGifts.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"

REGISTER(StreakGifts);

void StreakGifts::Describe(Class<StreakGifts>& c) {
    c.Field("caption", &StreakGifts::caption);
    c.Field("pill", &StreakGifts::pill);
    c.Field("flame", &StreakGifts::flame);
    c.Field("pictures", &StreakGifts::pictures);
    c.Field("counts", &StreakGifts::counts);
}

void StreakGifts::Show(std::span<const VorlandexInventoryItem> gifts) {
    constexpr float widthOfFlame = 92, widthOfGift = 130, widthOfPaper = 792, gap = 20;
    const float direction = Localization::Onwards();
    std::vector<VorlandexInventoryItem> kinds;
    for (const VorlandexInventoryItem gift : gifts) {
        if (std::ranges::find(kinds, gift) == kinds.end()) kinds.push_back(gift);
    }
    // More kinds than pictures are cut off here, and the pill is measured after the cut. Counts
    // needs an entry for each picture that is shown.
    kinds.resize(std::min(kinds.size(), pictures.size()));

    pill->Host().SetActive(!kinds.empty());
    const float width = widthOfFlame + widthOfGift * static_cast<float>(kinds.size());
    pill->size.x = width;
    if (caption) {  // it has what the gifts leave of the row
        const float taken = kinds.empty() ? 0 : width + gap;
        caption->SetPosition({-direction * taken / 2, caption->Position().y});
        caption->Get<Label>()->box.x = widthOfPaper - taken;
        pill->Host().SetPosition({direction * (widthOfPaper - width) / 2, pill->Host().Position().y});
    }
    // With two kinds the pill is 352 wide: the flame lies at -136, the pictures at -51 and 79.
    float place = -width / 2 + widthOfFlame / 2 - 6;
    flame->SetPosition({direction * place, flame->Position().y});
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        pictures[i]->Host().SetActive(i < kinds.size());
        if (i >= kinds.size()) continue;
        place += i == 0 ? (widthOfFlame + widthOfGift) / 2 - 26 : widthOfGift;
        pictures[i]->ShowWithin(Items::GetSpriteName(kinds[i]), 66);
        pictures[i]->Host().SetPosition({direction * place, pictures[i]->Host().Position().y});
        counts[i]->Host().SetPosition({direction * 56, counts[i]->Host().Position().y});
        // The number comes from the full list, where repeats still stand.
        counts[i]->SetText(Text("×", std::ranges::count(gifts, kinds[i])));
    }
}
