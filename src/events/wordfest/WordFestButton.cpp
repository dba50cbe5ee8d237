#include "events/wordfest/WordFestButton.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "events/wordfest/WordFestManager.h"
#include "play/lessons/TutorialManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/widgets/Countdown.h"

REGISTER(WordFestButton);

void WordFestButton::Describe(Class<WordFestButton>& c) {
    c.Field("look", &WordFestButton::look);
    c.Field("picture", &WordFestButton::picture);
    c.Field("label", &WordFestButton::label);
    c.Field("glow", &WordFestButton::glow);
    c.Field("prize", &WordFestButton::prize);
    c.Handler("OnClick", &WordFestButton::OnClick);
}

void WordFestButton::OnEnable() {
    using enum NotificationType;
    SetLit(false);
    picture->ShowWithin(WordFestManager::Instance()->MapIcon(), picture->size.y);
    NotificationCenter::RemoveReceiver(this);
    NotificationCenter::AddListener({this, &WordFestButton::OnPlayerStartedPlaying}, PlayerStartedPlaying);
    for (const NotificationType end : {ObjectivesMet, GameWon, GameLost}) {
        NotificationCenter::AddListener({this, &WordFestButton::OnGameOver}, end);
    }
    telling = Start(TellTime());
}

void WordFestButton::OnUpdate() { look->SetActive(!TutorialManager::IsInTutorial()); }

void WordFestButton::SetLit(bool isLit) {
    isUsable = isLit;
    glow->SetActive(isLit);
}

void WordFestButton::OnClick() {
    if (isUsable && !TutorialManager::IsInTutorial())
        GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_WordfestDialog);
}

void WordFestButton::ShowPoints() {
    Stop(telling);
    telling = Start(TellPoints());
}

Routine WordFestButton::TellPoints() {
    const WordFestManager& fest = *WordFestManager::Instance();
    label->SetText(Text(fest.Score(), '/', fest.Data().getGaps(fest.Tier())));
    prize->SetActive(fest.pendigReward());
    co_await Seconds(3);
    telling = Start(TellTime());
}

Routine WordFestButton::TellTime() {
    const WordFestManager& fest = *WordFestManager::Instance();
    while (fest.is_visible() || fest.pendigReward()) {
        label->SetText(UIUtils::FormatTimer(fest.SecondsLeft()));
        prize->SetActive(fest.pendigReward());
        co_await Seconds(0.5);
    }
    Host().SetActive(false);
}
