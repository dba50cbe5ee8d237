#include "Course.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Dice.h"
#include "Shapes.h"
#include "board/WrittenGame.h"
#include "levels/MapArithmetic.h"
#include "levels/ObjectiveTraits.h"

namespace {

using Objective = LevelObjectiveType;

// Levels 1 to 10 teach one thing each.
struct FirstLevel {
    Objective asked;
    int targetValue;
    int wordLength = 0;
};
constexpr FirstLevel firstLevels[] = {
    {Objective::NumOfXLetterWords, 2, 3},
    {Objective::RemoveColouredTiles, 12},
    {Objective::NumOfXLetterWords, 2, 4},
    {Objective::NumOfWordsWithLetter, 2},
    {Objective::RemoveBringToBottomTiles, 1},
    {Objective::ActivateStreamTiles, 1},
    {Objective::NumOfWordsStartingWithLetter, 1},
    {Objective::ActivateBombTiles, 1},
    {Objective::ActivateGemTiles, 1},
    {Objective::RemoveBringToBottomTiles, 2},
};

// What comes later has a first level with nothing else in it. In the 66th the game tells of special tiles side by side.
struct ObjectiveLesson {
    int levelNumber;
    Objective asked;
};
constexpr ObjectiveLesson objectiveLessons[] = {
    {13, Objective::FindSpecificWord}, {26, Objective::NumOfWordsWithTwoLetters}, {66, Objective::ActivateStreamTiles}};

struct ObstacleLesson {
    int levelNumber;
    Obstacle obstacle;
};
constexpr ObstacleLesson obstacleLessons[] = {{36, Obstacle::Blockers},
                                              {51, Obstacle::TwoTiers},
                                              {71, Obstacle::Chains},
                                              {106, Obstacle::TimedLetters},
                                              {151, Obstacle::LettersTurnToStone},
                                              {211, Obstacle::ThreeTiers}};

constexpr int firstLevelWithTwoObjectives = 16;
constexpr int firstLevelWithThreeObjectives = 91;

// Neighbours on the map shall not look alike.
constexpr int levelsBeforeShapeReturns = 16;

// From 0 at the first level of an island to 1 at its last: each island begins easily.
double PlaceOnIsland(int levelIndex) {
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    const int place = levelIndex - MapArithmetic::GetStartLevelIndexOfIsland(island);
    return place / (MapArithmetic::GetNumberOfLevelsOnIsland(island) - 1.0);
}

double Progress(int levelIndex) { return levelIndex / (GameConstants::NUM_OF_LEVELS - 1.0); }

bool IsAboutWords(Objective type) {
    return type == Objective::NumOfXLetterWords || type == Objective::NumOfWordsWithLetter ||
           type == Objective::NumOfWordsStartingWithLetter || type == Objective::FindSpecificWord ||
           type == Objective::NumOfWordsWithTwoLetters;
}

Obstacle ChooseObstacle(int number, Dice& dice) {
    std::vector<Obstacle> known;
    for (const ObstacleLesson& lesson : obstacleLessons) {
        if (lesson.levelNumber == number) return lesson.obstacle;
        if (lesson.levelNumber < number) known.push_back(lesson.obstacle);
    }
    if (std::ranges::find(objectiveLessons, number, &ObjectiveLesson::levelNumber) != std::end(objectiveLessons)) {
        return Obstacle::None;
    }
    return known.empty() || dice.Below(2) == 0 ? Obstacle::None : dice.Pick(known);
}

// Goals of the board and goals of the word row take turns; the same one never leads two levels in a row.
std::vector<Objective> ChooseObjectives(int levelIndex, const std::vector<Idea>& before, bool isLesson, Dice& dice) {
    const int number = levelIndex + 1;
    if (number <= std::ssize(firstLevels)) return {firstLevels[levelIndex].asked};
    if (isLesson) {
        return {before.back().asked.front() == Objective::NumOfXLetterWords ? Objective::RemoveColouredTiles
                                                                            : Objective::NumOfXLetterWords};
    }
    std::vector<Objective> taught;
    for (const FirstLevel& level : firstLevels) {
        if (std::ranges::find(taught, level.asked) == taught.end()) taught.push_back(level.asked);
    }
    for (const ObjectiveLesson& lesson : objectiveLessons) {
        if (lesson.levelNumber == number) return {lesson.asked};
        if (lesson.levelNumber < number) taught.push_back(lesson.asked);
    }
    std::erase(taught, Objective::RemoveBringToBottomTiles);

    std::vector<Objective> chosen;
    if (MapArithmetic::IsLevelAtTheEndOfIsland(levelIndex)) chosen.push_back(Objective::RemoveBringToBottomTiles);
    size_t count = 1;
    if (number >= firstLevelWithTwoObjectives) count += dice.Below(3) > 0;
    if (number >= firstLevelWithThreeObjectives) count += dice.Below(3) == 0;
    while (chosen.size() < count) {
        const Objective type = dice.Pick(taught);
        const bool isRepeated = chosen.empty()
                                    ? type == before.back().asked.front()
                                    : std::ranges::find(chosen, type) != chosen.end() ||
                                          (chosen.size() == 1 && IsAboutWords(type) == IsAboutWords(chosen[0]));
        if (!isRepeated) chosen.push_back(type);
    }
    return chosen;
}

// Tiles slide past a blocker sideways, but not around every one.
bool IsFilledAroundBlockers(const Shape& shape) {
    LevelTemplate level;
    level.placeHolders = shape.Build('#');
    level.tileDistribution = {{TileColor::Red, 1}, {TileColor::Blue, 1}, {TileColor::Green, 1}, {TileColor::Pink, 1}};
    level.objectives.resize(1);
    level.objectives[0].targetValue = 1;  // the level shall not end yet
    level.numOfMoves = 1;
    const WrittenGame game({.level = &level});
    return std::ranges::all_of(game.level.grid.Board(), [](const PlaceHolder& cell) {
        return cell.holderType != PlaceHolderType::InteractableTile || cell.tile;
    });
}

size_t ChooseShape(int number, const Idea& idea, const std::vector<Idea>& before, Dice& dice) {
    constexpr int fewestObstacles = 4;
    const std::vector<Shape>& shapes = AllShapes();
    static const std::vector<bool> takesBlockers = [&shapes] {
        std::vector<bool> takes;
        for (const Shape& shape : shapes) takes.push_back(IsFilledAroundBlockers(shape));
        return takes;
    }();
    const bool hasBlockers = SignOf(idea.obstacle) == '#';
    const bool hasCages = idea.asked.front() == Objective::RemoveBringToBottomTiles;
    const int recent = std::min(hasCages ? 4 : levelsBeforeShapeReturns, static_cast<int>(before.size()));
    std::vector<size_t> fitting;
    for (size_t i = 0; i < shapes.size(); ++i) {
        if (shapes[i].IsLow() != hasCages) continue;
        if (SignOf(idea.obstacle) != 'o' && shapes[i].CountObstacles() < fewestObstacles) continue;
        if (hasBlockers && !takesBlockers[i]) continue;
        if (std::ranges::find(before.end() - recent, before.end(), i, &Idea::shape) != before.end()) continue;
        fitting.push_back(i);
    }
    return number <= std::ssize(firstLevels) ? fitting.front() : dice.Pick(fitting);
}

Idea FindIdea(int levelIndex, const std::vector<Idea>& before) {
    const int number = levelIndex + 1;
    Dice dice(number);
    Idea idea;
    const bool hasCages = MapArithmetic::IsLevelAtTheEndOfIsland(levelIndex);
    idea.obstacle = ChooseObstacle(number, dice);
    // Creatures need a way down from the start.
    if (hasCages && (idea.obstacle == Obstacle::Chains || idea.obstacle == Obstacle::LettersTurnToStone)) {
        idea.obstacle = Obstacle::None;
    }
    idea.isLesson =
        std::ranges::find(obstacleLessons, number, &ObstacleLesson::levelNumber) != std::end(obstacleLessons);
    idea.asked = ChooseObjectives(levelIndex, before, idea.isLesson, dice);
    idea.shape = ChooseShape(number, idea, before, dice);
    const bool isFirst = number <= std::ssize(firstLevels);
    if (isFirst) {
        idea.targetValue = firstLevels[levelIndex].targetValue;
        idea.wordLength = firstLevels[levelIndex].wordLength;
    }
    // An opening fill would break most obstacles before the player sees them.
    idea.isPrefilled = !hasCages && (SignOf(idea.obstacle) != 'o' || isFirst || dice.Below(2) == 0);
    return idea;
}

}  // namespace

char SignOf(Obstacle obstacle) {
    switch (obstacle) {
        case Obstacle::Blockers:
        case Obstacle::TwoTiers:
        case Obstacle::ThreeTiers:
            return '#';
        case Obstacle::Chains:
            return '=';
        default:
            return 'o';
    }
}

bool NeedsSpecialTile(Objective type) { return TraitsOf(type).counted == Counted::ActivatedTiles; }

double DifficultyOf(int levelIndex) {
    return std::min(1.0, 0.7 * Progress(levelIndex) + 0.3 * PlaceOnIsland(levelIndex));
}

const Idea& IdeaOf(int levelIndex) {
    static const std::vector<Idea> ideas = [] {
        std::vector<Idea> all;
        for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) all.push_back(FindIdea(i, all));
        return all;
    }();
    return ideas[levelIndex];
}

// The fourth level of some small islands, the eighth and thirteenth of each large one.
bool IsHardLevel(int levelIndex) {
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    const int place = levelIndex - MapArithmetic::GetStartLevelIndexOfIsland(island);
    if (island < MapArithmetic::ISLANDS_WITH_5_LEVELS) return island >= 5 && island % 3 == 2 && place == 3;
    return place == 7 || place == 12;
}

double WantedWinRate(int levelIndex) {
    constexpr double islandsInWave = 4;
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    if (levelIndex < std::ssize(firstLevels)) {
        const Objective asked = firstLevels[levelIndex].asked;
        return IsAboutWords(asked) || asked == Objective::RemoveColouredTiles ? 0.92 : 0.8;
    }
    if (IsHardLevel(levelIndex)) return 0.42 - 0.1 * Progress(levelIndex);
    const double wave = 0.05 * std::cos(island / islandsInWave * 2 * std::numbers::pi);
    return std::min(0.88, 0.86 - 0.12 * PlaceOnIsland(levelIndex) - 0.16 * Progress(levelIndex) + wave);
}

int WantedMoves(int levelIndex) {
    if (levelIndex < std::ssize(firstLevels)) return 0;
    return 16 + Dice(levelIndex).Below(8 + static_cast<int>(10 * Progress(levelIndex)));
}
