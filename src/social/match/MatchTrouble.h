// How a match ends before its time, or doesn't begin, and what the player reads then.
#pragma once

#include <functional>
#include <string>

enum class MatchTrouble {
    OtherForfeited,
    YouForfeited,
    TooLateToJoin,
    RoomDestroyed,
    ConnectionError,
    DifferentLanguages
};

// Their numbers stand in the message.
enum class MatchError {
    CreatingRoom = 1,
    JoiningRoom,
    JoiningRoomTimeout,
    CreatingChallenge,
    DisconnectedFromInternet
};

// `about` is the opponent's name.
void Tell(MatchTrouble trouble, const std::string& about, const std::function<void()>& onClose = {});
void Tell(MatchError error);
