#include "ui/layout/TallScreenScale.h"

#include <algorithm>

#include "engine/draw/UiFrame.h"

REGISTER(TallScreenScale);

void TallScreenScale::OnLateUpdate() {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    const float scale = std::clamp(frame->Size().y / frame->reference.y, 1.0f, most);
    if (Host().Scale().x != scale) Host().SetScale(scale);
}
