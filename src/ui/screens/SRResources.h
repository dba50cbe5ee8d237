// The screen templates that the game knows, so that no code names one by a bare text.
#pragma once

#include "ui/screens/ResourceRef.h"

namespace SRResources {

// These are inline, so all sources that include this header share one object per name. That
// matters because GUIManager compares addresses: with a separate constant in each source, the same
// screen would get several canvases. The constructor also links each one into the list that
// ResourceRef::Find walks, so a declaration here is enough to make a name known.
inline const ResourceRef InvalidWordsWarningDialog{"InvalidWordsWarningDialog"};
inline const ResourceRef FreePowerupForRetentionDialog{"FreePowerupForRetentionDialog"};
inline const ResourceRef RewardZone{"RewardZone"};
// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole text is both name and
// path. Find compares letter by letter with case: this one is not found as "WordfestDialog".
inline const ResourceRef WordFestDialog{"WordFestDialog"};
inline const ResourceRef TreasureHuntProgressDialog{"TreasureHuntProgressDialog"};
inline const ResourceRef BundleDialog{"BundleDialog"};
inline const ResourceRef FriendsBeatenDialog{"FriendsBeatenDialog"};
inline const ResourceRef FreePowerupForLevelDialog{"FreePowerupForLevelDialog"};
inline const ResourceRef DoYouLikeTheGameDialog{"DoYouLikeTheGameDialog"};
inline const ResourceRef FreeLongestWordDialog{"FreeLongestWordDialog"};
inline const ResourceRef StarterBundler{"StarterBundler"};
inline const ResourceRef VersionUpdateNotification{"VersionUpdateNotification"};
// The names up to here have no folder and no prefix, which keeps them apart from those below:
// BundleDialog and GUI_BundleDialog are two entries, and asking for one doesn't give the other.
inline const ResourceRef NeedsToBuyPowerUpDialog{"NeedsToBuyPowerUpDialog"};

namespace CanvasScreens {

// The path keeps its folder and the name loses it: the slash is at 13, so the name starts at 14
// and is "GUI_QuestDialog". Template::Make gets the path, while Find, the names of objects and the
// log use the name. Two paths with the same last part would share a name, and Find would return
// the one constructed later.
inline const ResourceRef GUI_QuestDialog{"CanvasScreens/GUI_QuestDialog"};
inline const ResourceRef GUI_NewPowerupDialog{"CanvasScreens/GUI_NewPowerupDialog"};
inline const ResourceRef GUI_TreasureHuntProgressDialog{"CanvasScreens/GUI_TreasureHuntProgressDialog"};
inline const ResourceRef GUI_ChallengesDialog{"CanvasScreens/GUI_ChallengesDialog"};
inline const ResourceRef GUI_LetterRushInterstitialDialog{"CanvasScreens/GUI_LetterRushInterstitialDialog"};
inline const ResourceRef GUI_PiggyBankFeatureDialog{"CanvasScreens/GUI_PiggyBankFeatureDialog"};
inline const ResourceRef GUI_GameStorePopup{"CanvasScreens/GUI_GameStorePopup"};
inline const ResourceRef GUI_PiggyBankDialog{"CanvasScreens/GUI_PiggyBankDialog"};
inline const ResourceRef GUI_FreePowerupDialog{"CanvasScreens/GUI_FreePowerupDialog"};
inline const ResourceRef GUI_CrewLeaderboardDialog{"CanvasScreens/GUI_CrewLeaderboardDialog"};
inline const ResourceRef GUI_DownloadLanguagePackDialog{"CanvasScreens/GUI_DownloadLanguagePackDialog"};
inline const ResourceRef GUI_ChestRewardDialog{"CanvasScreens/GUI_ChestRewardDialog"};
inline const ResourceRef GUI_OpenChestDialog{"CanvasScreens/GUI_OpenChestDialog"};
inline const ResourceRef GUI_WinStreakQuitGame{"CanvasScreens/GUI_WinStreakQuitGame"};
inline const ResourceRef GUI_EndlessOverDialog{"CanvasScreens/GUI_EndlessOverDialog"};
inline const ResourceRef GUI_LevelHintDialog{"CanvasScreens/GUI_LevelHintDialog"};
inline const ResourceRef GUI_BundleDialog{"CanvasScreens/GUI_BundleDialog"};
// Not a screen to show by itself: GUIManager makes one of these around each screen it builds. The
// template needs a CanvasLoader on its object, otherwise no canvas screen can be built.
inline const ResourceRef GUI_Generic_Canvas{"CanvasScreens/GUI_Generic_Canvas"};
inline const ResourceRef GUI_LuckySpinDialog{"CanvasScreens/GUI_LuckySpinDialog"};
inline const ResourceRef GUI_LetterRushLeaderboardDialog{"CanvasScreens/GUI_LetterRushLeaderboardDialog"};
inline const ResourceRef GUI_LetterRushResultDialog{"CanvasScreens/GUI_LetterRushResultDialog"};
inline const ResourceRef GUI_ReportInvalidWordsDialog{"CanvasScreens/GUI_ReportInvalidWordsDialog"};
inline const ResourceRef GUI_RateGameDialog{"CanvasScreens/GUI_RateGameDialog"};
inline const ResourceRef GUI_SetNameForLeaderboardDialog{"CanvasScreens/GUI_SetNameForLeaderboardDialog"};
inline const ResourceRef GUI_WordfestDialog{"CanvasScreens/GUI_WordfestDialog"};
// Differs from the older entry in the case of one letter besides the prefix, so a name can't be
// turned into the other by adding "GUI_".
inline const ResourceRef GUI_NeedsToBuyPowerupDialog{"CanvasScreens/GUI_NeedsToBuyPowerupDialog"};
inline const ResourceRef GUI_LetterRushLeaguesInfoDialog{"CanvasScreens/GUI_LetterRushLeaguesInfoDialog"};
inline const ResourceRef GUI_DailyRewardDialog{"CanvasScreens/GUI_DailyRewardDialog"};
inline const ResourceRef GUI_RewardInfoDialog{"CanvasScreens/GUI_RewardInfoDialog"};
inline const ResourceRef GUI_HelpDialog{"CanvasScreens/GUI_HelpDialog"};
inline const ResourceRef GUI_FreeHeartsDialog{"CanvasScreens/GUI_FreeHeartsDialog"};
inline const ResourceRef GUI_HolidayGiftDialog{"CanvasScreens/GUI_HolidayGiftDialog"};
inline const ResourceRef GUI_SunChestPopup{"CanvasScreens/GUI_SunChestPopup"};
// GUI_InOutLevelMessage further down is the beginning of this name. Find compares whole names, so
// neither is taken for the other.
inline const ResourceRef GUI_InOutLevelMessageCanvas{"CanvasScreens/GUI_InOutLevelMessageCanvas"};
inline const ResourceRef GUI_InvalidWordsWarningDialog{"CanvasScreens/GUI_InvalidWordsWarningDialog"};
inline const ResourceRef GUI_WinStreakDialog{"CanvasScreens/GUI_WinStreakDialog"};
inline const ResourceRef GUI_ModalDialog{"CanvasScreens/GUI_ModalDialog"};
inline const ResourceRef GUI_LetterDialog{"CanvasScreens/GUI_LetterDialog"};
inline const ResourceRef GUI_LostSaveDialog{"CanvasScreens/GUI_LostSaveDialog"};
inline const ResourceRef GUI_WinStreakExtraMoves{"CanvasScreens/GUI_WinStreakExtraMoves"};
// GUIManager puts one into each screen it builds, as the first child. It is made from its path
// alone and has no entry among the loaded screens.
inline const ResourceRef GUI_Input_Blocker{"CanvasScreens/GUI_Input_Blocker"};
inline const ResourceRef GUI_OutOfMoves{"CanvasScreens/GUI_OutOfMoves"};
inline const ResourceRef GUI_VersionUpdateUINotification{"CanvasScreens/GUI_VersionUpdateUINotification"};
inline const ResourceRef GUI_LevelInfoDialog{"CanvasScreens/GUI_LevelInfoDialog"};
inline const ResourceRef GUI_PiggyBankBreakDialog{"CanvasScreens/GUI_PiggyBankBreakDialog"};
inline const ResourceRef GUI_NetworkCard{"CanvasScreens/GUI_NetworkCard"};
inline const ResourceRef GUI_JourneysDialog{"CanvasScreens/GUI_JourneysDialog"};
inline const ResourceRef GUI_LoginOrGuestDialog{"CanvasScreens/GUI_LoginOrGuestDialog"};
inline const ResourceRef GUI_FollowUsDialog{"CanvasScreens/GUI_FollowUsDialog"};
inline const ResourceRef GUI_RegisterEmailDialog{"CanvasScreens/GUI_RegisterEmailDialog"};
inline const ResourceRef GUI_FriendsSelectorDialog{"CanvasScreens/GUI_FriendsSelectorDialog"};
inline const ResourceRef GUI_FriendsJoinedDialog{"CanvasScreens/GUI_FriendsJoinedDialog"};
// As an example of the way through GUIManager: the address of this object is the key, its path
// makes the screen, and the canvas around it is named "GUI_Canvas_GUI_SettingsDialog".
inline const ResourceRef GUI_SettingsDialog{"CanvasScreens/GUI_SettingsDialog"};
inline const ResourceRef GUI_CrewRewardDialog{"CanvasScreens/GUI_CrewRewardDialog"};
inline const ResourceRef GUI_NoMoreLivesDialog{"CanvasScreens/GUI_NoMoreLivesDialog"};
inline const ResourceRef GUI_CrewBonusDialog{"CanvasScreens/GUI_CrewBonusDialog"};
inline const ResourceRef GUI_CrewInfoDialog{"CanvasScreens/GUI_CrewInfoDialog"};
inline const ResourceRef GUI_CHEAT_SCREEN{"CanvasScreens/GUI_CHEAT_SCREEN"};
inline const ResourceRef GUI_BalloonAdPopup{"CanvasScreens/GUI_BalloonAdPopup"};
inline const ResourceRef GUI_DoYouLikeTheGameDialog{"CanvasScreens/GUI_DoYouLikeTheGameDialog"};
inline const ResourceRef GUI_TreasureHuntInterstitialDialog{"CanvasScreens/GUI_TreasureHuntInterstitialDialog"};
inline const ResourceRef GUI_VIPDialog{"CanvasScreens/GUI_VIPDialog"};
inline const ResourceRef GUI_InOutLevelMessage{"CanvasScreens/GUI_InOutLevelMessage"};
// A new entry needs a path whose last part is not yet in use. Pass these on by reference: copying
// is forbidden, since a copy would have another address and so be another screen to GUIManager.
inline const ResourceRef GUI_NewsFeedItemMoreInfoDialog{"CanvasScreens/GUI_NewsFeedItemMoreInfoDialog"};

}  // namespace CanvasScreens
}  // namespace SRResources
