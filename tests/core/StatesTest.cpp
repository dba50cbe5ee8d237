/*
 * Walks a small state machine through its transitions and compares the order of its callbacks. The
 * handlers append to the shared events list and TakeEvents empties it, so each expectation sees
 * just what happened since the last one. Handlers are attached before a state is moved into the
 * machine, as the first one added is entered at once.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "core/states/FSMSystem.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

enum class Screen { Null, Map, Level, Shop };
enum class Go { Null, Play, Leave, Buy };

std::vector<std::string> events;

std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

TEST(FSMSystemTest, EntersAndLeavesInOrder) {
    FSMSystem<Go, Screen> machine("Test");
    FSMState<Go, Screen> map(Screen::Map);
    map.AddTransition(Go::Play, Screen::Level);
    map.AddTransition(Go::Play, Screen::Shop);  // the first mapping stays
    map.AddTransition(Go::Null, Screen::Level);
    map.AddTransition(Go::Buy, Screen::Null);
    map.DoBeforeEntering += [] { events.push_back("enter map"); };
    // By the time this runs the machine has already switched its IDs: Level is current and Map
    // previous, so a handler can see where it is going.
    map.DoBeforeLeaving += [&machine] {
        const bool seesBoth = machine.CurrentStateID() == Screen::Level && machine.PreviousStateID() == Screen::Map;
        events.push_back(seesBoth ? "leave map for level" : "leave map");
    };
    machine.AddState(std::move(map));
    EXPECT_THAT(TakeEvents(), ElementsAre("enter map"));

    FSMState<Go, Screen> level(Screen::Level);
    level.DoBeforeEntering += [] { events.push_back("enter level"); };
    level.DoBeforeEntering += [] { events.push_back("and deal"); };
    level.Update += [] { events.push_back("play"); };
    machine.AddState(std::move(level));
    machine.AddState(FSMState<Go, Screen>(Screen::Level));  // known already
    EXPECT_THAT(TakeEvents(), IsEmpty());

    // Null is no transition, Buy was mapped to Null and Leave was not mapped; all three leave the
    // machine where it is.
    for (const Go ignored : {Go::Null, Go::Buy, Go::Leave}) machine.PerformTransition(ignored);
    EXPECT_EQ(machine.CurrentStateID(), Screen::Map);
    EXPECT_EQ(machine.PreviousStateID(), Screen::Null);

    machine.PerformTransition(Go::Play);
    machine.Update();
    EXPECT_THAT(TakeEvents(), ElementsAre("leave map for level", "enter level", "and deal", "play"));
}

}  // namespace
