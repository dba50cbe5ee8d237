// What each place in the game teaches and asks, and how hard it shall be.
#pragma once

#include <cstddef>
#include <vector>

#include "levels/LevelObjectiveType.h"

enum class Obstacle { None, Blockers, TwoTiers, Chains, TimedLetters, LettersTurnToStone, ThreeTiers };

// In a drawing of the board.
char SignOf(Obstacle obstacle);

struct Idea {
    std::size_t shape = 0;
    Obstacle obstacle = Obstacle::None;
    std::vector<LevelObjectiveType> asked;
    int targetValue = 0;  // of the first ten levels, which are written by hand
    int wordLength = 0;
    bool isPrefilled = false;
    bool isLesson = false;  // the first level with its obstacle
};
const Idea& IdeaOf(int levelIndex);

bool NeedsSpecialTile(LevelObjectiveType type);

// From 0 to 1: each island begins easily.
double DifficultyOf(int levelIndex);

// How many of casual players shall win it: fewer towards the end of an island, in waves over the islands.
double WantedWinRate(int levelIndex);

// How long it shall last, in moves; 0 where the course says what is asked.
int WantedMoves(int levelIndex);

bool IsHardLevel(int levelIndex);
