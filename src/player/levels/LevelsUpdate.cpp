/*
 * Turns a list of numbered levels into bytes and back. One set of templates names the fields in
 * the order of the stream, and the stream handed in decides the direction: InStream fills the
 * fields from bytes, OutStream appends them. Read runs Levels and then Check over the result; a
 * Malformed thrown on the way makes it give nothing instead of a part of the levels. The order of
 * calls in the templates is the format itself, so moving one changes what existing streams mean.
 */
#include "player/levels/LevelsUpdate.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "levels/LevelValidation.h"

namespace {

// Bounds the index of a level and not the length of the list: Check lets 0 to 1299 pass.
constexpr int mostLevels = 1300;

struct Malformed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One description of the stream serves both directions: a stream has an operator() for each primitive.
class InStream {
  public:
    static constexpr bool isReading = true;
    explicit InStream(std::span<const uint8_t> stream) : rest(stream) {}

    // The lowest byte comes first, whatever the machine's own order: 2C 01 00 00 gives 300.
    void operator()(int32_t& value) {
        uint32_t bits = 0;
        for (int shift = 0; shift < 32; shift += 8) bits |= static_cast<uint32_t>(Byte()) << shift;
        value = static_cast<int32_t>(bits);
    }
    void operator()(uint8_t& value) { value = Byte(); }
    void operator()(bool& value) { value = Byte() != 0; }

    // The length comes in groups of seven bits, the lowest first, and a set top bit says that
    // another group follows. AC 02 is 44 + (2 << 7) = 300. Five groups fill 32 bits, so a sixth is
    // refused.
    void operator()(std::string& text) {
        uint32_t length = 0;
        for (int shift = 0;; shift += 7) {
            if (shift > 28) throw Malformed("endless text length");
            const uint8_t group = Byte();
            length |= static_cast<uint32_t>(group & 127) << shift;
            if (group < 128) break;
        }
        text = Take(length);
    }

    // Moves on only where the mark is found. Otherwise the rest stays as it was, and the end of
    // the stream is a regular answer, not an error.
    bool Mark(std::string_view mark) {
        const bool follows = rest.size() >= mark.size() && std::ranges::equal(mark, rest.first(mark.size()));
        if (follows) rest = rest.subspan(mark.size());
        return follows;
    }

    // No length is stored; the first byte tells it, as in UTF-8: C3 begins a character of two
    // bytes. With nothing left, the 0 leads to Take(1), which throws, so rest[0] is not touched.
    void Character(std::string& text) {
        const uint8_t first = rest.empty() ? 0 : rest[0];
        text = Take(first < 0x80 ? 1 : first < 0xE0 ? 2 : 3);
    }

  private:
    uint8_t Byte() { return static_cast<uint8_t>(Take(1)[0]); }

    // Reads other than Mark get their bytes here, so this one test keeps them inside the stream.
    // It comes before the copy: a false length of a gigabyte is refused without memory being asked
    // for.
    std::string Take(size_t length) {
        if (length > rest.size()) throw Malformed("it ends early");
        std::string taken(rest.begin(), rest.begin() + length);
        rest = rest.subspan(length);
        return taken;
    }

    std::span<const uint8_t> rest;
};

class OutStream {
  public:
    static constexpr bool isReading = false;
    std::vector<uint8_t> bytes;

    void operator()(int32_t value) {
        for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<uint8_t>(value >> shift));
    }
    void operator()(uint8_t value) { bytes.push_back(value); }
    void operator()(bool value) { bytes.push_back(value); }

    void operator()(const std::string& text) {
        size_t length = text.size();
        // The cast keeps the low eight bits. 300 writes AC, goes on with 300 >> 7 = 2, and ends
        // with 02.
        for (; length > 127; length >>= 7) bytes.push_back(static_cast<uint8_t>(length | 128));
        bytes.push_back(static_cast<uint8_t>(length));
        Character(text);
    }

    // Tells the caller to go on, so that a written stream has the part behind the mark.
    bool Mark(std::string_view mark) {
        bytes.insert(bytes.end(), mark.begin(), mark.end());
        return true;
    }

    void Character(const std::string& text) { bytes.insert(bytes.end(), text.begin(), text.end()); }
};

// An enum travels as one byte. When reading, a number that FromNumber doesn't know is refused
// before it can become a value of the enum.
template <class Stream, class Enum>
void Number(Stream& stream, Enum& value) {
    uint8_t number = static_cast<uint8_t>(value);
    stream(number);
    if constexpr (Stream::isReading) {
        auto known = FromNumber<Enum>(number);
        if (!known) throw Malformed(Text("unknown kind ", number));
        value = *known;
    }
}

// An int in one byte: only 0 to 255 come back unchanged. The assignment runs when writing too, so
// the caller's field takes the narrowed value.
template <class Stream>
void SmallNumber(Stream& stream, int& value) {
    uint8_t number = static_cast<uint8_t>(value);
    stream(number);
    value = number;
}

// Four bytes of count, then the items. Reading appends but addresses the items from 0, so the
// vector must come in empty.
template <class Stream, class Item, class Each>
void List(Stream& stream, std::vector<Item>& items, Each each) {
    int32_t count = static_cast<int32_t>(items.size());
    stream(count);
    if (count < 0) throw Malformed(Text("a list of ", count));
    for (int32_t i = 0; i < count; ++i) {
        // Grows with what is read: a false count costs no memory.
        if constexpr (Stream::isReading) items.emplace_back();
        each(items[i]);
    }
}

template <class Stream>
void Objective(Stream& stream, LevelObjective& objective) {
    // No count stands before the texts. The number and order of the entries in inOrder are part of
    // the format.
    for (std::string& text : objective.texts.inOrder) stream(text);
    stream(objective.targetValue);
    Number(stream, objective.tileColor);
    Number(stream, objective.type);
    stream(objective.wordLength);
    stream(objective.frequencyForBringToBottom);
}

template <class Stream>
void Cell(Stream& stream, PlaceHolderInfo& cell) {
    stream(cell.coordinates.x);
    stream(cell.coordinates.y);
    Number(stream, cell.placeHolderType);
    stream(cell.isChained);
    for (std::string& letter : cell.startAsLetter.inOrder) {
        stream(letter);
        // Without an English letter only that one empty text is stored, a single zero byte. When
        // reading, English stays empty until its turn, so this test needs it to be first in
        // inOrder.
        if (cell.startAsLetter.English().empty()) break;  // then there is none in other languages
    }
    SmallNumber(stream, cell.blockerTierOverride);
}

template <class Stream>
void Overrides(Stream& stream, std::vector<LetterDistributionOverride>& overrides) {
    List(stream, overrides, [&](LetterDistributionOverride& change) {
        stream(change.amount);
        // Written without a length, so it has to be exactly one character: the reader takes one
        // and expects the next field behind it.
        stream.Character(change.character);
    });
}

template <class Stream>
void Level(Stream& stream, LevelTemplate& level) {
    stream(level.areLettersTimed);
    stream(level.bronzeThreshold);
    stream(level.numOfMoves);
    stream(level.goldThreshold);
    List(stream, level.inGamePowerUps, [&](VorlandexInventoryItem& item) { Number(stream, item); });
    stream(level.isPrefilled);
    List(stream, level.objectives, [&](LevelObjective& objective) { Objective(stream, objective); });
    List(stream, level.placeHolders, [&](PlaceHolderInfo& cell) { Cell(stream, cell); });
    stream(level.seed);
    stream(level.silverThreshold);
    List(stream, level.tileDistribution, [&](TileInfo& info) {
        stream(info.probability);
        Number(stream, info.tileType);
    });
    stream(level.timedLettersBecomeBlockers);
    SmallNumber(stream, level.numOfTiersForBlockers);
    stream(level.facebookLevelId);
    stream(level.giveFreePowerUpOnlyOnce);
    Number(stream, level.freePowerUp);
    Overrides(stream, level.letterDistributionOverrides);
    List(stream, level.letterDistributionOverridesForLanguages, [&](LetterDistributionOverrideForLanguage& own) {
        stream(own.forLanguage);
        Overrides(stream, own.overrides);
    });
}

template <class Stream>
void LanguagesOwn(Stream& stream, LevelTemplate& level) {
    List(stream, level.movesForLanguages, [&](MovesForLanguage& own) {
        stream(own.forLanguage);
        stream(own.numOfMoves);
    });
    List(stream, level.starsForLanguages, [&](StarsForLanguage& own) {
        stream(own.forLanguage);
        stream(own.silverThreshold);
        stream(own.goldThreshold);
    });
}

// What languages have of their own stands behind all levels: earlier games have stopped reading there.
template <class Stream>
void Levels(Stream& stream, std::vector<UpdatedLevel>& levels) {
    List(stream, levels, [&](UpdatedLevel& updated) {
        stream(updated.levelIndex);
        Level(stream, updated.level);
    });
    // Without the mark, reading ends here and the levels are complete as they are. Behind it no
    // index is repeated: the entries belong to the levels by position, so the list must keep its
    // order between the two passes.
    if (!stream.Mark("for languages")) return;
    for (UpdatedLevel& updated : levels) LanguagesOwn(stream, updated.level);
}

// Runs once the whole stream is read, because the moves and stars of the languages reach a level
// only at the end. The index counts from 0, the message from 1: index 41 is reported as level 42.
void Check(const UpdatedLevel& updated) {
    const int index = updated.levelIndex;
    if (index < 0 || index >= mostLevels) throw Malformed(Text("level index ", index));
    const std::string fault = LevelValidation::FindFault(updated.level);
    if (!fault.empty()) throw Malformed(Text("level ", index + 1, ": ", fault));
}

}  // namespace

namespace LevelsUpdate {

// Bytes left over behind the last known part are no error, which lets the stream grow at its end.
std::optional<std::vector<UpdatedLevel>> Read(std::span<const uint8_t> stream) {
    try {
        std::vector<UpdatedLevel> levels;
        InStream in(stream);
        Levels(in, levels);
        std::ranges::for_each(levels, Check);
        return levels;
    } catch (const Malformed& fault) {
        Log::Error("Levels update refused: ", fault.what());
        return {};
    }
}

std::vector<uint8_t> Write(const std::vector<UpdatedLevel>& levels) {
    OutStream out;
    // The templates take their fields by reference for both directions, and SmallNumber assigns
    // back, so they work on a copy.
    std::vector<UpdatedLevel> written = levels;
    Levels(out, written);
    return out.bytes;
}

}  // namespace LevelsUpdate
