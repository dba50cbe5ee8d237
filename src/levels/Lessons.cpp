/*
 * Reads the tutorials of the levels from a text file and attaches them to level templates.
 * LessonReader goes through the text line by line and adds to the lesson begun last: rows of tiles
 * to its board, indented lines to its steps. A step starts as a copy of its verb's template and is
 * then filled in from the fields of its line, some of which build on earlier fields or steps. All
 * reads the file once and keeps the result, and AddTo hands out pointers into it.
 */
#include "levels/Lessons.h"

#include <array>
#include <stdexcept>
#include <utility>

#include "core/messages/NotificationType.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "engine/storage/Files.h"
#include "levels/LetterFolding.h"
#include "levels/LevelTemplate.h"
#include "levels/ToolWords.h"

namespace {

using Step = TutorialStep;
using enum NotificationType;

constexpr const char* path = "assets/levels/lessons.txt";
constexpr std::string_view colorSigns = "rbcgyp";  // in the order of TileColor

// The word that opens a step's line, and what each such step has in common before its own cells
// and fields are read.
struct Verb {
    std::string_view name;
    Step step;
};

std::vector<Verb> ListVerbs() {
    using enum Step::ActionType;
    std::vector<Verb> verbs = {
        {"swap", {.actionType = Swipe, .endsOn = {SuccessfulTileSwap}}},
        {"choose", {.actionType = Swipe, .endsOn = {SuccessfulTileSwap}}},
        {"tap", {.actionType = SelectLetters, .endsOn = {WordBeingBuiltUpdate}}},
        {"tick", {.actionType = PointToGameObject, .toBePointed = "confirm", .endsOn = {WordMatched}}},
        {"goal",
         {.actionType = PointToGameObject,
          .toBePointed = "goal",
          .endsOn = {SuccessfulTileSwap, WordMatched, ContinueTutorial},
          .playsOn = true,
          .enableContinueButton = true}},
        {"friends",
         {.actionType = PointToGameObject,
          .toBePointed = "askForHelp",
          .endsOn = {SuccessfulTileSwap, WordMatched, ContinueTutorial},
          .playsOn = true,
          .enableContinueButton = true}},
        {"clock",
         {.actionType = MessageOnly,
          .endsOn = {SuccessfulTileSwap, WordMatched, ContinueTutorial},
          .playsOn = true,
          .enableContinueButton = true,
          .showsLetterTimer = true}},
        {"free", {.actionType = WaitForNotification, .playsOn = true}},
        {"read", {.actionType = MessageOnly, .endsOn = {ContinueTutorial}, .enableContinueButton = true}},
        {"letter", {.actionType = PointToJokerLetter, .endsOn = {FinishedInGamePowerUp}}},
        {"hit", {.actionType = PointToCoordinate, .endsOn = {FinishedInGamePowerUp}}},
        {"sweep", {.actionType = PointToCoordinate, .endsOn = {FinishedInGamePowerUp}}},
        {"turn", {.actionType = RemoveTiles}},
    };
    // Each tool word becomes a verb for tapping its button. An aimed tool ends this step with the
    // click, since a following "hit" or "sweep" shows where to use it; the others end it when the
    // power-up has finished.
    for (const ToolWord& tool : toolWords) {
        const NotificationType end = tool.isAimed ? ClickedOnInGamePowerUp : FinishedInGamePowerUp;
        verbs.push_back({tool.word, {.actionType = PointToGameObject, .powerUp = tool.item, .endsOn = {end}}});
    }
    return verbs;
}

const std::vector<Verb>& Verbs() {
    static const std::vector<Verb> verbs = ListVerbs();
    return verbs;
}

// "a b  c" in parts.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        // Without a further separator the rest of the text is the last part.
        const std::size_t end = std::min(text.find(separator), text.size());
        std::string_view part = text.substr(0, end);
        while (part.starts_with(' ')) part.remove_prefix(1);
        while (part.ends_with(' ')) part.remove_suffix(1);
        // Empty parts are dropped, so several spaces in a row separate like one. The callers that
        // look at the first word of a field rely on it not being empty.
        if (!part.empty()) parts.push_back(part);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

class LessonReader {
  public:
    // A reader serves for one text, because its lessons are moved out at the end. The first fault
    // ends the reading and is passed on with the number of its line, counted from 1.
    std::vector<LevelTutorial> Read(std::string_view text) {
        int number = 0;
        while (!text.empty()) {
            const std::size_t end = std::min(text.find('\n'), text.size());
            const std::string_view line = text.substr(0, end);
            text.remove_prefix(std::min(end + 1, text.size()));
            ++number;
            try {
                ReadLine(line);
            } catch (const std::runtime_error& fault) {
                throw std::runtime_error(Text("line ", number, ": ", fault.what()));
            }
        }
        return std::move(lessons);
    }

  private:
    // What stands before the first lesson explains the file.
    void ReadLine(std::string_view line) {
        if (line.starts_with("lesson ")) return Begin(line);
        // Has to come before steps and tiles are read, as both add to the last lesson.
        if (lessons.empty() || line.empty() || line.starts_with("idea ")) return;
        if (line.starts_with("  ")) return ReadStep(line);
        ReadTiles(line);
    }

    void Begin(std::string_view line) {
        const int level = Number(Split(line, ' ')[1]);
        // The file counts levels from 1, levelIndex from 0. Levels must rise, so the same level
        // can't have two lessons; gaps are allowed.
        if (!lessons.empty() && level - 1 <= lessons.back().levelIndex) throw std::runtime_error("out of order");
        lessons.push_back({.levelIndex = level - 1});
        // ReadTiles lowers this before use, so the first line of tiles gets y = rows - 1, one
        // below the topmost row of the board.
        row = LevelTemplate::rows;
    }

    void ReadTiles(std::string_view line) {
        if (line.size() != LevelTemplate::columns || --row < 0) throw std::runtime_error("no row of a board");
        for (int x = 0; x < LevelTemplate::columns; ++x) {
            const std::size_t color = colorSigns.find(line[static_cast<std::size_t>(x)]);
            // Any other sign leaves the cell without a tile of its own. AddTo later checks whether
            // the tiles together fit the level.
            if (color == colorSigns.npos) continue;
            lessons.back().startWithTiles.push_back({{x, row}, TileMode::Normal, static_cast<TileColor>(color)});
        }
    }

    // The order matters. The cells after the verb are read first, because "bright" compares with
    // swipeFrom; the fields follow from left to right, and the highlights come last, since they
    // are made from the cells and the match.
    void ReadStep(std::string_view line) {
        const std::vector<std::string_view> fields = Split(line, '|');
        const std::vector<std::string_view> words = Split(fields[0], ' ');
        const auto verb = std::ranges::find(Verbs(), words[0], &Verb::name);
        if (verb == Verbs().end()) throw std::runtime_error(Text("no such step: ", words[0]));
        Step step = verb->step;
        ReadWhatIsDone(step, std::span(words).subspan(1));
        for (const std::string_view field : std::span(fields).subspan(1)) ReadField(step, field);
        // Not for "choose", whose highlights come from its "bright" field and would be overwritten
        // here.
        if (step.actionType == Step::ActionType::Swipe && words[0] == "swap") Highlight(step);
        // More than two words means the verb and at least two cells.
        if (step.actionType == Step::ActionType::PointToCoordinate) UseWhatIsInHand(step, words.size() > 2);
        lessons.back().steps.push_back(std::move(step));
    }

    // The power-up whose button was tapped before.
    void UseWhatIsInHand(Step& step, bool hasTwoCells) {
        // The step just before in the same lesson must be the tap on a power-up's button; a step
        // in between makes the line a fault.
        const std::vector<Step>& before = lessons.back().steps;
        if (before.empty() || !before.back().powerUp) throw std::runtime_error("no power-up in hand");
        step.inHand = before.back().powerUp;
        const bool isForTwo = step.inHand == VorlandexInventoryItem::switchTilesPowerUp ||
                              step.inHand == VorlandexInventoryItem::remove3RowsOrColumnsPowerUp;
        if (isForTwo != hasTwoCells) throw std::runtime_error("one cell, or two where the power-up needs them");
        // One cell is lit for most power-ups, both cells for a switch, and whole lines where three
        // rows or columns go.
        step.highlightTiles = {step.swipeFrom};
        if (step.inHand == VorlandexInventoryItem::switchTilesPowerUp) step.highlightTiles.push_back(step.swipeTo);
        if (step.inHand == VorlandexInventoryItem::remove3RowsOrColumnsPowerUp) step.highlightTiles = ThreeLines(step);
    }

    // The line through swipeFrom and its neighbours on both sides. Across from 3,4 these are the
    // rows 3, 4 and 5; from 3,0 the row below the board is left out and 0 and 1 remain.
    static std::vector<GridVector> ThreeLines(const Step& step) {
        std::vector<GridVector> cells;
        for (int line = -1; line <= 1; ++line) {
            for (int i = 0; i < LevelTemplate::columns; ++i) {
                const GridVector cell =
                    step.IsAcross() ? GridVector{i, step.swipeFrom.y + line} : GridVector{step.swipeFrom.x + line, i};
                if (cell.x >= 0 && cell.y >= 0) cells.push_back(cell);
            }
        }
        return cells;
    }

    void ReadWhatIsDone(Step& step, std::span<const std::string_view> words) {
        using enum Step::ActionType;
        if (step.actionType == RemoveTiles) {
            // The place of the sign is the number of the colour: "turn g" gives 3.
            const std::size_t color = words.empty() ? colorSigns.npos : colorSigns.find(words[0]);
            if (color == colorSigns.npos) throw std::runtime_error("no colour");
            step.removedColor = static_cast<TileColor>(color);
        } else if (step.actionType == WaitForNotification) {
            // Only the last word decides, so "free until word" waits for a word and "free until
            // match" for a swap.
            const std::string_view end = words.empty() ? "" : words.back();
            if (end != "word" && end != "match") throw std::runtime_error("free until word, or until match");
            step.endsOn = {end == "word" ? WordMatched : SuccessfulTileSwap};
            // The word dealt by an earlier line, because the fields of this line are read only
            // afterwards.
            if (end == "word") step.exactWord = lastDealt;
        } else {
            const std::vector<GridVector> cells = Cells(words);
            // The first cell is where the step starts and the second where it leads. Steps that
            // point to a button can do without cells.
            if (!cells.empty()) step.swipeFrom = cells[0];
            if (cells.size() > 1) step.swipeTo = cells[1];
            if (step.actionType == SelectLetters) step.highlightTiles = cells;
        }
    }

    void ReadField(Step& step, std::string_view field) {
        const std::vector<std::string_view> words = Split(field, ' ');
        const std::span<const std::string_view> rest = std::span(words).subspan(1);
        const std::string_view name = words[0];
        // "fires" is the one field that may stand alone; it then has no cells.
        if (rest.empty() && name != "fires") throw std::runtime_error(Text("nothing follows ", name));
        if (name == "text") {
            step.textKey = Text("tutorial.", rest[0]);
        } else if (name == "hand") {
            ReadHand(step, field.substr(name.size()));
        } else if (name == "match") {
            step.match = Cells(rest);
        } else if (name == "bright") {  // the tile, and those that it can change places with
            step.highlightTiles = Cells(rest);
            // With "choose 3,4" and "bright 3,4 2,4 3,5" the other swipes are 2,4 and 3,5, and
            // swipeTo is 2,4, the first of them.
            for (const GridVector cell : step.highlightTiles) {
                if (cell != step.swipeFrom) step.otherSwipes.push_back(cell);
            }
            if (step.otherSwipes.empty()) throw std::runtime_error("nothing to choose");
            step.swipeTo = step.otherSwipes[0];
        } else if (name == "letters") {
            // Without cells of its own the word is laid on the match, so "match" must stand before
            // "letters" in the line.
            const std::vector<GridVector> others = Cells(rest.subspan(1));
            Deal(step, rest[0], others.empty() ? step.match : others);
        } else {
            static constexpr std::string_view outcomes[] = {"stripes", "bomb",   "gem",   "cage",  "fires",
                                                            "breaks",  "cracks", "frees", "clears"};
            // The names are checked here so that a misspelled field is reported and not kept as an
            // outcome.
            if (!std::ranges::count(outcomes, name)) throw std::runtime_error(Text("no such field: ", name));
            step.outcomes.push_back({std::string(name), Cells(rest)});
        }
    }

    // From above to what stands under the board.
    static void ReadHand(Step& step, std::string_view sides) {
        using enum Step::HandPosition;
        // Buttons of power-ups and the confirm button are pointed at from above, everything else
        // from below.
        const bool isFromAbove = step.powerUp || step.toBePointed == "confirm";
        const auto side = [&](std::string_view name) {
            if (name != "left" && name != "right") throw std::runtime_error("a hand comes from left or right");
            if (isFromAbove) return name == "left" ? FromTopLeft : FromTopRight;
            return name == "left" ? FromBottomLeft : FromBottomRight;
        };
        const std::vector<std::string_view> words = Split(sides, ' ');
        std::string_view first = words[0];
        if (first.ends_with(',')) first.remove_suffix(1);
        // One side counts for all languages unless another follows: "left, ar right" comes from
        // the left, but from the right in Arabic.
        step.handPosition = step.handPositionInArabic = side(first);
        if (words.size() == 3 && words[1] == "ar") step.handPositionInArabic = side(words[2]);
    }

    // Letters come from the left column to the right one, within a column from below.
    void Deal(Step& step, std::string_view written, const std::vector<GridVector>& cells) {
        constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;
        const std::vector<std::string_view> words = Split(written, '/');
        // Words are separated by '/' and stand in the order of SUPPORTED_LANGUAGES, with none left
        // out.
        if (words.size() != languages.size()) throw std::runtime_error("a word for each language");
        for (std::size_t i = 0; i < languages.size(); ++i) {
            const std::string word = FoldWord(DecodeUtf8(words[i]), languages[i]);
            if (word.empty()) throw std::runtime_error(Text("can't be spelled: ", words[i]));
            // Kept in the reader beyond this step, for a later "free until word".
            lastDealt.inOrder[i] = word;
            std::string& buffer = lessons.back().characterBuffer.inOrder[i];
            // Such a step only sets the word that is expected; no letters are added to the buffer.
            if (step.actionType == Step::ActionType::PointToJokerLetter) {
                step.exactWord.inOrder[i] = word;
            } else if (cells.empty()) {
                // Without cells the word goes in backwards, twice: abc adds cbacba.
                for (int times = 0; times < 2; ++times) buffer.append(word.rbegin(), word.rend());
            } else {
                // Each language's word needs one letter for each cell, so all of them must have
                // the same length once folded.
                if (word.size() != cells.size()) throw std::runtime_error(Text("too long or short: ", words[i]));
                std::vector<std::pair<std::pair<int, int>, char>> dealt;
                for (std::size_t at = 0; at < cells.size(); ++at)
                    dealt.push_back({{cells[at].x, cells[at].y}, word[at]});
                // Sorts by x and then by y, the order in which letters are dealt. The word abc on
                // 2,5 2,4 2,3 runs downwards, so the buffer gets cba.
                std::ranges::sort(dealt);
                for (const auto& [cell, letter] : dealt) buffer += letter;
            }
        }
    }

    // The match, and the tile that makes room for it.
    static void Highlight(Step& step) {
        step.highlightTiles = step.match;
        // Adds just the cells that the match lacks: a swap of 4,4 and 4,3 with the match 2,3 3,3
        // 4,3 adds only 4,4.
        for (const GridVector cell : {step.swipeFrom, step.swipeTo}) {
            if (!std::ranges::count(step.highlightTiles, cell)) step.highlightTiles.push_back(cell);
        }
    }

    static std::vector<GridVector> Cells(std::span<const std::string_view> words) {
        std::vector<GridVector> cells;
        for (const std::string_view word : words) {
            // Exactly one digit from 0 to 7 on each side of the comma, such as 3,5. The topmost
            // row, where tiles appear, can't be named.
            const bool isCell = word.size() == 3 && word[1] == ',' && word[0] >= '0' && word[0] < '8' &&
                                word[2] >= '0' && word[2] < '8';
            if (!isCell) throw std::runtime_error(Text("no cell: ", word));
            cells.push_back({word[0] - '0', word[2] - '0'});
        }
        return cells;
    }

    static int Number(std::string_view digits) {
        int number = 0;
        for (const char digit : digits) {
            // The limit is tested before the next digit is added, so the number stays at 99999 or
            // less and can't overflow.
            if (digit < '0' || digit > '9' || number > 9999) throw std::runtime_error("no number of a level");
            number = 10 * number + digit - '0';
        }
        return number;
    }

    std::vector<LevelTutorial> lessons;
    int row = 0;                   // of the board that was read last
    LanguageTexts lastDealt = {};  // letters, as a word
};

// One fault costs all lessons, not only the one it is in: it is logged, and the game goes on
// without tutorials.
std::vector<LevelTutorial> ReadAll() {
    try {
        const auto text = Files::Read(path);
        if (!text) throw std::runtime_error("can't be read");
        return Lessons::Read(*text);
    } catch (const std::runtime_error& fault) {
        Log::Error(path, ": ", fault.what());
        return {};
    }
}

}  // namespace

std::vector<LevelTutorial> Lessons::Read(std::string_view text) { return LessonReader().Read(text); }

std::span<const LevelTutorial> Lessons::All() {
    // Read at the first call and never changed afterwards. The levels keep pointers into this
    // list, so it must neither grow nor move.
    static const std::vector<LevelTutorial> all = ReadAll();
    return all;
}

// A downloaded level may have another board.
void Lessons::AddTo(LevelTemplate& level, int levelIndex) {
    const auto lesson = std::ranges::find(All(), levelIndex, &LevelTutorial::levelIndex);
    if (lesson == All().end()) return;
    // Chained tiles are counted too, as they are of the same kind.
    const auto count =
        std::ranges::count(level.placeHolders, PlaceHolderType::InteractableTile, &PlaceHolderInfo::placeHolderType);
    const auto fits = [&level](const TilePositionAndType& tile) {
        const auto cell = std::ranges::find(level.placeHolders, tile.pos, &PlaceHolderInfo::coordinates);
        return cell != level.placeHolders.end() && cell->placeHolderType == PlaceHolderType::InteractableTile;
    };
    // Cells that start as letters get no drawn tile, but take up one of the counted cells.
    const std::size_t letters = std::ranges::count_if(
        level.placeHolders, [](const PlaceHolderInfo& cell) { return !cell.startAsLetter.English().empty(); });
    const auto& tiles = lesson->startWithTiles;
    // Drawn tiles and start letters together must fill the board: 40 cells with 3 start letters
    // need 37 tiles, each on a cell for tiles. A lesson that draws no tiles fits every board.
    if (!tiles.empty() &&
        (tiles.size() + letters != static_cast<std::size_t>(count) || !std::ranges::all_of(tiles, fits))) {
        return Log::Warning("The lesson of level ", levelIndex + 1, " was drawn for another board");
    }
    level.tutorial = &*lesson;
}
