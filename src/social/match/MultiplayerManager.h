// A match of two players who decipher each other's words. It sleeps: nothing starts one, and no network of rooms is
// there to play it in. What is settled already stands here, for whoever wakes it up.
#pragma once

#include <functional>
#include <string>

#include "engine/base/EnumNames.h"

enum class MultiplayerMode { Decipher };

// What two games tell each other. The numbers go over the network.
enum class MultiplayerGameEvent {
    Forfeit,
    OtherPlayerWon,
    DecipherWord,
    LevelObjectiveUpdate,
    ScoreUpdate,
    DecipheredWordIncorrectly,
    DecipheredWordCorrectly,
    AcceptedChallenge,
    RejectedChallenge,
    DifferentLanguagesAbort
};

// How a match ends before its time.
enum class MatchTrouble {
    OtherForfeited,
    YouForfeited,
    TooLateToJoin,
    RoomDestroyed,
    ConnectionError,
    DifferentLanguages
};

namespace MultiplayerManager {

constexpr int LEVEL_NUMBER_WHEN_TO_ENABLE = 30;
constexpr int MAX_PLAYERS = 2;

bool IsMultiplayerEnabled();  // for who has won enough levels

struct Match {
    std::string opponent;  // both by their numbers at the game server
    std::string self;
    int levelIndex = 0;
    MultiplayerMode mode = MultiplayerMode::Decipher;
    bool allowsPowerups = false;
};
std::string NewRoomName(const Match& match);

// Whose name isn't known is a mystery.
std::string OpponentName(const std::string& facebookId);
// `about` is the opponent's name, or the number of the error.
void Tell(MatchTrouble trouble, const std::string& about, const std::function<void()>& onClose = {});

// Rooms that were left are not entered again in a run.
bool HasAlreadyJoinedRoom(const std::string& roomId);
void RememberRoom(const std::string& roomId);
void ForgetRooms();

}  // namespace MultiplayerManager
