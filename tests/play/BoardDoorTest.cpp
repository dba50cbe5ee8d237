/*
 * Counts the door's opened and closed messages while frames pass, to pin down when it reports and
 * when it must stay silent. The listeners are registered before the door is made and removed with
 * the fixture, whose address they hold.
 */
#include "play/hud/BoardDoor.h"

#include "core/messages/NotificationCenter.h"
#include "tests/core/DrivenWorld.h"

using enum NotificationType;

class Door : public DrivenWorld {
  protected:
    Door() {
        NotificationCenter::AddListener({this, &Door::OnOpened}, BoardDoorOpened);
        NotificationCenter::AddListener({this, &Door::OnClosed}, BoardDoorClosed);
        door = &Object::Create("door").Add<BoardDoor>();
    }
    ~Door() override { NotificationCenter::RemoveReceiver(this); }

    void OnOpened() { ++opened; }
    void OnClosed() { ++closed; }

    BoardDoor* door;
    int opened = 0;
    int closed = 0;
};

TEST_F(Door, OpensAndClosesWithTheLevel) {
    NotificationCenter::Post(LaunchLevel);
    Frames(28);
    EXPECT_EQ(opened, 0);
    Frames(5);
    EXPECT_EQ(opened, 1);
    EXPECT_FLOAT_EQ(door->Host().Position().y, 1210);
    NotificationCenter::Post(GameWon);
    Frames(18);
    EXPECT_EQ(closed, 0);
    Frames(5);
    EXPECT_EQ(closed, 1);
    EXPECT_FLOAT_EQ(door->Host().Position().y, 0);
}

TEST_F(Door, ALaunchWhileItClosesDoesNotEndTheNewLevel) {
    NotificationCenter::Post(GameLost);
    // Fifteen frames are too few for the closed message, so the launch catches the door halfway
    // and has to cancel that message for good.
    Frames(15);
    NotificationCenter::Post(LaunchLevel);
    Frames(60);
    EXPECT_EQ(closed, 0);
    EXPECT_EQ(opened, 1);
}

TEST_F(Door, ClosedByHandEndsNoLevel) {
    door->Open();
    Frames(25);
    door->Close();
    Frames(15);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(closed, 0);
}
