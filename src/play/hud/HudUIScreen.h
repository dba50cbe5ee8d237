// What stands above the board: the moves left and the objectives.
#pragma once

#include <vector>

#include "play/hud/LostMove.h"
#include "play/hud/MovesNumber.h"
#include "play/hud/ObjectiveHudItem.h"

class Notification;

class HudUIScreen : public Component {
  public:
    static constexpr int PANIC_MOVES_LEFT = 5;

    static HudUIScreen* Current();

    Handle<Label> txtConstraintValue;
    Handle<MovesNumber> movesNumber;
    Handle<LostMove> lostMove;
    std::vector<Handle<ObjectiveHudItem>> objectiveHudItems;

    // None where it has no counter of its own.
    const Object* PlaceOfObjective(int index) const;
    // The start sequence reveals them when the player has seen what is asked.
    void ShowObjectives();

    void OnCreate() override;
    static void Describe(Class<HudUIScreen>& c);

  private:
    void OnGameStart();
    void OnMovesChanged(const Notification& note);
    void OnObjectiveChanged(const Notification& note);
    void OnWordDoesNotExist();
    Routine ExplainLostMoveOnce();
    void ShowMoves(int movesLeft);
    void StrikeMoves();
    void ArrangeObjectives(std::size_t count);

    int shownMoves = 0;
    RoutineId explanation;
};
