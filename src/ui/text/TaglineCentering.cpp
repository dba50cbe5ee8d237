/*
 * Looks up the record for the current language, then moves the host to its x and gives its font
 * size to the labels gathered at creation. It does so on each enabling and again on OnLocalize.
 */
#include "ui/text/TaglineCentering.h"

#include <algorithm>

#include "engine/object/Object.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

REGISTER(TaglineCentering);

void TaglineCentering::Describe(Class<TaglineCentering>& c) {
    c.Field("offsets", &TaglineCentering::offsets);
    c.Handler("OnLocalize", &TaglineCentering::OnLocalize);
}

void TaglineCentering::OnCreate() {
    for (Label* label : Host().GetAllInChildren<Label>(Search::All)) _labels.push_back(label);
}

void TaglineCentering::OnLocalize() {
    const auto own = std::ranges::find(offsets, Localization::Language(), &TaglineCenteringOffset::language);
    if (own == offsets.end()) return;
    // Only x comes from the record; y stays as placed.
    Host().SetPosition({static_cast<float>(own->offsetX), Host().Position().y});
    // Labels added after OnCreate aren't in this list.
    for (const Handle<Label>& label : _labels) {
        if (label) label->size = static_cast<float>(own->fontSize);
    }
}
