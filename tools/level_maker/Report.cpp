/*
 * Measures single levels and sums them up in a table by island. ReportLevel lets the judges play
 * one level and packs shares and broken rules into a ReportedLevel. PrintReport takes all of
 * these, matched by position with their level indices, collects them by island, prints a line for
 * each and then lists the levels with complaints. The rules travel as characters in a fixed array
 * rather than as a string, so a result holds no pointer and can lie in memory that processes
 * share.
 */
#include "Report.h"

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <iostream>
#include <map>
#include <set>

#include "Course.h"
#include "engine/base/Text.h"
#include "levels/MapArithmetic.h"

namespace {

// Shares of the wins, not of the games. The unluckiest language is held against the lower bound
// and the luckiest against the upper one.
constexpr double fewestWithThreeStars = 0.15;
constexpr double mostWithThreeStars = 0.4;

// Of the levels of an island, hard ones apart.
class Average {
  public:
    void Add(double value, bool isHard) {
        sums[isHard] += value;
        ++counts[isHard];
    }
    // Gives "62(48)" for a mean of 62 on normal levels and 48 on hard ones. A kind without levels
    // is left out, which also avoids dividing by zero.
    std::string Show() const {
        std::string text = counts[0] > 0 ? Text(std::lround(sums[0] / counts[0])) : "";
        if (counts[1] > 0) text += Text('(', std::lround(sums[1] / counts[1]), ')');
        return text;
    }

  private:
    std::array<double, 2> sums{};
    std::array<int, 2> counts{};
};

struct Island {
    std::array<Average, languageCount> wins;
    Average movesLeft;
    Average stars;
    // A set, so boards with the same drawing count once: three drawings in five levels show as
    // 3/5.
    std::set<std::array<std::string, 8>> shapes;
    std::set<std::string> obstacles;
    int levels = 0;
};

void AddObstacles(const DrawnLevel& drawn, std::set<std::string>& obstacles) {
    const bool isIcy = drawn.cellTemplates == CellTemplates::BlockedJelly;
    if (drawn.cellTemplates == CellTemplates::Jelly) obstacles.insert("jelly");
    for (const std::string& row : drawn.rows) {
        for (char sign : row) {
            // Ice goes before thickness: on an icy board this sign is ice, however many tiers
            // there are.
            if (sign == '#') obstacles.insert(isIcy ? "ice" : drawn.tiers > 1 ? "thick crates" : "crates");
            if (sign >= '2' && sign <= '9') obstacles.insert("thick crates");
            if (sign == '=') obstacles.insert("chains");
            if (sign == '*') obstacles.insert("chained letters");
        }
    }
    if (drawn.turnsToWood)
        obstacles.insert("driftwood");
    else if (drawn.isTimed)
        obstacles.insert("timers");
}

// The widths cover the island, seven languages and three sums. The cell after them, the obstacles,
// runs on freely. A width holds for one output only, so it is set anew for each cell.
void Print(const std::vector<std::string>& cells) {
    constexpr int widths[] = {8, 8, 8, 8, 8, 8, 8, 8, 10, 7, 8};
    for (size_t i = 0; i < cells.size(); ++i) {
        if (i < std::size(widths))
            std::cout << std::setw(widths[i]);
        else
            std::cout << "  ";
        std::cout << cells[i];
    }
    std::cout << '\n';
}

}  // namespace

ReportedLevel ReportLevel(int levelIndex, const LevelTemplate& level) {
    ReportedLevel reported{true, Measure(level, PlayAll(level, judges)), {}};
    std::vector<std::string> broken = FindBrokenRules(Course::Get()[levelIndex], level, reported.measured);
    // With golds from 0.12 to 0.45 both bounds are broken, and the text says 12 to 45 %.
    const auto [fewest, most] = std::ranges::minmax(reported.measured.golds);
    if (fewest < fewestWithThreeStars || most > mostWithThreeStars) {
        broken.push_back(
            Text("three stars for ", std::lround(100 * fewest), " to ", std::lround(100 * most), " % of the wins"));
    }
    std::string rules;
    for (const std::string& rule : broken) rules += rules.empty() ? rule : "; " + rule;
    // Copying adds no closing zero. The array starts out zeroed and its last byte is never
    // written, so a longer text is cut but still ends.
    rules.copy(reported.brokenRules, sizeof(reported.brokenRules) - 1);
    return reported;
}

bool PrintReport(std::span<const int> levelIndices, std::span<const ReportedLevel> reported) {
    std::map<int, Island> islands;
    for (size_t i = 0; i < reported.size(); ++i) {
        const DrawnLevel& drawn = Course::Get()[levelIndices[i]];
        const Measured& measured = reported[i].measured;
        Island& island = islands[MapArithmetic::GetIslandIndexForLevel(levelIndices[i])];
        // A win is worth one star, silver adds one and gold two. With 0.3 gold and 0.4 silver in
        // every language this gives 1 + 0.6 + 0.4 = 2, printed as 20.
        double stars = 1;
        for (size_t language = 0; language < languageCount; ++language) {
            island.wins[language].Add(100 * measured.wins[language], drawn.isHard);
            stars += (2 * measured.golds[language] + measured.silvers[language]) / languageCount;
        }
        island.movesLeft.Add(measured.movesLeft, drawn.isHard);
        // Hard levels are not kept apart here, so the column has no brackets.
        island.stars.Add(10 * stars, false);
        island.shapes.insert(drawn.rows);
        AddObstacles(drawn, island.obstacles);
        ++island.levels;
    }

    std::cout << "Of a hundred casual players win, judged by some whom tuning never met; half of them begin with two "
                 "swaps at random. Hard levels in brackets. Stars are tenths, for a win.\n";
    std::vector<std::string> head{"island"};
    for (std::string_view language : languages) head.emplace_back(language.substr(0, 7));
    head.insert(head.end(), {"left over", "stars", "shapes", "obstacles"});
    Print(head);
    for (const auto& [index, island] : islands) {
        std::vector<std::string> cells{Text(index + 1)};
        for (const Average& wins : island.wins) cells.push_back(wins.Show());
        cells.insert(cells.end(),
                     {island.movesLeft.Show(), island.stars.Show(), Text(island.shapes.size(), '/', island.levels)});
        std::string obstacles;
        for (const std::string& obstacle : island.obstacles) obstacles += (obstacles.empty() ? "" : ", ") + obstacle;
        cells.push_back(obstacles);
        Print(cells);
    }

    int broken = 0;
    for (size_t i = 0; i < reported.size(); ++i) {
        // An empty text means that no rule is broken. A level that can't be read counts as broken.
        if (reported[i].isRead && reported[i].brokenRules[0] == 0) continue;
        std::cout << "level " << levelIndices[i] + 1 << ": "
                  << (reported[i].isRead ? reported[i].brokenRules : "can't be read") << '\n';
        ++broken;
    }
    std::cout << reported.size() - broken << " of " << reported.size() << " levels keep all rules\n";
    return broken == 0;
}
