/*
 * Fills one dialog with the page that belongs to a hint type and holds the game paused while it is
 * up. Open creates the screen and Init sets picture, text and help button; the next button either
 * calls Init again for a second page or releases the pause and closes.
 */
#include "play/hints/UILevelHintDialog.h"

#include "core/messages/NotificationCenter.h"
#include "play/launch/GamePause.h"
#include "ports/Port.h"
#include "ports/PublisherPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(UILevelHintDialog);

namespace {

constexpr std::string_view hintPause = "hint";

struct Page {
    Handle<Object> UILevelHintDialog::*picture;
    const char* text;
};
// Indexed by the hint type, so the rows must stand in the order of the enumerators.
constexpr Page pages[] = {{&UILevelHintDialog::level66Panel, "levelHint.combine"},
                          {&UILevelHintDialog::level66_part2Panel, "levelHint.gems"},
                          {&UILevelHintDialog::level82Panel, "levelHint.wood"},
                          {&UILevelHintDialog::match3Panel, "levelHint.match3"}};

}  // namespace

void UILevelHintDialog::Describe(Class<UILevelHintDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("level66Panel", &UILevelHintDialog::level66Panel);
    c.Field("level66_part2Panel", &UILevelHintDialog::level66_part2Panel);
    c.Field("level82Panel", &UILevelHintDialog::level82Panel);
    c.Field("match3Panel", &UILevelHintDialog::match3Panel);
    c.Field("text", &UILevelHintDialog::text);
    c.Field("helpButton", &UILevelHintDialog::helpButton);
    c.Handler("onClickNext", &UILevelHintDialog::onClickNext);
    c.Handler("onClickHelp", &UILevelHintDialog::onClickHelp);
}

void UILevelHintDialog::Open(LevelHintType type) {
    using SRResources::CanvasScreens::GUI_LevelHintDialog;
    // If no dialog comes back, Init doesn't run and the game isn't paused.
    if (auto* dialog = GUIManager::ShowGUI<UILevelHintDialog>(GUI_LevelHintDialog)) dialog->Init(type);
}

void UILevelHintDialog::Init(LevelHintType newType) {
    type = newType;
    const Page& shown = pages[static_cast<std::size_t>(type)];
    // Compares addresses, so exactly the picture of the chosen row is on and those of an earlier
    // page go off.
    for (const Page& page : pages) (this->*page.picture)->SetActive(&page == &shown);
    text->SetText(Localization::Get(shown.text, true));
    helpButton->SetActive(Port<PublisherPort>::Get().HasHelpPages());
    GamePause::Hold(hintPause);
}

void UILevelHintDialog::onClickNext() {
    // A second tap while the screen is going away must not close it again.
    if (IsHiding()) return;
    // Init stores the new type, so the next tap finds Level66_2 and goes on to close.
    if (type == LevelHintType::Level66) return Init(LevelHintType::Level66_2);
    GamePause::Release(hintPause);
    CloseScreen();
}

// Leaves the dialog open and the pause held.
void UILevelHintDialog::onClickHelp() { NotificationCenter::Post(NotificationType::ShowFeedbackDialog, "16"); }

// For a screen that goes without the next button, which would otherwise leave the game paused.
void UILevelHintDialog::OnDestroy() { GamePause::Release(hintPause); }
