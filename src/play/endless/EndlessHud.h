// How the endless mode looks: what it shows around the board, and what of a level it hides.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/text/Label.h"

class EndlessHud : public Component {
  public:
    static constexpr float OFFSCREEN_PHOENIX_POS_X = 900;

    std::vector<Handle<Object>> shown;
    std::vector<Handle<Object>> hidden;  // moves, score and goals
    Handle<Panel> sign;                  // the number of the round
    Handle<Label> roundLabel;
    Handle<Object> phoenixGodThinking;
    Handle<Panel> board;  // dim while words are compared

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<EndlessHud>& c);

  private:
    void OnGameStart();
    void MovePhoenix(bool isOnStage);

    int shownRound = 0;
    bool isPhoenixShown = false;
    int slide = 0;
};
