/*
 * Shows a letter with its gifts in a row and, on a tap, sends them off to their places before it
 * closes. Set must come first, with an info that holds a letter. Nothing is credited here:
 * InboxManager pays before it posts the dialog.
 */
#include "services/news/LetterDialog.h"

#include <algorithm>

#include "engine/object/Template.h"
#include "play/chests/ChestPrize.h"
#include "play/hud/InfoBar.h"
#include "play/powerups/ThingHome.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LetterDialog);

void LetterDialog::Describe(Class<LetterDialog>& c) {
    c.Include<UIModalDialog>();
    c.Field("light", &LetterDialog::light);
    c.Field("gifts", &LetterDialog::gifts);
    c.Field("buttonText", &LetterDialog::buttonText);
    c.Handler("OnTake", &LetterDialog::OnTake);
}

void LetterDialog::Set(const ModalDialogInfo& newInfo) {
    info = newInfo;
    const MakersLetter& letter = *info->letter;
    titleText->SetText(info->titleKey);
    descriptionText->SetText(StringExtension::ArabicFix(letter.text));
    constexpr float aroundText = 460;
    // The paper grows with the text: 540 of text makes 1000.
    const float height = aroundText + descriptionText->PrintedSize().y;
    paper->SetHeight(height, height / 2);
    light->SetActive(!letter.gifts.empty());
    buttonText->SetText(Localization::Get(letter.gifts.empty() ? "button.ok" : "button.claim", true));
    LayOut(letter.gifts);
}

// In reading order. A single one is larger, more than two get smaller.
void LetterDialog::LayOut(const std::vector<ChestPrizeData>& prizes) {
    constexpr float width = 808, size = 0.95f;
    // Set may run again on the same dialog, so the prizes of the last letter go first.
    for (ChestPrize* earlier : gifts->GetAllInChildren<ChestPrize>(Search::All)) earlier->Host().Destroy();
    const auto count = static_cast<float>(prizes.size());
    // Two prizes stand 404 apart, at -202 and 202; four stand 202 apart. A negative step puts the
    // first on the right.
    const float step = (Localization::ReadsFromTheRight() ? -width : width) / std::max(2.0f, count);
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        Object* made = Template::Make("chests/Prize", gifts.Get());
        if (!made) return;
        made->SetActive(true);
        auto* prize = made->Get<ChestPrize>();
        prize->SetPrize(prizes[i]);
        // Sizes come to 1.235 for one prize, 0.95 for two, 0.76 for three and 0.57 for four.
        prize->StandAt({step * (static_cast<float>(i) - (count - 1) / 2), 0},
                       size * (count == 1 ? 1.3f : std::min(1.0f, 2.4f / count)));
    }
}

void LetterDialog::OnTake() {
    if (!info) return;  // a second tap
    // Before closing, as positions and pictures are read from the prizes still standing in the
    // dialog.
    SendGiftsHome();
    OnOKClickedButtonMsg();
}

void LetterDialog::SendGiftsHome() {
    for (const ChestPrize* gift : gifts->GetAllInChildren<ChestPrize>()) {
        const auto& [item, count] = gift->Prize();
        if (item == VorlandexInventoryItem::coins) {
            InfoBar::LetCome(count, gift->Host().WorldPosition());
        } else {
            ThingHome::Send(gift->Picture(), item);
        }
    }
}
