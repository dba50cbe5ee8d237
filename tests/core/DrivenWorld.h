// A world of its own for each test, on a clock that the test moves.
#pragma once

#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

class DrivenWorld : public testing::Test {
  protected:
    DrivenWorld() { Clock::DriveByHand(); }
    ~DrivenWorld() override { World::Clear(); }

    static void Frames(int count, double seconds = 0.1) {
        for (int i = 0; i < count; ++i) RunFrame(seconds);
    }
};
