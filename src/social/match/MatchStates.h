// How a match goes on. One player at a time looks for a word; the other one deciphers it, and is next.
#pragma once

#include <functional>
#include <memory>

#include "core/states/FSMSystem.h"
#include "social/match/MultiplayerGame.h"

using MatchStates = FSMSystem<MultiplayerGameTransition, MultiplayerGameState>;

std::unique_ptr<MatchStates> MakeMatchStates(std::function<void(MultiplayerGameState)> onChanged);

// Both players have said yes, and nobody has won yet.
bool IsMatchRunning(MultiplayerGameState state);
