/*
 * Compares the bounds of the labels below the host with the panel's clip area and enables just
 * those that overlap it. This runs late in the frame, and only if the world's version or the
 * scroll position has changed since the last check.
 */
#include "ui/text/ScrollViewTextHider.h"

#include <cmath>

#include "engine/draw/Bounds.h"
#include "engine/object/World.h"
#include "engine/text/Label.h"

REGISTER(ScrollViewTextHider);

float ScrollViewTextHider::Scrolled() const {
    const Object& moved = scrollView && scrollView->content ? *scrollView->content : Host();
    return moved.WorldPosition().y;
}

void ScrollViewTextHider::Collect() {
    isCollected = true;
    scrollView = Host().Get<ScrollView>();
    textMeshes.clear();
    for (Label* text : Host().GetAllInChildren<Label>(Search::All)) textMeshes.push_back(text);
}

void ScrollViewTextHider::OnLateUpdate() {
    constexpr float tolerance = 0.01f;
    const bool isChanged = !isCollected || World::Version() != seenVersion;
    if (!isChanged && std::abs(Scrolled() - yCache) < tolerance) return;
    // Collect comes before Scrolled, which reads the scroll view that Collect finds.
    if (isChanged) Collect();
    yCache = Scrolled();
    Check();
    // Taken after Check, so that a version raised by switching labels doesn't cause another round.
    seenVersion = World::Version();
}

void ScrollViewTextHider::Check() {
    const Panel* panel = Host().Get<Panel>();
    Rect shown;
    if (!panel || !panel->FindClip(shown)) return;
    for (const Handle<Label>& text : textMeshes) {
        if (!text) continue;
        const Rect area = MapBounds(text->Host().WorldTransform(), text->Bounds());
        const bool isSeen = area.Overlaps(shown);
        if (text->IsEnabled() != isSeen) text->SetEnabled(isSeen);
    }
}
