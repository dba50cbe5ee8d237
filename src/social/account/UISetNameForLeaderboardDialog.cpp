/*
 * Shows the stored name, or a proposed one with a random number, and hands what the player
 * confirms to SocialManager, which stores it and passes it to the server.
 */
#include "social/account/UISetNameForLeaderboardDialog.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "social/account/SocialManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UISetNameForLeaderboardDialog);

namespace {

std::string ProposedName() {
    return Format(Localization::Get("setNameForLeaderboard.default"), {Text(1 + Random::Below(999998))});
}

}  // namespace

void UISetNameForLeaderboardDialog::Describe(Class<UISetNameForLeaderboardDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("nameField", &UISetNameForLeaderboardDialog::nameField);
    c.Handler("OnOkButtonClickedMsg", &UISetNameForLeaderboardDialog::OnOkButtonClickedMsg);
}

void UISetNameForLeaderboardDialog::ShowData() {
    nameField->shape = StringExtension::ArabicFix;
    const std::string name = SocialManager::Name();
    // A proposal is drawn anew at each showing and stored only once OK is tapped.
    nameField->SetText(name.empty() ? ProposedName() : name);
    nameField->isProposal = name.empty();
}

void UISetNameForLeaderboardDialog::OnOkButtonClickedMsg() {
    const std::string name(Trimmed(nameField->text));
    // Blanks alone count as no name: the dialog stays open and nothing is saved.
    if (name.empty() || IsHiding()) return;
    SocialManager::Instance()->SetName(name);
    // Posted after SetName, so that listeners already find the new name in the store.
    NotificationCenter::Post(NotificationType::NameSetted);
    CloseScreen();
}
