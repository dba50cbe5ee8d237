// The states of the board and what leads from one to the next.
#pragma once

enum class TilePuzzleStateID {
    NullStateID,
    Idle,
    ProcessTilesState,
    DropTiles,
    PrefillTiles,
    ShuffleTiles,
    MovesLeftState,
    GameCheckState,
    GameEndState,
    GameWinState,
    GameLoseState,
    RemoveLettersAsBonusState
};

enum class TilePuzzleTransition {
    NullTransition,
    ProcessTiles,
    FoundMatches,
    FoundNoMatches,
    DroppedTiles,
    PrefilledTiles,
    ShuffledTiles,
    NoMoreMatches,
    MovesLeft,
    RemovedMovesBonusTiles,
    StillPlaying,
    LoseGame,
    WinGame,
    CheckForNewMatches,
    DropTiles,
    ResumeLostGame,
    RemovedTiles,
    RemoveLettersAsBonus
};
