/*
 * Turns drawings of eight by eight signs into levels and turns running levels back into text.
 * DrawLevel reads a drawing for the kinds of cells and StartOf reads the same one for the tiles,
 * so both must be given the same text. Draw writes the opposite way, but a striped tile or bomb
 * loses its colour there, so its output cannot always be read in again. Settle ticks a level until
 * it needs the player, and Fits compares a recorded board with a drawing that may have wildcards.
 */
#include "tests/board/TestLevel.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace {

// The position of a sign is the number of its TileColor, and the three strings run in parallel:
// 'B', 'b' and '2' all stand at 1 and are blue.
constexpr std::string_view colorSigns = "RBCGYP", stripeSigns = "rbcgyp", bombSigns = "123456";

// The drawing without its spaces and line breaks, from the top row.
std::string SignsOf(std::string_view board) {
    std::string signs;
    for (char sign : board) {
        if (sign != ' ' && sign != '\n') signs += sign;
    }
    return signs;
}

char SignOf(const Tile& tile) {
    switch (tile.tileMode) {
        case TileMode::Striped:
            return 'S';
        case TileMode::Bomb:
            return 'X';
        case TileMode::SuperBomb:
            return '*';
        default:
            // Needs a tile with a real colour. A cage has none, which is why Draw asks IsCage
            // first.
            return colorSigns[static_cast<size_t>(tile.tileColor)];
    }
}

// Rows are stored from the top: 0,7 is sign 0, and 4,3 is (7 - 3) * 8 + 4 = 36. Row 8 would give a
// negative index, so callers stay below it.
char SignAt(const std::string& signs, GridVector v) { return signs[(7 - v.y) * 8 + v.x]; }

std::optional<TilePositionAndType> TileOf(char sign, GridVector v) {
    if (sign == '*') return TilePositionAndType{v, TileMode::SuperBomb, TileColor::Unset};
    if (sign == 'O') return TilePositionAndType{v, TileMode::BringToBottom, TileColor::Unset};
    const std::pair<std::string_view, TileMode> kinds[] = {
        {colorSigns, TileMode::Normal}, {stripeSigns, TileMode::Striped}, {bombSigns, TileMode::Bomb}};
    for (const auto& [signs, mode] : kinds) {
        const size_t color = signs.find(sign);
        if (color != signs.npos) return TilePositionAndType{v, mode, static_cast<TileColor>(color)};
    }
    // Empty cells and the signs that only DrawLevel understands, '-', 'x' and '#', hold no tile.
    return std::nullopt;
}

}  // namespace

LevelTemplate DrawLevel(std::string_view board) {
    const std::string signs = SignsOf(board);
    LevelTemplate level;
    level.isPrefilled = true;
    level.areLettersTimed = false;
    level.numOfMoves = 30;
    level.seed = 7;
    level.bronzeThreshold = 1'000'000;
    for (int color = 0; color < 6; ++color) level.tileDistribution.push_back({static_cast<TileColor>(color), 1});
    // Row 8 lies above the drawing and consists of spawners.
    for (int y = 0; y <= 8; ++y) {
        for (int x = 0; x < 8; ++x) {
            PlaceHolderInfo info;
            info.coordinates = {x, y};
            info.placeHolderType = y == 8 ? PlaceHolderType::TileSpawner : PlaceHolderType::InteractableTile;
            if (y < 8) {
                const char sign = SignAt(signs, {x, y});
                if (sign == '-') info.placeHolderType = PlaceHolderType::PassThrough;
                if (sign == 'x') info.placeHolderType = PlaceHolderType::InvisibleBlocker;
                if (sign == '#') info.placeHolderType = PlaceHolderType::Blocker;
            }
            level.placeHolders.push_back(info);
        }
    }
    return level;
}

LevelStart StartOf(const LevelTemplate& level, std::string_view board, const WordJudge* words) {
    const std::string signs = SignsOf(board);
    // Only pointers are stored, so level and words must outlive the start and whatever is built
    // from it.
    LevelStart start{.level = &level, .words = words};
    start.settings.multiplierLetterProbabilities = {1, 0, 0, 0};
    for (int y = 0; y < 8; ++y) {
        for (int x = 0; x < 8; ++x) {
            if (const auto tile = TileOf(SignAt(signs, {x, y}), {x, y})) start.startWithTiles.push_back(*tile);
        }
    }
    return start;
}

std::string Draw(const TilePuzzleController& level) {
    std::string drawn;
    for (int y = 7; y >= 0; --y) {
        for (int x = 0; x < 8; ++x) {
            const Tile* tile = level.grid.GetTile({x, y});
            if (!tile) {
                drawn += '.';
            } else if (tile->IsLetter()) {
                drawn += tile->letter;
            } else if (tile->IsCage()) {
                drawn += 'O';
            } else {
                drawn += SignOf(*tile);
            }
        }
        if (y > 0) drawn += ' ';
    }
    return drawn;
}

void TakeHint(TilePuzzleController& level) {
    if (const auto hint = level.matcher.GetHint()) {
        level.player.Swap(hint->holder, hint->direction);
        return;
    }
    // With no swap to make, up to the first three selectable letters are handed in as a word;
    // without letters the word is empty.
    const std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
    std::vector<WordLetter> word;
    for (size_t i = 0; i < tiles.size() && i < 3; ++i) word.push_back({tiles[i], tiles[i]->letter});
    level.player.SubmitWord(word);
}

void Settle(TilePuzzleController& level) {
    // The limit keeps a level that never comes to rest from hanging the run.
    for (int i = 0; i < 100'000 && !level.player.IsAwaited() && !level.ending.Result(); ++i) {
        level.Tick();
        // Nobody is there to answer the offer, so it is turned down.
        if (level.ending.IsOfferingToContinue()) level.ending.GiveUp();
    }
}

testing::AssertionResult Fits(const std::string& board, std::string_view drawing) {
    const std::string seen = SignsOf(board), expected = SignsOf(drawing);
    for (size_t i = 0; i < seen.size(); ++i) {
        // Draw writes a letter as itself, so whatever is not a sign of Draw counts as a letter.
        // This holds as long as letters on tiles are not capitals from this list.
        const bool isLetter = !(std::string_view("RBCGYPSXO*.").find(seen[i]) != std::string_view::npos);
        if (expected[i] == '?' || expected[i] == seen[i] || (expected[i] == '+' && isLetter)) continue;
        // Turns the index back into a cell: sign 58 is 2,0. The drawing needs a sign for each one
        // on the board.
        return testing::AssertionFailure() << "at " << i % 8 << "," << 7 - i / 8 << " of " << board;
    }
    return testing::AssertionSuccess();
}

// The leading :: is needed, as the member would otherwise hide the free function.
void Play::Settle() { ::Settle(level); }

std::string Play::BoardAt(TilePuzzleStateID state) const {
    // A turn can enter a state several times; this finds the first.
    const auto found = std::ranges::find(states, state, &Entry::state);
    return found == states.end() ? std::string() : found->board;
}

std::string Play::States() const {
    std::string text;
    for (const Entry& entry : states) text += Text(text.empty() ? "" : " ", static_cast<int>(entry.state));
    return text;
}
