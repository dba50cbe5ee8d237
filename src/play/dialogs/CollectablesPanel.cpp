/*
 * Lays out what a played level collected as a centred row, one place for each entry, and hides
 * itself when there is nothing to show. Places and amounts are matched by index. Entries beyond
 * the number of places are dropped.
 */
#include "play/dialogs/CollectablesPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "ui/text/Localization.h"

REGISTER(CollectablesPanel);

void CollectablesPanel::Describe(Class<CollectablesPanel>& c) {
    c.Field("places", &CollectablesPanel::places);
    c.Field("tiles", &CollectablesPanel::tiles);
    c.Field("amounts", &CollectablesPanel::amounts);
}

bool CollectablesPanel::Show(const PlayedLevel& play) {
    std::vector<Collected> all = play.collected;
    // Empty entries go first, so that they neither take up a place nor count towards the smaller
    // scale. This works on a copy; the play itself keeps them.
    std::erase_if(all, [](const Collected& collected) { return collected.amount == 0; });
    const std::size_t count = std::min(all.size(), places.size());
    const float scale = count > 2 ? 0.8f : 1;
    const float distance = 420 * (count > 2 ? 0.65f : 1);
    for (std::size_t i = 0; i < places.size(); ++i) {
        places[i]->SetActive(i < count);
        if (i >= count) continue;
        const Collected& collected = all[i];
        // Three entries give -1, 0 and 1 at a distance of 273, so they stand at -273, 0 and 273;
        // two stand at -210 and 210. Here count is at least 1, so count - 1 cannot wrap around.
        const float fromMiddle = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
        places[i]->SetPosition({distance * fromMiddle, places[i]->Position().y});
        places[i]->SetScale(scale);
        const std::u32string word = DecodeUtf8(Localization::Get("levelInfo.collectedWord"));
        std::size_t letter = 0;
        for (const char* place : {"first", "middle", "last"}) {
            const Object& tile = *tiles[i]->FindChild("tiles")->FindChild(place);
            tile.Get<Sprite>()->image = collected.picture;
            tile.Get<Sprite>()->SetGradient(collected.colors[0], collected.colors[1]);
            // The word is cut by code points, not bytes, so a letter outside ASCII stays whole. It
            // needs two at least: with two the last tile gets an empty text, with fewer substr
            // throws.
            tile.FindChild("letter")->Get<Label>()->SetText(EncodeUtf8(word.substr(letter++, 1)));
        }
        amounts[i]->SetText(Text("×", collected.amount));
        constexpr float sizeOfSign = 120;
        amounts[i]->Host().Parent()->FindChild("sign")->Get<Sprite>()->ShowWithin(collected.sign, sizeOfSign);
    }
    Host().SetActive(count > 0);
    return count > 0;
}
