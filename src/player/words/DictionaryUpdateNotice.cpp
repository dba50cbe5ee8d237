/*
 * Compares the version of the dictionary on the device with the one last recorded for the
 * language, and on a change posts a notice for the map. On the way it takes newly accepted
 * reported words off their list and, once enough have gathered, notes a coin debt. This
 * bookkeeping is finished in one transaction before anything is posted. The coins follow through
 * callbacks: closing the notice opens the reward dialog, and closing that one pays.
 */
#include "player/words/DictionaryUpdateNotice.h"

#include <cctype>
#include <functional>
#include <string>

#include "core/downloads/LiveUpdate.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "player/inventory/Items.h"
#include "player/inventory/Owed.h"
#include "player/stats/StatsManager.h"
#include "player/words/InvalidWordsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"

namespace {

constexpr const char* settings = "General Settings";

// The same callback serves OK and cancel, so closing either way goes on to the reward. Without a
// callback the dialog isn't marked as a gift.
void Tell(NotificationType how, std::string text, std::function<void()> onClosed = {}) {
    NotificationCenter::Post(how, ModalDialogInfo{.titleKey = "dictionaryUpdate.title",
                                                  .textKey = std::move(text),
                                                  .onOk = onClosed,
                                                  .onCancel = onClosed,
                                                  .isGift = onClosed != nullptr});
}

// Thanks for so many accepted words, owed before anybody hears of them; nothing for fewer.
std::function<void()> OweReward() {
    const int threshold = RemoteValues::Get(settings, "triggerThresholdForRewardForAcceptedWords", 10);
    InvalidWordsManager& record = InvalidWordsManager::Instance();
    if (record.NumAcceptedWords() < threshold) return {};
    const int coins = Items::GiftOf(RemoteValues::Get(settings, "rewardForHelpingImprovingDictionary", 5));
    const std::string debt = Owed::NewId("reported words");
    // One call takes one threshold's worth and keeps the rest: with a threshold of 10 and 25
    // accepted words, 15 stay for the next new version.
    record.SetNumAcceptedWords(record.NumAcceptedWords() - threshold);
    Owed::Add(
        {.id = debt, .reason = "reported words", .reward = {.chest = {{{VorlandexInventoryItem::coins, coins}}}}});
    // Captured by copy, since this runs after the function has returned. Only a debt that Pay
    // reports as settled goes to analytics.
    const auto pay = [debt, coins] {
        if (Owed::Pay(debt)) Analytics::Get().TrackEconomyChange("reward_improved_dictionary", coins);
    };
    return [coins, pay] {
        Tell(NotificationType::UI_ShowModalDialog,
             Format(CountedText("dictionaryUpdate.reward", coins), {std::to_string(coins)}), pay);
    };
}

bool IsNewVersion() {
    const std::string& language = Localization::Language();
    const int defaultVersion = language == "English" ? WordMatcher::LOCAL_ENGLisH_VERSION : 1;
    const int version =
        LiveUpdate::GetLocalDataVersion("Dictionaries/" + language, WordMatcher::DATA_FORMAT_VERSION, defaultVersion);
    const std::string key = "rtgYHj54635^774$$" + language;
    // Without a record the default version counts as known: a version equal to it stays untold and
    // leaves no key.
    if (QXPrefs::GetInt(key, defaultVersion) == version) return false;
    // The first of a language that was downloaded with it takes the place of none, and a newcomer knew no other.
    const StatsManager* stats = StatsManager::Find();
    const bool isFirst = (!QXPrefs::HasKey(key) && !WordMatcher::HasBuiltInDictionary(language)) ||
                         (stats && stats->NumOfLevelsCompleted() == 0);
    // Recorded even when nothing is told, or the same version would look new at the next call.
    QXPrefs::SetInt(key, version);
    return !isFirst;
}

}  // namespace

void TellOfDictionaryUpdate(const SharpDawg& words) {
    std::string list;
    std::function<void()> reward;
    {
        const Preferences::Transaction together;
        if (!IsNewVersion()) return;
        for (const std::string& word : InvalidWordsManager::Instance().CheckForRewardForReportedWords(words)) {
            if (!list.empty()) list += Localization::Get("list.comma") + ' ';
            for (const char letter : word) list += static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
        }
        reward = OweReward();
    }
    constexpr auto onMap = NotificationType::UI_TellOnMap;
    // A reward may come without new words in the list, from accepted ones left over earlier.
    if (list.empty()) return Tell(onMap, "dictionaryUpdate.text", reward);
    Tell(onMap, Format(Localization::Get("dictionaryUpdate.approvedSomeWords"), {list}), reward);
}
