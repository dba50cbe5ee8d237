#include "Design.h"

#include <algorithm>
#include <numeric>
#include <random>

#include "Shapes.h"
#include "levels/BoardDrawing.h"
#include "levels/Letters.h"
#include "levels/MapArithmetic.h"

namespace {

using Item = VorlandexInventoryItem;
using Objective = LevelObjectiveType;

// Each element first appears on a level of its own, by number.
struct Lesson {
    int levelNumber;
    Objective type;
};
constexpr Lesson lessons[] = {
    {1, Objective::RemoveColouredTiles},
    {2, Objective::NumOfXLetterWords},
    {4, Objective::NumOfWordsWithLetter},
    {6, Objective::ActivateStreamTiles},
    {8, Objective::NumOfWordsStartingWithLetter},
    {11, Objective::ActivateBombTiles},
    {18, Objective::ActivateGemTiles},
    {26, Objective::NumOfWordsWithTwoLetters},
};
constexpr int firstLevelWithShape = 7;
constexpr int firstLevelWithBlockers = 36;
constexpr int firstLevelWithSixColours = 60;
constexpr int firstLevelWithTimedLetters = 121;

// The standard's own draw from a range differs between libraries; levels must not.
class Dice {
  public:
    explicit Dice(int levelNumber) : generator(levelNumber) {}
    int Below(int count) { return static_cast<int>(generator() % static_cast<unsigned>(count)); }
    template <class List>
    const auto& Pick(const List& list) {
        return list[Below(static_cast<int>(std::size(list)))];
    }

  private:
    std::mt19937 generator;
};

// From 0 at the first level of an island to 1 at its last: each island begins easily.
double PlaceOnIsland(int levelIndex) {
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    const int place = levelIndex - MapArithmetic::GetStartLevelIndexOfIsland(island);
    return place / (MapArithmetic::GetNumberOfLevelsOnIsland(island) - 1.0);
}

// The letters that a language deals most often, so that a request is equally fair in each.
std::string CommonLetters(std::string_view language) {
    const std::string bag = Letters::Of(language).Bag();
    std::string letters(Letters::Of(language).Alphabet());
    std::ranges::stable_sort(letters, std::greater(), [&bag](char c) { return std::ranges::count(bag, c); });
    return letters;
}

void AskForLetters(LevelObjective& objective, int rank, int count) {
    for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        objective.texts[language] = CommonLetters(language).substr(rank, count);
    }
}

bool NeedsSpecialTile(Objective type) {
    return type == Objective::ActivateStreamTiles || type == Objective::ActivateBombTiles ||
           type == Objective::ActivateGemTiles;
}

// Few, where special tiles have to be made or creatures brought down.
int CountOfColours(int number, const std::vector<Objective>& types, Dice& dice) {
    const bool hasCages = types.front() == Objective::RemoveBringToBottomTiles;
    if (number < 10 || hasCages || std::ranges::any_of(types, NeedsSpecialTile)) return 4;
    return number < firstLevelWithSixColours ? 5 : 5 + dice.Below(2);
}

void FavourColour(std::vector<TileInfo>& distribution, TileColor colour) {
    auto favoured = std::ranges::find(distribution, colour, &TileInfo::tileType);
    if (favoured == distribution.end()) favoured = distribution.begin();
    favoured->probability = 2;
}

std::vector<TileInfo> ChooseColours(int count, Dice& dice) {
    std::vector<TileInfo> colours(6);
    for (int i = 0; i < 6; ++i) colours[i] = {static_cast<TileColor>(i), 1};
    while (std::ssize(colours) > count) colours.erase(colours.begin() + dice.Below(static_cast<int>(colours.size())));
    return colours;
}

std::vector<PlaceHolderInfo> Build(const Shape& shape) {
    std::vector<std::string> lines = {"vvvvvvvv"};
    for (std::string_view half : shape.leftHalf) {
        lines.push_back(std::string(half) + std::string(half.rbegin(), half.rend()));
    }
    return *BoardDrawing::Read(lines);
}

const Shape& ChooseShape(int number, bool hasCages, Dice& dice) {
    if (hasCages) return dice.Pick(shapesForCages);
    if (number < firstLevelWithShape) return plainShape;
    return number >= firstLevelWithBlockers && dice.Below(3) == 0 ? dice.Pick(shapesWithBlockers) : dice.Pick(shapes);
}

LevelObjective DesignObjective(Objective type, const LevelTemplate& level, double difficulty, Dice& dice) {
    LevelObjective objective;
    objective.type = type;
    const TileColor colour = dice.Pick(level.tileDistribution).tileType;
    const auto target = [difficulty](int least, int most) {
        return least + static_cast<int>(difficulty * (most - least) + 0.5);
    };
    switch (type) {
        case Objective::RemoveBringToBottomTiles:
            objective.targetValue = target(1, 3);
            break;
        case Objective::RemoveColouredTiles:
            objective.tileColor = colour;
            objective.targetValue = target(12, 45);
            break;
        case Objective::ActivateStreamTiles:
        case Objective::ActivateBombTiles:
            objective.tileColor = colour;
            [[fallthrough]];
        case Objective::ActivateGemTiles:
            objective.targetValue = 1;
            break;
        case Objective::NumOfXLetterWords:
            objective.wordLength = 3 + dice.Below(difficulty > 0.5 ? 2 : 1);
            objective.targetValue = target(2, 6);
            break;
        case Objective::NumOfWordsWithTwoLetters:
            AskForLetters(objective, dice.Below(3), 2);
            objective.targetValue = target(1, 2);
            break;
        default:
            AskForLetters(objective, dice.Below(5), 1);
            objective.targetValue = target(1, 4);
    }
    return objective;
}

// A lesson asks for nothing else. Later levels mix what has been taught, each kind once.
std::vector<Objective> ChooseObjectives(int levelIndex, Dice& dice) {
    const int number = levelIndex + 1;
    std::vector<Objective> chosen;
    if (MapArithmetic::IsLevelAtTheEndOfIsland(levelIndex)) chosen.push_back(Objective::RemoveBringToBottomTiles);

    std::vector<Objective> taught;
    for (const Lesson& lesson : lessons) {
        if (lesson.levelNumber == number) return {lesson.type};
        if (lesson.levelNumber < number) taught.push_back(lesson.type);
    }
    const size_t count = number <= 15 ? 1 : 1 + dice.Below(number <= 90 ? 2 : 3);
    while (chosen.size() < count) {
        const Objective type = dice.Pick(taught);
        if (std::ranges::find(chosen, type) == chosen.end()) chosen.push_back(type);
    }
    return chosen;
}

}  // namespace

// The eighth and thirteenth level of each large island.
bool IsHardLevel(int levelIndex) {
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    const int place = levelIndex - MapArithmetic::GetStartLevelIndexOfIsland(island);
    return island >= MapArithmetic::ISLANDS_WITH_5_LEVELS && (place == 7 || place == 12);
}

double WantedWinRate(int levelIndex) {
    if (IsHardLevel(levelIndex)) return 0.25;
    return 0.85 - 0.25 * PlaceOnIsland(levelIndex) - 0.1 * levelIndex / GameConstants::NUM_OF_LEVELS;
}

LevelTemplate DesignLevel(int levelIndex, int attempt) {
    const int number = levelIndex + 1;
    Dice dice(number + 1000 * attempt);
    const double progress = levelIndex / (GameConstants::NUM_OF_LEVELS - 1.0);
    const double difficulty =
        std::min(1.0, 0.5 * progress + 0.3 * PlaceOnIsland(levelIndex) + 0.2 * IsHardLevel(levelIndex));

    LevelTemplate level;
    level.seed = number;
    level.hardLevelStatus = IsHardLevel(levelIndex);
    const std::vector<Objective> types = ChooseObjectives(levelIndex, dice);
    level.tileDistribution = ChooseColours(CountOfColours(number, types, dice), dice);
    for (Objective type : types) {
        level.objectives.push_back(DesignObjective(type, level, difficulty, dice));
        if (NeedsSpecialTile(type)) FavourColour(level.tileDistribution, level.objectives.back().tileColor);
    }
    const bool hasCages = types.front() == Objective::RemoveBringToBottomTiles;
    level.placeHolders = Build(ChooseShape(number, hasCages, dice));
    level.areLettersTimed = number >= firstLevelWithTimedLetters && dice.Below(6) == 0;
    level.timedLettersBecomeBlockers = level.areLettersTimed && !hasCages;

    const Item third = level.StartsWithBlockers() ? Item::removeAllBlockersPowerUp : Item::placeStripedTilePowerUp;
    level.inGamePowerUps = {Item::joker, Item::removeSingleTilePowerUp, third, Item::placeBombTilePowerUp,
                            Item::findLongestWord};
    return level;
}
