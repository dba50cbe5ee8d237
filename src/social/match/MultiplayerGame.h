// The words in which a match of two players is told: what can happen, how it stands, and what the games tell each
// other. The numbers of events go over the network.
#pragma once

#include "engine/base/EnumNames.h"

enum class MultiplayerMode { Decipher };

enum class MultiplayerGameState {
    Null,
    NotPlaying,
    WaitingForCreationOfRoom,
    WaitingForOtherPlayerToJoin,
    ConfirmingInterest,
    JoiningRoom,
    Playing,  // the other one looks for a word
    PlayingAndMyTurnToSendWord,
    WaitingToSendWord,
    Deciphering,
    ViewingGameOverScreen,
    RejectingChallenge
};

enum class MultiplayerGameTransition {
    Null,
    PlayWithBot,
    RequestedCreationOfRoom,
    ChallengedPlayer,
    ReceivedChallenge,
    OtherPlayerJoined,
    Joined,
    ConfirmedInterest,
    Cancelled,
    Lost,
    Won,
    WaitForWordToSend,
    WordInvalid,
    SentWord,
    ReceivedWord,
    DecipheredWord,
    FinishedViewingGameOverScreen,
    RejectedChallenge,
    OtherPlayerForfeited
};

enum class MultiplayerGameEvent {
    Forfeit,
    OtherPlayerWon,
    DecipherWord,          // the word
    LevelObjectiveUpdate,  // "1:5": how far the sender is with which goal
    ScoreUpdate,           // the sender's score
    DecipheredWordIncorrectly,
    DecipheredWordCorrectly,
    AcceptedChallenge,
    RejectedChallenge,
    DifferentLanguagesAbort
};

template <>
inline constexpr EnumMember<MultiplayerGameState> enumMembers<MultiplayerGameState>[] = {
    {MultiplayerGameState::Null, "NULL"},
    {MultiplayerGameState::NotPlaying, "NotPlaying"},
    {MultiplayerGameState::WaitingForCreationOfRoom, "WaitingForCreationOfRoom"},
    {MultiplayerGameState::WaitingForOtherPlayerToJoin, "WaitingForOtherPlayerToJoin"},
    {MultiplayerGameState::ConfirmingInterest, "ConfirmingInterest"},
    {MultiplayerGameState::JoiningRoom, "JoiningRoom"},
    {MultiplayerGameState::Playing, "Playing"},
    {MultiplayerGameState::PlayingAndMyTurnToSendWord, "PlayingAndMyTurnToSendWord"},
    {MultiplayerGameState::WaitingToSendWord, "WaitingToSendWord"},
    {MultiplayerGameState::Deciphering, "Deciphering"},
    {MultiplayerGameState::ViewingGameOverScreen, "ViewingGameOverScreen"},
    {MultiplayerGameState::RejectingChallenge, "RejectingChallenge"}};
