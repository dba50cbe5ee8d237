#include "events/wordfest/WordFestData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"

namespace {

constexpr const char* group = "WordFest";

std::string ReadText(const char* value) { return RemoteValues::Get<std::string>(group, value); }

Moment ReadMoment(const char* date) { return ServerTime::NeedTime(ReadText(date)); }

// A text that holds one for each language.
std::map<std::string, std::string> ReadLanguages(const char* value) {
    return ParseJson(ReadText(value)).get<std::map<std::string, std::string>>();
}

std::map<std::string, WordFestData::Texts, std::less<>> ReadTexts() {
    std::map<std::string, WordFestData::Texts, std::less<>> texts;
    if (RemoteValues::Get<bool>(group, "require_loca_dialog_title")) {
        for (const auto& [language, title] : ReadLanguages("dialog_title")) texts[language].title = title;
    }
    for (const auto& [language, titles] : ReadLanguages("wordclouds_titles")) {
        for (const std::string& theme : RemoteValues::Split(titles)) {
            texts[language].themes.emplace_back(Trimmed(theme));
        }
    }
    for (const auto& [language, lists] : ReadLanguages("words")) {
        for (const std::string& list : RemoteValues::Split(lists, '|')) {
            texts[language].words.push_back(RemoteValues::Split(list));
        }
    }
    return texts;
}

// "joker,1|coins,5|[coins,2|joker,2]"
void ReadRewards(const std::string& rewards, WordFestData& data) {
    const auto read = [](std::string list) {
        std::ranges::replace(list, '|', ',');
        return Items::ParsePrizes(list);
    };
    const std::size_t split = rewards.find("|[");
    if (split == rewards.npos || !rewards.ends_with(']')) throw std::runtime_error("the fair has no pool of prizes");
    const std::string fixed = rewards.substr(0, split);
    const std::size_t last = fixed.rfind('|');  // the pool begins in its place
    if (last != fixed.npos) data.prizes = read(fixed.substr(0, last));
    data.pool = read(rewards.substr(split + 2, rewards.size() - split - 3));
    if (data.pool.empty()) throw std::runtime_error("the fair's pool of prizes is empty");
}

}  // namespace

WordFestData WordFestData::ParseFromDynamicData() {
    WordFestData data{.IsEnabled = RemoteValues::Get<bool>(group, "enabled"),
                      .event_id = ReadText("event_id"),
                      .start = ReadMoment("start_date"),
                      .end = ReadMoment("end_date"),
                      .wordcloudsNumber = RemoteValues::Get<int>(group, "wordclouds_number"),
                      .min_level = RemoteValues::Get<int>(group, "min_level"),
                      .progressGaps = Items::ParseIntegers(ReadText("progress_gaps")),
                      .texts = ReadTexts(),
                      .map_icon = ReadText("map_icon"),
                      .header_img = ReadText("header_img")};
    ReadRewards(ReadText("rewards"), data);
    if (data.progressGaps.empty() || std::ranges::min(data.progressGaps) <= 0) {
        throw std::runtime_error("the fair's prizes need points");
    }
    return data;
}

// ---- time

long long WordFestData::SecondsLeft(Moment now) const {
    return start <= now ? std::max<long long>(0, (end - now).count()) : 0;
}

int WordFestData::getTimeTier(Moment now) const {
    const long long span = (end - start).count();
    const long long length = wordcloudsNumber > 0 ? span / wordcloudsNumber : 0;
    return length > 0 ? static_cast<int>((span - SecondsLeft(now)) / length) : 0;
}

std::vector<Moment> WordFestData::getTiersTimes() const {
    std::vector<Moment> times;
    for (int tier = 1; tier < wordcloudsNumber; ++tier)
        times.push_back(start + (end - start) / wordcloudsNumber * tier);
    return times;
}

long long WordFestData::getTierSecondsLeft(Moment now) const {
    const std::vector<Moment> times = getTiersTimes();
    const auto tier = static_cast<std::size_t>(getTimeTier(now));
    return tier < times.size() ? (times[tier] - now).count() : 0;
}

// ---- what it tells

int WordFestData::getGaps(int rewardTier) const {
    return progressGaps[std::min(static_cast<std::size_t>(std::max(0, rewardTier)), progressGaps.size() - 1)];
}

const WordFestData::Texts& WordFestData::In(std::string_view language) const {
    static const Texts none;
    const auto found = texts.find(language);
    return found != texts.end() ? found->second : none;
}
