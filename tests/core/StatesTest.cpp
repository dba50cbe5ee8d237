#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "core/states/FSMSystem.h"
#include "core/states/OwnedFSMSystem.h"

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

    for (const Go ignored : {Go::Null, Go::Buy, Go::Leave}) machine.PerformTransition(ignored);
    EXPECT_EQ(machine.CurrentStateID(), Screen::Map);
    EXPECT_EQ(machine.PreviousStateID(), Screen::Null);

    machine.PerformTransition(Go::Play);
    machine.Update();
    EXPECT_THAT(TakeEvents(), ElementsAre("leave map for level", "enter level", "and deal", "play"));
}

struct Board {
    std::string name = "board";
};

struct Noting : OwnedFSMState<Board, Go, Screen> {
    Noting(Screen id, std::string ownLabel) : OwnedFSMState(id), label(std::move(ownLabel)) {}
    void OnEnter() override { events.push_back(owner->name + " enters " + label); }
    void OnExit() override { events.push_back("leaves " + label); }
    void OnUpdate() override {
        events.push_back("in " + label);
        fsm->PerformTransition(Go::Play);
    }
    std::string label;
};

TEST(OwnedFSMSystemTest, StatesWorkOnTheirOwner) {
    Board board;
    OwnedFSMSystem<Board, Go, Screen> machine(board);
    auto map = std::make_unique<Noting>(Screen::Map, "map");
    map->AddTransition(Go::Play, Screen::Level);
    machine.AddState(std::move(map));
    machine.AddState(std::make_unique<Noting>(Screen::Level, "level"));
    machine.AddState(std::make_unique<Noting>(Screen::Level, "another level"));
    EXPECT_THAT(TakeEvents(), IsEmpty());

    machine.StartFSM(true);
    machine.StateUpdate();
    machine.StateUpdate();
    machine.StopFSM(true);
    machine.StateUpdate();
    EXPECT_THAT(TakeEvents(), ElementsAre("board enters map", "in map", "leaves map", "board enters level", "in level",
                                          "leaves level"));
}

}  // namespace
