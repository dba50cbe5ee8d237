#include "ui/widgets/ProgressBar.h"

#include <algorithm>

#include "ui/text/Localization.h"

REGISTER(ProgressBar);

void ProgressBar::OnCreate() {
    fullWidth = Host().Get<Sprite>()->Size().x;
    start = Host().Position();
    SetValue(value);
}

// Shorter than its two ends it would be squeezed: it begins as a round drop.
void ProgressBar::SetValue(float share) {
    value = std::clamp(share, 0.0f, 1.0f);
    if (fullWidth == 0) return;  // not shown yet
    Sprite& bar = *Host().Get<Sprite>();
    bar.size.x = std::max(bar.size.y, fullWidth * value);
    bar.color.a = value > 0 ? 1 : 0;
    const float reading = Localization::Onwards();
    Host().SetPosition({start.x * reading, start.y});
    Host().SetScale({reading, 1});
}
