#include "events/wordfest/WordFestManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "levels/Letters.h"
#include "play/board/LevelView.h"
#include "play/crowd/InGameCharacterController.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/Items.h"
#include "player/inventory/Offer.h"
#include "player/inventory/Owed.h"
#include "player/stats/StatsManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(WordFestManager);

namespace {

using SRResources::CanvasScreens::GUI_WordfestDialog;
using MatchedWords = WordFestManager::MatchedWords;

constexpr const char* tierKey = "WordFestTier";
constexpr const char* scoreKey = "WordFestscore";
constexpr const char* scoreViewedKey = "WordFestscoreviewed";
constexpr const char* lastBannerKey = "WordFestLastBanner";
constexpr const char* lastWordsKey = "wordFestLastWords";
constexpr const char* timeTierKey = "WordFestLastTimeTier";  // of the active words
constexpr const char* wordsKey = "WordFestWords";            // "boat,2|sail,0"
constexpr PeriodKey hasJoined("WordFestFistTime-{P}");
constexpr PeriodKey RandomReward("RandomReward-{P}");  // from the pool; -1: the next one is yet to be drawn

auto FindWord(std::vector<MatchedWords>& words, std::string_view word) {
    return std::ranges::find_if(words, [word](const MatchedWords& known) {
        return std::ranges::equal(known.word, word, {}, LowerLetter, LowerLetter);
    });
}

std::vector<MatchedWords> ReadWords(const char* key) {
    std::vector<MatchedWords> words;
    for (const std::string& entry : RemoteValues::Split(QXPrefs::GetString(key), '|')) {
        const std::vector<std::string> parts = RemoteValues::Split(entry);
        if (parts.size() == 2) words.push_back({parts[0], RemoteValues::Parse<int>(parts[1]).value_or(0)});
    }
    return words;
}

void StoreWords(const char* key, const std::vector<MatchedWords>& words) {
    std::string list;
    for (const auto& [word, matches] : words) list += Text(list.empty() ? "" : "|", word, ",", matches);
    QXPrefs::SetString(key, list);
}

// ---- prizes wait here until the player comes

constexpr const char* reasonOfPrizes = "word fest";

void Owe(const ChestPrizeData& prize) {
    Owed::Add({.id = Owed::NewId("word fest prize"),
               .reason = reasonOfPrizes,
               .reward = {.chest = {{prize}}},
               .waits = true});
}

std::vector<Debt> WaitingPrizes() {
    std::vector<Debt> debts = Owed::Open();
    std::erase_if(debts, [](const Debt& debt) { return debt.reason != reasonOfPrizes; });
    return debts;
}

// Earlier versions had a list of their own: "joker,1|coins,5".
void TakeOverOldPrizes() {
    constexpr const char* oldKey = "WordFestReward";
    std::string list = QXPrefs::GetString(oldKey);
    if (list.empty()) return;
    std::ranges::replace(list, '|', ',');
    const Preferences::Transaction together;
    for (const ChestPrizeData& prize : Items::ParsePrizes(list)) Owe(prize);
    QXPrefs::DeleteKey(oldKey);
}

}  // namespace

Feature WordFestManager::AsFeature() {
    return {.name = "wordfest",
            .sign = IfThere(&WordFestManager::Sign),
            .open = [] { GUIManager::ShowGUI(GUI_WordfestDialog); },
            .greet = IfThere(&WordFestManager::Invite),
            .remind = IfThere(&WordFestManager::Remind)};
}

void WordFestManager::OnBegin() {
    using Fest = WordFestManager;
    TakeOverOldPrizes();
    RemoteValues::AddReader(SettingsTurn::WordFest, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &Fest::OnWordMatched}, NotificationType::WordMatched);
    NotificationCenter::AddListener({this, &Fest::OnChangedLanguage}, NotificationType::ChangedLanguage);
    NotificationCenter::AddListener({this, &Fest::OnGameStart}, NotificationType::GameStart);
}

void WordFestManager::ParseFromDynamicData() {
    data = WordFestData::ParseFromDynamicData();
    if (!is_visible()) return;
    JoinIfNew();
    RefreshActiveWords();
}

// At each start and new day: a fair may begin while the game is open.
void WordFestManager::Invite(int) const {
    if (!is_visible()) return;
    CrmAssetDownloader::FetchPicture(data.map_icon, "WordfestMapIcon.png");
    CrmAssetDownloader::FetchPicture(data.header_img, "WordfestPopupBg.png");
    if (!WindowsManager::Find()) return;
    GUIManager::ShowGUIQueue(GUI_WordfestDialog, FeatureScreens::WordfestFeature, {},
                             {.isDue = IfThere(&WordFestManager::is_visible), .once = data.event_id});
}

// Another fair begins anew. Prizes of the one before still wait.
void WordFestManager::JoinIfNew() {
    if (hasJoined.Read(data.event_id) == 1) return;
    const Preferences::Transaction together;
    for (const char* number : {tierKey, scoreKey, scoreViewedKey}) QXPrefs::SetInt(number, 0);
    for (const char* text : {wordsKey, lastWordsKey, lastBannerKey}) QXPrefs::SetString(text, "");
    QXPrefs::SetInt(timeTierKey, -1);
    hasJoined.Write(data.event_id, 1);
    Report("join");
}

bool WordFestManager::is_visible() const {
    return data.IsEnabled && data.SecondsLeft(NowOnTheWall()) > 0 && StatsManager::FurthestLevel() >= data.min_level;
}

long long WordFestManager::SecondsLeft() const {
    return data.SecondsLeft(NowOnTheWall()) > 0 ? SecondsUntilWall(data.end) : 0;
}

long long WordFestManager::SecondsToNextWords() const {
    const Moment now = NowOnTheWall();
    const std::chrono::seconds left(data.getTierSecondsLeft(now));
    return left.count() > 0 ? SecondsUntilWall(now + left) : 0;
}

// ---- words

std::string WordFestManager::getBannerTitle() const {
    const std::vector<std::string>& themes = data.In(Localization::Language()).themes;
    if (!is_visible() || themes.empty()) return "";
    return themes[std::min(static_cast<std::size_t>(data.getTimeTier(NowOnTheWall())), themes.size() - 1)];
}

std::string WordFestManager::getTitle() const {
    const std::string& title = data.In(Localization::Language()).title;
    return title.empty() ? Localization::Get("wordFest.title") : title;
}

std::vector<std::string> WordFestManager::ListedWords() const {
    const std::vector<std::vector<std::string>>& lists = data.In(Localization::Language()).words;
    const auto tier = static_cast<std::size_t>(data.getTimeTier(NowOnTheWall()));
    return tier < lists.size() ? lists[tier] : std::vector<std::string>();
}

std::vector<MatchedWords> WordFestManager::ActiveWords() {
    if (!is_visible()) return {};
    RefreshWordsIfNeeded();
    return ReadWords(wordsKey);
}

void WordFestManager::RefreshWordsIfNeeded() {
    JoinIfNew();
    if (QXPrefs::GetInt(timeTierKey) != data.getTimeTier(NowOnTheWall())) RefreshActiveWords();
}

// A word that was there just before keeps its count. Where no new ones are listed, the old ones go on.
void WordFestManager::RefreshActiveWords() {
    std::vector<MatchedWords> before = ReadWords(wordsKey);
    std::vector<MatchedWords> words;
    for (const std::string& word : ListedWords()) {
        const auto known = FindWord(before, word);
        words.push_back(known != before.end() ? *known : MatchedWords{word});
    }
    const Preferences::Transaction together;
    QXPrefs::SetInt(timeTierKey, data.getTimeTier(NowOnTheWall()));
    if (!words.empty()) StoreWords(wordsKey, words);
}

// Words that the player saw in another language can't be read in this one.
void WordFestManager::OnChangedLanguage() {
    for (const char* text : {lastWordsKey, lastBannerKey}) QXPrefs::SetString(text, "");
    if (is_visible()) RefreshLanguageWords();
}

// Each word takes the place, and the count, of the one that it translates.
void WordFestManager::RefreshLanguageWords() {
    RefreshWordsIfNeeded();
    std::vector<MatchedWords> words = ReadWords(wordsKey);
    const std::vector<std::string> listed = ListedWords();
    if (listed.size() != words.size()) return RefreshActiveWords();
    for (std::size_t i = 0; i < listed.size(); ++i) words[i].word = listed[i];
    StoreWords(wordsKey, words);
}

void WordFestManager::OnWordMatched(const Notification& note) {
    constexpr int forNewWord = 3, forFoundWord = 1;
    if (EndlessModeManager::IsPhoenixWord()) return;
    const auto word = note.Get<std::string_view>();
    std::vector<MatchedWords> words = ActiveWords();
    const auto found = FindWord(words, word);
    if (found == words.end()) return;
    {
        const Preferences::Transaction together;
        Add_score(found->matches == 0 ? forNewWord : forFoundWord, word);
        ++found->matches;
        StoreWords(wordsKey, words);
    }
    NotificationCenter::Post(NotificationType::WordFestEffect, word);
}

// ---- points and prizes

int WordFestManager::Tier() const { return QXPrefs::GetInt(tierKey); }
int WordFestManager::Score() const { return QXPrefs::GetInt(scoreKey); }

void WordFestManager::Add_score(int amount, std::string_view word) {
    Report("write_word",
           {{"word", std::string(word)}, {"word_length", static_cast<int>(word.size())}, {"points", amount}});
    const int tier = Tier(), gap = data.getGaps(tier), score = Score() + amount;
    QXPrefs::SetInt(scoreKey, score < gap ? score : score - gap);
    if (score < gap) return;
    Owe(getReward(tier));
    QXPrefs::SetInt(tierKey, tier + 1);
    Report("tier_complete", {{"tier", tier}, {"score_requirement", gap}});
}

ChestPrizeData WordFestManager::getReward(int rewardTier) {
    if (rewardTier < std::ssize(data.prizes)) return data.prizes[static_cast<std::size_t>(rewardTier)];
    const int count = static_cast<int>(data.pool.size());
    int pick = RandomReward.Read(data.event_id);
    if (pick < 0 || pick >= count) {
        pick = Random::Below(count);
        RandomReward.Write(data.event_id, pick);
    }
    return data.pool[static_cast<std::size_t>(pick)];
}

bool WordFestManager::pendigReward() const { return !WaitingPrizes().empty(); }

std::vector<ChestPrizeData> WordFestManager::CheckForRewards() {
    std::vector<ChestPrizeData> rewards;
    const Preferences::Transaction together;
    for (const Debt& debt : WaitingPrizes()) {
        if (!Owed::Pay(debt.id)) continue;
        RandomReward.Write(data.event_id, -1);
        const std::vector<ChestPrizeData>& prizes = debt.reward.chest.prizes;
        Report("reward_collected", {}, ToEconomyChange(prizes));
        rewards.insert(rewards.end(), prizes.begin(), prizes.end());
    }
    return rewards;
}

WordFestManager::Seen WordFestManager::Look() {
    const Seen before{QXPrefs::GetInt(scoreViewedKey), QXPrefs::GetString(lastBannerKey), ReadWords(lastWordsKey)};
    const Preferences::Transaction together;
    QXPrefs::SetInt(scoreViewedKey, Score());
    QXPrefs::SetString(lastBannerKey, getBannerTitle());
    StoreWords(lastWordsKey, ActiveWords());
    return before;
}

void WordFestManager::Report(std::string_view action, AnalyticsProperties more, const EconomyChange& change) const {
    AnalyticsProperties properties = {{"action", std::string(action)}, {"wordfest_id", data.event_id}};
    properties.insert(properties.end(), more.begin(), more.end());
    Analytics::Get().SendEvent("wordfest", properties, change);
}

// ---- in a level, on the map, and away from it

void WordFestManager::OnGameStart() {
    if (inLevel) inLevel->Destroy();
    constexpr float roomForSign = 90;
    const bool isShown = is_visible() || pendigReward();
    if (auto* crowd = World::FindFirst<InGameCharacterController>()) crowd->takenAtRight = isShown ? roomForSign : 0;
    const LevelView* view = LevelView::Current();
    if (!view || !isShown) return;
    inLevel = Template::Make("wordfest/InLevel", view->Host().Parent());
    if (inLevel) inLevel->SetActive(true);
}

std::optional<MapSign> WordFestManager::Sign() const {
    if (!is_visible() && !pendigReward()) return {};
    MapSign sign{.picture = MapIcon(), .isToCollect = pendigReward(), .side = MapSide::Ends};
    if (is_visible()) sign.until = NowUtc() + std::chrono::seconds(SecondsLeft());
    return sign;
}

std::vector<Reminder> WordFestManager::Remind() const {
    using namespace std::chrono_literals;
    if (!data.IsEnabled) return {};
    const auto tell = [&](Moment onTheWall, const std::string& text, const std::string& theme = "") {
        return Reminder{.when = FromWall(onTheWall),
                        .text = Format(Localization::Get("wordfest.notifications." + text), {getTitle(), theme})};
    };
    if (data.start > NowOnTheWall()) return {tell(data.start, "eventstart")};
    if (!is_visible()) return {};
    std::vector<Reminder> reminders = {tell(data.end - 6h, "eventend"),
                                       tell(data.start + (data.end - data.start) / 2, "eventmiddle")};
    reminders.front().isDeadline = true;
    const std::vector<std::string>& themes = data.In(Localization::Language()).themes;
    std::size_t tier = 0;
    for (const Moment start : data.getTiersTimes()) {
        const std::string theme = ++tier < themes.size() ? themes[tier] : "";
        const std::string kind = theme.empty() ? ".generic" : ".specific";
        reminders.push_back(tell(start + 3h, Text("daystart", 1 + Random::Below(2), kind), theme));
    }
    return reminders;
}
