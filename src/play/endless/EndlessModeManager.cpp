/*
 * Runs the rules of the endless mode: whose turn it is, the rounds, the lives and the end. The
 * machine in fsm is also the sign that the mode is on: Play builds it and DeInit drops it. A
 * matched word moves it from the player to waiting, an idle board from there to thinking, and
 * entering that state starts the rival's turn. The comparison at its end calls SetLivesLeft and
 * NextRound, which set off announcements, offers and new boards as routines. Others learn of it
 * through the getters, the static questions and notifications.
 */
#include "play/endless/EndlessModeManager.h"

#include <algorithm>
#include <utility>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "creatures/CreatureStage.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "play/board/BoardTouch.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeTutorial.h"
#include "play/endless/UIEndlessOverDialog.h"
#include "play/hud/BoardDoor.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/MessagePayloads.h"
#include "ports/Port.h"
#include "ports/ScorePort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(EndlessModeManager);

using enum NotificationType;
using Mode = EndlessModeManager;

namespace {

constexpr std::string_view fastForward = "endless fast-forward";

}  // namespace

// ---- what others ask

bool Mode::IsEndlessEnabled() { return StatsManager::NumOfLevelsCompleted() >= LEVEL_NUMBER_WHEN_TO_ENABLE; }

bool Mode::IsPlayingEndlessMode() {
    const Mode* mode = Find();
    return mode && mode->fsm;
}

// DeInit leaves this flag alone, so the answer stays true after the machine is gone, until
// GameStart comes for a level that isn't endless.
bool Mode::HasJustPlayedEndlessMode() {
    const Mode* mode = Find();
    return mode && mode->hasJustPlayed;
}

// Waiting for the board to settle counts as the rival's turn too. Find is dereferenced only after
// the first question has shown that there is an instance.
bool Mode::IsPhoenixTurn() { return IsPlayingEndlessMode() && !Find()->Is(EndlessModeState::PlayerFormingWord); }

bool Mode::IsPhoenixWord() { return IsPlayingEndlessMode() && Find()->isComparing; }

bool Mode::HasNewBoard() { return IsPlayingEndlessMode() && Find()->isChangingLevel; }

bool Mode::HasPlayerToWait() {
    if (!IsPlayingEndlessMode()) return false;
    const Mode& mode = *Find();
    // The turn alone isn't enough: without a word from the rival, the machine is back at
    // PlayerFormingWord while isComparing is still set.
    return IsPhoenixTurn() || mode.isComparing || mode.isChangingLevel || mode.livesLeft == 0;
}

std::string Mode::RoundText() const {
    return StringExtension::ArabicFix(Format(Localization::Get("endlessMode.roundNumber"), {Text(roundNumber)}));
}

// ---- the mode begins and ends

void Mode::OnBegin() {
    // These hooks are static functions that look up the instance themselves, so they can be asked
    // at any time between games and simply answer false.
    CreatureStage::isOpponentsTurn = &Mode::IsPhoenixTurn;
    BoardTouch::isOpponentsBoard = &Mode::HasPlayerToWait;
    LevelLauncher::isEndless = &Mode::IsPlayingEndlessMode;
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &Mode::OnGameStart}, GameStart},
        {{this, &Mode::OnWordMatched}, WordMatched},
        {{this, &Mode::OnPuzzleIdle}, PuzzleIdleState},
        {{this, &Mode::OnAnsweredOffer}, UserProcessedOfferToContinuePlayingDialog},
        {{this, &Mode::OnGameLost}, GameLost},
        {{this, &Mode::OnBoardDoorClosed}, BoardDoorClosed},
        {{this, &Mode::DeInit}, LeftGameOverScreen},
        {{this, &Mode::DeInit}, AbortedGame},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
}

void Mode::OnDestroy() {
    // Another instance that goes away must not cut the hooks off from the one in use.
    if (IsTheInstance()) {
        CreatureStage::isOpponentsTurn = BoardTouch::isOpponentsBoard = LevelLauncher::isEndless = [] { return false; };
    }
    StopFastForward();
}

void Mode::Play() {
    // Ends the routines of an earlier game first, or they could go on counting rounds and lives in
    // the new one.
    DeInit();
    roundNumber = 0;
    nextLevelChange = CHANGE_LEVEL_THRESHOLD;
    livesLeft = MaxLives;
    hasJustPlayed = true;
    BuildMachine();
}

// Whatever is under way ends with it: the rival's turn, its spinner, and the haste.
void Mode::DeInit() {
    StopAll();
    StopFastForward();
    fsm = nullptr;
    // A search may still answer after the routines have stopped. With the number raised, its
    // answer no longer matches and is dropped.
    ++searches;
    isPhoenixOnStage = isComparing = isChangingLevel = false;
}

void Mode::BuildMachine() {
    using State = FSMState<EndlessModeTransition, EndlessModeState>;
    using enum EndlessModeState;
    using Then = EndlessModeTransition;
    // The states form a ring with one short cut: NoWordFound leads from thinking straight back to
    // the player. BoardIdled has a transition in two states only, to thinking after the player's
    // word and to the player after the rival's.
    fsm = std::make_unique<Machine>("endlessModeFSM");
    State player(PlayerFormingWord);
    player.AddTransition(Then::WordSubmitted, PhoenixWaitingForIdleBoard);
    fsm->AddState(std::move(player));
    State waiting(PhoenixWaitingForIdleBoard);
    waiting.AddTransition(Then::BoardIdled, PhoenixThinking);
    fsm->AddState(std::move(waiting));
    State thinking(PhoenixThinking);
    thinking.AddTransition(Then::PhoenixFoundWord, PhoenixFormingWord);
    thinking.AddTransition(Then::NoWordFound, PlayerFormingWord);
    thinking.DoBeforeEntering += [this] { Start(PlayPhoenixTurn()); };
    fsm->AddState(std::move(thinking));
    State forming(PhoenixFormingWord);
    forming.AddTransition(Then::BoardIdled, PlayerFormingWord);
    fsm->AddState(std::move(forming));
}

void Mode::Perform(EndlessModeTransition transition) {
    // The listeners stay registered between games, so an idle board in an ordinary level also
    // arrives here, with no machine to tell.
    if (fsm) fsm->PerformTransition(transition);
}

void Mode::OnGameStart() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level || !level->start.isEndless) {
        hasJustPlayed = false;
    } else if (fsm && !isChangingLevel) {
        // The first GameStart raises the round from 0 to 1 without counting a win. One that
        // arrives while the board is being changed is passed over, since NextRound has already
        // counted that round.
        NextRound(false);
    }
}

// A tap hurries on what can only be watched, but never a paused game.
void Mode::OnUpdate() {
    const bool hasToWatch = fsm && (canFastForward || isComparing);
    // Runs in every frame with nothing to watch, so the haste from a tap ends with the turn it was
    // meant for.
    if (!hasToWatch) return StopFastForward();
    if (Input::WasPressed() && Clock::Scale() > 0) Clock::HoldScale(fastForward, 3);
}

void Mode::StopFastForward() {
    canFastForward = false;
    Clock::ReleaseScale(fastForward);
}

// ---- rounds and lives

void Mode::NextRound(bool won) {
    // A draw comes here as not won and leaves the row of wins as it is. A lost round has already
    // cleared it in SetLivesLeft.
    if (won) SetConsecutiveWonRounds(consecutiveWonRounds + 1);
    ++roundNumber;
    // Only a win changes the board. If round 10 is reached by a draw or a loss, the change waits
    // for the next win.
    isChangingLevel = won && roundNumber >= nextLevelChange;
    Start(AnnounceRound());
}

Routine Mode::AnnounceRound() {
    co_await Seconds(0.5);
    // Buying new lives lets this go on through SetLivesLeft, so the next round isn't announced
    // while the offer is open.
    if (livesLeft == 0) co_await Until([&] { return livesLeft > 0; });  // whether there is a next one is being asked
    NotificationCenter::Post(EncouragePlayerFromLeftOfScreen, std::string_view(RoundText()));
    if (!isChangingLevel) co_return;
    co_await Seconds(1);
    // Counts from the round really reached: a change at round 12 puts the next one at 22 at the
    // earliest.
    nextLevelChange = roundNumber + CHANGE_LEVEL_THRESHOLD;
    co_await LoadNextRandomLevel();
}

// The scenery changes with the island of the level.
Routine Mode::LoadNextRandomLevel() {
    constexpr int firstLevelIndex = 5;
    int levelIndex = firstLevelIndex + Random::Below(GameConstants::NUM_OF_LEVELS - firstLevelIndex);
    // Index 9 becomes 8 and 14 becomes 13. The lowest index to be moved is 9, so the result never
    // falls below firstLevelIndex.
    if ((levelIndex + 1) % 5 == 0) --levelIndex;  // those hold a creature, or are hard

    if (BoardDoor* door = World::FindFirst<BoardDoor>()) door->Close();
    if (EndlessModeTutorial* tutorial = EndlessModeTutorial::Current()) tutorial->ShowRandomPhoenixForNextLevel();
    co_await Seconds(2);
    NotificationCenter::Post(KillLevel);
    LevelLauncher::Instance()->LaunchLevelForEndless(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex));
    // The door is looked up again, because the level has been replaced since the first lookup.
    if (BoardDoor* door = World::FindFirst<BoardDoor>()) door->Open();
    isChangingLevel = false;
    NotificationCenter::Post(PlayerStartedPlaying);
}

// Clamping comes first, so a life gained at MaxLives changes nothing and posts nothing. A loss
// from 3 to 2 posts 3, the number of the heart that went out, and ends the row of wins. Going from
// 0 to 3 announces lives 1, 2 and 3 one after the other.
void Mode::SetLivesLeft(int lives) {
    const int before = std::exchange(livesLeft, std::clamp(lives, 0, MaxLives));
    if (livesLeft < before) {
        consecutiveWonRounds = 0;
        NotificationCenter::Post(EndlessLifeLost, before);
    }
    if (livesLeft > before) Start(GainLives(before + 1));
    if (livesLeft == 0) NotificationCenter::Post(OfferToContinuePlaying);
}

Routine Mode::GainLives(int first) {
    // livesLeft is read anew after each pause, so a life lost in the meantime isn't announced as
    // gained.
    for (int life = first; life <= livesLeft; ++life) {
        NotificationCenter::Post(EndlessLifeGained, life);
        co_await Seconds(1);
    }
}

void Mode::SetConsecutiveWonRounds(int rounds) {
    // The tenth win in a row sets the count to 0 and gives a life. The test below needs the number
    // passed in, as the stored one has already wrapped.
    consecutiveWonRounds = rounds % roundsForALife;
    if (rounds >= roundsForALife) SetLivesLeft(livesLeft + 1);
}

// ---- the end

// Who offers to go on has taken the coins already.
void Mode::OnAnsweredOffer(const Notification& note) {
    if (!fsm) return;
    const bool isDeclined = note.Get<OfferData>().cost == -1;
    if (!isDeclined) return SetLivesLeft(MaxLives);
    if (TilePuzzleController* level = LevelView::CurrentLevel())
        level->ending.ThrowOffBoard(TilePuzzleTransition::LoseGame);
}

// The round reached is the score. The count of games rises only here, not when one is aborted, and
// ChooseWord reads it to decide how hard the rival plays.
void Mode::OnGameLost() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level || !level->start.isEndless) return;
    Port<ScorePort>::Get().SubmitScore();
    StatsManager* stats = StatsManager::Find();
    if (!stats) return;
    stats->SetTimesPlayedEndless(stats->TimesPlayedEndless() + 1);
    stats->SetBestScoreForLeaderBoard(ENDLESS_LEADERBOARD_ID, roundNumber);
}

void Mode::OnBoardDoorClosed() {
    if (!fsm) return;
    using SRResources::CanvasScreens::GUI_EndlessOverDialog;
    // Init reads the round from this manager; DeInit doesn't reset it, only Play does.
    if (auto* dialog = GUIManager::ShowGUI<UIEndlessOverDialog>(GUI_EndlessOverDialog)) dialog->Init();
}
