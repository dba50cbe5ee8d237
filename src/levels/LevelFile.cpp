/*
 * Converts levels between JSON text and LevelTemplate, and saves them to disk. The VisitMembers
 * overloads pair each JSON name with a member; Reader and Writer hand them a visitor and work down
 * through records, lists and single values by overload. Reader fills default-constructed records,
 * and the short form of Writer leaves out what equals those defaults, so an omitted member reads
 * back as the same value. Faults in the JSON travel up as exceptions and end in LevelFile::Read as
 * a log entry and an empty result.
 */
#include "levels/LevelFile.h"

#include <filesystem>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "levels/BoardDrawing.h"
#include "levels/LevelTemplate.h"

namespace {

// Each record names its members once; reading and writing both follow that list.
template <class Visitor>
void VisitMembers(Visitor& member, const TileInfo*) {
    // The pointer parameter only selects the overload and is never read. The strings are the names
    // used in the files: if one is changed, the reader skips that member in existing files without
    // a fault.
    member("tileType", &TileInfo::tileType);
    member("probability", &TileInfo::probability);
}

template <class Visitor>
void VisitMembers(Visitor& member, const GridVector*) {
    member("x", &GridVector::x);
    member("y", &GridVector::y);
}

template <class Visitor>
void VisitMembers(Visitor& member, const PlaceHolderInfo*) {
    member("placeHolderType", &PlaceHolderInfo::placeHolderType);
    member("coordinates", &PlaceHolderInfo::coordinates);
    member("isChained", &PlaceHolderInfo::isChained);
    member("startAsLetter", &PlaceHolderInfo::startAsLetter);
    member("blockerTierOverride", &PlaceHolderInfo::blockerTierOverride);
}

template <class Visitor>
void VisitMembers(Visitor& member, const LetterDistributionOverride*) {
    member("character", &LetterDistributionOverride::character);
    member("amount", &LetterDistributionOverride::amount);
}

template <class Visitor>
void VisitMembers(Visitor& member, const LetterDistributionOverrideForLanguage*) {
    member("forLanguage", &LetterDistributionOverrideForLanguage::forLanguage);
    member("overrides", &LetterDistributionOverrideForLanguage::overrides);
}

template <class Visitor>
void VisitMembers(Visitor& member, const MovesForLanguage*) {
    member("forLanguage", &MovesForLanguage::forLanguage);
    member("numOfMoves", &MovesForLanguage::numOfMoves);
}

template <class Visitor>
void VisitMembers(Visitor& member, const StarsForLanguage*) {
    member("forLanguage", &StarsForLanguage::forLanguage);
    member("silverThreshold", &StarsForLanguage::silverThreshold);
    member("goldThreshold", &StarsForLanguage::goldThreshold);
}

template <class Visitor>
void VisitMembers(Visitor& member, const LevelObjective*) {
    member("type", &LevelObjective::type);
    member("targetValue", &LevelObjective::targetValue);
    member("wordLength", &LevelObjective::wordLength);
    member("tileColor", &LevelObjective::tileColor);
    // Not one JSON member but one for each supported language, named by TextName.
    member("text", &LevelObjective::texts);
    member("frequencyForBringToBottom", &LevelObjective::frequencyForBringToBottom);
}

template <class Visitor>
void VisitMembers(Visitor& member, const LevelTemplate*) {
    member("bronzeThreshold", &LevelTemplate::bronzeThreshold);
    member("silverThreshold", &LevelTemplate::silverThreshold);
    member("goldThreshold", &LevelTemplate::goldThreshold);
    member("seed", &LevelTemplate::seed);
    member("isPrefilled", &LevelTemplate::isPrefilled);
    member("objectives", &LevelTemplate::objectives);
    member("numOfMoves", &LevelTemplate::numOfMoves);
    member("tileDistribution", &LevelTemplate::tileDistribution);
    member("placeHolders", &LevelTemplate::placeHolders);
    member("areLettersTimed", &LevelTemplate::areLettersTimed);
    member("timedLettersBecomeBlockers", &LevelTemplate::timedLettersBecomeBlockers);
    member("numOfTiersForBlockers", &LevelTemplate::numOfTiersForBlockers);
    member("inGamePowerUps", &LevelTemplate::inGamePowerUps);
    member("letterDistributionOverrides", &LevelTemplate::letterDistributionOverrides);
    member("letterDistributionOverridesForLanguages", &LevelTemplate::letterDistributionOverridesForLanguages);
    member("movesForLanguages", &LevelTemplate::movesForLanguages);
    member("starsForLanguages", &LevelTemplate::starsForLanguages);
    member("facebookLevelId", &LevelTemplate::facebookLevelId);
    member("giveFreePowerUpOnlyOnce", &LevelTemplate::giveFreePowerUpOnlyOnce);
    member("freePowerUp", &LevelTemplate::freePowerUp);
    member("hardLevelStatus", &LevelTemplate::hardLevelStatus);
    member("cellTemplates", &LevelTemplate::cellTemplates);
}

// The English start letter has the bare name; all other texts end in their language.
std::string TextName(std::string_view name, std::string_view language) {
    // German gives "textGerman" and "startAsLetterGerman"; English gives "textEnglish" but plain
    // "startAsLetter".
    return name == "startAsLetter" && language == "English" ? std::string(name) : Text(name, language);
}

// A type of its own, so that ReadMember can add names to these faults and let other exceptions
// pass untouched.
struct Malformed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Fills records in place: a member that the JSON doesn't mention keeps the value it had. The
// language decides only where ObjectiveText goes.
class Reader {
  public:
    explicit Reader(std::string_view playedLanguage) : language(playedLanguage) {}

    // Anything but an object is refused, null included, although null is accepted for texts and
    // lists.
    template <class Record>
    void Read(const Json& json, Record& record) requires std::is_class_v<Record> {
        if (!json.is_object()) throw Malformed("an object was expected");
        if constexpr (std::is_same_v<Record, LevelObjective>) {
            // Read before the members, so that a text stored under its language's name replaces
            // this one. The contains test is needed because operator[] on a const Json must not be
            // given an absent key.
            if (json.contains("ObjectiveText")) Read(json["ObjectiveText"], record.texts[language]);
        }
        auto readMember = [&]<class Value>(std::string_view name, Value Record::*member) {
            ReadMember(json, name, record.*member);
        };
        VisitMembers(readMember, &record);
        // Comes after the members, since a drawn board replaces whatever placeHolders has brought.
        if constexpr (std::is_same_v<Record, LevelTemplate>) ReadBoard(json, record);
    }

  private:
    void ReadBoard(const Json& json, LevelTemplate& level) {
        std::vector<std::string> lines;
        ReadMember(json, "board", lines);
        // A missing board, null and an empty list all leave the placeholders as they are.
        if (lines.empty()) return;
        auto cells = BoardDrawing::Read(lines);
        if (!cells) throw Malformed("board: nine lines of eight signs were expected");
        level.placeHolders = std::move(*cells);
    }

    template <class Value>
    void ReadMember(const Json& json, std::string_view name, Value& value) {
        auto found = json.find(name);
        if (found == json.end()) return;
        try {
            Read(*found, value);
        } catch (const Malformed& fault) {
            // Each level puts its name in front as the fault passes, so a bad x is reported as
            // "coordinates: x: a number was expected". The position within a list isn't part of
            // the message.
            throw Malformed(Text(name, ": ", fault.what()));
        }
    }

    // Preferred to the template above because it isn't one itself. It reads the texts of all
    // supported languages, not just the played one.
    void ReadMember(const Json& json, std::string_view name, LanguageTexts& texts) {
        for (std::string_view textLanguage : GameConstants::SUPPORTED_LANGUAGES) {
            ReadMember(json, TextName(name, textLanguage), texts[textLanguage]);
        }
    }

    void Read(const Json& json, std::string& text) {
        if (json.is_null()) return;
        if (!json.is_string()) throw Malformed("a text was expected");
        text = json.get<std::string>();
    }

    // bool would also fit the integral template, but a plain overload wins. So 0 and 1 are refused
    // as flags.
    void Read(const Json& json, bool& flag) {
        if (!json.is_boolean()) throw Malformed("true or false was expected");
        flag = json.get<bool>();
    }

    // The range is that of the member's own type: 300 is refused for an 8-bit member instead of
    // being wrapped.
    template <std::integral Number>
    void Read(const Json& json, Number& number) {
        number = static_cast<Number>(
            WholeNumber(json, std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max()));
    }

    template <class Enum>
    void Read(const Json& json, Enum& value) requires std::is_enum_v<Enum> {
        // Files may give an enum by name or by number. Writer gives the name.
        auto known = json.is_string() ? FromName<Enum>(json.get_ref<const std::string&>())
                                      : FromNumber<Enum>(WholeNumber(json, 0, std::numeric_limits<int>::max()));
        if (!known) throw Malformed(Text("unknown value ", JsonText(json)));
        value = *known;
    }

    template <class Item>
    void Read(const Json& json, std::vector<Item>& items) {
        if (json.is_null()) return;
        if (!json.is_array()) throw Malformed("a list was expected");
        // The list replaces what the member held, and each item starts fresh, so fields missing
        // from an item get their defaults and not old values.
        items.assign(json.size(), {});
        for (size_t i = 0; i < items.size(); ++i) Read(json[i], items[i]);
    }

    static long long WholeNumber(const Json& json, long long least, long long most) {
        if (!json.is_number()) throw Malformed("a number was expected");
        const double number = json.get<double>();
        // The limits are tested before the fraction is cut: -0.5 fails where the least is 0, while
        // 2.9 passes and becomes 2.
        if (!(number >= static_cast<double>(least) && number <= static_cast<double>(most))) {
            throw Malformed(Text(JsonText(json), " is out of range"));
        }
        return static_cast<long long>(number);
    }

    std::string_view language;
};

enum class Detail { Full, WithoutDefaults };

class Writer {
  public:
    Writer(std::string_view playedLanguage, Detail wantedDetail) : language(playedLanguage), detail(wantedDetail) {}

    template <class Record>
    Json Write(const Record& record) requires std::is_class_v<Record> {
        // One default record per type to compare with. Changing a default in a record therefore
        // changes what short files already written mean.
        static const Record defaults;
        const bool isFull = detail == Detail::Full;
        Json json = Json::object();
        if constexpr (std::is_same_v<Record, LevelObjective>) {
            // The assignment replaces the whole object, so it has to come before the members are
            // added. Of these three, Reader looks only at ObjectiveText.
            if (isFull) json = {{"ObjectiveText", record.texts[language]}, {"Actual", 0}, {"index", 0}};
        }
        auto writeMember = [&]<class Value>(std::string_view name, Value Record::*member) {
            // Written even at their default, so that an objective or a tile in a short file still
            // states its type.
            const bool saysWhatItIs = name == "type" || name == "tileType";
            const bool isOurOwn = name == "cellTemplates";  // older games don't know it
            // The full form writes each member except cellTemplates, which both forms leave out at
            // its default.
            if ((isFull && !isOurOwn) || saysWhatItIs || record.*member != defaults.*member)
                WriteMember(json, name, record.*member);
        };
        VisitMembers(writeMember, &record);
        if constexpr (std::is_same_v<Record, LevelObjective>) {
            if (isFull) json["flyToTransform"] = nullptr;
        }
        return json;
    }

  private:
    template <class Value>
    void WriteMember(Json& json, std::string_view name, const Value& value) {
        json[std::string(name)] = Write(value);
    }

    void WriteMember(Json& json, std::string_view name, const LanguageTexts& texts) {
        for (std::string_view textLanguage : GameConstants::SUPPORTED_LANGUAGES) {
            const std::string& text = texts[textLanguage];
            // In the short form one filled text is enough to bring the record's texts here, so the
            // empty ones are sorted out one by one.
            if (detail == Detail::Full || !text.empty()) json[TextName(name, textLanguage)] = text;
        }
    }

    Json Write(const std::string& text) { return text; }

    template <class Number>
    Json Write(Number number) requires std::is_arithmetic_v<Number> {
        return number;
    }

    template <class Enum>
    Json Write(Enum value) requires std::is_enum_v<Enum> {
        return NameOf(value);
    }

    template <class Item>
    Json Write(const std::vector<Item>& items) {
        Json json = Json::array();
        for (const Item& item : items) json.push_back(Write(item));
        return json;
    }

    std::string_view language;
    Detail detail;
};

}  // namespace

namespace LevelFile {

// The result is a whole level or none: a fault halfway through throws away what was filled so far.
std::optional<LevelTemplate> Read(std::string_view json, std::string_view language) {
    try {
        LevelTemplate level;
        Reader(language).Read(ParseJson(json), level);
        return level;
    } catch (const std::exception& fault) {
        Log::Error("Not a level: ", fault.what());
        return {};
    }
}

std::string Write(const LevelTemplate& level, std::string_view language) {
    return JsonText(Writer(language, Detail::Full).Write(level));
}

std::string WriteShort(const LevelTemplate& level) {
    // The language has no effect here, as only the full form writes ObjectiveText.
    Json json = Writer("English", Detail::WithoutDefaults).Write(level);
    const auto board = BoardDrawing::Draw(level.placeHolders);
    // Without a drawing, placeHolders stays in the JSON as a list, which Read accepts just as
    // well.
    if (!board) return JsonText(json);

    // Line under line, the board can be seen and edited.
    json.erase("placeHolders");
    std::string text = JsonText(json);
    // The closing brace becomes a comma so that the board can follow as the last member:
    // {"seed":5} turns into {"seed":5, and the brace returns at the end.
    text.back() = ',';
    text += "\n\"board\":[";
    // The lines go in without escaping, so a quote or backslash among the board's signs would
    // break the JSON.
    for (const std::string& line : *board) text += Text("\n\"", line, "\",");
    // Overwrites the comma after the last line, which JSON doesn't allow before a closing bracket.
    text.back() = ']';
    return text + "}\n";
}

bool SaveToFile(const LevelTemplate& level, std::string_view language, int levelIndex,
                const std::string& balancingFolder, bool appendBundleVersionNumber) {
    Log::Info("Saving level:", balancingFolder);
    const std::string suffix = appendBundleVersionNumber ? Text("_", dataFormat) : "";
    // File names count from one: index 0 goes to level_1.json, or with the suffix to level_1_
    // followed by dataFormat.
    const std::string file = Text(balancingFolder, "/level_", levelIndex + 1, suffix, ".json");
    const std::string unfinished = file + ".new";

    std::error_code failed;
    std::filesystem::create_directories(balancingFolder, failed);
    // The text goes to a second file in the same folder, which takes the real name only when
    // complete. A failed write thus leaves an existing level file as it was.
    std::ofstream out(unfinished, std::ios::binary | std::ios::trunc);
    out << Write(level, language);
    // Closing writes out what is still buffered, and a full disk may show only then, so the stream
    // has to be tested after this.
    out.close();
    if (out) std::filesystem::rename(unfinished, file, failed);
    // A folder that couldn't be created shows up here through out, since opening the file in it
    // fails too. When rename runs, it overwrites the earlier error code with its own result.
    if (!out || failed) {
        Log::Error("Unable to write JSON level configuration:", file);
        return false;
    }
    Log::Info("Json: ", file, " written");
    return true;
}

}  // namespace LevelFile
