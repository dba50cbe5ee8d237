#include "ui/sound/SoundConfig.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <optional>
#include <string_view>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace {

constexpr std::array<std::string_view, 4> categoryNames = {"None", "SFX", "UI", "Letters"};

template <class Names>
std::optional<std::size_t> IndexOf(const Names& names, std::string_view name) {
    const auto found = std::ranges::find(names, name);
    if (found == names.end()) return {};
    return static_cast<std::size_t>(found - names.begin());
}

void ReadConfig(const Json& json, SoundConfig& config) {
    config.volume = json.value("volume", 1.0f);
    config.pitch = json.value("pitch", 1.0f);
    const std::string category = json.value("category", "SFX");
    if (const auto index = IndexOf(categoryNames, category)) {
        config.soundCategory = static_cast<SoundCategory>(*index);
    } else {
        Log::Error("Sound ", ToString(config.soundEvent), ": no category \"", category, "\"");
    }
    if (!json.contains("reference")) return;
    const std::string reference = json["reference"];
    if (const auto index = IndexOf(EnumNames(SoundEvent{}), reference)) {
        config.isReference = true;
        config.reference = static_cast<SoundEvent>(*index);
    } else {
        Log::Error("Sound ", ToString(config.soundEvent), ": no sound \"", reference, "\"");
    }
}

void ReadTable(const Json& json, SoundTable& table) {
    for (const auto& [name, volume] : json.at("categoryVolume").items()) {
        if (const auto index = IndexOf(categoryNames, name)) table.categoryVolume[*index] = volume;
    }
    for (const auto& [name, config] : json.at("events").items()) {
        if (const auto index = IndexOf(EnumNames(SoundEvent{}), name)) {
            ReadConfig(config, table.soundConfigs[*index]);
        } else {
            Log::Error("There is no sound event \"", name, "\"");
        }
    }
}

}  // namespace

bool SoundConfig::CanHaveClips() const {
    return !isReference && soundEvent != SoundEvent::Null && !ToString(soundEvent).starts_with("UNUSED");
}

ClipRef SoundConfig::DrawClip() {
    if (randomClips.empty()) return nullptr;
    if (randomClips.size() == 1) return randomClips.front();
    int index = 0;
    for (int draw = 0; draw < 3; ++draw) {
        index = Random::Below(static_cast<int>(randomClips.size()));
        if (index != lastClipIndexPlayed) break;
    }
    lastClipIndexPlayed = index;
    return randomClips[static_cast<std::size_t>(index)];
}

SoundTable ReadSoundTable(const std::string& path) {
    SoundTable table;
    table.categoryVolume.fill(1);
    for (int i = 0; i < soundEventCount; ++i) {
        table.soundConfigs[static_cast<std::size_t>(i)].soundEvent = static_cast<SoundEvent>(i);
    }
    try {
        std::ifstream file(path);
        ReadTable(Json::parse(file), table);
    } catch (const std::exception& error) {
        Log::Error("Sounds ", path, ": ", error.what());
    }
    return table;
}
