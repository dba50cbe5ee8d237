/*
 * Checks a level in two depths and reports the first fault as text. FindFault goes through cells,
 * colours, objectives and plain numbers; FindFaultInContent runs it first and then tests the
 * objective texts in the supported languages. The helpers return a bare reason, empty when they
 * find nothing, and the callers put the cell, objective or language before it. The level itself is
 * not changed: where a language has to be applied, that happens on a copy.
 */
#include "levels/LevelValidation.h"

#include <algorithm>
#include <set>

#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "levels/LevelTemplate.h"
#include "levels/ObjectiveTraits.h"

namespace {

using Kind = PlaceHolderType;

constexpr int mostObjectives = 3;
constexpr int mostTiers = 255;  // and most of a target: both are counted in 8 bits
// As no colour may be listed twice, this also bounds the sum of all weights.
constexpr int heaviestColour = 1'000'000;
constexpr int fewestColours = 3;  // with fewer, a prefilled board without matches may not exist

// The index alone fixes where a cell must be: x is the remainder by 8 and y the quotient, so cell
// 19 must say (3, 2). Indexes 64 to 71 form row 8, in which tiles appear.
std::string FaultOfCell(const PlaceHolderInfo& cell, int index) {
    const bool inSpawnRow = index >= LevelTemplate::columns * LevelTemplate::rows;
    const Kind kind = cell.placeHolderType;
    if (cell.coordinates != GridVector{index % LevelTemplate::columns, index / LevelTemplate::columns}) {
        return "not in its place";
    }
    if (inSpawnRow && kind != Kind::TileSpawner && kind != Kind::InvisibleBlocker)
        return "cannot stand above the board";
    if (!inSpawnRow && kind == Kind::TileSpawner) return "can only stand above the board";
    if (cell.isChained && kind != Kind::InteractableTile) return "chained without a tile";
    // An override of 0 passes on any kind of cell, since it only means that the level's own number
    // of tiers holds.
    if (cell.blockerTierOverride > 0 && kind != Kind::Blocker) return "has tiers but is no blocker";
    if (cell.blockerTierOverride > mostTiers) return "has too many tiers";
    return {};
}

std::string FaultOfColours(const std::vector<TileInfo>& distribution) {
    std::set<TileColor> colours;
    for (const TileInfo& info : distribution) {
        // Relies on the order of TileColor: whatever is declared after Pink is refused as a
        // falling colour.
        if (info.tileType > TileColor::Pink) return Text(NameOf(info.tileType), " cannot fall");
        if (info.probability < 1 || info.probability > heaviestColour) return "weight out of range";
        if (!colours.insert(info.tileType).second) return Text(NameOf(info.tileType), " is listed twice");
    }
    // Repeats were refused above, so the size is the number of different colours.
    return std::ssize(distribution) < fewestColours ? "too few colours" : "";
}

std::string FaultOfObjective(const LevelObjective& objective, const LevelTemplate& level) {
    const ObjectiveTraits traits = TraitsOf(objective.type);
    if (traits.counted == Counted::Nothing) return "its kind counts nothing";
    if (objective.targetValue < 1 || objective.targetValue > 255) return "target out of range";
    if (objective.frequencyForBringToBottom < 0) return "negative frequency";
    if (traits.hasColor && std::ranges::find(level.tileDistribution, objective.tileColor, &TileInfo::tileType) ==
                               level.tileDistribution.end()) {
        return Text("no ", NameOf(objective.tileColor), " tile ever falls");
    }
    return {};
}

bool IsRemovedFromBag(const LevelTemplate& level, std::string_view language, char letter) {
    // SetUp overwrites the overrides, so it works on a copy. This way the language's own list
    // counts where there is one, and the common list elsewhere.
    LevelTemplate played = level;
    played.SetUp(language);
    return std::ranges::any_of(played.letterDistributionOverrides, [&](const LetterDistributionOverride& change) {
        return change.amount == 0 && !change.character.empty() && LowerLetter(change.character[0]) == letter;
    });
}

std::string FaultOfText(const LevelObjective& objective, const LevelTemplate& level, std::string_view language) {
    const std::string& text = objective.texts[language];
    const ObjectiveTraits traits = TraitsOf(objective.type);
    // One char stands for one letter here, so size() counts letters. An empty text passes only
    // where the kind's shortest length is 0, and then the loop has nothing to test.
    if (text.size() < traits.shortestText || text.size() > traits.longestText) return "text has a wrong length";
    for (char letter : text) {
        if (!Letters::Of(language).HasLetter(letter)) return Text("never deals the letter ", letter);
        if (IsRemovedFromBag(level, language, letter)) return Text("has no letter ", letter, " in this level");
    }
    return {};
}

}  // namespace

namespace LevelValidation {

std::string FindFault(const LevelTemplate& level) {
    // Comes first because the loop below reads 72 cells by index without a check of its own.
    if (level.placeHolders.size() != LevelTemplate::cells) return Text(level.placeHolders.size(), " cells");
    for (int i = 0; i < LevelTemplate::cells; ++i) {
        std::string fault = FaultOfCell(level.placeHolders[i], i);
        if (!fault.empty()) return Text("cell ", i, ": ", fault);
    }
    if (std::string fault = FaultOfColours(level.tileDistribution); !fault.empty()) return Text("colours: ", fault);

    if (level.objectives.empty() || level.objectives.size() > mostObjectives) {
        return Text(level.objectives.size(), " objectives");
    }
    for (const LevelObjective& objective : level.objectives) {
        std::string fault = FaultOfObjective(objective, level);
        if (!fault.empty()) return Text(NameOf(objective.type), ": ", fault);
    }

    if (level.numOfMoves == 0) return "no moves";
    if (level.seed < -1) return "seed out of range";
    if (level.numOfTiersForBlockers < 1 || level.numOfTiersForBlockers > mostTiers) return "blocker tiers out of range";
    for (const MovesForLanguage& own : level.movesForLanguages) {
        if (own.numOfMoves == 0) return Text("no moves in ", own.forLanguage);
    }
    // Strict steps leave each star a range of scores. With bronze at 100, silver 200 and gold 300
    // pass, while silver 100 fails, as a score of 100 would then already be silver and bronze
    // could never be the result. Bronze is read from the level for a language's own pair too,
    // because SetUp replaces only the other two.
    const auto isRising = [&level](int silver, int gold) {
        return 0 < level.bronzeThreshold && level.bronzeThreshold < silver && silver < gold;
    };
    if (!isRising(level.silverThreshold, level.goldThreshold)) return "star thresholds do not rise";
    for (const StarsForLanguage& own : level.starsForLanguages) {
        if (!isRising(own.silverThreshold, own.goldThreshold)) {
            return Text("star thresholds do not rise in ", own.forLanguage);
        }
    }
    return {};
}

std::string FindFaultInContent(const LevelTemplate& level) {
    // While the structure has a fault the texts are not looked at, so that fault is the one
    // reported.
    if (std::string fault = FindFault(level); !fault.empty()) return fault;
    for (const LevelObjective& objective : level.objectives) {
        // Letters and overrides differ by language, so a text that can be spelled in one may be
        // impossible in another.
        for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
            std::string fault = FaultOfText(objective, level, language);
            if (!fault.empty()) return Text(NameOf(objective.type), " in ", language, ": ", fault);
        }
    }
    return {};
}

}  // namespace LevelValidation
