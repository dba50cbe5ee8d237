/*
 * Leads a match of two players from the challenge to its end. Calls from the game and answers from
 * the network both arrive here, are weighed against the current state and move it on by a
 * transition. The way into a room runs through EnterRoom and OnConnected, which picks creating or
 * joining by the state and roomName, so both must be set before. One timeout serves all waits, and
 * a new one replaces the old. An event that ends a match is raised before the room is left.
 */
#include "social/match/MultiplayerManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "play/hud/OpponentCount.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "social/account/SocialManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(MultiplayerManager);

using Quorvane::RoomMemory;
using Quorvane::RoomNetwork;

namespace {

constexpr const char* roomsKey = "AlreadyJoinedRoomIds";
constexpr const char* specialOfferKey = "IsMultiplayerSpecialOfferAvailable";

bool IsInLevel() { return LevelView::CurrentLevel() != nullptr; }

void LeaveLevel() {
    if (IsInLevel()) Port<ScreenFlowPort>::Get().AbortGame(MenuTransition::ExitToMap);
}

std::string Sorted(std::string letters) {
    std::ranges::sort(letters);
    return letters;
}

// The board looks at how the level stands only once it is at rest.
Routine LoseLevel() {
    co_await Until([] { return !IsInLevel() || LevelView::CurrentLevel()->player.IsAwaited(); });
    // Asked again, because the wait also ends when the level is gone, and then there is no board
    // to throw off.
    if (IsInLevel()) LevelView::CurrentLevel()->ending.ThrowOffBoard(TilePuzzleTransition::LoseGame);
}

}  // namespace

bool MultiplayerManager::IsMultiplayerEnabled() {
    return StatsManager::NumOfLevelsCompleted() >= LEVEL_NUMBER_WHEN_TO_ENABLE;
}

bool MultiplayerManager::IsSpecialOfferAvailable() { return QXPrefs::GetInt(specialOfferKey, 1) == 1; }
void MultiplayerManager::SetSpecialOfferAvailable(bool isAvailable) { QXPrefs::SetInt(specialOfferKey, isAvailable); }

void MultiplayerManager::OnBegin() {
    QXPrefs::SetString(roomsKey, "");
    QXPrefs::Save();
    network = RoomNetwork::Make(*this, *this);
    // Holds a reference to the network, which must therefore exist first and outlive it.
    line = std::make_unique<MatchLine>(*this, *network);
    states = MakeMatchStates(
        [](State state) { NotificationCenter::Post(NotificationType::MultiplayerGameChangedState, state); });
    NotificationCenter::AddListener({this, &MultiplayerManager::OnAbortedGame}, NotificationType::AbortedGame);
    NotificationCenter::AddListener({this, &MultiplayerManager::OnGameLost}, NotificationType::GameLost);
    NotificationCenter::AddListener({this, &MultiplayerManager::Win}, NotificationType::GameWon);
    NotificationCenter::AddListener({this, &MultiplayerManager::OnViewingMap}, NotificationType::ViewingMap);
    NotificationCenter::AddListener({this, &MultiplayerManager::OnUpdatedScore}, NotificationType::UpdatedScore);
    NotificationCenter::AddListener({this, &MultiplayerManager::OnPlayerStartedPlaying},
                                    NotificationType::PlayerStartedPlaying);
}

// ---- the line

void MultiplayerManager::OnApplicationPause(bool isPaused) {
    line->OnApplicationPause(isPaused);
    // The line is made anew after a pause, and the match ends unless the room is joined again in
    // time.
    if (!isPaused && IsInMatch()) WaitForOwnLine();
}

void MultiplayerManager::LeaveRoomAndDisconnect() {
    // With an empty name OnConnected joins nothing, so a later connection doesn't lead back into
    // the old room.
    roomName.clear();
    StopTimeOutOperation();
    line->LeaveRoomAndDisconnect();
}

void MultiplayerManager::StartTimeOutOperation(double timeOut, std::function<void()> onTimeOut) {
    StopTimeOutOperation();
    // The lambda captures nothing and takes its values as parameters: those live on in the
    // routine's frame, while captures would go with the lambda when this method returns.
    const auto wait = [](double seconds, std::function<void()> then) -> Routine {
        co_await RealSeconds(seconds);
        then();
    };
    timeOutOperation = Start(wait(timeOut, std::move(onTimeOut)));
}

// Reached on a first connection and again after a break. In a match the name is still set, so the
// same room is joined again. While ConfirmingInterest the name is set too, but the player hasn't
// answered yet. Somebody who only looks for challenges has no name and stays outside.
void MultiplayerManager::OnConnected() {
    if (CurrentState() == State::WaitingForCreationOfRoom) {
        network->CreateRoom(roomName, MAX_PLAYERS);
    } else if (!roomName.empty() && CurrentState() != State::ConfirmingInterest) {
        network->JoinRoom(roomName);
    }
}

// A running match waits for its players to come back.
void MultiplayerManager::OnConnectionFail() {
    if (CurrentState() == State::ConfirmingInterest) return;  // the player's answer connects again
    if (!IsInMatch()) return ShowConnectionErrorAndGoBacktoLobby(MatchError::DisconnectedFromInternet);
    WaitForOwnLine();
}

void MultiplayerManager::WaitForOwnLine() {
    // A pause and a broken line may both report the same absence; only the first starts the wait,
    // so later ones can't prolong it.
    if (std::exchange(isAway, true)) return;
    StartTimeOutOperation(WAIT_PLAYER_REJOIN_TIMEOUT, [this] { RoomGotDestroyedAfterReconnecting(); });
}

void MultiplayerManager::OnCreatedRoom() {
    // The creation may have been cancelled or timed out meanwhile; then the room isn't wanted any
    // more.
    if (CurrentState() != State::WaitingForCreationOfRoom) return LeaveRoomAndDisconnect();
    Perform(Transition::ChallengedPlayer);
    StartTimeOutOperation(WAIT_PLAYER_ACCEPT_TIMEOUT, [this] { TooLateToJoin(); });
}

void MultiplayerManager::OnJoinedRoom() {
    if (IsInMatch()) {  // again
        isAway = isOpponentAway = false;
        return StopTimeOutOperation();
    }
    if (CurrentState() == State::RejectingChallenge) {
        SendEventAndCache(Event::RejectedChallenge);
        LeaveRoomAndDisconnect();
        return Perform(Transition::Cancelled);
    }
    if (CurrentState() != State::JoiningRoom) return;
    if (!Opponent()) return TooLateToJoin();
    if (SpeaksAnotherLanguage()) {
        SendEventAndCache(Event::DifferentLanguagesAbort);
        return ShowDifferentLanguagesErrorAndCancel();
    }
    // On this event the challenger begins as well, with the first turn.
    SendEventAndCache(Event::AcceptedChallenge);
    Begin(Transition::Joined);
}

// What a refusal means depends on why the room was wanted: creating it failed, the room of a
// running match is gone, or the challenge has lapsed.
void MultiplayerManager::OnRefusedRoom() {
    if (CurrentState() == State::WaitingForCreationOfRoom) {
        ShowConnectionErrorAndGoBacktoLobby(MatchError::CreatingRoom);
    } else if (IsInMatch()) {
        RoomGotDestroyedAfterReconnecting();
    } else if (CurrentState() == State::RejectingChallenge) {
        CancelMultiplayerLevel();  // nobody waits for the answer any more
    } else if (IsPlayingAMultiplayerGame()) {
        TooLateToJoin();
    }
}

// ---- the way into a room

std::string MultiplayerManager::NewRoomName(const Match& match) {
    // If player 3 challenges player 7 to level index 12 without powerups, the name is
    // 7_3_12_0_False_ and a random number. The opponent must stand first, as OnRoomsChanged looks
    // there; the number lets a repeated challenge differ from a remembered one.
    return Text(match.opponent, "_", match.self, "_", match.levelIndex, "_", static_cast<int>(match.mode), "_",
                match.allowsPowerups ? "True" : "False", "_", 1 + Random::Below(99999));
}

bool MultiplayerManager::HasAlreadyJoinedRoom(const std::string& roomId) {
    return std::ranges::count(RemoteValues::Split(QXPrefs::GetString(roomsKey)), roomId) > 0;
}

void MultiplayerManager::RememberRoom(const std::string& roomId) {
    const std::string rooms = QXPrefs::GetString(roomsKey);
    QXPrefs::SetString(roomsKey, rooms.empty() ? roomId : Text(rooms, ",", roomId));
    QXPrefs::Save();
}

void MultiplayerManager::GetRandomOnlinePlayer(
    const std::function<void(const std::optional<OnlinePlayer>&)>& onCompleted) {
    // The leading colons choose the free function; the bare name would be this method.
    Ask<OnlinePlayer>(*this, ::GetRandomOnlinePlayer(SocialManager::ServerUserId()), onCompleted);
}

// Whose name isn't known is a mystery.
void MultiplayerManager::SetOpponentNameFromFbId(const std::string& facebookId) {
    const std::string name = SocialManager::Instance()->GetFriendFirstNameForId(facebookId);
    opponentName = name.empty() ? Localization::Get("multiplayer.randomOpponent") : StringExtension::ToUpper(name);
}

std::string MultiplayerManager::CreateRoom(const Match& match) {
    if (IsPlayingAMultiplayerGame() || match.self.empty() || match.opponent.empty()) return {};
    // State and name come before EnterRoom, which may call OnConnected at once and needs both. The
    // caller gets an empty name when nothing was begun.
    Perform(Transition::RequestedCreationOfRoom);
    roomName = NewRoomName(match);
    // Stands until Begin finds a name among the opponent's properties.
    SetOpponentNameFromFbId({});
    StartTimeOutOperation(WAIT_JOIN_ROOM_TIMEOUT,
                          [this] { ShowConnectionErrorAndGoBacktoLobby(MatchError::CreatingRoom); });
    EnterRoom();
    return roomName;
}

// At once, or as soon as the line stands.
void MultiplayerManager::EnterRoom() { line->IsReady() ? OnConnected() : line->Connect(); }

void MultiplayerManager::LookForChallenges() {
    if (!IsPlayingAMultiplayerGame()) line->Connect();
}

// The name of a room begins with the one whom it waits for.
void MultiplayerManager::OnRoomsChanged() {
    if (IsPlayingAMultiplayerGame() || line->Self().empty()) return;
    for (const Quorvane::RoomInfo& room : network->Rooms()) {
        // The underscore keeps player 12 from taking a room meant for 123. The loop ends at the
        // first fit, because one question is put at a time.
        if (room.name.starts_with(line->Self() + "_") && !HasAlreadyJoinedRoom(room.name)) return AskForInterest(room);
    }
}

void MultiplayerManager::AskForInterest(const Quorvane::RoomInfo& challenge) {
    const auto name = challenge.host.properties.find("name");
    SetOpponentNameFromFbId(name == challenge.host.properties.end() ? "" : name->second);
    roomName = challenge.name;
    // Remembered before the answer, so the next change of rooms doesn't bring the same question
    // again, whatever the player says.
    RememberRoom(roomName);
    Perform(Transition::ReceivedChallenge);
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "multiplayer.challengePrompt.title",
                                             .textKey = opponentName,
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk = [this] { Answer(true); },
                                             .onCancel = [this] { Answer(false); }});
}

// The other one hears it in the room, either way.
void MultiplayerManager::Answer(bool isInterested) {
    // The dialog may still stand when the state has moved on; its answer then counts for nothing.
    if (CurrentState() != State::ConfirmingInterest) return;
    // Has to come before EnterRoom: OnConnected joins no room while ConfirmingInterest.
    Perform(isInterested ? Transition::ConfirmedInterest : Transition::RejectedChallenge);
    // Somebody who accepted reads of the failure; a refusal that can't be delivered is dropped
    // without a dialog.
    StartTimeOutOperation(WAIT_JOIN_ROOM_TIMEOUT, [this, isInterested] {
        isInterested ? ShowConnectionErrorAndGoBacktoLobby(MatchError::JoiningRoomTimeout) : CancelMultiplayerLevel();
    });
    EnterRoom();
}

// ---- between the two

const Quorvane::RoomPlayer* MultiplayerManager::Opponent() const {
    const std::vector<Quorvane::RoomPlayer>& players = network->Players();
    const auto other = std::ranges::find_if(players, [this](const auto& one) { return one.id != line->Self(); });
    return other == players.end() ? nullptr : &*other;
}

bool MultiplayerManager::CanPlay() const {
    return network->CurrentState() == RoomNetwork::State::InRoom && network->Players().size() == MAX_PLAYERS;
}

// Needs an opponent in the room, which the caller checks first. One who names no language passes
// as speaking the same.
bool MultiplayerManager::SpeaksAnotherLanguage() const {
    const auto language = Opponent()->properties.find("language");
    return language != Opponent()->properties.end() && language->second != Localization::Language();
}

void MultiplayerManager::Begin(Transition transition) {
    // Otherwise the wait for an answer would run on and cancel the match.
    StopTimeOutOperation();
    isAway = isOpponentAway = localPlayerHasWon = false;
    lastWordSent.clear();
    wordToDecipher.clear();
    opponentScore = 0;
    opponentObjectives = toldObjectives = {};
    if (const Quorvane::RoomPlayer* opponent = Opponent()) {
        const auto name = opponent->properties.find("name");
        if (name != opponent->properties.end()) SetOpponentNameFromFbId(name->second);
    }
    // Last, so whoever hears of the new state finds the values of the new match.
    Perform(transition);
}

// For a while the place of somebody whose line is broken is kept. Whoever has left without a word has given up.
void MultiplayerManager::OnPlayersChanged() {
    if (!IsInMatch()) return;
    const Quorvane::RoomPlayer* opponent = Opponent();
    if (!opponent) return OtherPlayerForfeited();
    if (std::exchange(isOpponentAway, !opponent->isHere) == isOpponentAway) return;
    if (!isOpponentAway) return StopTimeOutOperation();
    StartTimeOutOperation(WAIT_PLAYER_REJOIN_TIMEOUT, [this] { OtherPlayerForfeited(); });
}

// Answers, words and the end of a match go this way; scores, goals and wrong guesses go without
// memory.
void MultiplayerManager::SendEventAndCache(Event event, const std::string& content) {
    network->RaiseEvent(static_cast<int>(event), content, RoomMemory::Add);
}
void MultiplayerManager::RemoveEventFromCache(Event event, const std::string& content) {
    network->RaiseEvent(static_cast<int>(event), content, RoomMemory::Remove);
}
void MultiplayerManager::SendEventButDoNotCache(Event event, const std::string& content) {
    network->RaiseEvent(static_cast<int>(event), content, RoomMemory::None);
}

// A code without a case does nothing, so an unknown event is ignored.
void MultiplayerManager::OnRaisedEvent(int eventCode, const std::string& content, const std::string&) {
    switch (static_cast<Event>(eventCode)) {
        case Event::AcceptedChallenge:
            // A second acceptance would otherwise reset a running match.
            if (CurrentState() == State::WaitingForOtherPlayerToJoin) Begin(Transition::OtherPlayerJoined);
            return;
        case Event::RejectedChallenge:
            if (CurrentState() == State::WaitingForOtherPlayerToJoin) TooLateToJoin();
            return;
        case Event::DifferentLanguagesAbort:
            return ShowDifferentLanguagesErrorAndCancel();
        case Event::Forfeit:
            return OtherPlayerForfeited();
        case Event::OtherPlayerWon:
            return LostMatch();
        case Event::DecipherWord:
            return ReceivedWord(content);
        case Event::DecipheredWordCorrectly:
            RemoveEventFromCache(Event::DecipherWord, lastWordSent);
            return NotificationCenter::Post(NotificationType::DecipheredWord, true);
        case Event::DecipheredWordIncorrectly:
            return NotificationCenter::Post(NotificationType::DecipheredWord, false);
        case Event::ScoreUpdate:
            // An unreadable number leaves the last score as it is.
            opponentScore = ReadNumber(content).value_or(opponentScore);
            return NotificationCenter::Post(NotificationType::UpdateOtherPlayerScore, opponentScore);
        case Event::LevelObjectiveUpdate:
            return TakeObjective(content);
    }
}

bool MultiplayerManager::SendWord(const std::string& word) {
    if (!IsMyTurnToSendWord()) return false;
    Perform(Transition::WaitForWordToSend);
    const WordMatcher* words = WordMatcher::Find();
    // Without a matcher no word is valid. The turn then comes back through WordInvalid, and the
    // player may try another.
    if (!words || !words->IsWordValid(word)) {
        Perform(Transition::WordInvalid);
        return false;
    }
    // Kept so that the word can be removed from the room's memory once it is deciphered.
    lastWordSent = word;
    SendEventAndCache(Event::DecipherWord, word);
    Perform(Transition::SentWord);
    return true;
}

void MultiplayerManager::ReceivedWord(const std::string& word) {
    // A word that comes twice, or out of turn, must not replace the one being deciphered.
    if (CurrentState() != State::Playing) return;
    wordToDecipher = word;
    Perform(Transition::ReceivedWord);
    NotificationCenter::Post(NotificationType::ReceivedAnagram, word);
}

bool MultiplayerManager::Decipher(const std::string& word) {
    if (CurrentState() != State::Deciphering) return false;
    const WordMatcher* words = WordMatcher::Find();
    // Another valid word from the same letters counts too: for stone, notes can be accepted, as
    // both sort to enost. The sent word itself passes without a matcher.
    const bool isOther = words && words->IsWordValid(word) && Sorted(word) == Sorted(wordToDecipher);
    if (word != wordToDecipher && !isOther) {
        SendEventButDoNotCache(Event::DecipheredWordIncorrectly);
        return false;
    }
    SendEventAndCache(Event::DecipheredWordCorrectly);
    Perform(Transition::DecipheredWord);
    return true;
}

int MultiplayerManager::GetOpponentObjectiveActualValue(int index) const {
    const bool isThere = index >= 0 && index < std::ssize(opponentObjectives);
    return isThere ? opponentObjectives[static_cast<std::size_t>(index)] : 0;
}

// The content 1:5 sets goal 1 to 5. Without a colon, with something unreadable on either side or
// with an index out of range nothing changes.
void MultiplayerManager::TakeObjective(const std::string& content) {
    const std::size_t colon = content.find(':');
    if (colon == content.npos) return;
    const std::optional<int> index = ReadNumber(content.substr(0, colon));
    const std::optional<int> actual = ReadNumber(content.substr(colon + 1));
    if (!index || !actual || *index < 0 || *index >= std::ssize(opponentObjectives)) return;
    opponentObjectives[static_cast<std::size_t>(*index)] = *actual;
    NotificationCenter::Post(NotificationType::UpdateObjectiveMultiplayerHUD,
                             OpponentProgress{.objective = *index, .actual = *actual});
}

// Whoever begins a level sees how far the other one is already.
void MultiplayerManager::OnPlayerStartedPlaying() {
    if (!IsInMatch()) return;
    NotificationCenter::Post(NotificationType::UpdateOtherPlayerScore, opponentScore);
    for (std::size_t i = 0; i < opponentObjectives.size(); ++i) {
        NotificationCenter::Post(NotificationType::UpdateObjectiveMultiplayerHUD,
                                 OpponentProgress{.objective = static_cast<int>(i), .actual = opponentObjectives[i]});
    }
}

// What changes without points is told with the next ones.
void MultiplayerManager::OnUpdatedScore(const Notification& note) {
    if (!IsInMatch() || !IsInLevel()) return;
    SendEventButDoNotCache(Event::ScoreUpdate, Text(note.Get<int>()));
    const std::vector<ObjectiveProgress>& goals = LevelView::CurrentLevel()->progress.objectives.All();
    for (std::size_t i = 0; i < std::min(goals.size(), toldObjectives.size()); ++i) {
        // Stores the new value and compares the one told before: after 3, a goal at 4 is sent, and
        // the next call at 4 is silent.
        if (std::exchange(toldObjectives[i], goals[i].actual) == goals[i].actual) continue;
        SendEventButDoNotCache(Event::LevelObjectiveUpdate, Text(i, ":", toldObjectives[i]));
    }
}

// ---- the end

// On the map nobody views the screen of a lost or won level.
void MultiplayerManager::EndWith(Transition transition) {
    // From here on the match no longer counts as running, so a second cause for its end is
    // ignored. In a level the state stays at ViewingGameOverScreen; outside one it goes on to
    // NotPlaying at once.
    Perform(transition);
    if (!IsInLevel()) Perform(Transition::FinishedViewingGameOverScreen);
    LeaveRoomAndDisconnect();
}

void MultiplayerManager::Win() {
    if (!IsInMatch()) return;
    localPlayerHasWon = true;
    // Raised before EndWith, which leaves the room; the other side answers with LostMatch.
    SendEventAndCache(Event::OtherPlayerWon);
    EndWith(Transition::Won);
}

void MultiplayerManager::LostMatch() {
    if (!IsInMatch()) return;
    if (IsInLevel()) Start(LoseLevel());
    EndWith(Transition::Lost);
}

void MultiplayerManager::Forfeit() {
    // Before a match has begun there is nothing to lose, so it is merely cancelled.
    if (!IsInMatch()) return CancelMultiplayerLevel();
    SendEventAndCache(Event::Forfeit);
    // The routine takes the name by value, since opponentName may change during its wait.
    Start(ShowYouForfeitDialog(opponentName));
    EndWith(Transition::Lost);
}

// Once the map is there again.
Routine MultiplayerManager::ShowYouForfeitDialog(std::string opponent) {
    co_await RealSeconds(1.1);
    Tell(MatchTrouble::YouForfeited, opponent);
}

// A level that is given up tells so before it is lost.
void MultiplayerManager::OnAbortedGame() {
    if (IsInMatch()) Forfeit();
}

void MultiplayerManager::OnGameLost() {
    if (!IsInMatch()) return;
    // Losing one's own level gives up the match: the other side hears Forfeit and is treated as
    // the winner.
    SendEventAndCache(Event::Forfeit);
    EndWith(Transition::Lost);
}

// The state changes first: what follows here isn't the end of a match any more.
void MultiplayerManager::OtherPlayerForfeited() {
    if (!IsInMatch()) return;
    Perform(Transition::OtherPlayerForfeited);
    localPlayerHasWon = true;
    // Remembers each forfeit, also one without a dialog, so of several in quick succession only
    // the first is shown.
    const double before = std::exchange(lastForfeit, Clock::RealNow());
    if (lastForfeit - before >= MIN_TIME_BETWEEN_FORFEIT_DIALOGS) Tell(MatchTrouble::OtherForfeited, opponentName);
    if (IsInLevel()) NotificationCenter::Post(NotificationType::GameWon);
    LeaveLevel();
    LeaveRoomAndDisconnect();
}

// Raises no event; whoever has something to tell the other side does so before calling.
void MultiplayerManager::CancelMultiplayerLevel() {
    LeaveRoomAndDisconnect();
    Perform(Transition::Cancelled);
    NotificationCenter::Post(NotificationType::MultiplayerCancelledConnect);
}

// Serves both sides: the challenger after a refusal or a wait without an answer, the challenged
// one when the room is empty or can't be joined.
void MultiplayerManager::TooLateToJoin() {
    Tell(MatchTrouble::TooLateToJoin, opponentName);
    CancelMultiplayerLevel();
}

void MultiplayerManager::ShowConnectionErrorAndGoBacktoLobby(MatchError error) {
    Tell(error);
    CancelMultiplayerLevel();
}

void MultiplayerManager::ShowDifferentLanguagesErrorAndCancel() {
    // Both sides come here, the one who joined directly and the challenger through the event. An
    // event that arrives when all is over does nothing.
    if (!IsPlayingAMultiplayerGame()) return;
    Tell(MatchTrouble::DifferentLanguages, {}, IsMyTurnToSendWord() ? std::function<void()>(LeaveLevel) : nullptr);
    CancelMultiplayerLevel();
}

// Reached when the wait for the own line runs out or the room refuses a return. No event goes out,
// and the level is left only when the dialog closes.
void MultiplayerManager::RoomGotDestroyedAfterReconnecting() {
    if (!IsInMatch()) return;
    Tell(MatchTrouble::RoomDestroyed, opponentName, LeaveLevel);
    EndWith(Transition::Lost);
}
