#include "play/dialogs/CollectablesPanel.h"

#include <algorithm>

#include "engine/base/Text.h"

static const Registered<CollectablesPanel> registered("CollectablesPanel");

void CollectablesPanel::Describe(Class<CollectablesPanel>& c) {
    c.Field("places", &CollectablesPanel::places);
    c.Field("pictures", &CollectablesPanel::pictures);
    c.Field("amounts", &CollectablesPanel::amounts);
}

bool CollectablesPanel::Show(const PlayedLevel& play) {
    const std::size_t count = std::min(play.collected.size(), places.size());
    const float scale = count > 2 ? 0.85f : 1;
    const float distance = 340 * scale;
    for (std::size_t i = 0; i < places.size(); ++i) {
        places[i]->SetActive(i < count);
        if (i >= count) continue;
        const Collected& collected = play.collected[i];
        const float fromMiddle = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
        places[i]->SetPosition({distance * fromMiddle, places[i]->Position().y});
        places[i]->SetScale(scale);
        pictures[i]->image = collected.picture;
        pictures[i]->SetGradient(collected.colors[0], collected.colors[1]);
        amounts[i]->SetText(Text("x", collected.amount));
    }
    Host().SetActive(count > 0);
    return count > 0;
}
