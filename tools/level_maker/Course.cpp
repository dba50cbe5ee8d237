/*
 * Reads the drawn levels from text files into one list and writes tuned numbers back into the same
 * text. Get takes the files in sorted order and feeds their lines to a single CourseReader, which
 * carries the level being filled and its count of board rows from line to line and from file to
 * file. A line's first word picks the helper that parses the rest; a line that fits nothing
 * throws, and Get adds path, line number and text to the message. Change goes the other way and
 * replaces only goals and colours and lengthens why, so the readers and the Write functions must
 * keep to one notation.
 */
#include "Course.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "engine/run/Application.h"
#include "levels/LetterFolding.h"
#include "levels/ToolWords.h"

namespace {

using Type = LevelObjectiveType;

constexpr std::string_view noteOfChange = "; first drawn with ";

// A directory is listed in no fixed order, but Begin insists on ascending level numbers across all
// files. So the names must sort, as text, in the order of the levels they hold.
std::vector<std::filesystem::path> Files() {
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator(Application::FindHome() + "/assets/levels/course")) {
        if (file.path().extension() == ".txt") files.push_back(file.path());
    }
    std::ranges::sort(files);
    return files;
}

// Trims spaces and drops empty parts, so "a, ,b" gives two parts. Callers that count parts
// therefore count only filled ones.
std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::stringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) {
        part.erase(0, part.find_first_not_of(' '));
        part.erase(part.find_last_not_of(' ') + 1);
        if (!part.empty()) parts.push_back(part);
    }
    return parts;
}

// Turns "red" into "Red" to match the name of the enum value. The shift works for lower case only.
// An unknown name gives no colour, which lets ReadGoal and ReadColours word their own errors.
std::optional<TileColor> ColourCalled(std::string name) {
    if (name.empty()) return std::nullopt;
    name[0] = static_cast<char>(name[0] - 'a' + 'A');
    return FromName<TileColor>(name);
}

// "x3", "#5", "3+", "every 13" behind the words of a goal.
struct Numbers {
    // What is not a number keeps its order here; ReadGoal looks at the first and the last of them.
    std::vector<std::string> words;
    int count = 1;
    int rank = 0;
    int least = 0;
    int every = 0;
};

// "red stripes x3" gives the words red and stripes and the count 3; "words 4+ x5" gives least 4
// and count 5. The digit test keeps words that merely start with x or # among the words. After
// "every" each further part is taken as the distance, so it has to stand last.
Numbers ReadNumbers(const std::string& text) {
    Numbers numbers;
    bool isDistance = false;
    for (const std::string& part : Split(text, ' ')) {
        const bool hasNumber = part.find_first_of("0123456789") != part.npos;
        if (part == "every") {
            isDistance = true;
        } else if (isDistance) {
            numbers.every = std::stoi(part);
        } else if (hasNumber && part[0] == 'x') {
            numbers.count = std::stoi(part.substr(1));
        } else if (hasNumber && part[0] == '#') {
            numbers.rank = std::stoi(part.substr(1));
        } else if (hasNumber && part.back() == '+') {
            // stoi stops at the plus sign, so "4+" reads as 4.
            numbers.least = std::stoi(part);
        } else {
            numbers.words.push_back(part);
        }
    }
    return numbers;
}

// The translations stand in the order of SUPPORTED_LANGUAGES, as the index alone ties a word to
// its language and to that language's folding. Split drops empty parts, so a translation left
// blank between two slashes also ends in the error.
LanguageTexts ReadWord(const std::string& translations) {
    const std::vector<std::string> words = Split(translations, '/');
    LanguageTexts texts;
    if (words.size() != texts.inOrder.size()) throw std::runtime_error("the word is not given in seven languages");
    for (size_t i = 0; i < words.size(); ++i) {
        texts.inOrder[i] = FoldWord(DecodeUtf8(words[i]), GameConstants::SUPPORTED_LANGUAGES[i]);
    }
    return texts;
}

// The first word decides the type; the fixed words are tried before the colours. With a colour the
// last word refines it: "blue bombs x2" asks for two bombs, while in "blue x20" first and last are
// the same word and plain tiles are meant. Numbers are copied whatever the type, so those not
// written keep the defaults of Numbers.
DrawnGoal ReadGoal(const std::string& text) {
    const Numbers numbers = ReadNumbers(text);
    DrawnGoal goal;
    goal.count = numbers.count;
    goal.rank = numbers.rank;
    goal.wordLength = numbers.least;
    goal.distance = numbers.every;
    const std::vector<std::string>& words = numbers.words;
    const std::string first = words.empty() ? "" : words[0];
    const std::string last = words.empty() ? "" : words.back();
    if (first == "words") {
        goal.type = Type::NumOfXLetterWords;
    } else if (first == "letter") {
        goal.type = Type::NumOfWordsWithLetter;
    } else if (first == "first") {
        goal.type = Type::NumOfWordsStartingWithLetter;
    } else if (first == "two") {
        goal.type = Type::NumOfWordsWithTwoLetters;
    } else if (first == "word") {
        goal.type = Type::FindSpecificWord;
        // Only the last word is handed on, so the translations must be joined by slashes without
        // spaces around them.
        goal.word = ReadWord(last);
    } else if (first == "cages") {
        goal.type = Type::RemoveBringToBottomTiles;
    } else if (first == "rainbow") {
        goal.type = Type::ActivateGemTiles;
    } else if (const auto colour = ColourCalled(first)) {
        goal.colour = *colour;
        goal.type = last == "stripes" ? Type::ActivateStreamTiles
                    : last == "bombs" ? Type::ActivateBombTiles
                                      : Type::RemoveColouredTiles;
    } else {
        throw std::runtime_error("no goal is called \"" + text + '"');
    }
    return goal;
}

// "red*2 blue" gives red the weight 2 and blue the weight 1. Without a star, find returns npos and
// substr takes the whole part as the name.
void ReadColours(DrawnLevel& level, const std::string& text) {
    for (const std::string& part : Split(text, ' ')) {
        const size_t star = part.find('*');
        const auto colour = ColourCalled(part.substr(0, star));
        if (!colour) throw std::runtime_error("no colour is called \"" + part + '"');
        level.colours.push_back({*colour, star == part.npos ? 1 : std::stoi(part.substr(star + 1))});
    }
}

void ReadRules(DrawnLevel& level, const std::string& text) {
    for (const std::string& rule : Split(text, ',')) {
        if (rule == "hard") {
            level.isHard = true;
        } else if (rule == "timed") {
            level.isTimed = true;
        } else if (rule == "wood") {
            // Wood includes the timer, so a drawing need not name both rules.
            level.isTimed = level.turnsToWood = true;
        } else if (rule == "empty") {
            level.beginsEmpty = true;
        } else if (rule == "rare letters") {
            level.dealsRareLetters = true;
        } else if (rule == "jelly") {
            // Jelly and ice set the same field; if both are written, the later one counts.
            level.cellTemplates = CellTemplates::Jelly;
        } else if (rule == "ice") {
            level.cellTemplates = CellTemplates::BlockedJelly;
        } else if (rule.starts_with("tiers ")) {
            level.tiers = std::stoi(rule.substr(6));
        } else {
            throw std::runtime_error("no rule is called \"" + rule + '"');
        }
    }
}

// Tools that every level has are refused, so that a drawing names only what differs.
std::vector<VorlandexInventoryItem> ReadTools(const std::string& text) {
    std::vector<VorlandexInventoryItem> tools;
    for (const std::string& part : Split(text, ',')) {
        const auto* found = std::ranges::find(toolWords, part, &ToolWord::word);
        if (found == std::end(toolWords)) throw std::runtime_error("no tool is called \"" + part + '"');
        if (found->isInEveryLevel) throw std::runtime_error("every level has the " + part);
        tools.push_back(found->item);
    }
    return tools;
}

// Fills the last level of a list it does not own; the list must outlive the reader. It has to see
// the lines of the whole course in order, since each level builds on the one before.
class CourseReader {
  public:
    explicit CourseReader(std::vector<DrawnLevel>& ownLevels) : levels(ownLevels) {}

    void Read(const std::string& line) {
        // Without a space the whole line is the key and the rest is empty; the two calls of min
        // keep npos out of substr.
        const size_t space = std::min(line.find(' '), line.size());
        const std::string key = line.substr(0, space);
        const std::string rest = line.substr(std::min(space + 1, line.size()));
        if (line.empty() || key == "island") return;
        if (key == "level") {
            Begin(rest);
        } else if (levels.empty()) {
            throw std::runtime_error("before the first level");
        } else if (key == "why") {
            levels.back().why = rest;
        } else if (key == "goals") {
            levels.back().goalsAsWritten = rest;
            // The goals come from the same split of the same text that is kept in goalsAsWritten.
            // WriteGoals relies on this when it pairs them by index.
            for (const std::string& goal : Split(rest, ',')) levels.back().goals.push_back(ReadGoal(goal));
        } else if (key == "wins") {
            levels.back().wins = std::stoi(rest);
        } else if (key == "colours") {
            ReadColours(levels.back(), rest);
        } else if (key == "rules") {
            ReadRules(levels.back(), rest);
        } else if (key == "tools") {
            levels.back().tools = ReadTools(rest);
        } else if (key == "gift") {
            // A gift line without a tool makes at(0) throw, which Get reports like any other
            // unreadable line.
            levels.back().gift = ReadTools(rest).at(0);
        } else if (line.size() == 8 && rowsRead < 8) {
            levels.back().rows[rowsRead++] = line;
        } else {
            throw std::runtime_error("can't be read");
        }
    }

  private:
    void Begin(const std::string& title) {
        // The rows of a board are counted when the next level begins, so the error is reported at
        // the line of that next level.
        if (!levels.empty() && rowsRead != 8) throw std::runtime_error("the board above has not eight rows");
        DrawnLevel level;
        level.number = std::stoi(title);
        level.name = title.substr(title.find(' ') + 1);
        // Numbers run from 1 without gaps or repeats, which makes the level's place in the list
        // its number minus one, as the index operator of Course needs.
        if (level.number != std::ssize(levels) + 1) throw std::runtime_error("levels are not in their order");
        // Tools carry over from the level before until a tools line replaces them. The gift and
        // the rules do not.
        if (!levels.empty()) level.tools = levels.back().tools;
        levels.push_back(level);
        rowsRead = 0;
    }

    std::vector<DrawnLevel>& levels;
    int rowsRead = 0;
};

// Exchanges the count behind the last " x" and leaves the rest alone: "red x20" with the count 25
// becomes "red x25". A goal without an x comes back as it was written.
std::string WriteGoal(const DrawnGoal& goal, std::string written) {
    const size_t times = written.rfind(" x");
    if (times == written.npos) return written;
    const size_t end = std::min(written.find(' ', times + 1), written.size());
    return written.replace(times, end - times, Text(" x", goal.count));
}

// Joins with a comma and one space, because Change compares the result with goalsAsWritten as
// text.
std::string WriteGoals(const DrawnLevel& level) {
    std::string goals;
    const std::vector<std::string> written = Split(level.goalsAsWritten, ',');
    for (size_t i = 0; i < written.size(); ++i) goals += (i > 0 ? ", " : "") + WriteGoal(level.goals[i], written[i]);
    return goals;
}

// The reverse of ReadColours: a weight of 1 is left out. Each colour brings its own leading space,
// so the caller writes "colours" without one.
std::string WriteColours(const DrawnLevel& level) {
    std::string colours;
    for (const DrawnColour& colour : level.colours) {
        std::string name(NameOf(colour.colour));
        name[0] = static_cast<char>(name[0] - 'A' + 'a');
        colours += ' ' + name;
        if (colour.weight > 1) colours += Text('*', colour.weight);
    }
    return colours;
}

}  // namespace

const Course& Course::Get() {
    // The course is read at the first call and then kept. If reading throws, nothing is kept and
    // the next call tries again.
    static const Course course = [] {
        Course read;
        CourseReader reader(read.levels);
        for (const auto& path : Files()) {
            std::ifstream file(path);
            int number = 1;
            for (std::string line; std::getline(file, line); ++number) {
                try {
                    reader.Read(line);
                } catch (const std::exception& error) {
                    throw std::runtime_error(Text(path.string(), ':', number, ": ", error.what(), ": ", line));
                }
            }
        }
        if (std::ssize(read.levels) != GameConstants::NUM_OF_LEVELS) {
            throw std::runtime_error(Text("the course has ", read.levels.size(), " levels"));
        }
        return read;
    }();
    return course;
}

// Looks through all files but rewrites only the one that holds the level. The course that Get has
// already loaded does not change.
void Course::Change(const DrawnLevel& tuned) {
    const std::string goals = WriteGoals(tuned);
    for (const auto& path : Files()) {
        std::ifstream file(path);
        std::ostringstream all;
        bool isHere = false;
        bool hasFound = false;
        for (std::string line; std::getline(file, line);) {
            // Stays true from the level's own line to the next level line, so the lines between
            // belong to the tuned level.
            if (line.starts_with("level ")) isHere = std::stoi(line.substr(6)) == tuned.number;
            hasFound = hasFound || isHere;
            // The note is written once: if why already has one, later tunings leave it, and it
            // goes on showing the goals as first drawn.
            const bool isNoteDue = goals != tuned.goalsAsWritten && line.find(noteOfChange) == line.npos;
            if (isHere && line.starts_with("why ") && isNoteDue) line += Text(noteOfChange, tuned.goalsAsWritten);
            if (isHere && line.starts_with("goals ")) line = "goals " + goals;
            if (isHere && line.starts_with("colours ")) line = "colours" + WriteColours(tuned);
            all << line << '\n';
        }
        // The file is opened for writing only after its whole text has been collected, since
        // opening it empties it.
        if (hasFound) std::ofstream(path) << all.str();
    }
}
