// level_maker all | NUMBER...: gives the levels drawn in assets/levels/course/ their moves, seed and stars, and writes
// the level files and the games that prove them.
//
// level_maker prove all | NUMBER...: keeps the levels, but for their stars, and looks for new games where the recorded
// ones no longer prove them.
//
// level_maker report [NUMBER...]: how casual players fare with them, an island a line, and which rules are broken.
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <numeric>

#include "Building.h"
#include "OnAllCores.h"
#include "Report.h"
#include "Requests.h"
#include "Tuning.h"
#include "Vocabulary.h"
#include "engine/base/Text.h"
#include "engine/run/Application.h"
#include "engine/storage/Files.h"
#include "levels/Lessons.h"
#include "levels/LevelFile.h"

namespace {

namespace fs = std::filesystem;

// Every path starts from the home folder that Application finds, so these helpers don't depend on
// the folder the tool was started in.
fs::path LevelFolder() { return fs::path(Application::FindHome()) / "assets/levels/default"; }
fs::path WinsOf(std::string_view language) {
    return fs::path(Application::FindHome()) / "tests/board/wins" / Text(language, ".txt");
}
// File names count from 1, indices from 0: index 6 is level_7.json.
fs::path FileOf(int levelIndex) { return LevelFolder() / Text("level_", levelIndex + 1, ".json"); }

// Empty if the file can't be read or holds no level. The lessons are added after reading, so
// callers tune, prove and measure the level with them.
std::optional<LevelTemplate> ReadLevel(int levelIndex) {
    const auto json = Files::Read(FileOf(levelIndex));
    auto level = json ? LevelFile::Read(*json, languages[0]) : std::nullopt;
    if (level) Lessons::AddTo(*level, levelIndex);
    return level;
}

// Once for all processes.
void Prepare() {
    for (std::string_view language : languages) {
        Vocabulary::Of(language, Skill::Casual);
        Vocabulary::Of(language, Skill::Good);
        LettersFromRarest(language);
    }
    for (const DrawnLevel& drawn : Course::Get().Levels()) BuildLevel(drawn);
}

// --- What is found is written at once: who breaks off a long run keeps it

// One process after the other.
class Turn {
  public:
    // Waits until no other process holds the exclusive lock on the level folder. Each Turn opens
    // the folder anew, so a second one within the same process would wait for the first forever:
    // never nest them.
    Turn() : folder(open(LevelFolder().c_str(), O_RDONLY)) { flock(folder, LOCK_EX); }
    ~Turn() { close(folder); }
    Turn(const Turn&) = delete;
    Turn& operator=(const Turn&) = delete;

  private:
    int folder;
};

// A line for each level.
std::vector<std::string> ReadWins(std::string_view language) {
    // One entry for each level, whatever the file holds: if it is missing or too short, the
    // remaining entries stay empty.
    std::vector<std::string> wins(GameConstants::NUM_OF_LEVELS);
    std::ifstream file(WinsOf(language));
    for (std::string& line : wins) std::getline(file, line);
    return wins;
}

// The lock is given up on return, before the caller begins its long search, so other processes can
// write meanwhile.
Wins Recorded(int levelIndex) {
    const Turn turn;
    Wins recorded;
    for (size_t i = 0; i < languageCount; ++i) recorded[i] = ReadWins(languages[i])[levelIndex];
    return recorded;
}

// The caller must hold a Turn. Each file of wins is read again, changed in one line and written
// whole; without the lock, lines that another process has just written would be lost.
void Write(int levelIndex, const LevelTemplate& level, const Wins& found) {
    std::ofstream(FileOf(levelIndex)) << LevelFile::WriteShort(level);
    for (size_t language = 0; language < languageCount; ++language) {
        std::vector<std::string> wins = ReadWins(languages[language]);
        wins[levelIndex] = found[language];
        std::ofstream file(WinsOf(languages[language]));
        for (const std::string& line : wins) file << line << '\n';
    }
}

// Hard levels 3 and 7 give [3,7].
void WriteHardLevels() {
    std::string numbers;
    for (const DrawnLevel& drawn : Course::Get().Levels()) {
        if (drawn.isHard) numbers += Text(numbers.empty() ? "" : ",", drawn.number);
    }
    std::ofstream(LevelFolder() / "hard_levels.json") << '[' << numbers << "]\n";
}

// --- Commands

bool TuneLevel(int levelIndex) {
    const DrawnLevel& drawn = Course::Get()[levelIndex];
    const auto present = ReadLevel(levelIndex);
    const auto tuned = Tune(drawn, present ? &*present : nullptr, Recorded(levelIndex));
    if (!tuned) return false;
    // Taken only after the search. The file, the wins and the change to the course belong
    // together, so all three happen under this one lock.
    const Turn turn;
    Write(levelIndex, tuned->level, tuned->wins);
    Course::Change(tuned->drawn);
    std::string line = Text("level ", drawn.number, ": ", std::lround(tuned->measured.moves), " moves");
    for (const std::string& rule : FindBrokenRules(tuned->drawn, tuned->level, tuned->measured)) line += "; " + rule;
    // Put together first and sent as one string, since other processes write to the same output.
    std::cerr << line + '\n';
    return true;
}

// The power-ups are set from the course before the search, so the games prove the level just as it
// is then written. Nothing is written if no proof is found.
bool ProveLevel(int levelIndex) {
    auto level = ReadLevel(levelIndex);
    if (!level) return false;
    SetPowerUps(*level, Course::Get()[levelIndex]);
    const auto wins = Prove(*level, Recorded(levelIndex));
    if (!wins) return false;
    const Turn turn;
    Write(levelIndex, *level, *wins);
    return true;
}

// True only if the work succeeded for each level. One failure doesn't keep the others from being
// tried, and an empty list counts as failure.
bool DoForAll(const std::vector<int>& levelIndices, bool (*work)(int levelIndex)) {
    const auto done = OnAllCores<bool>(static_cast<int>(levelIndices.size()), [&](int i, bool& isDone) {
        isDone = work(levelIndices[i]);
        if (!isDone) std::cerr << Text("level ", levelIndices[i] + 1, " can't be won\n");
    });
    return !done.empty() && std::ranges::all_of(done, std::identity());
}

bool ReportLevels(const std::vector<int>& levelIndices) {
    const auto measured =
        OnAllCores<ReportedLevel>(static_cast<int>(levelIndices.size()), [&](int i, ReportedLevel& reported) {
            // A level that can't be read leaves its entry as it was created, so the results still
            // match levelIndices place by place.
            if (const auto level = ReadLevel(levelIndices[i])) reported = ReportLevel(levelIndices[i], *level);
        });
    return PrintReport(levelIndices, measured);
}

// Turns numbers into indices: "3 7" gives 2 and 6. "all" replaces what was gathered before it. A
// word that is no number becomes index -1, and one index out of range empties the whole list,
// which makes main show the usage.
std::vector<int> LevelsOf(std::span<char* const> wishes) {
    std::vector<int> levelIndices;
    for (const char* wish : wishes) {
        if (std::string_view(wish) == "all") {
            levelIndices.resize(GameConstants::NUM_OF_LEVELS);
            std::iota(levelIndices.begin(), levelIndices.end(), 0);
            return levelIndices;
        }
        const int index = std::atoi(wish) - 1;
        if (index < 0 || index >= GameConstants::NUM_OF_LEVELS) return {};
        levelIndices.push_back(index);
    }
    return levelIndices;
}

}  // namespace

int main(int count, char** arguments) {
    std::span<char* const> wishes(arguments + 1, count - 1);
    const std::string_view command = wishes.empty() ? "" : wishes[0];
    // Without one of these words the first argument is already a level or "all", and the levels
    // are tuned.
    const bool isCommand = command == "prove" || command == "report";
    if (isCommand) wishes = wishes.subspan(1);
    static char all[] = "all";
    char* const everything[] = {all};
    // Only a report may go without numbers; it then covers all levels.
    const std::vector<int> levelIndices = LevelsOf(command == "report" && wishes.empty() ? everything : wishes);
    if (levelIndices.empty()) {
        std::cerr << "level_maker all | NUMBER...\nlevel_maker prove all | NUMBER...\nlevel_maker report [NUMBER...]\n";
        return 2;
    }
    try {
        fs::current_path(Application::FindHome());
        // Has to come before the work is spread over the cores, so that the processes start with
        // the vocabularies and levels at hand.
        Prepare();
        if (command == "prove") return DoForAll(levelIndices, ProveLevel) ? 0 : 1;
        if (command == "report") return ReportLevels(levelIndices) ? 0 : 1;
        WriteHardLevels();
        return DoForAll(levelIndices, TuneLevel) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
