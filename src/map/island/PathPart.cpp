/*
 * Shows one part picked at random and hides the rest. The ring of the last three indices is
 * static, so all path parts draw against the same memory, and a list longer than three leaves at
 * least one index free.
 */
#include "map/island/PathPart.h"

#include <algorithm>

#include "engine/base/Random.h"

REGISTER(PathPart);

void PathPart::Describe(Class<PathPart>& c) { c.Field("parts", &PathPart::parts); }

bool PathPart::IsInRandomIndices(int index) {
    return std::ranges::find(lastRandomIndices, index) != lastRandomIndices.end();
}

void PathPart::Initialize() {
    for (const Handle<Object>& part : parts) part->SetActive(false);
    std::vector<int> choice;
    for (int i = 0; i < std::ssize(parts); ++i) {
        if (!IsInRandomIndices(i)) choice.push_back(i);
    }
    // With few kinds repeats can't be helped.
    const int count = static_cast<int>(choice.empty() ? parts.size() : choice.size());
    if (count == 0) return;
    const int drawn = Random::Below(count);
    const int index = choice.empty() ? drawn : choice[static_cast<std::size_t>(drawn)];
    lastRandomIndices[lastRandomIndicesIndex] = index;
    // The slots are filled in turn, 0, 1, 2 and then 0 again, so the oldest index is the one
    // overwritten.
    lastRandomIndicesIndex = (lastRandomIndicesIndex + 1) % lastRandomIndices.size();

    Object& shown = *parts[static_cast<std::size_t>(index)];
    shown.SetActive(true);
    const float scale = Random::Between(1.2f, 1.5f);
    // A negative x scale mirrors the picture, which happens half of the time.
    shown.SetScale(Vec2{Random::Below(2) == 0 ? -scale : scale, scale});
}
