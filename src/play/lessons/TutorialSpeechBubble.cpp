#include "play/lessons/TutorialSpeechBubble.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "creatures/CreatureStage.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "play/lessons/TutorialManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<TutorialSpeechBubble> registered("TutorialSpeechBubble");

namespace {

constexpr float secondsToGrow = 0.2f;
constexpr float secondsToWrite = 0.5f;

// What matters in a text has a colour of its own.
std::string Coloured(std::string text) {
    const std::pair<std::string_view, std::string_view> tags[] = {{"<b>", "<color=#d9722a>"}, {"</b>", "</color>"}};
    for (const auto& [plain, coloured] : tags) {
        for (std::size_t at = 0; (at = text.find(plain, at)) != text.npos; at += coloured.size()) {
            text.replace(at, plain.size(), coloured);
        }
    }
    return text;
}

}  // namespace

void TutorialSpeechBubble::Describe(Class<TutorialSpeechBubble>& c) {
    c.Field("bubble", &TutorialSpeechBubble::bubble);
    c.Field("continueButton", &TutorialSpeechBubble::continueButton);
    c.Field("letterTimer", &TutorialSpeechBubble::letterTimer);
    c.Field("label", &TutorialSpeechBubble::label);
    c.Field("friendly", &TutorialSpeechBubble::friendly);
    c.Field("powerUps", &TutorialSpeechBubble::powerUps);
    c.Field("homePosition", &TutorialSpeechBubble::homePosition);
    c.Field("positionBesidePowerUps", &TutorialSpeechBubble::positionBesidePowerUps);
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
    bubble->SetActive(false);
}

void TutorialSpeechBubble::OnContinueTutorialMsg() { NotificationCenter::Post(NotificationType::ContinueTutorial); }

// ---- the row of power-ups

void TutorialSpeechBubble::OnGameStart() {
    OnLevelEnds();
    if (TutorialManager::IsLevelWithTutorial()) powerUps->SetPosition({0, -600});
}

void TutorialSpeechBubble::MovePowerUps(bool isIn) {
    const float y = isIn ? 0 : -600;
    if (powerUps->Position().y == y) return;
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
    Stop(speech);
    MyTween::StopAnimation(*this, powerUpsSlide);
    bubble->SetActive(false);
    powerUps->SetPosition({});
}

// ---- speaking

void TutorialSpeechBubble::OnShowStep(const Notification& note) {
    const TutorialStep& step = *note.Get<const TutorialStep*>();
    MovePowerUps(step.powerUp.has_value());
    if (step.textKey.empty()) return Hide();
    Stop(speech);
    speech = Start(Say(step));
}

void TutorialSpeechBubble::Hide() {
    Stop(speech);
    if (bubble->IsActive()) speech = Start(Leave());
}

Routine TutorialSpeechBubble::Leave() {
    for (float left = secondsToGrow; left > 0; left -= Clock::UnscaledDelta()) {
        bubble->SetScale(Eased(Ease::easeOutCubic, 0.0f, 1.0f, left / secondsToGrow));
        co_await NextFrame();
    }
    bubble->SetActive(false);
}

void TutorialSpeechBubble::Write(const std::string& sentence) {
    label->SetText(StringExtension::ArabicFix(Coloured(Localization::Get(sentence))));
}

Routine TutorialSpeechBubble::Say(TutorialStep step) {
    textKey = step.textKey;
    bubble->SetPosition(step.powerUp ? positionBesidePowerUps : homePosition);
    bubble->SetActive(true);
    continueButton->SetActive(false);
    letterTimer->SetActive(step.showsLetterTimer);
    friendly->SetCard(CreatureStage::cardOfLevel());
    friendly->PlayAnimation("Happy");
    Write(textKey);
    label->color.a = 0;
    for (float age = 0; age < secondsToGrow; age += Clock::UnscaledDelta()) {
        bubble->SetScale(Eased(Ease::easeOutBack, 0.0f, 1.0f, age / secondsToGrow));
        co_await NextFrame();
    }
    bubble->SetScale(1);
    // A touch shows all of it at once.
    for (float age = 0; age < secondsToWrite && !Input::WasPressed(); age += Clock::Delta()) {
        label->color.a = age / secondsToWrite;
        co_await NextFrame();
    }
    label->color.a = 1;
    continueButton->SetActive(step.enableContinueButton);
    NotificationCenter::Post(NotificationType::FinishedSpeechBubbleTextAnimation);
}

void TutorialSpeechBubble::OnIncorrectWord() {
    Stop(speech);
    speech = Start(Correct());
}

Routine TutorialSpeechBubble::Correct() {
    const bool wasSilent = !bubble->IsActive();
    if (wasSilent) {
        bubble->SetPosition(homePosition);
        bubble->SetScale(1);
        continueButton->SetActive(false);
        letterTimer->SetActive(false);
        bubble->SetActive(true);
    }
    label->color.a = 1;
    friendly->PlayAnimation("Nonono");
    Write("tutorial.incorrectWord");
    co_await Seconds(DELAY_FOR_INCORRECT_WORD);
    if (wasSilent) {
        bubble->SetActive(false);
    } else {
        Write(textKey);
    }
}
