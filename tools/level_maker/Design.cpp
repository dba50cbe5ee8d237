#include "Design.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

#include "Requests.h"
#include "Shapes.h"
#include "board/WrittenGame.h"
#include "levels/BoardDrawing.h"
#include "levels/MapArithmetic.h"

namespace {

using Item = VorlandexInventoryItem;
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

// What comes later has a first level with nothing else in it.
struct ObjectiveLesson {
    int levelNumber;
    Objective asked;
};
constexpr ObjectiveLesson objectiveLessons[] = {{13, Objective::FindSpecificWord},
                                                {26, Objective::NumOfWordsWithTwoLetters}};

enum class Obstacle { None, Blockers, TwoTiers, Chains, TimedLetters, LettersTurnToStone, ThreeTiers };
struct ObstacleLesson {
    int levelNumber;
    Obstacle obstacle;
};
constexpr ObstacleLesson obstacleLessons[] = {{36, Obstacle::Blockers},
                                              {51, Obstacle::TwoTiers},
                                              {66, Obstacle::Chains},
                                              {106, Obstacle::TimedLetters},
                                              {151, Obstacle::LettersTurnToStone},
                                              {211, Obstacle::ThreeTiers}};

constexpr int firstLevelWithFiveColours = 12;
constexpr int firstLevelWithTwoObjectives = 16;
constexpr int firstLevelWithThreeObjectives = 91;
constexpr int firstLevelWithSixColours = 121;

// Neighbours on the map shall not look alike.
constexpr int levelsBeforeShapeReturns = 16;
constexpr int simpleShapes = 12;

// The standard's own draw from a range differs between libraries; levels must not.
class Dice {
  public:
    explicit Dice(int seed) : generator(static_cast<unsigned>(seed)) {}
    int Below(int count) { return static_cast<int>(generator() % static_cast<unsigned>(count)); }
    template <class List>
    const auto& Pick(const List& list) {
        return list[Below(static_cast<int>(std::size(list)))];
    }

  private:
    std::mt19937 generator;
};

// What stays the same over all attempts at a level.
struct Idea {
    size_t shape = 0;
    Obstacle obstacle = Obstacle::None;
    std::vector<Objective> asked;
    bool isPrefilled = false;
};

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

bool NeedsSpecialTile(Objective type) {
    return type == Objective::ActivateStreamTiles || type == Objective::ActivateBombTiles ||
           type == Objective::ActivateGemTiles;
}

Obstacle ChooseObstacle(int number, Dice& dice) {
    std::vector<Obstacle> known;
    for (const ObstacleLesson& lesson : obstacleLessons) {
        if (lesson.levelNumber == number) return lesson.obstacle;
        if (lesson.levelNumber < number) known.push_back(lesson.obstacle);
    }
    return known.empty() || dice.Below(2) == 0 ? Obstacle::None : dice.Pick(known);
}

// Goals of the board and goals of the word row take turns; the same one never leads two levels in a row.
std::vector<Objective> ChooseObjectives(int levelIndex, const Idea& before, bool isLesson, Dice& dice) {
    const int number = levelIndex + 1;
    if (number <= std::ssize(firstLevels)) return {firstLevels[levelIndex].asked};
    if (isLesson) {
        return {before.asked.front() == Objective::NumOfXLetterWords ? Objective::RemoveColouredTiles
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
                                    ? type == before.asked.front()
                                    : std::ranges::find(chosen, type) != chosen.end() ||
                                          (chosen.size() == 1 && IsAboutWords(type) == IsAboutWords(chosen[0]));
        if (!isRepeated) chosen.push_back(type);
    }
    return chosen;
}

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

std::vector<PlaceHolderInfo> Build(const Shape& shape, Obstacle obstacle) {
    std::vector<std::string> lines = {"vvvvvvvv"};
    lines.insert(lines.end(), shape.rows.begin(), shape.rows.end());
    for (std::string& line : lines) {
        std::ranges::replace(line, '.', '|');
        std::ranges::replace(line, 'x', SignOf(obstacle));
    }
    return *BoardDrawing::Read(lines);
}

// Tiles slide past a blocker sideways, but not around every one.
bool IsFilledAroundBlockers(const Shape& shape) {
    LevelTemplate level;
    level.placeHolders = Build(shape, Obstacle::Blockers);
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
    const bool hasObstacles = idea.obstacle != Obstacle::None;
    const int recent = std::min(hasCages ? 4 : levelsBeforeShapeReturns, static_cast<int>(before.size()));
    std::vector<size_t> fitting;
    for (size_t i = 0; i < shapes.size(); ++i) {
        if (number <= std::ssize(firstLevels) && !hasCages && i >= simpleShapes) break;
        if (shapes[i].IsLow() != hasCages) continue;
        if (hasObstacles && shapes[i].CountObstacles() < fewestObstacles) continue;
        if (hasBlockers && !takesBlockers[i]) continue;
        if (std::ranges::find(before.end() - recent, before.end(), i, &Idea::shape) != before.end()) continue;
        fitting.push_back(i);
    }
    return dice.Pick(fitting);
}

const Idea& IdeaOf(int levelIndex) {
    static const std::vector<Idea> ideas = [] {
        std::vector<Idea> all{{.asked = {firstLevels[0].asked}, .isPrefilled = true}};
        for (int i = 1; i < GameConstants::NUM_OF_LEVELS; ++i) {
            const int number = i + 1;
            Dice dice(number);
            Idea idea;
            const bool hasCages = MapArithmetic::IsLevelAtTheEndOfIsland(i);
            idea.obstacle = ChooseObstacle(number, dice);
            // Creatures need a way down from the start.
            if (hasCages && (idea.obstacle == Obstacle::Chains || idea.obstacle == Obstacle::LettersTurnToStone)) {
                idea.obstacle = Obstacle::None;
            }
            const bool isLesson =
                std::ranges::find(obstacleLessons, number, &ObstacleLesson::levelNumber) != std::end(obstacleLessons);
            idea.asked = ChooseObjectives(i, all.back(), isLesson, dice);
            idea.shape = ChooseShape(number, idea, all, dice);
            idea.isPrefilled = !hasCages && (number <= std::ssize(firstLevels) || idea.obstacle == Obstacle::Chains ||
                                             dice.Below(3) == 0);
            all.push_back(std::move(idea));
        }
        return all;
    }();
    return ideas[levelIndex];
}

// --- From an idea to a level

std::vector<TileInfo> ChooseColours(int number, const Idea& idea, Dice& dice) {
    int count = 5;
    const bool needsRuns =
        idea.asked.front() == Objective::RemoveBringToBottomTiles || std::ranges::any_of(idea.asked, NeedsSpecialTile);
    if (number < firstLevelWithFiveColours || needsRuns) count = 4;
    if (number >= firstLevelWithSixColours && count == 5 && dice.Below(3) == 0) count = 6;
    std::vector<TileInfo> colours(6);
    for (int i = 0; i < 6; ++i) colours[i] = {static_cast<TileColor>(i), 1};
    // The first tutorial ends with the red tiles, the tenth begins with the yellow ones.
    const TileColor needed = number == 1 ? TileColor::Red : TileColor::Yellow;
    while (std::ssize(colours) > count) {
        const int index = dice.Below(static_cast<int>(colours.size()));
        if (number <= std::ssize(firstLevels) && colours[index].tileType == needed) continue;
        colours.erase(colours.begin() + index);
    }
    return colours;
}

LevelObjective DesignObjective(Objective type, const LevelTemplate& level, double difficulty, Dice& dice) {
    LevelObjective objective;
    objective.type = type;
    const auto target = [difficulty](int least, int most) {
        return least + static_cast<int>(difficulty * (most - least) + 0.5);
    };
    switch (type) {
        case Objective::RemoveBringToBottomTiles:
            objective.targetValue = target(1, 3);
            // Tiles of the opening fill count: the first creature waits in the second or third row.
            objective.frequencyForBringToBottom = 13 + 4 * dice.Below(difficulty > 0.3 ? 3 : 1);
            break;
        case Objective::RemoveColouredTiles:
            objective.targetValue = target(15, 40);
            break;
        case Objective::ActivateStreamTiles:
            objective.targetValue = target(1, 3);
            break;
        case Objective::ActivateBombTiles:
        case Objective::ActivateGemTiles:
            objective.targetValue = 1;
            break;
        case Objective::NumOfXLetterWords:
            objective.wordLength = 3 + dice.Below(difficulty > 0.3 ? 3 : 2);
            objective.targetValue = target(3, 7) - (objective.wordLength - 3);
            break;
        case Objective::FindSpecificWord:
            objective.texts = WordToFind(dice.Below(1000));
            objective.targetValue = 1;
            break;
        case Objective::NumOfWordsWithTwoLetters:
            objective.texts = LettersAtRank(type, dice.Below(12));
            objective.targetValue = target(1, 3);
            break;
        default:
            objective.texts = LettersAtRank(type, dice.Below(difficulty > 0.3 ? 10 : 5));
            objective.targetValue = target(2, 5);
    }
    const bool countsOneColour = type == Objective::RemoveColouredTiles || type == Objective::ActivateStreamTiles ||
                                 type == Objective::ActivateBombTiles;
    if (countsOneColour) objective.tileColor = dice.Pick(level.tileDistribution).tileType;
    return objective;
}

// Long runs need many tiles of one colour.
void FavourColour(std::vector<TileInfo>& distribution, TileColor colour, int weight) {
    auto favoured = std::ranges::find(distribution, colour, &TileInfo::tileType);
    if (favoured == distribution.end()) favoured = distribution.begin();
    favoured->probability = weight;
}

}  // namespace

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
        return firstLevels[levelIndex].asked == Objective::RemoveBringToBottomTiles ? 0.85 : 0.92;
    }
    if (IsHardLevel(levelIndex)) return 0.42 - 0.1 * Progress(levelIndex);
    const double wave = 0.05 * std::cos(island / islandsInWave * 2 * std::numbers::pi);
    return 0.86 - 0.12 * PlaceOnIsland(levelIndex) - 0.16 * Progress(levelIndex) + wave;
}

int WantedMoves(int levelIndex) {
    if (levelIndex < std::ssize(firstLevels)) return 0;
    return 16 + Dice(levelIndex).Below(8 + static_cast<int>(10 * Progress(levelIndex)));
}

LevelTemplate DesignLevel(int levelIndex, int attempt) {
    const int number = levelIndex + 1;
    Dice dice(number + 1000 * attempt);
    Idea idea = IdeaOf(levelIndex);
    constexpr int patience = 8;
    if (attempt >= patience) {  // what can be measured out finely
        const bool hasCages = idea.asked.front() == Objective::RemoveBringToBottomTiles;
        idea.asked = {hasCages ? idea.asked.front() : Objective::RemoveColouredTiles, Objective::NumOfXLetterWords};
    }
    const double difficulty = std::min(1.0, 0.7 * Progress(levelIndex) + 0.3 * PlaceOnIsland(levelIndex));

    LevelTemplate level;
    level.seed = number;
    level.hardLevelStatus = IsHardLevel(levelIndex);
    level.isPrefilled = idea.isPrefilled;
    level.placeHolders = Build(AllShapes()[idea.shape], idea.obstacle);
    level.tileDistribution = ChooseColours(number, idea, dice);
    for (Objective type : idea.asked) {
        LevelObjective objective = DesignObjective(type, level, difficulty, dice);
        if (number <= std::ssize(firstLevels)) {
            objective.targetValue = firstLevels[levelIndex].targetValue;
            objective.wordLength = firstLevels[levelIndex].wordLength;
        }
        if (NeedsSpecialTile(type) || type == Objective::RemoveBringToBottomTiles) {
            const int weight = type == Objective::ActivateGemTiles ? 4 : 2;
            FavourColour(level.tileDistribution, objective.tileColor, weight + attempt / 2);
        }
        level.objectives.push_back(std::move(objective));
    }
    if (idea.obstacle == Obstacle::TwoTiers) level.numOfTiersForBlockers = 2;
    if (idea.obstacle == Obstacle::ThreeTiers) level.numOfTiersForBlockers = 3;
    level.areLettersTimed = idea.obstacle == Obstacle::TimedLetters || idea.obstacle == Obstacle::LettersTurnToStone;
    level.timedLettersBecomeBlockers = idea.obstacle == Obstacle::LettersTurnToStone;

    Item third = Item::placeStripedTilePowerUp;
    if (level.areLettersTimed) third = Item::freezeTimedLettersPowerUp;
    if (level.StartsWithBlockers()) third = Item::removeAllBlockersPowerUp;
    level.inGamePowerUps = {Item::joker, Item::removeSingleTilePowerUp, third, Item::placeBombTilePowerUp,
                            Item::findLongestWord};
    return level;
}
