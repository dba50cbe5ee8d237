/*
 * Checks that a progress bar made from its template waits at the old value, then moves to the new
 * one and stays within its range, while the number shows the new count at once.
 */
#include "engine/object/Template.h"
#include "tests/core/DrivenWorld.h"
#include "ui/widgets/ElementProgressSlider.h"

// Frames last 0.1 s.
using EventProgress = DrivenWorld;

TEST_F(EventProgress, TheBarOfAnEventMovesToItsTargetAndStopsThere) {
    Object& object = *Template::Make("parts/EventProgress");
    object.SetActive(true);
    auto* slider = object.Get<ElementProgressSlider>();
    const auto* bar = object.GetInChildren<ProgressBar>();
    const auto* number = object.GetInChildren<Label>();

    struct Case {
        int last, current, maximum;
        float atOnce, atTheEnd;
    };
    // A bar that would go backwards, from 6 to 5, starts at its target instead. In 12 of 10 the
    // bar stops at 1, though the number still reads 12/10.
    for (const Case& c : {Case{5, 5, 10, 0.5f, 0.5f},
                          {6, 5, 10, 0.5f, 0.5f},
                          {2, 8, 10, 0.2f, 0.8f},
                          {2, 12, 10, 0.2f, 1},
                          {0, 10, 10, 0, 1}}) {
        slider->Init(c.last, c.current, c.maximum);
        EXPECT_EQ(number->text, Text(c.current, '/', c.maximum));
        Frames(3);
        EXPECT_FLOAT_EQ(bar->Value(), c.atOnce);
        Frames(30);
        EXPECT_FLOAT_EQ(bar->Value(), c.atTheEnd);
    }
    slider->Init(0, 10, 10);
    slider->Init(3, 20, false, true);  // the earlier move has ended
    Frames(30);
    EXPECT_FLOAT_EQ(bar->Value(), 0.15f);
}
