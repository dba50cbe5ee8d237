/*
 * Shows or hides a set of elements by turns, one click after the other. OnStart also ties them to
 * the UITransitions of its own object, which has to have one: OnShowing folds them without
 * animation, OnHiding calls Hide on each.
 */
#include "ui/widgets/ExpandFeaturesButton.h"

#include <algorithm>

#include "engine/time/Clock.h"

static const Registered<ExpandFeaturesButton> registered("ExpandFeaturesButton");

void ExpandFeaturesButton::Describe(Class<ExpandFeaturesButton>& c) {
    c.Field("elements", &ExpandFeaturesButton::elements);
    c.Field("doNotShowWhenPaused", &ExpandFeaturesButton::doNotShowWhenPaused);
    c.Handler("OnClick", &ExpandFeaturesButton::OnClick);
}

void ExpandFeaturesButton::OnStart() {
    UITransitions& own = *Host().Get<UITransitions>();
    own.OnShowing.Add([this] { FoldAtOnce(); });
    own.OnHiding.Add([this] {
        for (const auto& element : elements) element->Hide();
    });
}

void ExpandFeaturesButton::FoldAtOnce() {
    for (const auto& element : elements) {
        // Stopped first, or a movement under way could carry the element off again after it is
        // placed.
        element->StopAll();
        if (element->isMovementEnabled) element->Host().SetPosition(element->hiddenPosition);
        element->Host().SetActive(false);
    }
}

void ExpandFeaturesButton::OnClick() {
    _isExpanded = !_isExpanded;
    for (const auto& element : elements) {
        // At a time scale of 0 the listed elements are passed over in both directions, though
        // _isExpanded still flips.
        if (Clock::Scale() == 0 && std::ranges::find(doNotShowWhenPaused, element) != doNotShowWhenPaused.end())
            continue;
        _isExpanded ? element->Show() : element->Hide();
    }
}
