/*
 * Turns written actions into moves on a level and prints what follows. Begin starts the level and
 * has to come before Do. For each action one of the methods DoSwap to DoPlace gives back an empty
 * text if the move was taken, or else the word for its refusal; after a move that was taken,
 * Settle ticks the level until it waits for the player again and Report prints the result.
 * Meanwhile the level calls back into EnteredState, which gathers the states for the next report.
 */
#include "Trace.h"

#include <algorithm>
#include <charconv>
#include <sstream>

#include "board/WordJudge.h"

namespace {

// Bounds Settle at 108000 ticks, so that a board that does not come to rest cannot keep the tool
// running forever.
constexpr int mostTicks = 30 * 60 * 60;
// SignOf uses the tile's colour as an index here, so the letters must keep the order of that enum.
constexpr std::string_view colors = "RBCGYP";

struct Direction {
    std::string_view name;
    GridVector step;
};
// Searched both ways: DoSwap looks for a name, Report for the step of a hint.
constexpr Direction directions[] = {{"up", {0, 1}}, {"down", {0, -1}}, {"left", {-1, 0}}, {"right", {1, 0}}};

// In the order of TilePuzzleStateID.
constexpr std::string_view stateNames[] = {"none",       "idle",  "process", "drop", "prefill", "shuffle",
                                           "moves left", "check", "end",     "win",  "lose",    "letters as bonus"};

struct SpecialTile {
    std::string_view name;
    TileMode mode;
    char sign;
};
constexpr SpecialTile specialTiles[] = {
    {"striped", TileMode::Striped, 'S'}, {"bomb", TileMode::Bomb, 'X'}, {"super", TileMode::SuperBomb, '*'}};

// Reads "3,4" as x 3 and y 4. The second number must end the text, so "3,4x" and "3,4,5" are
// refused, as is a cell off the board.
std::optional<GridVector> ReadCell(std::string_view text) {
    GridVector cell;
    const char* end = text.data() + text.size();
    const auto x = std::from_chars(text.data(), end, cell.x);
    if (x.ec != std::errc() || x.ptr == end || *x.ptr != ',') return std::nullopt;
    const auto y = std::from_chars(x.ptr + 1, end, cell.y);
    if (y.ec != std::errc() || y.ptr != end || !PuzzleGrid::IsOnBoard(cell)) return std::nullopt;
    return cell;
}

// The colour is looked up last, for a tile that is neither letter, cage nor special.
char SignOf(const Tile* tile) {
    if (!tile) return '.';
    if (tile->IsLetter()) return tile->letter;
    if (tile->IsCage()) return 'O';
    return tile->IsSpecial() ? '*' : colors[static_cast<size_t>(tile->tileColor)];
}

char SignOfJelly(const PlaceHolder& cell) {
    if (cell.IsInIce()) return '#';
    return cell.jellyTiers > 0 ? static_cast<char>('0' + cell.jellyTiers) : '.';
}

// Tells special tiles apart where SignOf gives '*' for them. Each mode that counts as special
// needs its entry in specialTiles.
char SignWithKind(const Tile* tile) {
    if (!tile || !tile->IsSpecial()) return SignOf(tile);
    return std::ranges::find(specialTiles, tile->tileMode, &SpecialTile::mode)->sign;
}

}  // namespace

// `level` is declared last in the class, so the other members are ready before it is given `this`
// as its listener.
Trace::Trace(LevelStart start, std::ostream& output, bool withSteps)
    : out(output), showsSteps(withSteps), level(start, this) {}

void Trace::EnteredState(TilePuzzleStateID state) {
    // Noted with or without steps, since Report prints the states in both cases.
    states.push_back(static_cast<int>(state));
    std::string rows = showsSteps ? Board(SignWithKind) : "";
    if (const std::string jelly = showsSteps ? Jelly() : ""; !jelly.empty()) rows += "\njelly\n" + jelly;
    // Board and Jelly part their rows with blanks to suit the single lines of Report; here each
    // row gets a line of its own.
    std::ranges::replace(rows, ' ', '\n');
    // Without steps `rows` is empty and so is `lastStep`, so nothing is drawn. With steps, a state
    // that left the picture as it was is passed over.
    if (rows == lastStep) return;
    lastStep = rows;
    out << "-- " << stateNames[states.back()] << '\n' << rows << '\n';
}

void Trace::Begin() {
    level.StartGame();
    level.StartPlaying();
    Settle();
    Report();
}

void Trace::Do(std::string_view action) {
    std::istringstream words{std::string(action)};
    std::vector<std::string> parts;
    for (std::string part; words >> part;) parts.push_back(part);
    // An empty action, such as the one after a closing ";", prints nothing.
    if (parts.empty()) return;

    const std::string verb = parts.front();
    parts.erase(parts.begin());
    // Stands for an unknown verb too, and for a swap with the wrong number of words.
    std::string_view refusal = "bad-cell";
    if (!level.player.IsAwaited()) {
        refusal = "busy";
    } else if (verb == "swap" && parts.size() == 3) {
        // A swap names its cell as two words, "3 4", which are joined to the "3,4" that ReadCell
        // expects.
        refusal = DoSwap(parts[0] + "," + parts[1], parts[2]);
    } else if (verb == "word") {
        refusal = DoWord(parts);
    } else if (verb == "remove") {
        refusal = DoRemove(parts);
    } else if (verb == "place") {
        refusal = DoPlace(parts);
    }
    if (refusal.empty()) {
        Settle();
        Report();
    } else {
        out << "refused " << refusal << "\n";
    }
}

std::string_view Trace::DoSwap(std::string_view cell, std::string_view direction) {
    const auto from = ReadCell(cell);
    const auto towards = std::ranges::find(directions, direction, &Direction::name);
    if (!from || towards == std::end(directions)) return "bad-cell";
    switch (level.player.Swap(*from, towards->step)) {
        case SwapResult::Unknown:
            return "bad-cell";
        case SwapResult::Failed:
            // The board may still be moving after a failed swap, so it settles before the next
            // action. No report follows, and the states entered meanwhile show up in the next one.
            Settle();
            return "no-match";
        default:
            return {};
    }
}

// The order of the cells spells the word. A tile may be used once; a second mention refuses the
// whole action, whereas DoRemove just skips it.
std::string_view Trace::DoWord(const std::vector<std::string>& cells) {
    std::vector<WordLetter> word;
    std::string text;
    for (const std::string& part : cells) {
        const auto cell = ReadCell(part);
        if (!cell || !level.player.IsLetterSelectable(*cell)) return "bad-cell";
        Tile* tile = level.grid.GetTile(*cell);
        if (std::ranges::find(word, tile, &WordLetter::tile) != word.end()) return "bad-cell";
        word.push_back({tile, tile->letter});
        text += tile->letter;
    }
    if (!level.start.words || !level.start.words->IsWordValid(text)) return "no-word";
    return level.player.SubmitWord(word) ? "" : "busy";
}

std::string_view Trace::DoRemove(const std::vector<std::string>& cells) {
    std::vector<Tile*> tiles;
    for (const std::string& part : cells) {
        const auto cell = ReadCell(part);
        Tile* tile = cell ? level.grid.GetTile(*cell) : nullptr;
        if (!tile || tile->IsCage() || tile->currentHolder->isChained) return "bad-cell";
        if (std::ranges::find(tiles, tile) == tiles.end()) tiles.push_back(tile);
    }
    if (tiles.empty()) return "bad-cell";
    return level.player.RemoveWithoutWord(tiles) ? "" : "busy";
}

std::string_view Trace::DoPlace(const std::vector<std::string>& words) {
    if (words.size() != 2) return "bad-cell";
    const auto cell = ReadCell(words[0]);
    const auto special = std::ranges::find(specialTiles, words[1], &SpecialTile::name);
    Tile* tile = cell ? level.grid.GetTile(*cell) : nullptr;
    if (!tile || tile->IsLetter() || tile->IsCage() || special == std::end(specialTiles)) return "bad-cell";
    // The tile keeps its colour and gets only a new mode.
    level.ChangeTileTo(*tile->currentHolder, tile->tileColor, special->mode);
    return {};
}

// Stops when the level has ended, the player is awaited or the ticks run out, whichever comes
// first. If one of these holds already, no tick is made.
void Trace::Settle() {
    for (int i = 0; i < mostTicks && !HasEnded() && !level.player.IsAwaited(); ++i) {
        level.Tick();
        // The listener merely notes the offer; it is turned down here, after Tick has returned.
        // The exchange clears the flag, so one offer is answered once.
        if (std::exchange(isOfferOpen, false)) level.ending.GiveUp();
    }
}

void Trace::Report() {
    out << "states";
    // Takes the states out of the member, so the next report starts with an empty list.
    for (int state : std::exchange(states, {})) out << ' ' << state;
    out << '\n';
    if (HasEnded()) {
        out << (level.ending.Result()->won ? "won " : "lost ") << level.progress.Score() << '\n';
        return;
    }
    if (const std::string jelly = Jelly(); !jelly.empty()) out << "jelly " << jelly << '\n';
    out << "idle " << Board(SignOf) << " score " << level.progress.Score() << " moves "
        << level.progress.Moves().movesLeft << " hint ";
    if (const auto hint = level.matcher.GetHint()) {
        const auto towards = std::ranges::find(directions, hint->direction, &Direction::step);
        out << hint->holder.ToString() << ' ' << towards->name << '\n';
    } else {
        out << "none\n";
    }
}

std::string Trace::Board(char (*signOf)(const Tile*)) const {
    std::string rows;
    // Y counts from the bottom, so going down from the highest row puts the top row first.
    for (int y = PuzzleGrid::rows - 1; y >= 0; --y) {
        for (int x = 0; x < PuzzleGrid::columns; ++x) rows += signOf(level.grid.GetTile({x, y}));
        if (y > 0) rows += ' ';
    }
    return rows;
}

std::string Trace::Jelly() const {
    // Callers take the empty text to mean that there is no jelly to show.
    if (level.levelTemplate.cellTemplates == CellTemplates::Plain) return {};
    std::string rows;
    for (int y = PuzzleGrid::rows - 1; y >= 0; --y) {
        for (int x = 0; x < PuzzleGrid::columns; ++x) rows += SignOfJelly(level.grid.GetPlaceHolder({x, y}));
        if (y > 0) rows += ' ';
    }
    return rows;
}
