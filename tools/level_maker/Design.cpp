/*
 * Turns the idea for a place in the course into a level template, with choices that depend only on
 * level index and attempt. DesignLevel copies the idea, draws the colours, then designs the
 * objectives, which pick their colour from those drawn, and at last sets obstacles and power-ups.
 * One Dice runs through all the helpers, so adding, dropping or moving a draw changes everything
 * drawn after it.
 */
#include "Design.h"

#include <algorithm>

#include "Course.h"
#include "Dice.h"
#include "Requests.h"
#include "Shapes.h"
#include "levels/ObjectiveTraits.h"

namespace {

using Item = VorlandexInventoryItem;
using Objective = LevelObjectiveType;

constexpr int firstLevelWithFiveColours = 12;
constexpr int firstLevelWithSixColours = 121;

// Starts from six colours of equal probability and removes random ones until the count is right.
// Goals that need runs get four, as fewer colours meet more often. A sixth is possible only where
// five would be used: from level 121 on, in one case out of three.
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
    // A needed colour is skipped and the dice are thrown again. This ends because at least four
    // colours stay, so there is always another one to remove.
    while (std::ssize(colours) > count) {
        const int index = dice.Below(static_cast<int>(colours.size()));
        if (idea.targetValue > 0 && colours[index].tileType == needed) continue;
        colours.erase(colours.begin() + index);
    }
    return colours;
}

// Needs level.tileDistribution to be filled already, for goals with a colour choose from it.
// Difficulty is compared with 0.3 to widen some of the choices.
LevelObjective DesignObjective(Objective type, const LevelTemplate& level, double difficulty, Dice& dice) {
    LevelObjective objective;
    objective.type = type;
    // Goes in a straight line from least at difficulty 0 to most at 1 and rounds to the nearest:
    // for 15 to 40 at 0.5 it adds 12.5, rounded to 13, and gives 28.
    const auto target = [difficulty](int least, int most) {
        return least + static_cast<int>(difficulty * (most - least) + 0.5);
    };
    switch (type) {
        case Objective::RemoveBringToBottomTiles:
            // The distance between cages is 13 up to difficulty 0.3 and one of 13, 17 and 21 above
            // it.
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
            // Length is 3 or 4, above difficulty 0.3 also 5. Each letter beyond three takes one
            // word off the target: at 0.5 it is 5 words of three letters, but 3 words of five.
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
        case Objective::NumOfWordsWithLetter:
        case Objective::NumOfWordsStartingWithLetter:
            objective.texts = LettersAtRank(type, dice.Below(difficulty > 0.3 ? 10 : 5));
            objective.targetValue = target(2, 5);
            break;
        case Objective::NOT_SUPPORTED_YET_RemoveBlockerTiles:
        case Objective::NOT_SUPPORTED_YET_DoNotLoseXLetters:
            break;
    }
    if (TraitsOf(type).hasColor) objective.tileColor = dice.Pick(level.tileDistribution).tileType;
    return objective;
}

// Long runs need many tiles of one colour.
void FavourColour(std::vector<TileInfo>& distribution, TileColor colour, int weight) {
    auto favoured = std::ranges::find(distribution, colour, &TileInfo::tileType);
    if (favoured == distribution.end()) favoured = distribution.begin();
    favoured->probability = weight;
}

}  // namespace

LevelTemplate DesignLevel(int levelIndex, int attempt) {
    const int number = levelIndex + 1;
    // Level 7 at attempt 2 is drawn from 2007. Up to level 1000 no two pairs of level and attempt
    // share a seed.
    Dice dice(number + 1000 * attempt);
    Idea idea = IdeaOf(levelIndex);
    constexpr int patience = 6;
    // After six attempts without success the goals are exchanged for ones with wide ranges of
    // amounts; cages stay if they came first. Ideas with a fixed target keep their goals. This has
    // to precede ChooseColours, which counts colours by the goals asked.
    if (attempt >= patience && idea.targetValue == 0) {  // what can be measured out finely
        const bool hasCages = idea.asked.front() == Objective::RemoveBringToBottomTiles;
        idea.asked = {hasCages ? idea.asked.front() : Objective::RemoveColouredTiles, Objective::NumOfXLetterWords};
    }
    const double difficulty = DifficultyOf(levelIndex);

    LevelTemplate level;
    // The level's own seed does not depend on the attempt.
    level.seed = number;
    level.hardLevelStatus = IsHardLevel(levelIndex);
    level.isPrefilled = idea.isPrefilled;
    level.placeHolders = AllShapes()[idea.shape].Build(SignOf(idea.obstacle));
    level.tileDistribution = ChooseColours(number, idea, dice);
    for (Objective type : idea.asked) {
        LevelObjective objective = DesignObjective(type, level, difficulty, dice);
        if (idea.targetValue > 0) {
            // A fixed target overrides what was designed, together with the word length, in every
            // objective of the idea.
            objective.targetValue = idea.targetValue;
            objective.wordLength = idea.wordLength;
        }
        if (NeedsSpecialTile(type) || type == Objective::RemoveBringToBottomTiles) {
            const int weight = type == Objective::ActivateGemTiles ? 4 : 2;
            // The weight grows by one with every second attempt: a gem goal has 4 at attempts 0
            // and 1, and 5 at 2 and 3. If two objectives favour the same colour, the later weight
            // stands.
            FavourColour(level.tileDistribution, objective.tileColor, weight + attempt / 2);
        }
        level.objectives.push_back(std::move(objective));
    }
    if (idea.obstacle == Obstacle::TwoTiers) level.numOfTiersForBlockers = 2;
    if (idea.obstacle == Obstacle::ThreeTiers) level.numOfTiersForBlockers = 3;
    level.areLettersTimed = idea.obstacle == Obstacle::TimedLetters || idea.obstacle == Obstacle::LettersTurnToStone;
    level.timedLettersBecomeBlockers = idea.obstacle == Obstacle::LettersTurnToStone;

    Item third = Item::placeStripedTilePowerUp;
    // The order of these two lines is a ranking: in a level with both timed letters and blockers,
    // the tool against blockers wins.
    if (level.areLettersTimed) third = Item::freezeTimedLettersPowerUp;
    if (level.StartsWithBlockers()) third = Item::removeAllBlockersPowerUp;
    level.giveFreePowerUpOnlyOnce = idea.isLesson;
    // A lesson gives away the very tool that stands third among the level's power-ups.
    if (idea.isLesson) level.freePowerUp = third;
    level.inGamePowerUps = {Item::joker, Item::removeSingleTilePowerUp, third, Item::placeBombTilePowerUp,
                            Item::findLongestWord};
    return level;
}
