/*
 * Keeps one table of texts for the language of the moment and swaps it as a whole. The first
 * question for the language or a text loads the stored language, or the first one if that can't be
 * read. Load reads the new table before it touches the shared State, then stores the name, runs
 * the callbacks and broadcasts OnLocalize, so listeners already find the new texts. Format stands
 * apart and touches no state.
 */
#include "ui/text/Localization.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <map>
#include <optional>
#include <vector>

#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr std::string_view languageKey = "Language";

using Table = std::map<std::string, std::string, std::less<>>;

struct Callback {
    int number;
    std::function<void()> run;
};

struct State {
    std::string folder = "assets/texts";
    std::string language;
    std::string tableLanguage;
    std::optional<Table> table;
    std::vector<Callback> callbacks;
    int lastCallback = 0;
};

State& The() {
    static State state;
    return state;
}

std::string WithLineBreaks(std::string_view value) {
    std::string out(value);
    for (std::size_t at = 0; (at = out.find("\\n", at)) != std::string::npos; ++at) out.replace(at, 2, "\n");
    return out;
}

// Lines "key = value"; "//" begins a comment.
std::optional<Table> ReadTable(std::string_view language) {
    // A slash, a backslash or a dot could lead out of the folder. Such a name gets an empty path,
    // which opens nothing, and so counts as an unknown language.
    const bool leavesFolder = language.empty() || language.find_first_of("/\\.") != std::string_view::npos;
    std::ifstream file(leavesFolder ? "" : Text(The().folder, "/", language, ".txt"));
    if (!file) return {};
    Table table;
    for (std::string line; std::getline(file, line);) {
        // Only the first equals sign parts the line: "a = b = c" has the key "a" and the value "b
        // = c".
        const std::size_t equals = line.find('=');
        if (line.starts_with("//") || equals == std::string::npos) continue;
        const std::string_view key = Trimmed(std::string_view(line).substr(0, equals));
        const std::string_view value = Trimmed(std::string_view(line).substr(equals + 1));
        // A key that comes twice keeps its last value. One without a value is left out, so Get
        // answers with the key itself.
        if (!key.empty() && !value.empty()) table.insert_or_assign(std::string(key), WithLineBreaks(value));
    }
    return table;
}

void Load(std::string_view language) {
    std::optional<Table> table = ReadTable(language);
    if (!table) {
        Log::Warning("Language not found: ", language);
        return;
    }
    State& state = The();
    state.table = std::move(table);
    state.tableLanguage = state.language = language;
    QXPrefs::SetString(languageKey, language);
    QXPrefs::Save();
    // A copy, since a callback may add or remove callbacks while this loop runs.
    const std::vector<Callback> callbacks = state.callbacks;
    for (const Callback& callback : callbacks) callback.run();
    for (Object* root : World::Roots()) root->Broadcast("OnLocalize");
}

const Table* LoadedTable() {
    // Called for its effect: it loads a table if no language is set yet.
    Localization::Language();
    if (!The().table) Log::Error("No localization data present");
    return The().table ? &*The().table : nullptr;
}

}  // namespace

const std::string& Localization::Language() {
    State& state = The();
    if (state.language.empty()) {
        state.language = QXPrefs::GetString(languageKey, firstLanguage);
        Load(state.language);
        if (!state.table) Load(firstLanguage);
    }
    return state.language;
}

void Localization::SetLanguage(std::string_view language) {
    if (language == The().language) return;
    Load(language);
}

bool Localization::IsLanguageChosen() { return !QXPrefs::GetString(languageKey).empty(); }

std::string Localization::Get(std::string_view key, bool fix) {
    const Table* table = LoadedTable();
    if (!table) return {};
    const auto found = table->find(key);
    if (found == table->end()) return std::string(key);
    return fix ? StringExtension::ArabicFix(found->second) : found->second;
}

bool Localization::Exists(std::string_view key) {
    const Table* table = LoadedTable();
    return table && table->contains(key);
}

int Localization::OnLocalize(std::function<void()> callback) {
    // Numbers begin at 1 and only rise, so that of a removed callback isn't given out again.
    The().callbacks.push_back({++The().lastCallback, std::move(callback)});
    return The().lastCallback;
}

void Localization::RemoveOnLocalize(int number) {
    std::erase_if(The().callbacks, [number](const Callback& callback) { return callback.number == number; });
}

void Localization::SetFolder(std::string folder) { The().folder = std::move(folder); }

// Callbacks and folder stay; only the language and its table go.
void Localization::Unload() {
    The().language.clear();
    The().table.reset();
}

std::string Format(std::string_view format, std::initializer_list<std::string_view> values) {
    std::string out;
    for (std::size_t at = 0; at < format.size(); ++at) {
        std::size_t index = 0;
        const char* begin = format.data() + at + 1;
        const char* end = format.data() + format.size();
        const auto [stop, error] = format[at] == '{' ? std::from_chars(begin, end, index)
                                                     : std::from_chars_result{begin, std::errc::invalid_argument};
        // An unclosed "{1" ends with `stop` at `end`, which must be ruled out before `*stop` is
        // read.
        const bool isPlace = error == std::errc() && stop != end && *stop == '}' && index < values.size();
        if (!isPlace) {
            out += format[at];
            continue;
        }
        out += values.begin()[index];
        // In "Level {0}" the brace stands at 6 and `stop` at 8, so the loop goes on at 9. The
        // value put in isn't searched for places itself.
        at = static_cast<std::size_t>(stop - format.data());
    }
    return out;
}
