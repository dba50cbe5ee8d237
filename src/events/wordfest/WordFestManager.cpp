#include "events/wordfest/WordFestManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "events/wordfest/WordFestEffect.h"
#include "play/features/WindowsManager.h"
#include "play/videos/RewardedVideo.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

static const Registered<WordFestManager> registered("WordFestManager");

namespace {

using SRResources::CanvasScreens::GUI_WordfestDialog;

constexpr const char* tierKey = "WordFestTier";
constexpr const char* scoreKey = "WordFestscore";
constexpr const char* scoreViewedKey = "WordFestscoreviewed";
constexpr const char* rewardsKey = "WordFestReward";  // "joker,1|coins,5"
constexpr const char* wordsKey = "WordFestWords";     // "boat,2|sail,0"
constexpr PeriodKey hasJoined("WordFestFistTime-{P}");
constexpr PeriodKey pickedReward("RandomReward-{P}", -1);  // from the pool

std::vector<WordFestManager::MatchedWords> ReadWords() {
    std::vector<WordFestManager::MatchedWords> words;
    for (const std::string& entry : RemoteValues::Split(QXPrefs::GetString(wordsKey), '|')) {
        const std::vector<std::string> parts = RemoteValues::Split(entry);
        if (parts.size() == 2) words.push_back({parts[0], RemoteValues::Parse<int>(parts[1]).value_or(0)});
    }
    return words;
}

void StoreWords(const std::vector<WordFestManager::MatchedWords>& words) {
    std::string list;
    for (const auto& [word, matches] : words) list += Text(list.empty() ? "" : "|", word, ",", matches);
    QXPrefs::SetString(wordsKey, list);
}

}  // namespace

Feature WordFestManager::AsFeature() {
    return {
        .name = "wordfest", .sign = Sign, .open = [] { GUIManager::ShowGUI(GUI_WordfestDialog); }, .remind = Remind};
}

void WordFestManager::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::WordFest, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &WordFestManager::OnPreWordMatched}, NotificationType::PreWordMatched);
}

void WordFestManager::ParseFromDynamicData() {
    data.reset();
    if (RemoteValues::Get<bool>("WordFest", "enabled")) data = WordFestData::ParseFromDynamicData();
    if (!is_visible()) return;
    if (hasJoined.Read(data->event_id) == 0) Join();
    if (WindowsManager::Find()) GUIManager::ShowGUIQueue(GUI_WordfestDialog, FeatureScreens::WordfestFeature);
}

// Another fair begins anew. What an earlier one still had to show is shown.
void WordFestManager::Join() {
    const Preferences::Transaction together;
    for (const char* number : {tierKey, scoreKey, scoreViewedKey}) QXPrefs::SetInt(number, 0);
    QXPrefs::SetString(wordsKey, "");
    hasJoined.Write(data->event_id, 1);
    Report("join");
}

bool WordFestManager::is_visible() const {
    return data && data->IsOn(NowOnTheWall()) && QXPrefs::GetInt("total_unique_levels_played") >= data->min_level &&
           !ActiveWords().empty();
}

// ---- words

std::string WordFestManager::Theme() const {
    const std::vector<std::string>& themes = data->In(Localization::Language()).themes;
    const auto tier = static_cast<std::size_t>(data->getTimeTier(NowOnTheWall()));
    return themes.empty() ? "" : themes[std::min(tier, themes.size() - 1)];
}

std::string WordFestManager::Title() const { return data->In(Localization::Language()).title; }

// A word of the stretch before that comes again keeps its count.
std::vector<WordFestManager::MatchedWords> WordFestManager::ActiveWords() const {
    const std::vector<std::vector<std::string>>& lists = data->In(Localization::Language()).words;
    const auto tier = static_cast<std::size_t>(data->getTimeTier(NowOnTheWall()));
    std::vector<MatchedWords> active;
    if (tier >= lists.size()) return active;
    const std::vector<MatchedWords> known = ReadWords();
    for (const std::string& word : lists[tier]) {
        const auto before = std::ranges::find(known, word, &MatchedWords::word);
        active.push_back(before != known.end() ? *before : MatchedWords{word});
    }
    return active;
}

void WordFestManager::OnPreWordMatched(const Notification& note) { OnWordMatched(note.Get<std::string_view>()); }

void WordFestManager::OnWordMatched(std::string_view word) {
    constexpr int forNewWord = 3, forFoundWord = 1;
    if (!is_visible()) return;
    std::vector<MatchedWords> words = ActiveWords();
    const auto found = std::ranges::find(words, word, &MatchedWords::word);
    if (found == words.end()) return;
    const std::string before = ShownScore();
    {
        const Preferences::Transaction together;
        const int points = found->matches++ == 0 ? forNewWord : forFoundWord;
        StoreWords(words);
        Add_score(points, word);
    }
    WordFestEffect::Play(std::string(word), before);
}

// ---- points and prizes

int WordFestManager::Tier() const { return QXPrefs::GetInt(tierKey); }
int WordFestManager::Score() const { return QXPrefs::GetInt(scoreKey); }
std::string WordFestManager::ShownScore() const { return Text(Score(), '/', data->getGaps(Tier())); }
int WordFestManager::ScoreViewed() const { return QXPrefs::GetInt(scoreViewedKey); }

void WordFestManager::Add_score(int amount, std::string_view word) {
    Report("write_word",
           {{"word", std::string(word)}, {"word_length", static_cast<int>(word.size())}, {"points", amount}});
    const int gap = data->getGaps(Tier());
    QXPrefs::SetInt(scoreKey, Score() + amount);
    if (Score() < gap) return;
    QXPrefs::SetInt(scoreKey, Score() - gap);
    WinPrize();
    Report("tier_complete", {{"tier", Tier()}, {"score_requirement", gap}});
    QXPrefs::SetInt(tierKey, Tier() + 1);
}

ChestPrizeData WordFestManager::getReward(int tier) {
    if (tier < std::ssize(data->prizes)) return data->prizes[static_cast<std::size_t>(tier)];
    const int count = static_cast<int>(data->pool.size());
    int pick = pickedReward.Read(data->event_id);
    if (pick < 0 || pick >= count) {
        pick = Random::Below(count);
        pickedReward.Write(data->event_id, pick);
    }
    return data->pool[static_cast<std::size_t>(pick)];
}

// It is the player's at once; the dialog hands it over with the next visit.
void WordFestManager::WinPrize() {
    const ChestPrizeData prize = getReward(Tier());
    const std::string before = QXPrefs::GetString(rewardsKey);
    InventoryManager::Instance()->Exchange("word fest", {{prize.item, prize.count}});
    QXPrefs::SetString(rewardsKey, Text(before, before.empty() ? "" : "|", NameOf(prize.item), ",", prize.count));
    pickedReward.Write(data->event_id, -1);
    StatsManager::Instance()->SetLastParticipatedEvent("WordFest");
    Report("reward_collected", {}, ToEconomyChange({prize}));
}

std::vector<ChestPrizeData> WordFestManager::TakeRewardsToShow() {
    std::vector<ChestPrizeData> rewards;
    for (const std::string& entry : RemoteValues::Split(QXPrefs::GetString(rewardsKey), '|')) {
        const std::vector<ChestPrizeData> reward = Items::ParsePrizes(entry);
        rewards.insert(rewards.end(), reward.begin(), reward.end());
    }
    const Preferences::Transaction together;
    QXPrefs::SetString(rewardsKey, "");
    QXPrefs::SetInt(scoreViewedKey, Score());
    return rewards;
}

void WordFestManager::Report(std::string_view action, AnalyticsProperties more, const EconomyChange& change) const {
    AnalyticsProperties properties = {{"action", std::string(action)}, {"wordfest_id", data->event_id}};
    properties.insert(properties.end(), more.begin(), more.end());
    Analytics::Get().SendEvent("wordfest", properties, change);
}

// ---- on the map, and away from it

std::optional<MapSign> WordFestManager::Sign() {
    const WordFestManager* fest = Find();
    const bool isWaiting = !QXPrefs::GetString(rewardsKey).empty();
    if (!fest || !fest->data || (!fest->is_visible() && !isWaiting)) return {};
    const long long left = std::max<long long>(0, (fest->data->window.end - NowOnTheWall()).count());
    return MapSign{.picture = "wordFestSign",
                   .until = NowUtc() + std::chrono::seconds(left),
                   .isToCollect = isWaiting,
                   .side = MapSide::Ends};
}

std::vector<Reminder> WordFestManager::Remind() {
    using namespace std::chrono_literals;
    const WordFestManager* fest = Find();
    if (!fest || !fest->data) return {};
    const WordFestData& data = *fest->data;
    const auto offset = std::chrono::floor<std::chrono::seconds>(NowOnTheWall() - NowUtc());
    const std::string title = fest->Title().empty() ? Localization::Get("wordFest.title") : fest->Title();
    const auto say = [&](const std::string& text) {
        return Format(Localization::Get("wordfest.notifications." + text), {title, fest->Theme()});
    };
    if (data.window.start > NowOnTheWall()) return {{.when = data.window.start - offset, .text = say("eventstart")}};
    if (!fest->is_visible()) return {};
    std::vector<Reminder> reminders = {
        {.when = data.window.end - 6h - offset, .text = say("eventend"), .title = {}, .isDeadline = true},
        {.when = data.window.start + (data.window.end - data.window.start) / 2 - offset, .text = say("eventmiddle")}};
    for (int tier = 1; tier < data.wordcloudsNumber; ++tier) {
        const Moment start = data.window.start + (data.window.end - data.window.start) / data.wordcloudsNumber * tier;
        const std::string kind = fest->Theme().empty() ? ".generic" : ".specific";
        reminders.push_back({.when = start + 3h - offset, .text = say(Text("daystart", 1 + Random::Below(2), kind))});
    }
    return reminders;
}
