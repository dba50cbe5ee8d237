/*
 * Flips its object sideways through the sign of its x scale, at the start and at each localization
 * callback until it is destroyed.
 */
#include "ui/widgets/ReadingSign.h"

#include <cmath>

#include "engine/object/Object.h"
#include "ui/text/Localization.h"

REGISTER(ReadingSign);

void ReadingSign::OnStart() {
    callback = Localization::OnLocalize([this] { Turn(); });
    Turn();
}

void ReadingSign::OnDestroy() {
    if (callback != 0) Localization::RemoveOnLocalize(callback);
}

void ReadingSign::Turn() {
    const Vec2 scale = Host().Scale();
    // Without the sign, so that repeated calls don't flip it back.
    const float width = std::abs(scale.x);
    Host().SetScale({Localization::ReadsFromTheRight() ? -width : width, scale.y});
}
