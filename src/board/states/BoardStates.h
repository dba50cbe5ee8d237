// What the board does in each of its states.
#pragma once

class BoardStateMachine;
class TilePuzzleController;

void AddBoardStates(BoardStateMachine& machine, TilePuzzleController& level);
