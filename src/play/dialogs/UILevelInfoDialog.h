// One dialog for three moments of a level: before it, in its pause, and after it.
#pragma once

#include "play/dialogs/CollectablesPanel.h"
#include "play/dialogs/ElementLevelObjective.h"
#include "play/dialogs/PiggyBankPanel.h"
#include "play/launch/PlayedLevel.h"
#include "play/powerups/ElementPowerupSelector.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

class UILevelInfoDialog : public UIScreenBase {
  public:
    enum class GameStatusScreen { LEVEL_INFO, PAUSE, GAME_OVER };

    Handle<GrowingPaper> paper;
    Handle<Label> title;
    Handle<Sprite> ribbon;
    Handle<Object> hardLevelMarker;
    Handle<Object> creature;  // rejoices or mourns with the player
    Handle<Object> cage;      // of the creature that the island's levels free
    Handle<Object> celebration;
    Handle<Object> sunsPanel;
    Handle<Object> rows;
    Handle<Object> endlessPanel;  // the rival, in place of what a level asks
    Handle<Label> endlessRound;
    std::vector<Handle<ElementLevelObjective>> objectives;  // the first is the score's
    Handle<Label> score;                                    // of a level that is over
    std::vector<Handle<Object>> sunsAchieved;
    Handle<Object> powerUpsPanel;
    std::vector<Handle<ElementPowerupSelector>> powerups;
    Handle<PiggyBankPanel> piggyBank;
    Handle<CollectablesPanel> collectables;
    Handle<Object> levelInfoButtons;
    Handle<Object> pauseButtons;
    Handle<Object> pauseReplay;
    Handle<Object> wonButtons;
    Handle<Object> looseButtons;
    Handle<Object> reportWords;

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
    void OnDestroy() override;
    static void Describe(Class<UILevelInfoDialog>& c);

  private:
    void Show(GameStatusScreen newStatus, int levelNumber, const LevelTemplate& level);
    void ShowObjectives(const LevelTemplate& level);
    void ShowEndlessRound();
    void ShowPowerUps(int levelNumber, const LevelTemplate& level);
    void Arrange();
    void ShowSuns(const LevelTemplate& level, int reachedScore, float delay);
    void AskWhetherToGiveUp(std::function<void()> giveUp);
    void Leave(bool pressedNext);

    GameStatusScreen status = GameStatusScreen::LEVEL_INFO;
    std::size_t rowCount = 0;
    bool PB_Next = false;  // coins were banked, and the player hasn't seen them fall
};
