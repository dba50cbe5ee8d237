/*
 * Presents a free power-up in one of three ways: as the gift of a level, as the first longest word
 * or as a present to a returning player. The Init methods set the kind and the texts, and
 * OnClickAccept acts on that kind. The first two are given on acceptance and noted in the
 * preferences, while the third is already in the inventory when the dialog opens. For a level's
 * gift the tutorial hand also points at the button until the player accepts.
 */
#include "play/powerups/UIFreePowerupDialog.h"

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/powerups/TutorialHandPointer.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(UIFreePowerupDialog);

namespace {

// Indices count from 0, and the comparison is strict: index 10 is level 11 and gets none, level 12
// is the first that can.
constexpr int lastLevelIndexWithoutPresents = 10;
// Must stay as it is, or players who had the gift would count as not having had it.
constexpr const char* gaveLongestWordKey = "dfgouib23sdf34";

std::string GotKey(int levelIndex) { return Text("HasGotFreePowerUpForLevel", levelIndex); }

}  // namespace

void UIFreePowerupDialog::Describe(Class<UIFreePowerupDialog>& c) {
    c.Include<ItemDialog>();
    c.Handler("OnClickAccept", &UIFreePowerupDialog::OnClickAccept);
}

// Needs a level that gives its power-up only once, hasn't been won and whose gift isn't noted yet.
// The note is written on acceptance, not when the dialog is shown.
bool UIFreePowerupDialog::hasToShowFreePowerupDialog() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    const StatsManager* stats = StatsManager::Find();
    if (EndlessModeManager::IsPlayingEndlessMode()) return false;  // the gift waits in the level
    if (!launcher || !stats || !launcher->CurrentLevel().giveFreePowerUpOnlyOnce) return false;
    const int index = launcher->CurrentLevelIndex();
    return index > lastLevelIndexWithoutPresents && QXPrefs::GetInt(GotKey(index)) == 0 &&
           !stats->HasAlreadyWonLevel(index);
}

bool UIFreePowerupDialog::HasGivenLongestWord() { return QXPrefs::GetInt(gaveLongestWordKey) != 0; }

void UIFreePowerupDialog::InitAsFreePowerup() {
    const LevelLauncher* launcher = LevelLauncher::Instance();
    dialogType = FreePowerupDialogType::Free_Powerup;
    levelIndex = launcher->CurrentLevelIndex();
    const VorlandexInventoryItem item = launcher->CurrentLevel().freePowerUp;
    ShowItem(item, Format(Localization::Get("freePowerUp.title"), {Localization::Get(Items::NameKey(item))}),
             Localization::Get(Items::DescriptionKey(item)));
    PointAtButton();
}

// Its button shines above the dialog.
void UIFreePowerupDialog::PointAtButton() {
    auto* hand = World::FindFirst<TutorialHandPointer>();
    pointed = hand ? hand->ButtonOf(powerup) : nullptr;
    // A level without that button just shows the dialog.
    if (!pointed) return;
    pointed->ShowAsFree(true);
    hand->Raise(true);
    // On the right of the button stands how many it gives.
    hand->AdjustHandScaleAndOrientation(TutorialStep::HandPosition::FromBottomLeft);
    // Swings between the button and a point 50 to its left. It glides in from where the call
    // before has put the hand, off screen, so that one has to come first.
    hand->PointTo(pointed->Host(), {-50, 0});
}

void UIFreePowerupDialog::StopPointing() {
    // Set only by PointAtButton, so for the other kinds of gift this leaves the hand alone.
    // Clearing it makes a second call harmless.
    if (!pointed) return;
    pointed->ShowAsFree(false);
    pointed = {};
    if (auto* hand = World::FindFirst<TutorialHandPointer>()) {
        hand->StopHand();
        hand->Raise(false);
    }
}

void UIFreePowerupDialog::InitAsFreeLongestWord() {
    dialogType = FreePowerupDialogType::LongestWord;
    constexpr auto item = VorlandexInventoryItem::findLongestWord;
    ShowItem(item, Localization::Get(Items::NameKey(item)), Localization::Get("freeLongestWordPowerUpDialog.text"));
}

void UIFreePowerupDialog::GiveForRetention(std::string_view advisor) {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Levels are reported from 1, so 0 says that there was no launcher.
    AnalyticsProperties report{{"current_level", launcher ? launcher->CurrentLevelIndex() + 1 : 0}};
    const std::vector<std::string> fields = RemoteValues::Split(advisor, '_');
    VorlandexInventoryItem item{};
    // Expects three parts joined by underscores, with the item second and a number third. With two
    // parts, or a third that isn't a number and a gift of 0 for it, the amount is 0 and only an
    // error is reported.
    const int amount = fields.size() == 3 ? Items::GiftOf(RemoteValues::Parse<int>(fields[2]).value_or(0)) : 0;
    if (amount == 0 || !Items::ParseItem(fields[1], item)) {
        Log::Error("Unknown free boost in advisor ", advisor);
        report.emplace_back("error", "unknown free boost");
        report.emplace_back("advisor", std::string(advisor));
        return Analytics::Get().SendEvent("matchable_advisor", report);
    }
    report.emplace_back("action", "free bonus");
    report.emplace_back("bonus", std::string(NameOf(item)));
    report.emplace_back("amount", amount);
    Analytics::Get().SendEvent("matchable_advisor", report);
    // Added before the dialog is asked for, so the player has the gift even if no dialog comes up.
    InventoryManager::Instance()->AddToItem("retention gift", item, amount);
    using SRResources::CanvasScreens::GUI_FreePowerupDialog;
    if (auto* dialog = GUIManager::ShowGUI<UIFreePowerupDialog>(GUI_FreePowerupDialog)) {
        dialog->InitAsRetention(item, amount);
    }
}

void UIFreePowerupDialog::InitAsRetention(VorlandexInventoryItem item, int count) {
    dialogType = FreePowerupDialogType::Retention;
    const std::string name = Localization::Get(Items::NameKey(item));
    ShowItem(item,
             count > 1 ? Format(Localization::Get("freePowerUpMultiple.title"), {name, Text(count)})
                       : Format(Localization::Get("freePowerUp.title"), {name}),
             Localization::Get(Items::DescriptionKey(item)), count);
}

void UIFreePowerupDialog::OnClickAccept() {
    if (IsHiding()) return;
    SendHome();
    // Already in the inventory since GiveForRetention; going on would give one more.
    if (dialogType == FreePowerupDialogType::Retention) return CloseScreen();
    const std::string reason =
        dialogType == FreePowerupDialogType::LongestWord ? "free longest word" : Text("gift of level ", levelIndex + 1);
    // The note that it was given is made in the callback of the exchange, together with the gift.
    // It uses the level index stored when the dialog was set up.
    InventoryManager::Instance()->Exchange(reason, {{powerup, 1}}, [this] {
        if (dialogType == FreePowerupDialogType::Free_Powerup) QXPrefs::SetInt(GotKey(levelIndex), 1);
        if (dialogType == FreePowerupDialogType::LongestWord) {
            // HasGivenLongestWord only asks for something other than 0, so the range starts at 1.
            QXPrefs::SetInt(gaveLongestWordKey, Random::Between(1, 1'000'000));
        }
    });
    // Takes the shine off the button and lowers the hand's layer, which was raised just for this
    // dialog.
    StopPointing();
    CloseScreen();
}
