/*
 * Turns a drawn level of the course into the template that the game plays. The drawing's signs are
 * translated into a board, its goals into objectives, and then each language gets its own starting
 * letters and its own list of letters kept out of the bag. Last come the power-ups, which depend
 * on the finished template and on where the level stands in the course. The steps build on one
 * another through the one template, so their order matters.
 */
#include "Building.h"

#include <algorithm>

#include "Requests.h"
#include "levels/BoardDrawing.h"
#include "levels/Lessons.h"
#include "levels/Letters.h"

namespace {

using Item = VorlandexInventoryItem;
using Type = LevelObjectiveType;

// Both signs mark a cell that begins with a letter.
constexpr std::string_view startLetters = "L*";

bool HasSign(const DrawnLevel& drawn, std::string_view signs) {
    return std::ranges::any_of(drawn.rows,
                               [signs](const std::string& row) { return row.find_first_of(signs) != row.npos; });
}

// Translates sign by sign in a single pass. Replacing one sign after another in the whole row
// would go wrong, since X becomes '.' and '.' itself becomes '|'.
char SignOfBoard(char drawn) {
    switch (drawn) {
        case '.':
            return '|';
        case 'X':
            return '.';
        case 'L':
            return 'o';
        case '*':
            return '=';
        default:
            return drawn;
    }
}

// From the top, each row in the direction in which the language is read.
std::vector<GridVector> CellsOfLetters(const DrawnLevel& drawn, bool fromTheRight) {
    std::vector<GridVector> cells;
    for (int row = 0; row < 8; ++row) {
        for (int i = 0; i < 8; ++i) {
            const int x = fromTheRight ? 7 - i : i;
            // Drawn rows count from the top and the board's y from the bottom, so row 0 is y 7.
            // The first cell looked at is (7, 7) from the right and (0, 7) from the left.
            if (startLetters.find(drawn.rows[row][x]) != startLetters.npos) cells.push_back({x, 7 - row});
        }
    }
    return cells;
}

// Gives the marked cells one letter each for this language, in reading order, so that they spell
// the text. Other languages put theirs on the same cells under their own key.
void HangLetters(const DrawnLevel& drawn, std::string_view language, std::vector<PlaceHolderInfo>& cells) {
    const std::vector<GridVector> places = CellsOfLetters(drawn, language == "Arabic");
    if (places.empty()) return;
    const std::string text = WordOnTheBoard(language, static_cast<int>(places.size()), drawn.number);
    for (size_t i = 0; i < places.size(); ++i) {
        // Cells lie row by row from the bottom: x 3, y 2 is place 19.
        cells[places[i].x + 8 * places[i].y].startAsLetter[language] = text[i];
    }
}

std::vector<PlaceHolderInfo> BuildBoard(const DrawnLevel& drawn) {
    std::vector<std::string> lines{"vvvvvvvv"};
    for (const std::string& row : drawn.rows) {
        std::string line;
        std::ranges::transform(row, std::back_inserter(line), SignOfBoard);
        lines.push_back(line);
    }
    return BoardDrawing::Read(lines).value_or(std::vector<PlaceHolderInfo>());
}

// The plain fields are copied for each goal; distance and texts are filled in just for the types
// named here. For goals about letters the drawing gives a rank, which is turned into actual
// letters.
LevelObjective BuildObjective(const DrawnGoal& goal) {
    LevelObjective objective;
    objective.type = goal.type;
    objective.targetValue = goal.count;
    objective.wordLength = goal.wordLength;
    objective.tileColor = goal.colour;
    if (goal.type == Type::RemoveBringToBottomTiles) objective.frequencyForBringToBottom = goal.distance;
    if (goal.type == Type::FindSpecificWord) objective.texts = goal.word;
    const bool asksForLetters = goal.type == Type::NumOfWordsWithLetter ||
                                goal.type == Type::NumOfWordsStartingWithLetter ||
                                goal.type == Type::NumOfWordsWithTwoLetters;
    if (asksForLetters) objective.texts = LettersAtRank(goal.type, goal.rank);
    return objective;
}

// The first level with something new in the way lends what helps against it.
bool IsFirstWith(int number, bool (*hasIt)(const DrawnLevel&)) {
    // Levels are searched in course order, and at least one of them must satisfy hasIt, because
    // the find is read directly.
    return std::ranges::find_if(Course::Get().Levels(), hasIt)->number == number;
}

// From the level on that teaches it.
bool IsKnown(Item tool, int number) {
    return std::ranges::any_of(Course::Get().Levels(), [&](const DrawnLevel& one) {
        // The level itself counts, so a tool is known in the very level that brings it.
        return one.number <= number && std::ranges::count(one.tools, tool) > 0;
    });
}

// Against what stands in the way, else towards the goals, else as the course has it. A cage that changes places with a
// tile on the floor is free.
Item HelperOf(const LevelTemplate& level, const DrawnLevel& drawn) {
    // The first case that fits wins, so blockers come before timed letters and both before the
    // goals.
    if (level.StartsWithBlockers()) return Item::removeAllBlockersPowerUp;
    if (level.areLettersTimed) return Item::freezeTimedLettersPowerUp;
    static const std::pair<Type, Item> makers[] = {{Type::RemoveBringToBottomTiles, Item::switchTilesPowerUp},
                                                   {Type::ActivateStreamTiles, Item::placeStripedTilePowerUp},
                                                   {Type::ActivateBombTiles, Item::placeBombTilePowerUp},
                                                   {Type::ActivateGemTiles, Item::placeGemPowerUp}};
    for (const auto& [goal, maker] : makers) {
        const bool isAskedFor = std::ranges::count(drawn.goals, goal, &DrawnGoal::type) > 0;
        // The level's first tool has a place among the power-ups already, so offering it here
        // would show it twice.
        if (isAskedFor && maker != drawn.tools.at(0) && IsKnown(maker, drawn.number)) return maker;
    }
    // The drawing must name at least two tools, or at() throws.
    return drawn.tools.at(1);
}

// What the goals ask for, and what lies on the board.
std::string NeededLetters(const LevelTemplate& level, std::string_view language) {
    std::string needed;
    // Reads the objectives, so they must be in the template before letters are taken out.
    for (const LevelObjective& objective : level.objectives) needed += objective.texts[language];
    return needed;
}

// The letters that a language seldom uses stay out of its bag, but for those that a goal needs.
std::vector<LetterDistributionOverride> RemovedLetters(const LevelTemplate& level, std::string_view language) {
    const std::string needed = NeededLetters(level, language);
    std::vector<LetterDistributionOverride> removed;
    // A weight of 0 takes a letter out. If the rarest are q and x and a goal needs x, only q is
    // removed.
    for (char letter : LettersFromRarest(language).substr(0, NumberOfRareLetters(language))) {
        if (needed.find(letter) == needed.npos) removed.push_back({std::string(1, letter), 0});
    }
    return removed;
}

void SetLetters(LevelTemplate& level, const DrawnLevel& drawn) {
    for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        HangLetters(drawn, language, level.placeHolders);
        // Letters on the board are hung in any case; only the thinning of the bag is skipped.
        if (drawn.dealsRareLetters) continue;
        // What is written for English holds in every language without a list of its own.
        if (language == "English") {
            level.letterDistributionOverrides = RemovedLetters(level, language);
        } else {
            // Added even when nothing is removed, since the English list would otherwise hold for
            // this language too.
            level.letterDistributionOverridesForLanguages.push_back(
                {std::string(language), RemovedLetters(level, language)});
        }
    }
}

}  // namespace

LevelTemplate BuildLevel(const DrawnLevel& drawn) {
    LevelTemplate level;
    level.seed = drawn.number;
    level.hardLevelStatus = drawn.isHard;
    level.isPrefilled = !drawn.beginsEmpty;
    level.placeHolders = BuildBoard(drawn);
    level.numOfTiersForBlockers = drawn.tiers;
    level.cellTemplates = drawn.cellTemplates;
    level.areLettersTimed = drawn.isTimed;
    level.timedLettersBecomeBlockers = drawn.turnsToWood;
    for (const DrawnColour& colour : drawn.colours) level.tileDistribution.push_back({colour.colour, colour.weight});
    for (const DrawnGoal& goal : drawn.goals) level.objectives.push_back(BuildObjective(goal));
    // Needs the cells, to hang letters on, and the objectives, whose letters must stay in the bag.
    SetLetters(level, drawn);
    // Choosing the helper asks the template about blockers and timed letters, so both must be set
    // by now.
    SetPowerUps(level, drawn);
    // Drawn levels count from 1, the lessons from 0.
    Lessons::AddTo(level, drawn.number - 1);
    return level;
}

// Joker, hammer and word finder keep their places: time refills them, and hands find them unseen.
void SetPowerUps(LevelTemplate& level, const DrawnLevel& drawn) {
    const Item helper = HelperOf(level, drawn);
    level.inGamePowerUps = {Item::joker, Item::removeSingleTilePowerUp, helper, drawn.tools.at(0),
                            Item::findLongestWord};
    // True if this is the first level of the course with any one of three things: a sign of the
    // first group, the sign "=", or timed letters.
    const bool isNew = IsFirstWith(drawn.number, [](const DrawnLevel& one) { return HasSign(one, "#23456789"); }) ||
                       IsFirstWith(drawn.number, [](const DrawnLevel& one) { return HasSign(one, "="); }) ||
                       IsFirstWith(drawn.number, [](const DrawnLevel& one) { return one.isTimed; });
    level.giveFreePowerUpOnlyOnce = isNew || drawn.gift;
    // A gift named in the drawing goes before the helper.
    if (level.giveFreePowerUpOnlyOnce) level.freePowerUp = drawn.gift.value_or(helper);
}
