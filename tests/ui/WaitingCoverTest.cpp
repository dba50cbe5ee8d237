/*
 * Checks that a WaitingCover asks for the throbber when it begins and takes it back once, either
 * when its routine goes or when its time is over. Covers counts shows minus hides, so a second
 * hide would leave -1.
 */
#include "ui/dialogs/WaitingCover.h"

#include "core/messages/NotificationCenter.h"
#include "tests/core/DrivenWorld.h"

namespace {

struct Covers : Component {
    void OnCreate() override {
        NotificationCenter::AddListener({this, &Covers::More}, NotificationType::UI_ShowBlockingThrobbler);
        NotificationCenter::AddListener({this, &Covers::Fewer}, NotificationType::UI_HideBlockingThrobbler);
    }
    void More() { ++count; }
    void Fewer() { --count; }
    int count = 0;
};

Routine WaitForLong() {
    const WaitingCover cover;
    co_await Seconds(100);
}

using WaitingCoverTest = DrivenWorld;

}  // namespace

TEST_F(WaitingCoverTest, GoesWithItsRoutineOrAfterItsTime) {
    const Covers& covers = Object::Create("covers").Add<Covers>();
    Object& waiting = Object::Create("waiting");
    // This Covers only hosts the routine. Switching its object off ends the routine long before
    // its 100 s and destroys the cover held in it.
    waiting.Add<Covers>().Start(WaitForLong());
    EXPECT_EQ(covers.count, 1);
    waiting.SetActive(false);
    EXPECT_EQ(covers.count, 0);

    const WaitingCover slow(0.5);
    // The limit of 0.5 s isn't reached after 4 frames of 0.1 s, but is after 6.
    Frames(4);
    EXPECT_EQ(covers.count, 1);
    EXPECT_FALSE(slow.HasEnded());
    Frames(2);
    EXPECT_EQ(covers.count, 0);
    EXPECT_TRUE(slow.HasEnded());
}
