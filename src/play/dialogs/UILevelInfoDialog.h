// One dialog for three moments of a level: before it, in its pause, and after it.
#pragma once

#include "play/dialogs/CageWithAccelerometer.h"
#include "play/dialogs/CollectablesPanel.h"
#include "play/dialogs/Comforters.h"
#include "play/dialogs/GoalCards.h"
#include "play/dialogs/LevelInfoTutorial.h"
#include "play/dialogs/PiggyBankPanel.h"
#include "play/dialogs/StarLifters.h"
#include "play/dialogs/StartBoosts.h"
#include "play/launch/PlayedLevel.h"
#include "play/videos/ElementWatchVideoADForPowerup.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class UILevelInfoDialog : public UIScreenBase {
  public:
    enum class GameStatusScreen { LEVEL_INFO, PAUSE, GAME_OVER };

    Handle<GrowingPaper> paper;
    Handle<Label> title;
    Handle<Sprite> ribbon;
    Handle<Object> hardLevelMarker;
    Handle<Object> islandPicture;
    Handle<CageWithAccelerometer> cage;  // of the creature that the island's levels free
    Handle<Object> celebration;
    Handle<Object> rain;
    Handle<Panel> raindrops;
    Handle<StarLifters> winners;
    Handle<Comforters> comforters;
    Handle<Object> sleeper;  // on the ribbon of a pause
    Handle<Label> wonScore;
    Handle<Object> kindWords;
    Handle<Object> scorePill;  // stars and score of a level that isn't won
    Handle<Label> score;
    Handle<Object> endlessPanel;  // the rival, in place of what a level asks
    Handle<Label> endlessRound;
    std::vector<Handle<Object>> sunsAchieved;
    Handle<GoalCards> goals;
    Handle<StartBoosts> boosts;
    Handle<PiggyBankPanel> piggyBank;
    Handle<CollectablesPanel> collectables;
    Handle<Object> friends;  // how they did in this level
    Handle<Object> logIn;    // the way to them, on the shore below a victory
    Handle<Object> levelInfoButtons;
    Handle<ElementWatchVideoADForPowerup> playWithVideo;
    Handle<Object> pauseButtons;
    Handle<Object> pauseReplay;
    Handle<Object> wonButtons;
    Handle<Object> looseButtons;
    Handle<Object> reportWords;
    Handle<LevelInfoTutorial> explanation;

    void InitAsLevelInfo(int levelNumber);
    void InitAsPauseLevel(int levelNumber);
    void InitAsGameOver(const PlayedLevel& play);

    void OnClickPlayLevel();
    void OnClickNextButton();
    void OnClickCloseScreen();
    void OnClickContinueGame();
    void OnClickRestartGame();
    void OnClickExitToMap();
    void OnClickReportInvalidWords();

    void ShowData() override {}
    void ComeBack() override;
    void OnDestroy() override;
    static void Describe(Class<UILevelInfoDialog>& c);

  private:
    void Show(GameStatusScreen newStatus, int levelNumber, const LevelTemplate& level);
    void ShowEndlessRound();
    void ShowFriends();
    void OnLoggedIn();
    void ShowResult(const LevelTemplate& level, int reachedScore);
    float Celebrate(const PlayedLevel& play, float betweenStars);  // for so many seconds
    void CountUp(int reachedScore, float seconds);
    Routine PlayMenuMusic(float delay);
    void Arrange();
    void FitOnScreen(float height);
    void Continue();
    void AskWhetherToGiveUp(std::function<void()> giveUp);
    void Leave(bool pressedNext);
    void DropBeforeClouds();
    void CloseAfterHop();

    GameStatusScreen status = GameStatusScreen::LEVEL_INFO;
    bool isWon = false;
    bool PB_Next = false;  // coins were banked, and the player hasn't seen them fall
};
