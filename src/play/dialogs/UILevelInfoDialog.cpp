#include "play/dialogs/UILevelInfoDialog.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/Feature.h"
#include "play/features/WindowsManager.h"
#include "play/hud/StarLight.h"
#include "play/launch/GamePause.h"
#include "play/launch/LevelLauncher.h"
#include "play/reports/UIReportInvalidWordsDialog.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/levels/LevelsManager.h"
#include "ports/BoostVideoPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

static const Registered<UILevelInfoDialog> registered("UILevelInfoDialog");

namespace {

constexpr std::string_view pauseReason = "pause screen";

ScreenFlowPort& Flow() { return Port<ScreenFlowPort>::Get(); }

}  // namespace

void UILevelInfoDialog::Describe(Class<UILevelInfoDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UILevelInfoDialog::paper);
    c.Field("title", &UILevelInfoDialog::title);
    c.Field("ribbon", &UILevelInfoDialog::ribbon);
    c.Field("hardLevelMarker", &UILevelInfoDialog::hardLevelMarker);
    c.Field("creature", &UILevelInfoDialog::creature);
    c.Field("cage", &UILevelInfoDialog::cage);
    c.Field("celebration", &UILevelInfoDialog::celebration);
    c.Field("sunsPanel", &UILevelInfoDialog::sunsPanel);
    c.Field("rows", &UILevelInfoDialog::rows);
    c.Field("endlessPanel", &UILevelInfoDialog::endlessPanel);
    c.Field("endlessRound", &UILevelInfoDialog::endlessRound);
    c.Field("objectives", &UILevelInfoDialog::objectives);
    c.Field("score", &UILevelInfoDialog::score);
    c.Field("sunsAchieved", &UILevelInfoDialog::sunsAchieved);
    c.Field("powerUpsPanel", &UILevelInfoDialog::powerUpsPanel);
    c.Field("powerups", &UILevelInfoDialog::powerups);
    c.Field("piggyBank", &UILevelInfoDialog::piggyBank);
    c.Field("collectables", &UILevelInfoDialog::collectables);
    c.Field("levelInfoButtons", &UILevelInfoDialog::levelInfoButtons);
    c.Field("pauseButtons", &UILevelInfoDialog::pauseButtons);
    c.Field("pauseReplay", &UILevelInfoDialog::pauseReplay);
    c.Field("wonButtons", &UILevelInfoDialog::wonButtons);
    c.Field("looseButtons", &UILevelInfoDialog::looseButtons);
    c.Field("reportWords", &UILevelInfoDialog::reportWords);
    c.Handler("OnClickReportInvalidWords", &UILevelInfoDialog::OnClickReportInvalidWords);
    c.Handler("OnClickPlayLevel", &UILevelInfoDialog::OnClickPlayLevel);
    c.Handler("OnClickNextButton", &UILevelInfoDialog::OnClickNextButton);
    c.Handler("OnClickCloseScreen", &UILevelInfoDialog::OnClickCloseScreen);
    c.Handler("OnClickContinueGame", &UILevelInfoDialog::OnClickContinueGame);
    c.Handler("OnClickRestartGame", &UILevelInfoDialog::OnClickRestartGame);
    c.Handler("OnClickExitToMap", &UILevelInfoDialog::OnClickExitToMap);
}

// ---- the three moments

void UILevelInfoDialog::InitAsLevelInfo(int levelNumber) {
    const LevelTemplate level = LevelsManager::Instance().GetLevel(levelNumber - 1);
    Show(GameStatusScreen::LEVEL_INFO, levelNumber, level);
    ShowPowerUps(levelNumber, level);
    Arrange();
}

void UILevelInfoDialog::InitAsPauseLevel(int levelNumber) {
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const TilePuzzleController& running = *view->Level();
    const LevelTemplate& level = running.levelTemplate;
    const int points = running.progress.Score();
    Show(GameStatusScreen::PAUSE, levelNumber, level);
    pauseReplay->SetActive(levelNumber > 1);
    pauseButtons->SetPosition({levelNumber > 1 ? 0.0f : -145.0f, pauseButtons->Position().y});
    GamePause::Hold(pauseReason);
    if (running.start.isEndless) return ShowEndlessRound();
    ShowSuns(level, points, 0);

    objectives[0]->SetRemaining(level.bronzeThreshold - points);
    const auto& progress = running.progress.objectives.All();
    for (std::size_t i = 1; i < rowCount; ++i) objectives[i]->SetRemaining(progress[i - 1].Remaining());
    Arrange();
}

void UILevelInfoDialog::ShowEndlessRound() {
    endlessRound->SetText(EndlessModeManager::Instance()->RoundText());
    endlessPanel->SetActive(true);
    sunsPanel->SetActive(false);
    rows->SetActive(false);
    Arrange();
}

void UILevelInfoDialog::InitAsGameOver(const PlayedLevel& play) {
    const LevelResult& result = play.result;
    Show(GameStatusScreen::GAME_OVER, play.levelIndex + 1, play.level);
    ShowSuns(play.level, result.score, 0.9f);

    objectives[0]->SetGameOver(play.level.bronzeThreshold - result.score);
    for (std::size_t i = 1; i < rowCount; ++i) objectives[i]->SetGameOver(result.objectives[i - 1].remaining);
    SoundManager::Play(result.won ? SoundEvent::GameOver_ObjectiveReached : SoundEvent::GameOver_ObjectiveNotReached,
                       0.45f);
    wonButtons->SetActive(result.won);
    looseButtons->SetActive(!result.won);
    creature->SetActive(true);
    celebration->SetActive(result.won);
    reportWords->SetActive(UIReportInvalidWordsDialog::IsOffered());
    collectables->Show(play);
    PB_Next = !play.banked.empty();
    Arrange();
}

// ---- its parts

void UILevelInfoDialog::Show(GameStatusScreen newStatus, int levelNumber, const LevelTemplate& level) {
    status = newStatus;
    const std::string number = Format(Localization::Get("levelInfo.levelNumber"), {Text(levelNumber)});
    title->SetText(status == GameStatusScreen::PAUSE ? Localization::Get("pause.title2", true)
                                                     : StringExtension::ArabicFix(number));
    ribbon->image = level.hardLevelStatus ? "ribbonFire" : "ribbonViolet";
    hardLevelMarker->SetActive(level.hardLevelStatus);
    levelInfoButtons->SetActive(status == GameStatusScreen::LEVEL_INFO);
    pauseButtons->SetActive(status == GameStatusScreen::PAUSE);
    sunsPanel->SetActive(status != GameStatusScreen::LEVEL_INFO);
    const Handle<Object> others[] = {wonButtons, looseButtons, creature, cage, celebration, powerUpsPanel, reportWords};
    for (const Handle<Object>& other : others) other->SetActive(false);
    cage->SetActive(status == GameStatusScreen::LEVEL_INFO);
    piggyBank->Host().SetActive(false);
    endlessPanel->SetActive(false);
    collectables->Host().SetActive(false);
    PB_Next = false;
    ShowObjectives(level);
}

void UILevelInfoDialog::ShowObjectives(const LevelTemplate& level) {
    rows->SetActive(true);
    rowCount = std::min(objectives.size(), level.objectives.size() + 1);
    for (std::size_t i = 0; i < objectives.size(); ++i) {
        objectives[i]->Host().SetActive(i < rowCount);
        if (i >= rowCount) continue;
        i == 0 ? objectives[i]->SetScoreObjective(level.bronzeThreshold)
               : objectives[i]->SetObjective(level.objectives[i - 1]);
    }
}

void UILevelInfoDialog::ShowPowerUps(int levelNumber, const LevelTemplate& level) {
    using enum VorlandexInventoryItem;
    const VorlandexInventoryItem offered[] = {
        beginWithGem, beginWithBomb,
        level.StartsWithBlockers() ? beginWithRemoveAllBlockers : beginWithAdditionalMoves};
    powerUpsPanel->SetActive(true);
    InventoryManager::Instance()->ResetEquipped();
    for (std::size_t i = 0; i < std::min(powerups.size(), std::size(offered)); ++i) {
        powerups[i]->Init(offered[i], levelNumber);
    }
}

void UILevelInfoDialog::ShowSuns(const LevelTemplate& level, int reachedScore, float delay) {
    constexpr SoundEvent sounds[] = {SoundEvent::GameOver_Star1, SoundEvent::GameOver_Star2,
                                     SoundEvent::GameOver_Star3};
    score->SetText(GroupedDigits(reachedScore));
    const auto reached = static_cast<std::size_t>(level.GetStarTypeFromScore(reachedScore));
    for (std::size_t i = 0; i < std::min(sunsAchieved.size(), std::size(sounds)); ++i) {
        sunsAchieved[i]->SetActive(i < reached);
        if (i >= reached || delay <= 0) continue;
        const float wait = delay * static_cast<float>(i + 1);
        if (auto* light = sunsAchieved[i]->Get<StarLight>()) light->Strike(wait);
        SoundManager::Play(sounds[i], wait + StarLight::fallTime);
    }
}

// From the upper edge down; the buttons stand on the lower one.
void UILevelInfoDialog::Arrange() {
    constexpr float ribbonHeight = 160, sunsHeight = 290, collectablesHeight = 130, rowHeight = 125;
    constexpr float powerUpsHeight = 320, buttonsHeight = 215;
    constexpr float endlessHeight = 480;
    float height = ribbonHeight;
    const auto place = [&height](Object& part, float partHeight) {
        part.SetPosition({0, -height});
        if (part.IsActive()) height += partHeight;
    };
    place(*sunsPanel, sunsHeight);
    place(*endlessPanel, endlessHeight);
    place(collectables->Host(), collectablesHeight);
    piggyBank->Host().SetPosition({0, -height});
    place(*rows, rowHeight * static_cast<float>(rowCount));
    place(*powerUpsPanel, powerUpsHeight);
    paper->SetHeight(height + buttonsHeight);
}

// ---- the buttons

void UILevelInfoDialog::OnClickPlayLevel() {
    if (IsHiding()) return;
    const LiveManager* lives = LiveManager::Instance();
    if (lives && !lives->CanPlay()) return NotificationCenter::Post(NotificationType::ShowNoMoreLivesDialog);
    Port<BoostVideoPort>::Get().ForgetDecision();
    CloseScreen();
    NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
    InventoryManager::Instance()->ConsumeEquipItems(false);
}

void UILevelInfoDialog::OnClickNextButton() { Leave(true); }

void UILevelInfoDialog::OnClickCloseScreen() {
    if (status == GameStatusScreen::PAUSE) return OnClickContinueGame();
    if (status == GameStatusScreen::GAME_OVER) return Leave(false);
    InventoryManager::Instance()->ResetEquipped();  // boosts are for a level that is played from here
    CloseScreen();
}

// The first tap shows what fell into the piggy bank, the second leaves.
void UILevelInfoDialog::Leave(bool pressedNext) {
    if (IsHiding()) return;
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (std::exchange(PB_Next, false) && launcher && launcher->LastPlay()) {
        rows->SetActive(false);
        return piggyBank->Show(*launcher->LastPlay(), sunsAchieved);
    }
    CloseScreen();
    if (WindowsManager* windows = WindowsManager::Instance()) windows->CheckShowScreensAfterClosingGame(pressedNext);
}

void UILevelInfoDialog::OnClickContinueGame() {
    if (IsHiding()) return;
    GamePause::Release(pauseReason);
    CloseScreen();
    Flow().OnContinueButtonClickedMsg();
}

void UILevelInfoDialog::OnClickRestartGame() {
    if (IsHiding()) return;
    if (status == GameStatusScreen::PAUSE) return AskWhetherToGiveUp([] { Flow().OnRestartButtonClickedMsg(); });
    // Without lives the results stay, below the message that says so.
    const LiveManager* lives = LiveManager::Instance();
    if (!lives || lives->CanPlay()) CloseScreen();
    Flow().OnReplayButtonClickedMsg();
}

void UILevelInfoDialog::OnClickReportInvalidWords() {
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_ReportInvalidWordsDialog);
}

void UILevelInfoDialog::OnClickExitToMap() {
    AskWhetherToGiveUp([] { Flow().OnExitToMapClickedMsg(); });
}

// The game goes on for the moment in which it is given up: only a running level can be lost.
void UILevelInfoDialog::AskWhetherToGiveUp(std::function<void()> giveUp) {
    const std::function<void()> resume = [self = Handle<UILevelInfoDialog>(*this)] {
        if (self) self->OnClickContinueGame();
    };
    const std::function<void()> leave = [resume, giveUp = std::move(giveUp)] {
        resume();
        giveUp();
    };
    if (!AllThatIsAtStake().empty()) {
        UIScreenBase* warning = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_WinStreakQuitGame);
        if (warning) return warning->QueueInit({leave, resume});
    }
    const LiveManager* lives = LiveManager::Instance();
    const bool costsALife = !lives || !lives->HasInfiniteLives();
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = "quitLevelDialog.title",
                        .textKey = costsALife ? "quitLevelDialog.text" : "quitLevelDialog.textWithoutLoss",
                        .cancelButtonTextKey = "button.cancel",
                        .onOk = leave,
                        .onCancel = resume});
}

// Hidden below a question, the pause goes on.
void UILevelInfoDialog::OnDestroy() { GamePause::Release(pauseReason); }
