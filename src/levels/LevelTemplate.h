// One level as data: the board's cells, what falls into it, what is asked of the player, and the star thresholds.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "levels/GridVector.h"
#include "levels/LanguageTexts.h"
#include "levels/LevelObjectiveType.h"
#include "levels/PlaceHolderType.h"
#include "levels/StarType.h"
#include "levels/TileColor.h"
#include "ports/VorlandexInventoryItem.h"

struct TileInfo {
    TileColor tileType = TileColor::Red;
    int probability = 0;  // a weight against the sum of all weights
    friend bool operator==(const TileInfo&, const TileInfo&) = default;
};

struct PlaceHolderInfo {
    PlaceHolderType placeHolderType = PlaceHolderType::PassThrough;
    GridVector coordinates;
    bool isChained = false;
    LanguageTexts startAsLetter;  // in no language unless the English one is set
    int blockerTierOverride = 0;  // 0: the level's numOfTiersForBlockers
    friend bool operator==(const PlaceHolderInfo&, const PlaceHolderInfo&) = default;
};

// Amount 0 removes the letter from the level's bag. Any other amount has no effect.
struct LetterDistributionOverride {
    std::string character;
    int amount = 0;
    friend bool operator==(const LetterDistributionOverride&, const LetterDistributionOverride&) = default;
};

struct LetterDistributionOverrideForLanguage {
    std::string forLanguage;
    std::vector<LetterDistributionOverride> overrides;
    friend bool operator==(const LetterDistributionOverrideForLanguage&,
                           const LetterDistributionOverrideForLanguage&) = default;
};

// Words come more easily in some languages, so the same goals take fewer moves there.
struct MovesForLanguage {
    std::string forLanguage;
    uint8_t numOfMoves = 0;
    friend bool operator==(const MovesForLanguage&, const MovesForLanguage&) = default;
};

// Letters are worth more in some languages, so scores differ.
struct StarsForLanguage {
    std::string forLanguage;
    int silverThreshold = 0;
    int goldThreshold = 0;
    friend bool operator==(const StarsForLanguage&, const StarsForLanguage&) = default;
};

struct LevelObjective {
    LevelObjectiveType type = LevelObjectiveType::RemoveBringToBottomTiles;
    int targetValue = 0;
    int wordLength = 0;
    TileColor tileColor = TileColor::Red;
    LanguageTexts texts;                 // the letter, letters or word, in the letter code
    int frequencyForBringToBottom = 30;  // new tiles between two caged creatures
    std::string text;                    // of the language being played, in lower case; not stored
    friend bool operator==(const LevelObjective&, const LevelObjective&) = default;
};

struct LevelTutorial;

struct LevelTemplate {
    static constexpr int rows = 8;
    static constexpr int columns = 8;
    static constexpr int cells = columns * (rows + 1);  // with the row in which tiles appear

    int bronzeThreshold = 0;  // also the least score that wins
    int silverThreshold = 0;
    int goldThreshold = 0;
    int seed = 0;  // -1: from the clock
    bool isPrefilled = false;
    std::vector<LevelObjective> objectives;
    uint8_t numOfMoves = 0;
    std::vector<TileInfo> tileDistribution;
    std::vector<PlaceHolderInfo> placeHolders;  // in the order x + 8 * y
    bool areLettersTimed = true;
    bool timedLettersBecomeBlockers = false;
    int numOfTiersForBlockers = 1;
    std::vector<VorlandexInventoryItem> inGamePowerUps;  // one for each button
    std::vector<LetterDistributionOverride> letterDistributionOverrides;
    std::vector<LetterDistributionOverrideForLanguage> letterDistributionOverridesForLanguages;
    std::vector<MovesForLanguage> movesForLanguages;  // in a language without its own, numOfMoves hold
    std::vector<StarsForLanguage> starsForLanguages;
    std::string facebookLevelId;
    bool giveFreePowerUpOnlyOnce = false;
    VorlandexInventoryItem freePowerUp = VorlandexInventoryItem::coins;
    bool hardLevelStatus = false;
    CellTemplates cellTemplates = CellTemplates::Plain;
    const LevelTutorial* tutorial = nullptr;  // what it teaches; not stored with it

    StarType GetStarTypeFromScore(int score) const;
    bool StartsWithBlockers() const;

    // Chooses the texts, the letter overrides, the moves and the stars of the language that will be played.
    void SetUp(std::string_view language);

    friend bool operator==(const LevelTemplate&, const LevelTemplate&) = default;
};
