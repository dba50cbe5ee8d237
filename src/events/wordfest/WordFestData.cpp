#include "events/wordfest/WordFestData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"

namespace {

constexpr const char* group = "WordFest";

// A text that holds one for each language.
std::map<std::string, std::string> ReadLanguages(const char* value) {
    return Json::parse(RemoteValues::Get<std::string>(group, value)).get<std::map<std::string, std::string>>();
}

std::vector<std::string> SplitWords(std::string_view list) {
    std::vector<std::string> words;
    for (const std::string& word : RemoteValues::Split(list)) words.push_back(word);
    return words;
}

std::vector<ChestPrizeData> ReadPrizes(std::string_view list) {
    std::vector<ChestPrizeData> prizes;
    for (const std::string& entry : RemoteValues::Split(list, '|')) {
        const std::vector<ChestPrizeData> prize = Items::ParsePrizes(entry);
        prizes.insert(prizes.end(), prize.begin(), prize.end());
    }
    return prizes;
}

}  // namespace

WordFestData WordFestData::ParseFromDynamicData() {
    const auto moment = [](const char* date) {
        return ServerTime::ParseTime(RemoteValues::Get<std::string>(group, date)).value_or(NowOnTheWall());
    };
    WordFestData data{.event_id = RemoteValues::Get<std::string>(group, "event_id"),
                      .window = {.start = moment("start_date"), .end = moment("end_date")},
                      .wordcloudsNumber = std::max(1, RemoteValues::Get<int>(group, "wordclouds_number")),
                      .min_level = RemoteValues::Get<int>(group, "min_level"),
                      .progressGaps = Items::ParseIntegers(RemoteValues::Get<std::string>(group, "progress_gaps"))};

    // "joker,1|coins,5|[coins,2|joker,2]": the last fixed prize is never reached, so it is in the draw as well.
    const std::string rewards = RemoteValues::Get<std::string>(group, "rewards");
    const std::size_t split = rewards.find("|[");
    if (split == rewards.npos || !rewards.ends_with(']')) throw std::runtime_error("the fair has no pool of prizes");
    data.prizes = ReadPrizes(std::string_view(rewards).substr(0, split));
    data.pool = ReadPrizes(std::string_view(rewards).substr(split + 2, rewards.size() - split - 3));
    if (!data.prizes.empty()) data.prizes.pop_back();
    const bool isWorthPoints = !data.progressGaps.empty() && std::ranges::min(data.progressGaps) > 0;
    if (data.pool.empty() || !isWorthPoints) throw std::runtime_error("the fair has no prizes to win");

    for (const auto& [language, title] : ReadLanguages("dialog_title")) {
        if (RemoteValues::Get<bool>(group, "require_loca_dialog_title")) data.texts[language].title = title;
    }
    for (const auto& [language, titles] : ReadLanguages("wordclouds_titles")) {
        for (const std::string& theme : RemoteValues::Split(titles)) {
            data.texts[language].themes.push_back(theme.substr(std::min(theme.find_first_not_of(' '), theme.size())));
        }
    }
    for (const auto& [language, lists] : ReadLanguages("words")) {
        for (const std::string& list : RemoteValues::Split(lists, '|')) {
            data.texts[language].words.push_back(SplitWords(list));
        }
    }
    return data;
}

int WordFestData::getTimeTier(Moment now) const {
    const long long length = std::max<long long>(1, (window.end - window.start).count() / wordcloudsNumber);
    return static_cast<int>(std::clamp<long long>((now - window.start).count() / length, 0, wordcloudsNumber - 1));
}

long long WordFestData::getTierSecondsLeft(Moment now) const {
    const int tier = getTimeTier(now);
    if (tier + 1 >= wordcloudsNumber) return 0;
    return (window.start + (window.end - window.start) / wordcloudsNumber * (tier + 1) - now).count();
}

int WordFestData::getGaps(int tier) const {
    return progressGaps[std::min(static_cast<std::size_t>(tier), progressGaps.size() - 1)];
}

const WordFestData::Texts& WordFestData::In(std::string_view language) const {
    static const Texts none;
    const auto found = texts.find(language);
    return found != texts.end() ? found->second : none;
}
