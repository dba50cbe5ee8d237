#include "play/dialogs/UILevelInfoDialog.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"
#include "levels/LevelsManager.h"
#include "play/board/LevelView.h"
#include "play/hud/ShownNumber.h"
#include "play/hud/StarLight.h"
#include "play/inventory/InventoryManager.h"
#include "play/inventory/LiveManager.h"
#include "play/launch/LevelMapManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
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
    c.Field("sunsPanel", &UILevelInfoDialog::sunsPanel);
    c.Field("rows", &UILevelInfoDialog::rows);
    c.Field("objectives", &UILevelInfoDialog::objectives);
    c.Field("score", &UILevelInfoDialog::score);
    c.Field("sunsAchieved", &UILevelInfoDialog::sunsAchieved);
    c.Field("levelInfoButtons", &UILevelInfoDialog::levelInfoButtons);
    c.Field("pauseButtons", &UILevelInfoDialog::pauseButtons);
    c.Field("pauseReplay", &UILevelInfoDialog::pauseReplay);
    c.Field("wonButtons", &UILevelInfoDialog::wonButtons);
    c.Field("looseButtons", &UILevelInfoDialog::looseButtons);
    c.Handler("OnClickPlayLevel", &UILevelInfoDialog::OnClickPlayLevel);
    c.Handler("OnClickNextButton", &UILevelInfoDialog::OnClickNextButton);
    c.Handler("OnClickCloseScreen", &UILevelInfoDialog::OnClickCloseScreen);
    c.Handler("OnClickContinueGame", &UILevelInfoDialog::OnClickContinueGame);
    c.Handler("OnClickRestartGame", &UILevelInfoDialog::OnClickRestartGame);
    c.Handler("OnClickExitToMap", &UILevelInfoDialog::OnClickExitToMap);
}

// ---- the three moments

void UILevelInfoDialog::Show(GameStatusScreen newStatus, int levelNumber, const LevelTemplate& level) {
    status = newStatus;
    const std::string number = Format(Localization::Get("levelInfo.levelNumber"), {Text(levelNumber)});
    title->SetText(status == GameStatusScreen::PAUSE ? Localization::Get("pause.title2", true)
                                                     : StringExtension::ArabicFix(number));
    score->SetText("");
    for (const auto& sun : sunsAchieved) sun->SetActive(false);

    for (std::size_t i = 0; i < objectives.size(); ++i) {
        const bool isShown = i <= level.objectives.size();
        objectives[i]->Host().SetActive(isShown);
        if (i == 0) {
            objectives[i]->SetScoreObjective(level.bronzeThreshold);
        } else if (isShown) {
            objectives[i]->SetObjective(level.objectives[i - 1]);
        }
    }
    Arrange(std::min(objectives.size(), level.objectives.size() + 1));
    levelInfoButtons->SetActive(status == GameStatusScreen::LEVEL_INFO);
    pauseButtons->SetActive(status == GameStatusScreen::PAUSE);
    wonButtons->SetActive(false);
    looseButtons->SetActive(false);
}

void UILevelInfoDialog::Arrange(std::size_t rowCount) {
    constexpr float rowHeight = 125, edge = 190, sunsHeight = 330, buttonsHeight = 250;
    const bool hasSuns = status != GameStatusScreen::LEVEL_INFO;
    sunsPanel->SetActive(hasSuns);
    const float above = edge + (hasSuns ? sunsHeight : 0);
    paper->SetHeight(above + rowHeight * static_cast<float>(rowCount) + buttonsHeight - rowHeight / 2);
    rows->SetPosition({0, -above});
}

void UILevelInfoDialog::InitAsLevelInfo(int levelNumber) {
    Show(GameStatusScreen::LEVEL_INFO, levelNumber, LevelsManager::Instance().GetLevel(levelNumber - 1));
}

void UILevelInfoDialog::InitAsPauseLevel(int levelNumber) {
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const TilePuzzleController& running = *view->Level();
    const LevelTemplate& level = running.levelTemplate;
    Show(GameStatusScreen::PAUSE, levelNumber, level);
    pauseReplay->SetActive(levelNumber > 1);
    pauseButtons->SetPosition({levelNumber > 1 ? 0.0f : -145.0f, pauseButtons->Position().y});
    score->SetText(GroupedDigits(running.progress.Score()));
    ShowSuns(level, running.progress.Score(), 0);

    objectives[0]->SetRemaining(level.bronzeThreshold - running.progress.Score());
    const auto& progress = running.progress.objectives.All();
    for (std::size_t i = 0; i < progress.size() && i + 1 < objectives.size(); ++i) {
        objectives[i + 1]->SetRemaining(progress[i].Remaining());
    }
    Clock::HoldScale(pauseReason, 0);
}

void UILevelInfoDialog::InitAsGameOver(const PlayedLevel& play) {
    const LevelResult& result = play.result;
    Show(GameStatusScreen::GAME_OVER, play.levelIndex + 1, play.level);
    score->SetText(GroupedDigits(result.score));
    ShowSuns(play.level, result.score, 0.9f);

    objectives[0]->SetGameOver(play.level.bronzeThreshold - result.score);
    for (std::size_t i = 0; i < result.objectives.size() && i + 1 < objectives.size(); ++i) {
        objectives[i + 1]->SetGameOver(result.objectives[i].remaining);
    }
    wonButtons->SetActive(result.won);
    looseButtons->SetActive(!result.won);
}

void UILevelInfoDialog::ShowSuns(const LevelTemplate& level, int reachedScore, float delay) {
    constexpr SoundEvent sounds[] = {SoundEvent::GameOver_Star1, SoundEvent::GameOver_Star2,
                                     SoundEvent::GameOver_Star3};
    const auto reached = static_cast<std::size_t>(level.GetStarTypeFromScore(reachedScore));
    for (std::size_t i = 0; i < std::min({reached, sunsAchieved.size(), std::size(sounds)}); ++i) {
        const float wait = delay * static_cast<float>(i + 1);
        sunsAchieved[i]->SetActive(true);
        if (delay <= 0) continue;
        if (auto* light = sunsAchieved[i]->Get<StarLight>()) light->Strike(wait);
        SoundManager::Play(sounds[i], wait + 0.35f);
    }
}

// ---- the buttons

void UILevelInfoDialog::OnClickPlayLevel() {
    const LiveManager* lives = LiveManager::Instance();
    if (lives && !lives->CanPlay()) return NotificationCenter::Post(NotificationType::ShowNoMoreLivesDialog);
    CloseScreen();
    NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
}

void UILevelInfoDialog::OnClickNextButton() {
    CloseScreen();
    if (LevelMapManager* levels = LevelMapManager::Find()) levels->movesToNextLevel = true;
    Flow().OnNextLevelButtonClickedMsg();
}

void UILevelInfoDialog::OnClickCloseScreen() {
    if (status == GameStatusScreen::PAUSE) return OnClickContinueGame();
    CloseScreen();
    if (status == GameStatusScreen::GAME_OVER) Flow().OnEndGameExitClickedMsg();
}

void UILevelInfoDialog::OnClickContinueGame() {
    Clock::ReleaseScale(pauseReason);
    CloseScreen();
    Flow().OnContinueButtonClickedMsg();
}

void UILevelInfoDialog::OnClickRestartGame() {
    if (status == GameStatusScreen::GAME_OVER) {
        CloseScreen();
        return Flow().OnReplayButtonClickedMsg();
    }
    AskWhetherToGiveUp([] { Flow().OnRestartButtonClickedMsg(); });
}

void UILevelInfoDialog::OnClickExitToMap() {
    AskWhetherToGiveUp([] { Flow().OnExitToMapClickedMsg(); });
}

void UILevelInfoDialog::AskWhetherToGiveUp(const std::function<void()>& giveUp) {
    const auto close = [self = Handle<UILevelInfoDialog>(*this)] {
        if (self) self->OnClickContinueGame();
    };
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "quitLevelDialog.title",
                                             .textKey = "quitLevelDialog.text",
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk =
                                                 [close, giveUp] {
                                                     close();
                                                     giveUp();
                                                 },
                                             .onCancel = close});
}

void UILevelInfoDialog::OnDisable() {
    Clock::ReleaseScale(pauseReason);
    UIScreenBase::OnDisable();
}
