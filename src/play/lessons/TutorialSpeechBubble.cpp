/*
 * Lets a character speak the steps of a tutorial and slides the row of power-ups in and out to
 * suit them. Notifications drive it all: a shown step starts Say, a wrong word starts Correct, and
 * waiting or finishing makes the bubble leave. The speech routine owns the bubble, so whoever
 * starts another stops the old one first. The end of a level resets both bubble and row at once.
 */
#include "play/lessons/TutorialSpeechBubble.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "creatures/CreatureStage.h"
#include "engine/input/Input.h"
#include "play/board/LevelView.h"
#include "play/lessons/TutorialManager.h"

REGISTER(TutorialSpeechBubble);

static constexpr float belowTheScreen = -900;  // also of a tall phone

void TutorialSpeechBubble::Describe(Class<TutorialSpeechBubble>& c) {
    c.Field("bubble", &TutorialSpeechBubble::bubble);
    c.Field("letterTimer", &TutorialSpeechBubble::letterTimer);
    c.Field("friendly", &TutorialSpeechBubble::friendly);
    c.Field("powerUps", &TutorialSpeechBubble::powerUps);
    c.Field("homePosition", &TutorialSpeechBubble::homePosition);
    c.Field("positionOverBoard", &TutorialSpeechBubble::positionOverBoard);
    c.Handler("OnContinueTutorialMsg", &TutorialSpeechBubble::OnContinueTutorialMsg);
}

void TutorialSpeechBubble::OnCreate() {
    using Self = TutorialSpeechBubble;
    using enum NotificationType;
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &Self::OnShowStep}, ShowNextTutorialStep},
        {{this, &Self::OnWaiting}, TutorialWaitingForNotification},
        {{this, &Self::OnFinished}, FinishedTutorial},
        {{this, &Self::OnIncorrectWord}, IncorrectWordInTutorial},
        {{this, &Self::OnGameStart}, GameStart},
        {{this, &Self::OnLevelEnds}, ObjectivesMet},
        {{this, &Self::OnLevelEnds}, GameLost},
        {{this, &Self::OnLevelEnds}, KillLevel},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
    bubble->Host().SetActive(false);
}

void TutorialSpeechBubble::OnContinueTutorialMsg() { NotificationCenter::Post(NotificationType::ContinueTutorial); }

// ---- the row of power-ups

void TutorialSpeechBubble::OnGameStart() {
    // Clears what the last level left behind; in a level with a tutorial the row then starts out
    // of sight, without a slide.
    OnLevelEnds();
    if (TutorialManager::IsLevelWithTutorial()) powerUps->SetPosition({0, belowTheScreen});
}

void TutorialSpeechBubble::MovePowerUps(bool isIn) {
    const float y = isIn ? 0 : belowTheScreen;
    if (powerUps->Position().y == y) return;
    // Two slides would fight over the height. The new one starts from where the row is now, so
    // turning round midway makes no jump.
    MyTween::StopAnimation(*this, powerUpsSlide);
    powerUpsSlide = MyTween::ValueTo(*this, powerUps->Position().y, y, 0.3f,
                                     [this](float height) {
                                         powerUps->SetPosition({0, height});
                                     },
                                     {.ease = isIn ? Ease::easeOutBack : Ease::easeInCubic});
}

void TutorialSpeechBubble::OnFinished() {
    Hide();
    MovePowerUps(true);
}

void TutorialSpeechBubble::OnLevelEnds() {
    // Unlike Hide, this waits for no farewell: the bubble is gone at once and the row is back at
    // its origin.
    Stop(speech);
    MyTween::StopAnimation(*this, powerUpsSlide);
    bubble->Host().SetActive(false);
    powerUps->SetPosition({});
}

// ---- speaking

void TutorialSpeechBubble::OnShowStep(const Notification& note) {
    const TutorialStep& step = *note.Get<const TutorialStep*>();
    // Comes before the check of the text, because a silent step may need the row too.
    MovePowerUps(step.powerUp.has_value());
    if (step.textKey.empty()) return Hide();
    Stop(speech);
    speech = Start(Say(step));
}

void TutorialSpeechBubble::Hide() {
    Stop(speech);
    // A bubble that is already hidden has nothing to leave.
    if (bubble->Host().IsActive()) speech = Start(bubble->Leave());
}

// A touch shows all of it at once.
void TutorialSpeechBubble::OnUpdate() {
    if (Input::WasPressed()) bubble->FinishWriting();
}

// It leaves the buttons below in sight. Higher up where letters lie that the step speaks of.
void TutorialSpeechBubble::StandOverBoard() {
    constexpr float higher = 200;
    bubble->Host().SetPosition(positionOverBoard);
    if (!HidesLetters()) return;
    // If letters are covered up there as well, raising gained nothing and the usual place is taken
    // again.
    bubble->Host().SetPosition(positionOverBoard + Vec2{0, higher});
    if (HidesLetters()) bubble->Host().SetPosition(positionOverBoard);
}

bool TutorialSpeechBubble::HidesLetters() const {
    // Two boxes relative to the bubble's position: the text to the left, the character to the
    // right.
    const Rect paper{{-830, -115}, {-150, 115}}, speaker{{-90, -260}, {130, 115}};  // around its own place
    const Vec2 half{60, 60};                                                        // of a tile
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return false;
    return std::ranges::any_of(view->Level()->grid.Board(), [&](const PlaceHolder& cell) {
        if (!cell.tile || !cell.tile->letter) return false;
        // Brings the cell into the bubble's frame. A middle at (-300, 50) gives a letter from
        // (-360, -10) to (-240, 110), which overlaps the paper.
        const Vec2 middle = Host().ToLocal(view->ToWorld(cell.gridCoord)) - bubble->Host().Position();
        const Rect letter{middle - half, middle + half};
        return letter.Overlaps(paper) || letter.Overlaps(speaker);
    });
}

// The step is taken by value, because the routine goes on after the notification that brought it
// has returned.
Routine TutorialSpeechBubble::Say(TutorialStep step) {
    // Kept so that Correct can write the step's text again.
    textKey = step.textKey;
    bubble->Host().SetPosition(homePosition);
    // Steps about a power-up or friends move the bubble over the board; this is settled before it
    // becomes visible.
    if (step.powerUp || step.IsAboutFriends()) StandOverBoard();
    letterTimer->SetActive(step.showsLetterTimer);
    friendly->SetCard(CreatureStage::cardOfLevel());
    bubble->Host().SetActive(true);
    friendly->PlayAnimation("Happy");
    co_await bubble->Say(textKey, step.enableContinueButton);
    // Reached only when the speech ran to its end; a routine stopped by Stop(speech) never posts
    // this.
    NotificationCenter::Post(NotificationType::FinishedSpeechBubbleTextAnimation);
}

void TutorialSpeechBubble::OnIncorrectWord() {
    Stop(speech);
    speech = Start(Correct());
}

Routine TutorialSpeechBubble::Correct() {
    Object& speaker = bubble->Host();
    const bool wasSilent = !speaker.IsActive();
    // With no step on show, the bubble appears just for the correction, without the button and
    // sample letter an earlier step may have left on.
    if (wasSilent) {
        speaker.SetPosition(homePosition);
        bubble->continueButton->SetActive(false);
        letterTimer->SetActive(false);
        speaker.SetActive(true);
    }
    // Full size is set whatever scale the bubble had when its last routine was stopped.
    speaker.SetScale(1);
    friendly->PlayAnimation("Nonono");
    bubble->Write("tutorial.incorrectWord");
    co_await Seconds(DELAY_FOR_INCORRECT_WORD);
    // Puts back what was there before the three seconds: silence, or the words of the step.
    if (wasSilent) {
        bubble->Host().SetActive(false);
    } else {
        bubble->Write(textKey);
    }
}
