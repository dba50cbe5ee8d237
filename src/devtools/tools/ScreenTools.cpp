// Screens and dialogs that no button of the map opens, each with something to show.

#include "core/messages/NotificationCenter.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "events/gifts/DailyReward.h"
#include "map/MapViewManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/hints/UILevelHintDialog.h"
#include "play/powerups/UIFreePowerupDialog.h"
#include "play/powerups/UINewPowerupDialog.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/stats/StatsManager.h"
#include "player/words/InvalidWordsManager.h"
#include "ports/MakersLetter.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "services/languages/UIDownloadLanguagePackDialog.h"
#include "services/links/DeepLinkManager.h"
#include "services/news/NewsFeedItemMoreInfoDialog.h"
#include "ui/dialogs/WaitingCover.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using namespace SRResources::CanvasScreens;

namespace {

using Item = VorlandexInventoryItem;

// Keeps a reference to the screen, not a copy, since the action runs much later. Pass only what
// outlives the list, such as the GUI_ constants; a temporary would be gone when the button is
// pressed.
DevTool Opening(const char* name, const ResourceRef& screen, const char* picture) {
    return {name, [&screen] { GUIManager::ShowGUI(screen); }, picture};
}

// ---- around a level

void ShowNextLevel() {
    // Takes the way over the map: the player's progress names the node that comes next, and the
    // map chooses it as if it had been picked there.
    MapViewManager& map = *MapViewManager::Instance();
    map.ChooseLevel(map.Progress().NextLevelNodeIndexToPlay());
}

void GiveNewPowerUp() {
    // The dialog is filled only if it was really opened. The joker is just an example of a
    // power-up.
    if (auto* dialog = GUIManager::ShowGUI<UINewPowerupDialog>(GUI_NewPowerupDialog)) dialog->Init(Item::joker);
}

void ConsoleWithLongestWord() {
    if (auto* dialog = GUIManager::ShowGUI<UIFreePowerupDialog>(GUI_FreePowerupDialog)) dialog->InitAsFreeLongestWord();
}

void ReportWords() {
    const std::vector<std::string> latin = {"letterly", "islandish", "tilewise"};
    const std::vector<std::string> arabic = {"حرفون", "جزيرور", "موجان"};
    // The words have to be in the manager before the dialog opens, as the dialog gets none handed
    // over. They are made up, so that no dictionary knows them. A language that is read from the
    // right gets the Arabic ones, any other the Latin ones.
    InvalidWordsManager::Instance().AddInvalidWords(Localization::ReadsFromTheRight() ? arabic : latin);
    GUIManager::ShowGUI(GUI_ReportInvalidWordsDialog);
}

// ---- gifts

void ShowChest(const ResourceRef& screen) {
    // A new id for each press, so that one chest isn't taken for another that was won before.
    const std::string id = Owed::NewId("chest of the tools");
    // The chest has to be won first: Show gets nothing but the id, and finds by it what to open.
    RewardChestManager::Win(id, {.chestMaterial = ChestType::gold});
    RewardChestManager& chests = *RewardChestManager::Instance();
    // Puts this screen in the place of the usual one and keeps the old pointer. Both chest buttons
    // share the rest of the way and differ only in the screen.
    const ResourceRef* usual = std::exchange(chests.screen, &screen);
    chests.Show(id);
    // The manager is shared with the game, so its usual screen comes back right after the call.
    // Chests that are won in play then open as before.
    chests.screen = usual;
}

void ShowParcel() {
    const std::string id = Owed::NewId("parcel of the tools");
    // The parcel is entered as owed before it is shown, since DailyReward too gets only the id.
    // Its content is a single joker.
    Owed::Add({.id = id, .reason = "cheat", .reward = {.chest = {{{Item::joker, 1}}}}});
    DailyReward::Show(id);
}

void ShowFreeHearts() {
    // Started only if none are running, so that opening the dialog doesn't touch a time that has
    // already begun. The dialog then has something to show in either case.
    if (!FreeHeartsData::IsRunning()) FreeHeartsData::Activate(1);
    GUIManager::ShowGUI(GUI_FreeHeartsDialog);
}

// ---- from the makers

void OpenPost() {
    NewsPost post;
    post.title = Localization::Get("game.title");
    post.text = Localization::Get("game.tagline");
    post.buttonText = Localization::Get("button.ok");
    // Thirty hours ahead, which is more than a day: a post opened at noon runs until six in the
    // evening of the next day.
    post.expiryDate = NowUtc() + std::chrono::hours(30);
    post.isNew = false;
    post.buttonAction = "close";
    // The post is complete before the dialog opens, and is handed over only if there is a dialog
    // to take it.
    if (auto* dialog = GUIManager::ShowGUI<NewsFeedItemMoreInfoDialog>(GUI_NewsFeedItemMoreInfoDialog)) {
        dialog->Show(post);
    }
}

void BringLetter() {
    const MakersLetter letter{Localization::Get("game.tagline"), {{Item::coins, 10}, {Item::unlimitedLives, 1}}};
    // The letter travels as a shared pointer to a copy. The message can therefore keep it after
    // this function and its local letter are gone.
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = Localization::Get("game.title", true),
                                             .letter = std::make_shared<MakersLetter>(letter)});
}

void ShowVip() { GUIManager::ShowGUI(GUI_VIPDialog); }

void FreeCreature() {
    // The characters are counted from 0, so the last one freed is the count less one: with 5 it is
    // number 4. With none freed yet, the lower bound gives 0 instead of -1.
    const int last = std::max(StatsManager::Instance()->NumOfUnlockedCharacters() - 1, 0);
    NotificationCenter::Post(NotificationType::UnlockedCharacter, last);
}

void ShowCredits() {
    // Looks for the object by its name and does nothing when there is none.
    if (const Object* credits = World::Find("credits", Search::All)) credits->Get<ScreenBase>()->Show();
}

// As while a server is asked.
void KeepWaiting() {
    const auto wait = []() -> Routine {
        // The cover is there as long as this object is. It belongs to the routine, so it outlasts
        // the function and goes when the four seconds are over and the routine ends.
        const WaitingCover cover;
        co_await RealSeconds(4);
    };
    CheatsManager::Instance()->Start(wait());
}

// Players can't close it: the language has to arrive.
void DownloadLanguage() {
    auto* dialog = GUIManager::ShowGUI<UIDownloadLanguagePackDialog>(GUI_DownloadLanguagePackDialog);
    if (!dialog) return;
    // Must come first: the steps of progress below belong to a download that the dialog already
    // shows.
    dialog->DownloadLanguagePack("Italian");
    // The handle comes in as a parameter and not as a capture. A routine keeps its parameters
    // while it waits, but captures live in the lambda itself, which is gone as soon as this
    // function returns.
    const auto arrive = [](Handle<UIDownloadLanguagePackDialog> shown) -> Routine {
        // Steps of 0.02 with a tenth of a second between them make about fifty steps and five
        // seconds. The handle is tested each time, since the dialog may have vanished during the
        // wait.
        for (float share = 0; shown && share < 1; share += 0.02f) {
            shown->ShowProgress(share);
            co_await Seconds(0.1);
        }
        // The loop also ends when the dialog is gone, so it is tested once more before it is
        // closed.
        if (shown) shown->CloseScreen();
    };
    CheatsManager::Instance()->Start(arrive(*dialog));
}

void Ask() {
    // The same message as for the letter, but with texts given by their keys. No action is tied to
    // the buttons here, so the answer leads nowhere.
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "quitLevelDialog.title",
                                             .textKey = "quitLevelDialog.text",
                                             .okButtonTextKey = "quitLevelDialog.leave",
                                             .cancelButtonTextKey = "winStreak.stay",
                                             .isOkToLeave = true});
}

}  // namespace

std::vector<DevTool> DevTools::ScreenTools() {
    std::vector<DevTool> tools = {
        {"Around a level"},
        {"Next level", ShowNextLevel, "iconPlay", {}, true},
        {"New power-up", GiveNewPowerUp, "powerUpIcon_joker"},
        {"Gift after two losses", ConsoleWithLongestWord, "powerUpIcon_findBestWord"},
        {"Gift for coming back", [] { UIFreePowerupDialog::GiveForRetention("bonus_joker_2"); }, "powerUpIcon_joker"},
        {"No hearts left", [] { NotificationCenter::Post(NotificationType::ShowNoMoreLivesDialog); },
         "powerUpIcon_lives"},
        {"Report wrong words", ReportWords, "iconPencil"},
    };
    // Makes a button for each member of the enum, named after it. A new kind of hint appears here
    // by itself.
    for (const auto& [type, name] : enumMembers<UILevelHintDialog::LevelHintType>) {
        tools.push_back({Text("Hint: ", name), [type] { UILevelHintDialog::Open(type); }, "iconHelp"});
    }
    // Kept apart from the first list because the hints belong under "Around a level". They have to
    // be added before the next heading, "Gifts", begins.
    const DevTool others[] = {
        {"Gifts"},
        {"Chest", [] { ShowChest(GUI_ChestRewardDialog); }, "goldChestIcon"},
        {"Chest with a reel", [] { ShowChest(GUI_OpenChestDialog); }, "goldChestIcon"},
        {"Parcel", ShowParcel, "giftParcel"},
        {"Free hearts", ShowFreeHearts, "unlimitedLives"},
        {"From the makers"},
        Opening("All that is sold", GUI_GameStorePopup, "iconShop"),
        {"VIP", ShowVip, "iconTrophy"},
        Opening("Settings", GUI_SettingsDialog, "iconGear"),
        Opening("Help", GUI_HelpDialog, "iconHelp"),
        Opening("Treasure hunt invites", GUI_TreasureHuntInterstitialDialog, "iconMap"),
        {"News", OpenPost, "iconMail"},
        {"Letter with gifts", BringLetter, "iconMail"},
        {"A language arrives", DownloadLanguage, "iconGlobe"},
        {"Question", Ask, "iconInfo"},
        Opening("Save lost", GUI_LostSaveDialog, "iconInfo"),
        {"Elsewhere"},
        {"Creature freed", FreeCreature, "iconCreatures", {}, true},
        {"Credits", ShowCredits, "iconFriends", {}, true},
        {"Wait for a server", KeepWaiting, "iconClock"},
        Opening("Quests", GUI_QuestDialog, "challengesSign"),
        {"Endless mode", [] { DeepLinkManager::Instance()->JumpToEndless(); }, "iconRestart", {}, true},
        {"Main menu",
         [] { NotificationCenter::Post(NotificationType::MenuTransition, MenuTransition::Back); },
         "iconHome",
         {},
         true},
    };
    tools.insert(tools.end(), std::begin(others), std::end(others));
    return tools;
}
