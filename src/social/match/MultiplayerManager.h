// A match of two players who decipher each other's words, in a room of their own. The game makes no such manager: no
// network of rooms is there for players yet. The developers' tools do, on a desk, and friends' cards offer a duel then.
//
// Whatever happens to the line, a match ends: each wait has its time, and whoever is left alone has won.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "publisher_sdk/vendors/RoomNetwork.h"
#include "social/match/MatchLine.h"
#include "social/match/MatchStates.h"
#include "social/match/MatchTrouble.h"
#include "social/questions/GetRandomOnlinePlayer.h"

class Notification;

class MultiplayerManager : public SingleInstance<MultiplayerManager>, private Quorvane::RoomGuest {
  public:
    static constexpr int LEVEL_NUMBER_WHEN_TO_ENABLE = 30;
    static constexpr int MAX_PLAYERS = 2;
    // In seconds of real time.
    static constexpr double WAIT_JOIN_ROOM_TIMEOUT = 20;
    static constexpr double WAIT_PLAYER_ACCEPT_TIMEOUT = 60;
    static constexpr double WAIT_PLAYER_REJOIN_TIMEOUT = 50;
    static constexpr double MIN_TIME_BETWEEN_FORFEIT_DIALOGS = 20;

    static bool IsMultiplayerEnabled();  // for who has won enough levels
    static bool IsSpecialOfferAvailable();
    static void SetSpecialOfferAvailable(bool isAvailable);

    // ---- how it stands

    MultiplayerGameState CurrentState() const { return states->CurrentStateID(); }
    bool IsPlayingAMultiplayerGame() const { return CurrentState() != MultiplayerGameState::NotPlaying; }
    bool IsMyTurnToSendWord() const { return CurrentState() == MultiplayerGameState::PlayingAndMyTurnToSendWord; }
    bool CanPlay() const;  // both are in the room
    const std::string& OpponentName() const { return opponentName; }
    const std::string& LastWordSent() const { return lastWordSent; }
    const std::string& WordToDecipher() const { return wordToDecipher; }
    bool LocalPlayerHasWon() const { return localPlayerHasWon; }
    int OpponentScore() const { return opponentScore; }
    int GetOpponentObjectiveActualValue(int index) const;

    // ---- the way into a room

    struct Match {
        std::string opponent;  // both by their numbers at the game server
        std::string self;
        int levelIndex = 0;
        MultiplayerMode mode = MultiplayerMode::Decipher;
        bool allowsPowerups = false;
    };
    static std::string NewRoomName(const Match& match);
    // Somebody who plays right now. Nothing: nobody does, or the server can't be asked.
    void GetRandomOnlinePlayer(const std::function<void(const std::optional<OnlinePlayer>&)>& onCompleted);

    // Challenges the opponent. Its name; empty during another match.
    std::string CreateRoom(const Match& match);
    // From here on a challenge comes as a question to the player.
    void LookForChallenges();

    // ---- words, in the code of the levels

    bool SendWord(const std::string& word);  // false: it isn't the player's turn, or no such word exists
    bool Decipher(const std::string& word);  // any word of the same letters

    // ---- how it ends

    void Win();
    void Forfeit();  // or take the challenge back

    // As if the line had broken. It is mended by itself.
    void LoseConnection() { network->Disconnect(); }

    void OnBegin() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    using State = MultiplayerGameState;
    using Transition = MultiplayerGameTransition;
    using Event = MultiplayerGameEvent;

    void Perform(Transition transition) { states->PerformTransition(transition); }
    bool IsInMatch() const { return IsMatchRunning(CurrentState()); }

    // ---- the line
    void LeaveRoomAndDisconnect();
    void WaitForOwnLine();
    void StartTimeOutOperation(double timeOut, std::function<void()> onTimeOut);
    void StopTimeOutOperation() { Stop(timeOutOperation); }

    void OnConnected() override;
    void OnFailedToConnect() override { OnConnectionFail(); }
    void OnConnectionFail() override;
    void OnCreatedRoom() override;
    void OnJoinedRoom() override;
    void OnRefusedRoom() override;
    void OnLeftRoom() override { OnRefusedRoom(); }
    void OnRoomsChanged() override;
    void OnPlayersChanged() override;
    void OnRaisedEvent(int eventCode, const std::string& content, const std::string& senderId) override;

    // ---- between the two
    void SetOpponentNameFromFbId(const std::string& facebookId);
    const Quorvane::RoomPlayer* Opponent() const;
    void EnterRoom();
    void AskForInterest(const Quorvane::RoomInfo& challenge);
    void Answer(bool isInterested);
    bool SpeaksAnotherLanguage() const;
    void Begin(Transition transition);
    void SendEventAndCache(Event event, const std::string& content = {});
    void RemoveEventFromCache(Event event, const std::string& content);
    void SendEventButDoNotCache(Event event, const std::string& content = {});
    void ReceivedWord(const std::string& word);
    void TakeObjective(const std::string& content);
    void OnPlayerStartedPlaying();
    void OnUpdatedScore(const Notification& note);

    // ---- the end
    void LostMatch();
    void OtherPlayerForfeited();
    void CancelMultiplayerLevel();
    void TooLateToJoin();
    void RoomGotDestroyedAfterReconnecting();
    void ShowConnectionErrorAndGoBacktoLobby(MatchError error);
    void ShowDifferentLanguagesErrorAndCancel();
    void EndWith(Transition transition);
    Routine ShowYouForfeitDialog(std::string opponent);
    void OnAbortedGame();
    void OnGameLost();
    void OnViewingMap() { Perform(Transition::FinishedViewingGameOverScreen); }

    static bool HasAlreadyJoinedRoom(const std::string& roomId);
    static void RememberRoom(const std::string& roomId);

    std::unique_ptr<Quorvane::RoomNetwork> network;
    std::unique_ptr<MatchLine> line;
    std::unique_ptr<MatchStates> states;
    RoutineId timeOutOperation;

    std::string roomName;  // also to come back to
    std::string opponentName;
    bool isOpponentAway = false;
    bool isAway = false;  // the player's own line is broken
    double lastForfeit = -MIN_TIME_BETWEEN_FORFEIT_DIALOGS;

    std::string lastWordSent;
    std::string wordToDecipher;
    bool localPlayerHasWon = false;
    int opponentScore = 0;
    std::array<int, 3> opponentObjectives{};
    std::array<int, 3> toldObjectives{};
};
