#include "player/words/DictionaryUpdateNotice.h"

#include <cctype>
#include <string>

#include "core/downloads/LiveUpdate.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "player/words/InvalidWordsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"

namespace {

constexpr const char* settings = "General Settings";

void Tell(NotificationType how, std::string text, std::function<void()> onClosed = {}) {
    NotificationCenter::Post(
        how,
        ModalDialogInfo{
            .titleKey = "dictionaryUpdate.title", .textKey = std::move(text), .onOk = onClosed, .onCancel = onClosed});
}

void PayReward(int threshold, int coins) {
    const bool isPaid =
        InventoryManager::Instance()->Exchange("reported words", {{VorlandexInventoryItem::coins, coins}}, [threshold] {
            InvalidWordsManager& record = InvalidWordsManager::Instance();
            record.SetNumAcceptedWords(record.NumAcceptedWords() - threshold);
        });
    if (isPaid) Analytics::Get().TrackEconomyChange("reward_improved_dictionary", coins);
}

void CheckForReward() {
    const int threshold = RemoteValues::Get(settings, "triggerThresholdForRewardForAcceptedWords", 10);
    if (InvalidWordsManager::Instance().NumAcceptedWords() < threshold) return;
    const int coins = Items::GiftOf(RemoteValues::Get(settings, "rewardForHelpingImprovingDictionary", 5));
    Tell(NotificationType::UI_ShowModalDialog,
         Format(CountedText("dictionaryUpdate.reward", coins), {std::to_string(coins)}),
         [threshold, coins] { PayReward(threshold, coins); });
}

bool IsNewVersion() {
    const std::string& language = Localization::Language();
    const int defaultVersion = language == "English" ? WordMatcher::LOCAL_ENGLisH_VERSION : 1;
    const int version =
        LiveUpdate::GetLocalDataVersion("Dictionaries/" + language, WordMatcher::DATA_FORMAT_VERSION, defaultVersion);
    const std::string key = "rtgYHj54635^774$$" + language;
    if (QXPrefs::GetInt(key, defaultVersion) == version) return false;
    // The first of a language that was downloaded with it takes the place of none, and a newcomer knew no other.
    const StatsManager* stats = StatsManager::Find();
    const bool isFirst = (!QXPrefs::HasKey(key) && !WordMatcher::HasBuiltInDictionary(language)) ||
                         (stats && stats->NumOfLevelsCompleted() == 0);
    QXPrefs::SetInt(key, version);
    QXPrefs::Save();
    return !isFirst;
}

}  // namespace

void TellOfDictionaryUpdate(const SharpDawg& words) {
    if (!IsNewVersion()) return;
    std::string list;
    for (const std::string& word : InvalidWordsManager::Instance().CheckForRewardForReportedWords(words)) {
        if (!list.empty()) list += ", ";
        for (const char letter : word) list += static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    }
    constexpr auto onMap = NotificationType::UI_TellOnMap;
    if (list.empty()) return Tell(onMap, "dictionaryUpdate.text");
    Tell(onMap, Format(Localization::Get("dictionaryUpdate.approvedSomeWords"), {list}), CheckForReward);
}
