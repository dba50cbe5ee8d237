/*
 * Offers a button during tutorials that were completed before, and finishes the running one on a
 * click. Each shown step may switch the button on, and the end of a tutorial or level switches it
 * off. The listeners must work while the host is inactive, since OnShowStep is what wakes it.
 */
#include "play/lessons/SkipTutorialButton.h"

#include "core/messages/NotificationCenter.h"
#include "play/lessons/TutorialManager.h"
#include "ports/AnalyticsPort.h"

REGISTER(SkipTutorialButton);

void SkipTutorialButton::Describe(Class<SkipTutorialButton>& c) { c.Handler("OnClick", &SkipTutorialButton::OnClick); }

void SkipTutorialButton::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &SkipTutorialButton::OnShowStep}, ShowNextTutorialStep);
    for (const NotificationType end : {FinishedTutorial, ViewingMap, GameStart, ObjectivesMet, GameLost, KillLevel}) {
        NotificationCenter::AddListener({this, &SkipTutorialButton::Hide}, end);
    }
    Hide();
}

void SkipTutorialButton::OnShowStep() {
    if (TutorialManager::ShouldShowSkipButton()) Host().SetActive(true);
}

void SkipTutorialButton::OnClick() {
    Analytics::Get().SendEvent("Skipped Tutorial");
    TutorialManager::FinishTutorial();
}
