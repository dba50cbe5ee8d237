/*
 * Gives the board its behaviour while it waits for the player, when a pass without matches is
 * judged, and when the level has ended, and hands all states to the machine. Activated special
 * tiles and the moves bonus lead through falling tiles back to the check, which so runs again
 * until neither is left. The letters bonus goes straight to the win.
 */
#include "board/states/BoardStates.h"

#include "board/TilePuzzleController.h"
#include "board/states/BonusStates.h"
#include "board/states/DropTilesState.h"
#include "board/states/InitializeTilesState.h"
#include "board/states/ProcessTilesState.h"
#include "board/states/ShuffleTilesState.h"

namespace {

constexpr int mostLettersWithoutNotice = 15;
constexpr double secondsBeforeResult = 1;

class IdleState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override {
        level.isSwipingEnabled = true;
        level.ComeToRest();
        // The limit itself gives no notice: 15 letters stay silent, 16 are reported, and again on
        // each entry.
        if (level.grid.GetNumOfLettersOnBoard() > mostLettersWithoutNotice) {
            level.listener.Reached(LevelMoment::MoreThan15LettersOnScreen);
        }
        level.hints.ShowHint();
    }
    void OnExit() override {
        level.hints.StopHint();
        level.isSwipingEnabled = false;
    }
};

class GameCheckState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override {
        using Transition = TilePuzzleTransition;
        const Transition next = GameCheck();
        // Win and loss are handed to level.ending instead of being requested here.
        if (next == Transition::WinGame) {
            level.ending.ThrowOffBoard(Transition::WinGame);
        } else if (next == Transition::LoseGame) {
            level.ending.OfferToContinue();
        } else {
            level.SetTransition(next);
        }
    }

  private:
    // Called once per entry, because it may activate tiles as well as answer. Say the objectives
    // are met with 2 moves and a special tile left: the first check activates the tile and asks
    // for DropTiles, and a later one without special tiles answers MovesLeft. Once the moves are
    // at 0, letters on the board lead to their bonus, and an empty count to WinGame.
    TilePuzzleTransition GameCheck() {
        const int movesLeft = level.progress.Moves().movesLeft;
        if (!level.progress.AreAllObjectivesMet()) {
            return movesLeft <= 0 ? TilePuzzleTransition::LoseGame : TilePuzzleTransition::StillPlaying;
        }
        if (level.grid.GetSpecialTileCount() > 0) {
            level.ActivateSpecialTiles();
            return TilePuzzleTransition::DropTiles;
        }
        if (movesLeft > 0) return TilePuzzleTransition::MovesLeft;
        return level.grid.GetNumOfLettersOnBoard() > 0 ? TilePuzzleTransition::RemoveLettersAsBonus
                                                       : TilePuzzleTransition::WinGame;
    }
};

class GameEndedState : public BoardState {
  public:
    GameEndedState(TilePuzzleController& ownLevel, bool isWon) : BoardState(ownLevel), won(isWon) {}
    void OnEnter() override {
        level.listener.Reached(won ? LevelMoment::Won : LevelMoment::Lost);
        level.routines.Start(DecideSoon());
    }

  private:
    // The routine reads level and won through this state when it resumes, so the state must still
    // exist then.
    Routine DecideSoon() {
        co_await Seconds(secondsBeforeResult);
        level.ending.Decide(won);
    }

    bool won;
};

}  // namespace

// PerformTransition calls the states without a null check, so each state in its table needs an
// entry here.
void AddBoardStates(BoardStateMachine& machine, TilePuzzleController& level) {
    using ID = TilePuzzleStateID;
    machine.AddState(ID::PrefillTiles, std::make_unique<InitializeTilesState>(level));
    machine.AddState(ID::DropTiles, std::make_unique<DropTilesState>(level));
    machine.AddState(ID::ProcessTilesState, std::make_unique<ProcessTilesState>(level));
    machine.AddState(ID::ShuffleTiles, std::make_unique<ShuffleTilesState>(level));
    machine.AddState(ID::GameCheckState, std::make_unique<GameCheckState>(level));
    machine.AddState(ID::Idle, std::make_unique<IdleState>(level));
    machine.AddState(ID::MovesLeftState, std::make_unique<MovesLeftState>(level));
    machine.AddState(ID::GameLoseState, std::make_unique<GameEndedState>(level, false));
    machine.AddState(ID::GameWinState, std::make_unique<GameEndedState>(level, true));
    machine.AddState(ID::RemoveLettersAsBonusState, std::make_unique<RemoveLettersAsBonusState>(level));
}
