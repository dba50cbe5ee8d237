#include "play/powerups/UIFreePowerupDialog.h"

#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialHandPointer.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "ui/text/Localization.h"

static const Registered<UIFreePowerupDialog> registered("UIFreePowerupDialog");

namespace {

constexpr int lastLevelIndexWithoutPresents = 10;

std::string GotKey(int levelIndex) { return Text("HasGotFreePowerUpForLevel", levelIndex); }

}  // namespace

void UIFreePowerupDialog::Describe(Class<UIFreePowerupDialog>& c) {
    c.Include<ItemDialog>();
    c.Handler("OnClickAccept", &UIFreePowerupDialog::OnClickAccept);
}

bool UIFreePowerupDialog::hasToShowFreePowerupDialog() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    const StatsManager* stats = StatsManager::Find();
    if (EndlessModeManager::IsPlayingEndlessMode()) return false;  // the gift waits in the level
    if (!launcher || !stats || !launcher->CurrentLevel().giveFreePowerUpOnlyOnce) return false;
    const int index = launcher->CurrentLevelIndex();
    return index > lastLevelIndexWithoutPresents && QXPrefs::GetInt(GotKey(index)) == 0 &&
           !stats->HasAlreadyWonLevel(index);
}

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
    constexpr int buttonsOfFirstHalf = 3;
    auto* hand = World::FindFirst<TutorialHandPointer>();
    pointed = hand ? hand->ButtonOf(powerup) : nullptr;
    if (!pointed) return;
    pointed->ShowAsFree(true);
    hand->Raise(true);
    const bool isFirstHalf = pointed->powerUpIndex < buttonsOfFirstHalf;
    hand->AdjustHandScaleAndOrientation(isFirstHalf ? TutorialStep::HandPosition::FromTopRight
                                                    : TutorialStep::HandPosition::FromTopLeft);
    hand->PointTo(pointed->Host(), {isFirstHalf ? 50.0f : -50.0f, 0});
}

void UIFreePowerupDialog::StopPointing() {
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

void UIFreePowerupDialog::OnClickAccept() {
    if (IsHiding()) return;
    const std::string reason =
        dialogType == FreePowerupDialogType::LongestWord ? "free longest word" : Text("gift of level ", levelIndex + 1);
    InventoryManager::Instance()->Exchange(reason, {{powerup, 1}}, [this] {
        if (dialogType == FreePowerupDialogType::Free_Powerup) QXPrefs::SetInt(GotKey(levelIndex), 1);
    });
    StopPointing();
    CloseScreen();
}
