/*
 * Reads the table of sound effects from JSON and draws the clip that an event plays next.
 * ReadSoundTable gives each config its event before the file is read, because ReadConfig names
 * that event when it logs and CanHaveClips depends on it. The file's entries then overwrite the
 * defaults. An exception on the way ends the reading but keeps what was read before it.
 */
#include "ui/sound/SoundConfig.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/storage/Files.h"

namespace {

void ReadConfig(const Json& json, SoundConfig& config) {
    config.volume = json.value("volume", 1.0f);
    config.pitch = json.value("pitch", 1.0f);
    const std::string category = json.value("category", "SFX");
    if (const auto known = FromName<SoundCategory>(category)) {
        config.soundCategory = *known;
    } else {
        Log::Error("Sound ", NameOf(config.soundEvent), ": no category \"", category, "\"");
    }
    // The test has to come first: operator[] on const JSON requires the key to exist.
    if (!json.contains("reference")) return;
    const std::string reference = json["reference"];
    if (const auto event = FromName<SoundEvent>(reference)) {
        config.isReference = true;
        config.reference = *event;
    } else {
        Log::Error("Sound ", NameOf(config.soundEvent), ": no sound \"", reference, "\"");
    }
}

void ReadTable(const Json& json, SoundTable& table) {
    for (const auto& [name, volume] : json.at("categoryVolume").items()) {
        if (const auto known = FromName<SoundCategory>(name)) {
            table.categoryVolume[static_cast<std::size_t>(*known)] = volume;
        }
    }
    for (const auto& [name, config] : json.at("events").items()) {
        if (const auto event = FromName<SoundEvent>(name)) {
            ReadConfig(config, table.soundConfigs[static_cast<std::size_t>(*event)]);
        } else {
            Log::Error("There is no sound event \"", name, "\"");
        }
    }
}

}  // namespace

// A reference borrows another event's clips, so none are looked for under its own name.
bool SoundConfig::CanHaveClips() const {
    return !isReference && soundEvent != SoundEvent::Null && !NameOf(soundEvent).starts_with("UNUSED");
}

// Draws up to three times and stops at the first index that differs from the last one. With two
// clips and even draws the same one comes again only if all three draws hit it, 1 time in 8.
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
        ReadTable(ParseJson(Files::Read(path).value_or("")), table);
    } catch (const std::exception& error) {
        Log::Error("Sounds ", path, ": ", error.what());
    }
    return table;
}
