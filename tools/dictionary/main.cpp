// Makes dictionaries and asks them.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <set>
#include <stdexcept>

#include "AffixedWords.h"
#include "Figures.h"
#include "board/words/DawgBuilder.h"
#include "board/words/LanguageWords.h"
#include "engine/base/Utf8.h"
#include "levels/LetterFolding.h"
#include "levels/Letters.h"

namespace {

// Codes for the command line beside the names that stand in paths and choose the folding.
constexpr std::pair<std::string_view, std::string_view> languages[] = {
    {"ar", "Arabic"}, {"en", "English"}, {"fr", "French"},    {"it", "Italian"},
    {"de", "German"}, {"es", "Spanish"}, {"pt", "Portuguese"}};

constexpr const char* usage =
    "dictionary build WORDS.txt OUT          words in the letter coding, one a line\n"
    "dictionary check FILE WORD...           yes or no for each word in the letter coding\n"
    "dictionary check LANGUAGE WORD...       the same as the game answers it: ar en fr it de es pt\n"
    "dictionary figures                      how well the built-in dictionaries serve, a line each\n"
    "dictionary hints LANGUAGE               a hundred words that the word finder would show\n"
    "dictionary longest FILE LETTERS MIN MAX the longest words that the letters form\n"
    "dictionary list LANGUAGE                what a built-in dictionary holds, one word a line\n"
    "dictionary fold LANGUAGE SOURCE...      words of lists (or of .dic files with their rules) in the letter coding\n"
    "dictionary living LANGUAGE USED SOURCE  lines of a .dic file with forms among the USED words in the letter "
    "coding\n";

// An unknown code gives an empty name. Check relies on that to tell a language from a file.
std::string_view LanguageOf(std::string_view code) {
    const auto found = std::ranges::find(languages, code, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(languages) ? std::string_view() : found->second;
}

// Beside the program lies the project, or the game's assets.
std::string Home() {
    // Linux gives the running program's own path here, so the result doesn't depend on the folder
    // it is called from.
    const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe").parent_path();
    // Climbs from the program's folder and takes the nearest one with dictionaries: a program in
    // /game/build/tools finds /game. The root itself isn't looked into.
    for (std::filesystem::path folder = program; folder != folder.root_path(); folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "assets/dictionaries")) return folder;
    }
    throw std::runtime_error("there are no built-in dictionaries");
}

std::string BuiltInPath(std::string_view language) {
    return Home() + "/assets/dictionaries/" + std::string(language) + "/dawg";
}

// Throws both when the file can't be opened and when its content is turned down, then with the
// reader's reason. Callers therefore never get a null graph.
std::shared_ptr<const SharpDawg> Load(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error(path + ": no such file");
    const std::vector<char> bytes{std::istreambuf_iterator<char>(file), {}};
    std::string reason;
    auto graph = SharpDawg::Read({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, reason);
    if (!graph) throw std::runtime_error(path + ": " + reason);
    return graph;
}

int Build(const std::string& from, const std::string& to) {
    std::ifstream file(from);
    if (!file) throw std::runtime_error(from + ": no such file");
    // Words are split at any white space. The output is opened only after this, so a failure while
    // building leaves an older file as it was.
    const std::vector<std::uint8_t> bytes = BuildDawgFile({std::istream_iterator<std::string>(file), {}});
    std::ofstream out(to, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    // Output is buffered, so a full disk may show only when it is flushed.
    if (!out.flush()) throw std::runtime_error(to + " can't be written");
    return 0;
}

// The first argument is a language code or else a path. With a code, words are typed in ordinary
// spelling and folded here; with a file they must be in the letter coding already. The answer is
// printed beside the word as typed, and a "no" doesn't change the exit status.
int Check(const std::string& from, const std::vector<std::string>& words) {
    const std::string_view language = LanguageOf(from);
    const LanguageWords known =
        language.empty() ? LanguageWords{.dictionary = Load(from)} : LanguageWords::Read(Home(), language);
    for (const std::string& word : words) {
        const std::string coded = language.empty() ? word : FoldWord(DecodeUtf8(word), language);
        std::cout << (known.IsValid(coded) ? "yes " : "no ") << word << '\n';
    }
    return 0;
}

int Hints(std::string_view code) {
    for (const std::string& hint : SampleHints(Home(), LanguageOf(code), 100)) std::cout << hint << '\n';
    return 0;
}

int Longest(const std::string& path, const std::string& letters, int minimum, int maximum) {
    // A bare file doesn't tell its language, so the search gets one fixed alphabet, in which signs
    // follow the z as further letters.
    constexpr std::string_view alphabet = "abcdefghijklmnopqrstuvwxyz!@#$%^&";
    for (const std::string& word : Load(path)->GetLongestWordsWithLetters(letters, minimum, maximum, alphabet)) {
        std::cout << word << '\n';
    }
    return 0;
}

int List(std::string_view code) {
    const std::string_view language = LanguageOf(code);
    // Without this check an empty name would go into the path. The words come out in the letter
    // coding, unlike hints, which are turned back into proper characters.
    if (language.empty()) throw std::runtime_error("there is no language \"" + std::string(code) + "\"");
    for (const std::string& word : Load(BuiltInPath(language))->AllWords()) std::cout << word << '\n';
    return 0;
}

// A to Z, and the range of Latin-1 from À to Þ. Capitals of other alphabets count as small
// letters.
bool IsCapital(char32_t c) { return (c >= 'A' && c <= 'Z') || (c >= 0xC0 && c <= 0xDE); }

// Both kinds of source end in the same filter. Nothing is sorted and repeats stay in, so a form
// that two entries share is printed twice.
int Fold(std::string_view code, const std::vector<std::string>& sources) {
    const std::string_view language = LanguageOf(code);
    // Capitals begin names and abbreviations, but in German every noun.
    const bool keepsCapitals = language == "German";
    const auto take = [&](const std::u32string& word) {
        // A capital after the first letter rules a word out in every language: "NATO" goes even in
        // German, where "Haus" stays.
        const bool isAbbreviation = word.size() > 1 && std::ranges::any_of(word.substr(1), IsCapital);
        if (word.empty() || isAbbreviation || (IsCapital(word[0]) && !keepsCapitals)) return;
        const std::string folded = FoldWord(word, language);
        // The length is that of the coded word, not of the spelling it came from.
        if (folded.size() >= 3 && folded.size() <= 15) std::cout << folded << '\n';
    };
    for (const std::string& source : sources) {
        if (source.ends_with(".dic")) {
            ForEachForm(source, [&](const std::u32string& word, const std::string&) { take(word); });
            continue;
        }
        std::ifstream file(source);
        if (!file) throw std::runtime_error(source + ": no such file");
        for (std::string line; std::getline(file, line);) take(DecodeUtf8(line));
    }
    return 0;
}

// Lines that belong to one verb share the number that follows the word; any other line is a word of its own.
std::string WordOf(const std::string& line) {
    // The search for the number starts behind the first space, so digits among the flags don't
    // count. "amar/12 37" gives "37", and "casa/S" gives the whole line.
    const std::size_t number = line.find_first_of("0123456789", line.find_first_of(" \t"));
    return number == std::string::npos ? line : line.substr(number);
}

// Goes through the source twice: first to collect, for each word, which of its forms are in use,
// then to copy the lines whose word has enough of them. Both passes must take the key from the
// unchanged line, or the lookup fails.
int Living(std::string_view code, const std::string& used, const std::string& source) {
    std::ifstream usedFile(used);
    if (!usedFile) throw std::runtime_error(used + ": no such file");
    const std::set<std::string> usedWords{std::istream_iterator<std::string>(usedFile), {}};

    // Short words often look like forms of others that nobody uses any more, so they are no sign of life.
    constexpr std::size_t tellingLength = 4;
    // Sets, because one form can arise by several rules and must count once.
    std::map<std::string, std::set<std::string>> formsInUse;
    ForEachForm(source, [&](const std::u32string& form, const std::string& line) {
        const std::string folded = FoldWord(form, LanguageOf(code));
        if (folded.size() >= tellingLength && usedWords.contains(folded)) formsInUse[WordOf(line)].insert(folded);
    });

    std::ifstream dictionary(source);
    std::string line;
    std::getline(dictionary, line);
    // The first line is no entry. Copying it keeps the output readable as a .dic file, whose first
    // line is skipped on reading.
    std::cout << line << '\n';
    while (std::getline(dictionary, line)) {
        const std::string word = WordOf(line);
        // A line of its own needs one form in use, a numbered verb two different ones across all
        // its lines. If only one form of verb 37 is used, every line with 37 is dropped.
        const std::size_t enough = word == line ? 1 : 2;
        const auto found = formsInUse.find(word);
        if (found != formsInUse.end() && found->second.size() >= enough) std::cout << line << '\n';
    }
    return 0;
}

// The count includes the command itself. An unknown command or a wrong number of arguments prints
// the usage and returns 2, apart from the 1 for errors while working.
int Run(const std::vector<std::string>& arguments) {
    const std::string command = arguments.empty() ? "" : arguments[0];
    const std::size_t count = arguments.size();
    // Everything after the command and its first argument. The minimum keeps the start within the
    // list when there are fewer than two.
    const std::vector<std::string> rest(
        arguments.begin() + static_cast<std::ptrdiff_t>(std::min<std::size_t>(2, count)), arguments.end());
    if (command == "build" && count == 3) return Build(arguments[1], arguments[2]);
    if (command == "check" && count >= 3) return Check(arguments[1], rest);
    // Text that doesn't begin with a number makes std::stoi throw, which ends in main as an error.
    if (command == "longest" && count == 5)
        return Longest(arguments[1], arguments[2], std::stoi(arguments[3]), std::stoi(arguments[4]));
    if (command == "list" && count == 2) return List(arguments[1]);
    if (command == "hints" && count == 2) return Hints(arguments[1]);
    if (command == "figures" && count == 1) {
        PrintFigures(Home());
        return 0;
    }
    if (command == "fold" && count >= 3) return Fold(arguments[1], rest);
    if (command == "living" && count == 4) return Living(arguments[1], arguments[2], arguments[3]);
    std::cerr << usage;
    return 2;
}

}  // namespace

// Errors from all commands arrive here as exceptions and become a message on the error stream and
// status 1, so standard output holds results alone.
int main(int count, char** arguments) {
    std::ios::sync_with_stdio(false);
    try {
        return Run({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
