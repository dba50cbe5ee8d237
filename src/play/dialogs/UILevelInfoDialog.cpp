/*
 * Fills and runs one dialog for the time before a level, its pause and its end. Each moment has
 * its Init method: it calls Show, which stores the status and switches the parts on or off, then
 * fills the parts it needs and has Arrange stack whatever is active and fit it to the screen. The
 * button handlers read that status to decide what a tap means, and most ignore taps once the
 * dialog is hiding. Show has to come first, because it resets what an earlier moment left behind.
 */
#include "play/dialogs/UILevelInfoDialog.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/time/PlayerPrefsUtils.h"
#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/crowd/ShoreDancers.h"
#include "play/dialogs/GiveUpQuestion.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/Feature.h"
#include "play/launch/GamePause.h"
#include "play/launch/LevelLauncher.h"
#include "play/reports/UIReportInvalidWordsDialog.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/MapPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ports/SocialPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/UITransitions.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

REGISTER(UILevelInfoDialog);

namespace {

// The pause is held and released under this one name, so both sides must use the same constant.
constexpr std::string_view pauseReason = "pause screen";
constexpr const char* invitationToLogIn = "InvitationToLogIn";

ScreenFlowPort& Flow() { return Port<ScreenFlowPort>::Get(); }

// Once a day, where it can be done. Newcomers hear nothing of it.
bool MayInviteGuest() {
    constexpr int levelsBefore = 5;
    return StatsManager::NumOfLevelsCompleted() >= levelsBefore && ConnectivityPollManager::HasInternet() &&
           PlayerPrefsUtils::GetTimesDoneTodayForItem(invitationToLogIn) == 0;
}

}  // namespace

void UILevelInfoDialog::Describe(Class<UILevelInfoDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UILevelInfoDialog::paper);
    c.Field("title", &UILevelInfoDialog::title);
    c.Field("ribbon", &UILevelInfoDialog::ribbon);
    c.Field("hardLevelMarker", &UILevelInfoDialog::hardLevelMarker);
    c.Field("islandPicture", &UILevelInfoDialog::islandPicture);
    c.Field("cage", &UILevelInfoDialog::cage);
    c.Field("celebration", &UILevelInfoDialog::celebration);
    c.Field("rain", &UILevelInfoDialog::rain);
    c.Field("raindrops", &UILevelInfoDialog::raindrops);
    c.Field("winners", &UILevelInfoDialog::winners);
    c.Field("comforters", &UILevelInfoDialog::comforters);
    c.Field("sleeper", &UILevelInfoDialog::sleeper);
    c.Field("wonScore", &UILevelInfoDialog::wonScore);
    c.Field("kindWords", &UILevelInfoDialog::kindWords);
    c.Field("scorePill", &UILevelInfoDialog::scorePill);
    c.Field("endlessPanel", &UILevelInfoDialog::endlessPanel);
    c.Field("endlessRound", &UILevelInfoDialog::endlessRound);
    c.Field("score", &UILevelInfoDialog::score);
    c.Field("sunsAchieved", &UILevelInfoDialog::sunsAchieved);
    c.Field("goals", &UILevelInfoDialog::goals);
    c.Field("boosts", &UILevelInfoDialog::boosts);
    c.Field("piggyBank", &UILevelInfoDialog::piggyBank);
    c.Field("collectables", &UILevelInfoDialog::collectables);
    c.Field("friends", &UILevelInfoDialog::friends);
    c.Field("logIn", &UILevelInfoDialog::logIn);
    c.Field("levelInfoButtons", &UILevelInfoDialog::levelInfoButtons);
    c.Field("playWithVideo", &UILevelInfoDialog::playWithVideo);
    c.Field("pauseButtons", &UILevelInfoDialog::pauseButtons);
    c.Field("pauseReplay", &UILevelInfoDialog::pauseReplay);
    c.Field("wonButtons", &UILevelInfoDialog::wonButtons);
    c.Field("looseButtons", &UILevelInfoDialog::looseButtons);
    c.Field("reportWords", &UILevelInfoDialog::reportWords);
    c.Field("explanation", &UILevelInfoDialog::explanation);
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
    // Level numbers count from 1 and the list from 0: level 1 is entry 0.
    const LevelTemplate level = LevelsManager::Instance().GetLevel(levelNumber - 1);
    Show(GameStatusScreen::LEVEL_INFO, levelNumber, level);
    Port<MapPort>::Get().ShowIsland(*islandPicture, MapArithmetic::GetIslandIndexForLevel(levelNumber - 1));
    goals->ShowPromise(level);
    goals->PopUp(0.25f);
    boosts->Show(levelNumber, level);
    // The video's boost is chosen first and the level started after it, by the same way as a tap
    // on play. Lives are therefore checked here too.
    playWithVideo->Init(levelNumber, level, [this](auto boost) {
        boosts->Choose(boost);
        OnClickPlayLevel();
    });
    // Comes after the parts have been filled, since it measures which of them are active and how
    // high the goals are.
    Arrange();
    // Show closes any tutorial, so one can be opened only after it.
    explanation->ShowLevelInfoTutorial(levelNumber, boosts->powerups, cage->Host(),
                                       *levelInfoButtons->FindChild("play"));
    if (levelNumber == 2) explanation->ShowEndGameTutorial(*levelInfoButtons);
}

void UILevelInfoDialog::InitAsPauseLevel(int levelNumber) {
    const LevelView* view = LevelView::Current();
    // Without a running level nothing is shown and the game isn't held.
    if (!view || !view->Level()) return;
    const TilePuzzleController& running = *view->Level();
    Show(GameStatusScreen::PAUSE, levelNumber, running.levelTemplate);
    // The first level has no replay button; the remaining buttons move by 145 to make up for the
    // gap.
    pauseReplay->SetActive(levelNumber > 1);
    pauseButtons->SetPosition({levelNumber > 1 ? 0.0f : -145.0f, pauseButtons->Position().y});
    // Held before the endless branch, so that both kinds of pause stop the game. Continue releases
    // it, and OnDestroy does so for a dialog that goes away by another path.
    GamePause::Hold(pauseReason);
    if (running.start.isEndless) return ShowEndlessRound();
    ShowResult(running.levelTemplate, running.progress.Score());
    goals->ShowProgress(running);
    if (const auto play = LevelLauncher::Instance()->SummarizeRunningLevel()) collectables->Show(*play);
    Arrange();
}

// Runs after Show and takes back part of what that switched on for a pause: the sleeper, the score
// and the goals give way to the round. Without friends the paper is then 84 + 152 + 118 = 354
// high.
void UILevelInfoDialog::ShowEndlessRound() {
    endlessRound->SetText(EndlessModeManager::Instance()->RoundText());
    endlessPanel->SetActive(true);
    sleeper->SetActive(false);
    scorePill->SetActive(false);
    goals->Host().SetActive(false);
    Arrange();
}

void UILevelInfoDialog::InitAsGameOver(const PlayedLevel& play) {
    constexpr float betweenStars = 0.9f;
    const LevelResult& result = play.result;
    // Must be set before Show, which tells victory from loss by it.
    isWon = result.won;
    Show(GameStatusScreen::GAME_OVER, play.levelIndex + 1, play.level);

    // The first entry is what the score lacks for bronze, followed by one entry for each objective
    // in the level's order. With a threshold of 1000 and a score of 1200 it is -200, so zero or
    // less means reached. The result must hold at least as many objectives as the level.
    std::vector<int> remaining = {play.level.bronzeThreshold - result.score};
    for (std::size_t i = 0; i < play.level.objectives.size(); ++i) remaining.push_back(result.objectives[i].remaining);
    goals->ShowReport(play.level, remaining, true);
    SoundManager::Play(isWon ? SoundEvent::GameOver_ObjectiveReached : SoundEvent::GameOver_ObjectiveNotReached, 0.45f);
    reportWords->SetActive(UIReportInvalidWordsDialog::IsOffered());
    if (!isWon) ShowResult(play.level, result.score);
    // The music waits until the stars are up: three stars at 0.9 seconds make 2.7. After a loss it
    // waits 0.9 seconds.
    Start(PlayMenuMusic(isWon ? Celebrate(play, betweenStars) : betweenStars));
    if (isWon) collectables->Show(play);  // a loss keeps nothing
    // Set after Show, which clears it. It makes the first tap on the way out show the piggy bank.
    PB_Next = !play.banked.empty();
    // FitOnScreen, called from here, may switch the invitation off again. The count for today is
    // therefore raised only afterwards, when it is known whether the invitation stayed.
    Arrange();
    // Where it found no room, the next victory invites.
    if (logIn->IsActiveSelf()) PlayerPrefsUtils::IncrementTimesDoneTodayForItem(invitationToLogIn);
    if (result.won && play.levelIndex == 0) explanation->ShowEndGameTutorial(*wonButtons);
}

// Who looked at something else while stars or coins were falling finds them all.
void UILevelInfoDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // Much quicker than the first time: three stars take 0.45 seconds instead of 2.7.
    constexpr float betweenStars = 0.15f;
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Before a level and in a pause nothing was falling, and without a last play there is nothing
    // to repeat.
    if (status != GameStatusScreen::GAME_OVER || !launcher || !launcher->LastPlay()) return;
    Start(PlayMenuMusic(isWon ? Celebrate(*launcher->LastPlay(), betweenStars) : 0));
    // The bank is filled again only if the player had already tapped through to it.
    if (piggyBank->Host().IsActiveSelf()) piggyBank->Show(*launcher->LastPlay(), winners->stars);
}

// ---- its parts

void UILevelInfoDialog::Show(GameStatusScreen newStatus, int levelNumber, const LevelTemplate& level) {
    status = newStatus;
    const std::string number = Format(Localization::Get("levelInfo.levelNumber"), {Text(levelNumber)});
    // Closing sets waits on these same parts, so a dialog that is shown again has to start from
    // zero.
    for (UITransitions* part : Host().GetAllInChildren<UITransitions>()) part->waitBeforeOut = 0;
    title->SetText(status == GameStatusScreen::PAUSE ? Localization::Get("pause.title2", true)
                                                     : StringExtension::ArabicFix(number));
    ribbon->image = level.hardLevelStatus ? "ribbonFire" : "ribbonViolet";
    hardLevelMarker->SetActive(level.hardLevelStatus);
    const bool isInfo = status == GameStatusScreen::LEVEL_INFO, isPause = status == GameStatusScreen::PAUSE;
    const bool isVictory = status == GameStatusScreen::GAME_OVER && isWon;
    const bool isLoss = status == GameStatusScreen::GAME_OVER && !isWon;
    // What is shown again begins anew: another creature in the cage, other friends on the ribbon.
    const auto show = [](Object& part, bool isShown) {
        part.SetActive(false);
        part.SetActive(isShown);
    };
    for (const Handle<Object>& part : {levelInfoButtons, islandPicture}) show(*part, isInfo);
    show(cage->Host(), isInfo);
    show(boosts->Host(), isInfo);
    for (const Handle<Object>& part : {wonButtons, celebration}) show(*part, isVictory);
    for (const Handle<Object>& part : {looseButtons, rain, kindWords}) show(*part, isLoss);
    show(winners->Host(), isVictory);
    show(wonScore->Host(), isVictory);
    show(comforters->Host(), isLoss);
    show(*pauseButtons, isPause);
    show(*sleeper, isPause);
    // A victory shows its score in wonScore instead, so the two are never switched on together
    // here.
    show(*scorePill, isPause || isLoss);
    // A replay after a loss fades the drops to 0; without this the next rain would be invisible.
    raindrops->alpha = 1;
    reportWords->SetActive(false);
    // The endless pause and the piggy bank both hide the goals, so they are switched on again for
    // each moment.
    goals->Host().SetActive(true);
    explanation->CloseTutorial();
    piggyBank->Host().SetActive(false);
    endlessPanel->SetActive(false);
    collectables->Host().SetActive(false);
    PB_Next = false;
    // Needs the new status, because guests are treated differently after a victory.
    ShowFriends();
}

// Only where there is a network of friends. It is asked anew for each level. Guests are invited by a victory alone,
// where the paper has an empty place for it.
void UILevelInfoDialog::ShowFriends() {
    // Both places start hidden, so each early return below leaves neither on the paper.
    friends->SetActive(false);
    logIn->SetActive(false);
    const SocialPort& social = Port<SocialPort>::Get();
    if (!social.HasNetwork()) return;
    const bool isFeast = status == GameStatusScreen::GAME_OVER && isWon;
    // An empty user id stands for someone who isn't logged in.
    const bool isGuest = social.UserId().empty();
    if (isGuest && !(isFeast && MayInviteGuest())) return;
    Object& place = isGuest ? *logIn : *friends;
    // The content is made on first use and kept. Later calls find children in the place and only
    // switch it on.
    if (place.Children().empty()) {
        Template::Make(isGuest ? "social/LogInRow" : "social/Ranking", &place)->SetActive(true);
    }
    place.SetActive(true);
    const Listener loggedIn{this, &UILevelInfoDialog::OnLoggedIn};
    // This method runs for each moment and again after a login; without the check the dialog would
    // be registered repeatedly and answer one login several times.
    if (!NotificationCenter::IsAlreadyRegistered(loggedIn, NotificationType::FB_LoggedIn)) {
        NotificationCenter::AddListener(loggedIn, NotificationType::FB_LoggedIn);
    }
}

// Matters only while the invitation is up. Once there is a user id, ShowFriends puts the ranking
// in its place, and as that lies on the paper, the height has to be worked out anew.
void UILevelInfoDialog::OnLoggedIn() {
    if (!logIn->IsActiveSelf()) return;
    ShowFriends();
    Arrange();
}

void UILevelInfoDialog::ShowResult(const LevelTemplate& level, int reachedScore) {
    score->SetText(GroupedDigits(reachedScore));
    // The star type is used as a number of stars: with 2, the suns at 0 and 1 light up and the one
    // at 2 stays dark.
    const auto reached = static_cast<std::size_t>(level.GetStarTypeFromScore(reachedScore));
    for (std::size_t i = 0; i < sunsAchieved.size(); ++i) sunsAchieved[i]->SetActive(i < reached);
}

// Starts the stars and the counting score together and returns how long they take, which the
// callers use as the delay of the music. Without a star the time of one is taken, so the score
// still has time to count up.
float UILevelInfoDialog::Celebrate(const PlayedLevel& play, float betweenStars) {
    const auto stars = static_cast<std::size_t>(play.level.GetStarTypeFromScore(play.result.score));
    const float seconds = betweenStars * static_cast<float>(std::max<std::size_t>(stars, 1));
    winners->Celebrate(stars, betweenStars);
    CountUp(play.result.score, seconds);
    return seconds;
}

void UILevelInfoDialog::CountUp(int reachedScore, float seconds) {
    // The tween's function keeps its own handle to the label and needs nothing else of the dialog.
    const Handle<Label> label = wonScore;
    label->SetText(GroupedDigits(reachedScore));
    // Runs quickly at first and slows towards the final score. It goes by real time, so a held
    // game doesn't stop it.
    MyTween::ValueTo(*this, 0, static_cast<float>(reachedScore), seconds,
                     [label](float value) { label->SetText(GroupedDigits(static_cast<int>(std::lround(value)))); },
                     {.ease = Ease::easeOutCubic, .useRealTime = true});
}

// Waits in real time, and looks for the music manager only after the wait, as there may be none.
Routine UILevelInfoDialog::PlayMenuMusic(float delay) {
    constexpr float fade = 3;
    co_await RealSeconds(delay);
    if (MusicManager* music = MusicManager::Find()) music->PlayMenuMusic(fade);
}

// From the upper edge down; the buttons stand on the lower one. With what rises above the paper and hangs below it, all
// lies in the middle of the screen.
void UILevelInfoDialog::Arrange() {
    constexpr float pictureHeight = 634, ribbonHeight = 84, winnersHeight = 690, buttonHeight = 84, foot = 118;
    constexpr float sleeperHeight = 330;
    constexpr float videoHeight = 150;
    constexpr float endlessHeight = 152;
    const bool isInfo = islandPicture->IsActive();
    // Height is the running distance from the paper's upper edge. Before a level the picture lies
    // on top, so the first part begins at 634 + 84 = 718; otherwise it begins at 84.
    float height = ribbonHeight + (isInfo ? pictureHeight : 0);
    ribbon->Host().SetPosition({0, isInfo ? -pictureHeight : -26});
    // Positions a part at the current height and moves on only if it is active. A hidden part thus
    // gets a position but leaves no gap. The last argument is for parts that hang by a point
    // further down: in a pause the score pill is set at -(84 + 88) = -172, and the goals follow at
    // -(84 + 154) = -238.
    const auto place = [&height](Object& part, float partHeight, float toItsMiddle = 0) {
        part.SetPosition({0, -height - toItsMiddle});
        if (part.IsActive()) height += partHeight;
    };
    place(wonScore->Host(), 152);
    place(*endlessPanel, endlessHeight);
    place(*kindWords, 216);
    // The pill has two places in the order: above the goals in a pause, below them after a loss.
    // The status picks one, so it is never counted twice.
    if (status == GameStatusScreen::PAUSE) place(*scorePill, 154, 88);
    place(goals->Host(), goals->Height());
    place(piggyBank->Host(), 488, 242);
    if (status == GameStatusScreen::GAME_OVER) place(*scorePill, 124, 62);
    place(collectables->Host(), 322, 153);
    place(boosts->Host(), 332);
    place(*friends, 262, 122);
    height += foot;
    // What stands out above and below the paper moves its middle by half the difference. After a
    // game that is (84 - 690) / 2 = -303, so the paper sits lower and leaves room for what rises
    // over it.
    const float above = isInfo ? 0 : status == GameStatusScreen::PAUSE ? sleeperHeight : winnersHeight;
    const float below = buttonHeight + (isInfo && playWithVideo->Host().IsActive() ? videoHeight : 0);
    paper->SetHeight(height, (below - above) / 2);
    FitOnScreen(above + height + below);
}

// Four goals, a video and friends are more than some screens are high.
void UILevelInfoDialog::FitOnScreen(float height) {
    constexpr float edge = 24;
    const auto* window = Host().GetInParents<UiFrame>();
    // Without a frame around it there is no height to fit into, and the scale stays as it is.
    if (!window) return;
    const float room = window->SafeArea().max.y - window->SafeArea().min.y - 2 * edge;
    // Shrinks but never enlarges: a room of 1800 and a height of 2000 give 0.9. The explanation
    // gets the same scale, so that it still matches the parts it points to.
    const float size = std::min(1.0f, room / height);
    paper->Host().SetScale(size);
    explanation->Host().SetScale(size);
    constexpr float heightOfLogIn = 136;
    // The dialog is centred, so only half of the free height lies below it; the row of 136
    // therefore needs 272 free. With a room of 1800 a height of 1500 leaves 300 and it stays,
    // while 1600 leaves 200 and it goes.
    if (room - height < 2 * heightOfLogIn) logIn->SetActive(false);
    // Comes last, when it is settled whether the invitation is shown.
    if (const auto* shore = celebration->GetInChildren<ShoreDancers>()) shore->KeepMiddleFree(logIn->IsActiveSelf());
}

// ---- the buttons

void UILevelInfoDialog::OnClickPlayLevel() {
    // A second tap while the dialog leaves would otherwise start the level and use up boosts
    // again.
    if (IsHiding()) return;
    const LiveManager* lives = LiveManager::Instance();
    // Without lives the dialog stays open and the equipped boosts are kept, since they are
    // consumed only further down.
    if (lives && !lives->CanPlay()) return NotificationCenter::Post(NotificationType::ShowNoMoreLivesDialog);
    ElementWatchVideoADForPowerup::ResetBool();
    cage->Hop();
    DropBeforeClouds();
    NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
    InventoryManager::Instance()->ConsumeEquipItems(false);
}

// Sends the parts downwards, each gone after 0.05 + 0.3 = 0.35 seconds. The values are set before
// CloseScreen, which starts the way out.
void UILevelInfoDialog::DropBeforeClouds() {
    for (UITransitions* part : Host().GetAllInChildren<UITransitions>()) {
        part->hiddenPosition = {0, -1900};
        part->waitBeforeOut = 0.05f;
        part->transitionOutTime = 0.3f;
    }
    CloseScreen();
}

// The creatures' joy is seen before the paper leaves.
void UILevelInfoDialog::CloseAfterHop() {
    for (UITransitions* part : Host().GetAllInChildren<UITransitions>()) part->waitBeforeOut = 0.3f;
    CloseScreen();
}

void UILevelInfoDialog::OnClickNextButton() { Leave(true); }

void UILevelInfoDialog::OnClickCloseScreen() {
    if (IsHiding()) return;  // with the boosts that were just paid
    // Closing a pause means playing on, so it takes the path that also releases the game.
    if (status == GameStatusScreen::PAUSE) return OnClickContinueGame();
    if (status == GameStatusScreen::GAME_OVER) return Leave(false);
    InventoryManager::Instance()->ResetEquipped();  // boosts are for a level that is played from here
    CloseScreen();
}

// The first tap shows what fell into the piggy bank, the second leaves.
void UILevelInfoDialog::Leave(bool pressedNext) {
    if (IsHiding()) return;
    const LevelLauncher* launcher = LevelLauncher::Find();
    // The exchange clears the flag in the same step as it is read. The next tap therefore leaves,
    // even if there was no last play to show.
    if (std::exchange(PB_Next, false) && launcher && launcher->LastPlay()) {
        // The goals and collectables make room for the bank, and Arrange then closes the gaps they
        // leave.
        goals->Host().SetActive(false);
        collectables->Host().SetActive(false);
        piggyBank->Show(*launcher->LastPlay(), winners->stars);
        return Arrange();
    }
    CloseScreen();
    NotificationCenter::Post(NotificationType::LeftResults, pressedNext);
}

void UILevelInfoDialog::OnClickContinueGame() {
    if (!IsHiding()) Continue();
}

// Also while it makes room for a question that is answered at once.
void UILevelInfoDialog::Continue() {
    if (IsClosing()) return;
    GamePause::Release(pauseReason);
    CloseScreen();
    Flow().OnContinueButtonClickedMsg();
}

void UILevelInfoDialog::OnClickRestartGame() {
    if (IsHiding()) return;
    // In a pause a level is still running and would be lost, so the player is asked first. After
    // the game there is nothing left to give up.
    if (status == GameStatusScreen::PAUSE) return AskWhetherToGiveUp([] { Flow().OnRestartButtonClickedMsg(); });
    // Without lives the results stay, below the message that says so.
    const LiveManager* lives = LiveManager::Instance();
    // A missing life manager counts as permission to play.
    if (!lives || lives->CanPlay()) {
        comforters->CheerUp();
        // The rain fades in 0.2 seconds, within the 0.3 that CloseAfterHop waits before the paper
        // leaves.
        MyTween::ValueTo(*raindrops, 1, 0, 0.2f, [drops = raindrops](float alpha) { drops->alpha = alpha; },
                         {.useRealTime = true});
        CloseAfterHop();
    }
    Flow().OnReplayButtonClickedMsg();
}

void UILevelInfoDialog::OnClickReportInvalidWords() {
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_ReportInvalidWordsDialog);
}

void UILevelInfoDialog::OnClickExitToMap() {
    if (IsHiding()) return;
    AskWhetherToGiveUp([] { Flow().OnExitToMapClickedMsg(); });
}

// The game goes on for the moment in which it is given up: only a running level can be lost.
void UILevelInfoDialog::AskWhetherToGiveUp(std::function<void()> giveUp) {
    // The answer may come after this dialog is gone, so the handle is tested before use.
    const std::function<void()> resume = [self = Handle<UILevelInfoDialog>(*this)] {
        if (self) self->Continue();
    };
    // Both functions are copied into the questions and outlive this call, hence the captures by
    // value. Resuming comes first and giving up second.
    const std::function<void()> leave = [resume, giveUp = std::move(giveUp)] {
        resume();
        giveUp();
    };
    // With something at stake the warning about it is shown. If that screen can't be had, the
    // plain question below is asked instead; its leading colons pick the free function over this
    // method of the same name.
    if (!AllThatIsAtStake().empty()) {
        UIScreenBase* warning = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_WinStreakQuitGame);
        if (warning) return warning->QueueInit({leave, resume});
    }
    ::AskWhetherToGiveUp(leave, resume);
}

// Hidden below a question, the pause goes on.
void UILevelInfoDialog::OnDestroy() { GamePause::Release(pauseReason); }
