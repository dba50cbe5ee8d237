/*
 * Turns the game's enum values into picture names by way of small constant tables. Each lookup
 * searches its table through Find, which gives an empty view for a missing key, and the caller
 * then puts a fixed picture in its place. The lookups for gems and bundle items also log an error
 * when they do so. A new enum value therefore needs a row here to get a picture of its own.
 */
#include "player/inventory/ImageReferenceManager.h"

#include <algorithm>
#include <string>

#include "engine/base/Log.h"
#include "player/inventory/Items.h"

namespace {

// One row of a lookup table. The picture is a view and doesn't own its text, so it must point at
// something lasting, such as the literals used below.
template <class Key>
struct PictureRow {
    Key key;
    std::string_view picture;
};

// None where the table has no such key.
template <class Key, std::size_t count>
std::string_view Find(const PictureRow<Key> (&table)[count], Key key) {
    // Searches from the front by key, so the first of two rows with the same key would win.
    const auto found = std::ranges::find(table, key, &PictureRow<Key>::key);
    return found == std::end(table) ? std::string_view() : found->picture;
}

constexpr PictureRow<TileColor> gems[] = {{TileColor::Blue, "hud_tilesWater"},  {TileColor::Cyan, "hud_tilesAir"},
                                          {TileColor::Green, "hud_tilesEarth"}, {TileColor::Pink, "hud_tilesLightning"},
                                          {TileColor::Red, "hud_tilesFire"},    {TileColor::Yellow, "hud_tilesLight"}};

using enum VorlandexInventoryItem;
// Items listed here are stopped in getBundleItemIcon before Items is asked for their sprite; they
// show the joker instead.
constexpr VorlandexInventoryItem withoutIcon[] = {beginWithAdditionalTime,
                                                  beginWithIncreasedMultiplierOccurrence,
                                                  beginWithLetterBuff,
                                                  letterSlotPowerUp,
                                                  freezeTimedLettersPowerUp,
                                                  increaseMultipliersPowerUp,
                                                  remove3RowsOrColumnsPowerUp,
                                                  switchTilesPowerUp,
                                                  Sunchest};

// Other kinds come in silver.
constexpr PictureRow<ChestType> chests[] = {{ChestType::bronze, "bronzeChest"},
                                            {ChestType::bronzeDailyReward, "bronzeChest"},
                                            {ChestType::letterRushEngagementChest, "bronzeChest"},
                                            {ChestType::gold, "goldenChest"},
                                            {ChestType::forCollectingAllStars, "allStarsChest"},
                                            {ChestType::weeklyChallenge, "weeklyChallenge"},
                                            {ChestType::sunChest, "sunChest"},
                                            {ChestType::dailyChallengeReward, "dailyChallenge"}};

constexpr PictureRow<LetterRushLeague> leagues[] = {{LetterRushLeague::copper, "leagueCopper"},
                                                    {LetterRushLeague::bronze, "leagueBronze"},
                                                    {LetterRushLeague::silver, "leagueSilver"},
                                                    {LetterRushLeague::gold, "leagueGold"},
                                                    {LetterRushLeague::diamond, "leagueDiamond"}};

}  // namespace

Image ImageReferenceManager::getColorObjectiveTileSprite(LevelObjectiveType type, TileColor tileColor) {
    // Any other objective type gives an empty name, just as a colour without a row does, so both
    // end in the same log line and the red gem.
    const std::string_view gem =
        type == LevelObjectiveType::RemoveColouredTiles ? Find(gems, tileColor) : std::string_view();
    if (!gem.empty()) return gem;
    Log::Error("We dont have a key for: ", NameOf(type), "  ", NameOf(tileColor));
    return Find(gems, TileColor::Red);
}

Image ImageReferenceManager::getBundleItemIcon(VorlandexInventoryItem item) {
    if (std::ranges::find(withoutIcon, item) == std::end(withoutIcon)) return Items::GetSpriteName(item);
    Log::Error("We dont have an icon for key: ", NameOf(item));
    return Items::GetSpriteName(joker);
}

Image ImageReferenceManager::getChestIcon(ChestType type, bool opened) {
    const std::string_view chest = Find(chests, type);
    // The name is put together from chest and state: an opened gold chest gives
    // "goldenChestOpened", and a closed one without a row gives "silverChestClosed".
    return std::string(chest.empty() ? "silverChest" : chest) + (opened ? "Opened" : "Closed");
}

Image ImageReferenceManager::getLeagueIcon(LetterRushLeague league) {
    const std::string_view badge = Find(leagues, league);
    // A league without a row shows the copper badge.
    return badge.empty() ? Find(leagues, LetterRushLeague::copper) : badge;
}

Image ImageReferenceManager::getSunSprite() { return "hud_starOn"; }
