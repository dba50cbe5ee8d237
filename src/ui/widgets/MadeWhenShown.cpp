/*
 * Makes an object from a named template, below its own, the first time it is enabled.
 */
#include "ui/widgets/MadeWhenShown.h"

#include <utility>

#include "engine/object/Template.h"

static const Registered<MadeWhenShown> registered("MadeWhenShown");

void MadeWhenShown::Describe(Class<MadeWhenShown>& c) { c.Field("contents", &MadeWhenShown::contents); }

void MadeWhenShown::OnEnable() {
    // Marked before the making, so a template that yields nothing is not tried again.
    if (std::exchange(isMade, true)) return;
    if (Object* made = Template::Make(contents, &Host())) made->SetActive(true);
}
