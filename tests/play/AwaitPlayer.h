// Runs the level until it is the player's turn. A board that hangs fails the test and doesn't hold it up.
#pragma once

#include <gtest/gtest.h>

#include "board/TilePuzzleController.h"
#include "engine/run/Frame.h"
#include "play/board/LevelView.h"

inline void AwaitPlayer() {
    const auto isAwaited = [] { return LevelView::Current()->Level()->player.IsAwaited(); };
    for (int i = 0; i < 3000 && !isAwaited(); ++i) RunFrame(0.1);
    ASSERT_TRUE(isAwaited()) << "the board hangs";
}
