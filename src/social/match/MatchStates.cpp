/*
 * Builds the state machine of a match from a table of steps and adds by rule what holds for
 * several states at once. The table has one branch for the challenger and one for the challenged.
 * Both lead into the same cycle of words, in which the two players' states mirror each other.
 */
#include "social/match/MatchStates.h"

#include <vector>

using enum MultiplayerGameState;
using Transition = MultiplayerGameTransition;

namespace {

struct Way {
    MultiplayerGameState from;
    Transition by;
    MultiplayerGameState to;
};
// The challenger starts with PlayingAndMyTurnToSendWord and the other with Playing, so one of them
// has the turn. After SentWord the first goes to Playing, while ReceivedWord and DecipheredWord
// bring the second to a turn of its own.
const Way ways[] = {
    {NotPlaying, Transition::RequestedCreationOfRoom, WaitingForCreationOfRoom},
    {WaitingForCreationOfRoom, Transition::ChallengedPlayer, WaitingForOtherPlayerToJoin},
    {WaitingForOtherPlayerToJoin, Transition::OtherPlayerJoined, PlayingAndMyTurnToSendWord},

    {NotPlaying, Transition::ReceivedChallenge, ConfirmingInterest},
    {ConfirmingInterest, Transition::ConfirmedInterest, JoiningRoom},
    {ConfirmingInterest, Transition::RejectedChallenge, RejectingChallenge},
    {JoiningRoom, Transition::Joined, Playing},

    {PlayingAndMyTurnToSendWord, Transition::WaitForWordToSend, WaitingToSendWord},
    {WaitingToSendWord, Transition::WordInvalid, PlayingAndMyTurnToSendWord},
    {WaitingToSendWord, Transition::SentWord, Playing},
    {Playing, Transition::ReceivedWord, Deciphering},
    {Deciphering, Transition::DecipheredWord, PlayingAndMyTurnToSendWord},

    {ViewingGameOverScreen, Transition::FinishedViewingGameOverScreen, NotPlaying},
};

}  // namespace

bool IsMatchRunning(MultiplayerGameState state) {
    return state == Playing || state == PlayingAndMyTurnToSendWord || state == WaitingToSendWord ||
           state == Deciphering;
}

std::unique_ptr<MatchStates> MakeMatchStates(std::function<void(MultiplayerGameState)> onChanged) {
    auto states = std::make_unique<MatchStates>("MultiplayerManager", std::move(onChanged));
    for (const auto& [id, name] : enumMembers<MultiplayerGameState>) {
        if (id == Null) continue;
        MatchStates::State state(id);
        for (const Way& way : ways) {
            if (way.from == id) state.AddTransition(way.by, way.to);
        }
        // A win or a loss leads past the game over screen; when the other one forfeits, the match
        // goes straight to NotPlaying.
        if (IsMatchRunning(id)) {
            state.AddTransition(Transition::Won, ViewingGameOverScreen);
            state.AddTransition(Transition::Lost, ViewingGameOverScreen);
            state.AddTransition(Transition::OtherPlayerForfeited, NotPlaying);
        }
        // RejectingChallenge has no row in the table, so this is its only way out.
        if (id != NotPlaying) state.AddTransition(Transition::Cancelled, NotPlaying);
        states->AddState(std::move(state));
    }
    return states;
}
