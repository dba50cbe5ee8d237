/*
 * Sizes and lays out the label on the same object: OnCreate notes the label's original sizes
 * before OnEnable writes over them, so that enabling again starts from the same numbers instead of
 * shrinking the text further.
 */
#include "ui/text/ArabicTextConfigurer.h"

#include "engine/object/Object.h"
#include "engine/platform/Window.h"
#include "engine/text/Label.h"

static const Registered<ArabicTextConfigurer> registered("ArabicTextConfigurer");

void ArabicTextConfigurer::Describe(Class<ArabicTextConfigurer>& c) {
    c.Field("forceSize", &ArabicTextConfigurer::forceSize);
    c.Field("ignoreLineOrder", &ArabicTextConfigurer::ignoreLineOrder);
    c.Field("autosize", &ArabicTextConfigurer::autosize);
    c.Field("isSingleLined", &ArabicTextConfigurer::isSingleLined);
}

void ArabicTextConfigurer::OnCreate() {
    const Label* label = Host().Get<Label>();
    if (!label) return;
    constexpr float absurd = 200, sensible = 80;
    smallest = label->minSize;
    largest = label->size > absurd ? sensible : label->size;
}

void ArabicTextConfigurer::OnEnable() {
    Label* label = Host().Get<Label>();
    if (!label || isSingleLined) return;
    const bool isSmallScreen = Window::Size().y < 1920;
    // Without forceSize, a range of 20 to 60 gives 40, and 30 in a window less than 1920 high.
    label->size = (forceSize > 0 ? forceSize : (smallest + largest) / 2) * (isSmallScreen ? 0.75f : 1);
    label->minSize = autosize ? smallest : 0;
    if (!ignoreLineOrder) label->lineSpacing = LINE_SPACING;
    label->align = TextAlign::Center;
    label->stand = TextStand::Middle;
}
