/*
 * Fills three dialogs of the crew event from CrewEventManager and tells it that the player has now
 * seen them. The invitation and the bonus dialog do so in ShowData, and leave everything untouched
 * when no event is active. The medal dialog gets its names through QueueInit instead, before it is
 * shown.
 */
#include "events/crew/CrewMessages.h"

#include "engine/base/Text.h"
#include "events/crew/CrewEventManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UICrewInfoDialog);
REGISTER(UICrewRewardDialog);
REGISTER(UICrewBonusDialog);

// ---- the invitation

void UICrewInfoDialog::Describe(Class<UICrewInfoDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("titleText", &UICrewInfoDialog::titleText);
    c.Field("descriptionText", &UICrewInfoDialog::descriptionText);
    c.Handler("OnClickClose", &UICrewInfoDialog::OnClickClose);
}

void UICrewInfoDialog::ShowData() {
    CrewEventManager* crew = CrewEventManager::Instance();
    if (!crew || !crew->Is_active()) return;
    // Noted on showing, not on closing, so an invitation that is never tapped away still counts.
    crew->SetInvited();
    titleText->SetText(StringExtension::ArabicFix(crew->getEventTitle()));
    // Say returns text that is ready to show, so ArabicFix is left to the title.
    descriptionText->SetText(crew->Say("crewEvent.interstitial.description"));
}

void UICrewInfoDialog::OnClickClose() {
    // A second tap while the dialog is going away would open the crew's screen twice.
    if (IsHiding()) return;
    CloseScreen();
    CrewEventManager::Instance()->Open();
}

// ---- the first medal

void UICrewRewardDialog::Describe(Class<UICrewRewardDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("badgesDescription", &UICrewRewardDialog::badgesDescription);
    c.Field("profileImage", &UICrewRewardDialog::profileImage);
}

void UICrewRewardDialog::QueueInit(const std::vector<std::any>& values) {
    // The first value must hold exactly a vector of strings, or any_cast throws.
    InitAsBadgeReceived(std::any_cast<std::vector<std::string>>(values.at(0)));
    CrewEventManager::Instance()->SetKnowsMedals();
}

// Needs at least one name. The face is that of the first; with two or more names the plural text
// takes the first two, so a third giver goes unnamed.
void UICrewRewardDialog::InitAsBadgeReceived(const std::vector<std::string>& botUsernames) {
    profileImage->image = CrewEventManager::Instance()->FaceOf(botUsernames.front());
    const auto text = [&](const char* form, std::string_view second) {
        return Format(Localization::Get(Text("crewEvent.subpopup.badgesgifted.description.", form)),
                      {botUsernames.front(), second});
    };
    badgesDescription->SetText(
        StringExtension::ArabicFix(botUsernames.size() == 1 ? text("single", "") : text("plural", botUsernames[1])));
}

// ---- letters for a first try

void UICrewBonusDialog::Describe(Class<UICrewBonusDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("descriptionText", &UICrewBonusDialog::descriptionText);
    c.Field("amount", &UICrewBonusDialog::amount);
}

void UICrewBonusDialog::ShowData() {
    CrewEventManager* crew = CrewEventManager::Instance();
    if (!crew || !crew->Is_active()) return;
    crew->SetKnowsBonus();
    amount->SetText(Text("+", crew->Data().first_attempt_bonus_letters));
    descriptionText->SetText(crew->Say("crewEvent.inlevelReminder.description"));
}
