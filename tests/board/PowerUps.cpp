/*
 * Checks which tiles each power-up accepts and what it does to a running level. CanUseOn and
 * CanSwitch are asked about cells without playing on, while UseOn, SwitchTiles and ClearThreeLines
 * change the level directly, with no swap by the player. Where the outcome depends on tiles
 * falling or leaving, Settle has to run before the board is read. Most tests share one drawing and
 * adapt single cells of it with letters or chains.
 */
#include <gtest/gtest.h>

#include "board/PowerUpEffects.h"
#include "tests/board/TestLevel.h"

namespace {

using Item = VorlandexInventoryItem;

const AnyWord anyWord;

// Column 4 holds the special kinds: from y 3 down to y 0 a blue striped tile, a blue bomb, a super
// bomb and a cage. The blocker is at 7,0.
constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPbBCG YPRB2GYP RBCG*PRB CGYPOBC#";

}  // namespace

TEST(PowerUps, FitOnlyCertainTiles) {
    struct Case {
        Item item;
        std::string_view fitting;  // plain, striped, bomb, super bomb, cage, blocker, chained, letter
    };
    // Each string has one answer per entry of cells below, in the same order. For the striped
    // tile, "ynynnnyn" means that a plain tile, a bomb and a chained tile accept it, while a tile
    // already striped, a super bomb, a cage, a blocker and a letter do not.
    const Case cases[] = {{Item::removeSingleTilePowerUp, "yyyynyyy"},
                          {Item::placeStripedTilePowerUp, "ynynnnyn"},
                          {Item::placeBombTilePowerUp, "yynnnnyn"},
                          {Item::placeGemPowerUp, "yyynnnny"},
                          {Item::switchTilesPowerUp, "yyyyynyy"},
                          {Item::letterSlotPowerUp, "nnnnnnny"},
                          {Item::joker, "nnnnnnnn"}};
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    play.level.grid.GetPlaceHolder({0, 0}).isChained = true;
    play.level.letters.ConvertToLetter(play.At(1, 0), 'a');
    const GridVector cells[] = {{0, 7}, {4, 3}, {4, 2}, {4, 1}, {4, 0}, {7, 0}, {0, 0}, {1, 0}};
    for (const Case& expected : cases) {
        std::string fitting;
        for (const GridVector cell : cells) {
            const bool fits = PowerUpEffects::CanUseOn(expected.item, play.level.grid.GetPlaceHolder(cell));
            fitting += fits ? 'y' : 'n';
        }
        EXPECT_EQ(fitting, expected.fitting) << NameOf(expected.item);
    }
}

TEST(PowerUps, ACreatureThatIsSwitchedToTheBottomIsFree) {
    constexpr std::string_view caged = "RBCGOPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CCGCRBCG";
    const LevelTemplate level = DrawLevel(caged);
    Play play(StartOf(level, caged, &anyWord));
    // Read before the switch, because At answers for a cell, and by the end another tile lies at
    // 7,0.
    const int cage = play.At(4, 7).id;
    play.level.player.SwitchTiles(play.At(4, 7), play.At(7, 0));
    play.Settle();
    EXPECT_NE(play.At(7, 0).id, cage);
    EXPECT_FALSE(play.At(7, 0).IsCage());
}

TEST(PowerUps, SwitchOnlyWhatChangesTheBoardAndLocksNobodyIn) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    const GridVector red{0, 7}, otherRed{6, 7}, blue{1, 7}, a{0, 0}, b{1, 0}, creature{4, 0}, gem{4, 1}, chained{2, 0};
    play.level.letters.ConvertToLetter(play.At(0, 0), 'a');
    play.level.letters.ConvertToLetter(play.At(1, 0), 'b');
    play.level.grid.GetPlaceHolder(chained).isChained = true;
    const auto canSwitch = [&](GridVector one, GridVector other) {
        return PowerUpEffects::CanSwitch(play.level.grid.GetPlaceHolder(one), play.level.grid.GetPlaceHolder(other));
    };
    // Two plain tiles of one colour would leave the board looking the same, while the letters a
    // and b differ. A chained cell takes part in a switch with a plain tile, but not with a super
    // bomb or a cage; for the cage both orders are tried.
    EXPECT_FALSE(canSwitch(red, otherRed));
    EXPECT_TRUE(canSwitch(red, blue));
    EXPECT_TRUE(canSwitch(a, b));
    EXPECT_TRUE(canSwitch(red, creature));
    EXPECT_TRUE(canSwitch(red, chained));
    EXPECT_FALSE(canSwitch(gem, chained));
    EXPECT_FALSE(canSwitch(creature, chained));
    EXPECT_FALSE(canSwitch(chained, creature));
}

TEST(PowerUps, ARemovedTileLeavesNoLetterAndCostsNoMove) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    // This refers to the cell and not to its tile, so corner.tile reads the replacement once
    // Settle is done.
    PlaceHolder& corner = play.level.grid.GetPlaceHolder({0, 0});
    const int removed = corner.tile->id;
    PowerUpEffects::UseOn(play.level, Item::removeSingleTilePowerUp, corner);
    EXPECT_EQ(play.level.grid.GetNumOfLettersOnBoard(), 0);
    play.Settle();
    EXPECT_NE(corner.tile->id, removed);
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 30);

    PlaceHolder& blocker = play.level.grid.GetPlaceHolder({7, 0});
    PowerUpEffects::UseOn(play.level, Item::removeSingleTilePowerUp, blocker);
    EXPECT_EQ(blocker.tiersLeft, 0);
}

TEST(PowerUps, MakeSpecialTilesOfTheSameColour) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    // The items are used one after another on the same tile: the cyan C becomes striped, then a
    // bomb, then a super bomb, which loses its colour. By the table in FitOnlyCertainTiles a super
    // bomb accepts none of the three, so it comes last.
    const std::pair<Item, TileMode> all[] = {{Item::placeStripedTilePowerUp, TileMode::Striped},
                                             {Item::placeBombTilePowerUp, TileMode::Bomb},
                                             {Item::placeGemPowerUp, TileMode::SuperBomb}};
    for (const auto& [item, mode] : all) {
        PowerUpEffects::UseOn(play.level, item, play.level.grid.GetPlaceHolder({0, 0}));
        EXPECT_EQ(play.At(0, 0).tileMode, mode);
        EXPECT_EQ(play.At(0, 0).tileColor, mode == TileMode::SuperBomb ? TileColor::Unset : TileColor::Cyan);
    }
}

TEST(PowerUps, TakeALetterOutOfTheWordBeingBuilt) {
    struct Word : LevelListener {
        void SelectedLetterRemoved(const Tile& tile) override { lost += tile.letter; }
        std::string lost;
    };
    LevelTemplate level = DrawLevel(board);
    // Index 0 is the cell 0,0, because DrawLevel adds cells row by row from y 0.
    level.placeHolders[0].startAsLetter["English"] = "q";
    for (const Item item : {Item::removeSingleTilePowerUp, Item::placeGemPowerUp}) {
        // Declared before the controller that gets its address, so it is destroyed after it; a new
        // one per item starts with nothing lost.
        Word word;
        TilePuzzleController running(StartOf(level, board, &anyWord), &word);
        running.StartGame();
        PlaceHolder& corner = running.grid.GetPlaceHolder({0, 0});
        running.word.AddJoker('e');
        ASSERT_TRUE(running.word.Add(*corner.tile));
        running.letters.CameToRest();
        PowerUpEffects::UseOn(running, item, corner);
        EXPECT_EQ(word.lost, "q") << NameOf(item);
        // Losing q empties the whole word instead of leaving the joker's e.
        EXPECT_EQ(running.word.Word(), "") << "a word with a gap is none";
    }
}

TEST(PowerUps, SweepThreeRowsOrColumnsWithinTheBoard) {
    constexpr std::string_view plain = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CCGCRBCG";
    const LevelTemplate level = DrawLevel(plain);
    // Around 3,7 only rows 6 and 7 are left to sweep, since y 8 holds nothing but spawners. As
    // columns, the same centre gives x 2 to 4 over the full height.
    const std::pair<bool, std::string_view> cases[] = {
        {true, "++++++++ ++++++++ ???????? ???????? ???????? ???????? ???????? ????????"},
        {false, "??+++??? ??+++??? ??+++??? ??+++??? ??+++??? ??+++??? ??+++??? ??+++???"}};
    for (const auto& [isHorizontal, after] : cases) {
        Play play(StartOf(level, plain, &anyWord));
        PowerUpEffects::ClearThreeLines(play.level, {3, 7}, isHorizontal);
        play.Settle();
        EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles), after));
    }
}
