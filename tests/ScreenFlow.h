// The player is on one of the game's screens: on the map where nothing else is said.
#pragma once

#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"

struct ScreenFlow : ScreenFlowPort {
    explicit ScreenFlow(MenuState newState = MenuState::ViewingMap) : state(newState) {
        Port<ScreenFlowPort>::Register(this);
    }
    ~ScreenFlow() override { Port<ScreenFlowPort>::Register(nullptr); }
    MenuState CurrentState() const override { return state; }

    MenuState state;
};
