// Shows the rules of the board at work:
//
//     board_trace LEVEL.json [--language en|fr|it|de|es|pt|ar] [--seed N] [--do "ACTION; ACTION; ..."] [--steps]
//
// Actions: swap X Y up|down|left|right, word X,Y X,Y ..., remove X,Y X,Y ..., place X,Y striped|bomb|super. X counts
// from the left and Y from the bottom, both from 0.
//
// After each: the states that the board went through, as TilePuzzleStateID counts them, and its rows from the top.
// R B C G Y P are colours, small signs letters, * special tiles, O a cage, . nothing. With --steps the board is also
// drawn as it changes, before and after tiles drop; there S is striped, X a bomb, * a super bomb.
//
// Levels with jelly, such as 276 and 466, also show its tiers, and # where it lies in ice.
#include <algorithm>
#include <fstream>
#include <iostream>
#include <iterator>

#include "Trace.h"
#include "board/BuiltInWords.h"
#include "engine/base/ParseNumber.h"
#include "engine/run/Application.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"

namespace {

struct Language {
    std::string_view code;
    std::string_view name;
};
constexpr Language languages[] = {{"en", "English"}, {"fr", "French"},     {"it", "Italian"}, {"de", "German"},
                                  {"es", "Spanish"}, {"pt", "Portuguese"}, {"ar", "Arabic"}};

struct Options {
    std::string levelFile;
    std::string_view language = "English";
    std::optional<int> seed;
    std::string actions;
    bool withSteps = false;
};

std::optional<Options> ReadOptions(std::span<char*> arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view argument = arguments[i];
        if (!argument.starts_with("--")) {
            if (!options.levelFile.empty()) return std::nullopt;
            options.levelFile = argument;
            continue;
        }
        if (argument == "--steps") {
            options.withSteps = true;
            continue;
        }
        if (++i == arguments.size()) return std::nullopt;
        const std::string_view value = arguments[i];
        if (argument == "--language") {
            const auto language = std::ranges::find(languages, value, &Language::code);
            if (language == std::end(languages)) return std::nullopt;
            options.language = language->name;
        } else if (argument == "--seed") {
            int seed = 0;
            if (!ParseNumber(value, seed)) return std::nullopt;
            options.seed = seed;
        } else if (argument == "--do") {
            options.actions = value;
        } else {
            return std::nullopt;
        }
    }
    if (options.levelFile.empty()) return std::nullopt;
    return options;
}

}  // namespace

int main(int count, char** arguments) {
    const auto options = ReadOptions(std::span(arguments + 1, arguments + count));
    if (!options) {
        std::cerr << "usage: board_trace LEVEL.json [--language en|fr|it|de|es|pt|ar] [--seed N] [--steps]\n"
                     "                   [--do \"ACTION; ACTION; ...\"]\n"
                     "actions: swap X Y up|down|left|right, word X,Y X,Y ..., remove X,Y X,Y ..., place X,Y "
                     "striped|bomb|super\n";
        return 2;
    }
    std::ifstream file(options->levelFile, std::ios::binary);
    const std::string json{std::istreambuf_iterator<char>(file), {}};
    auto level = LevelFile::Read(json, options->language);
    if (!file || !level) {
        std::cerr << "no level in " << options->levelFile << "\n";
        return 1;
    }
    const std::string fault = LevelValidation::FindFault(*level);
    if (!fault.empty()) std::cerr << options->levelFile << " is no sound level: " << fault << "\n";
    level->SetUp(options->language);
    const BuiltInWords words(Application::FindHome(), options->language);
    const LevelStart start{.level = &*level, .language = options->language, .seed = options->seed, .words = &words};

    Trace trace(start, std::cout, options->withSteps);
    trace.Begin();
    for (size_t from = 0; from <= options->actions.size() && !trace.HasEnded();) {
        const size_t to = std::min(options->actions.find(';', from), options->actions.size());
        trace.Do(std::string_view(options->actions).substr(from, to - from));
        from = to + 1;
    }
    return 0;
}
