// Feats that the phone's games service may honour. They are counted here and sent nowhere.
#pragma once

#include "core/SingleInstance.h"
#include "engine/base/EnumNames.h"

class Notification;

// Their names are stored on devices: never rename.
enum class Achievement {
    LIBERATOR,        // a caged creature is brought down
    WORD_WIZARD,      // words
    CREATIVE_GENIUS,  // words that don't exist
    PEW_PEW,          // lightning strikes a creature
    SEVEN_LETTER,     // one word of so many, without a joker
    NINE_LETTER,
    TWELVE_LETTER,
    SUNNY_DAY,         // all stars of an island
    SUPER_POWERS,      // power-ups
    BOMBOLA,           // bombs
    EARLY_RETIREMENT,  // the goals are reached with many moves left
    BLING,             // super bombs
    SPELLED_PELLIMOS   // that very word, should a dictionary ever know it
};

class AchievementsHelper : public SingleInstance<AchievementsHelper> {
  public:
    static int CountOf(Achievement achievement);
    static int TargetOf(Achievement achievement);
    static bool IsReached(Achievement achievement) { return CountOf(achievement) >= TargetOf(achievement); }

    static void Increment(Achievement achievement);  // as far as its target

    void OnBegin() override;

  private:
    void OnFeat(const Notification& note);
    void OnPowerUp(const Notification& note);
    void OnWord(const Notification& note);
    void OnObjectivesMet();
    void OnChestClosed(const Notification& note);

    bool isPowerUpCancelled = false;
};

template <>
inline constexpr EnumMember<Achievement> enumMembers<Achievement>[] = {
    {Achievement::LIBERATOR, "LIBERATOR"},
    {Achievement::WORD_WIZARD, "WORD_WIZARD"},
    {Achievement::CREATIVE_GENIUS, "CREATIVE_GENIUS"},
    {Achievement::PEW_PEW, "PEW_PEW"},
    {Achievement::SEVEN_LETTER, "SEVEN_LETTER"},
    {Achievement::NINE_LETTER, "NINE_LETTER"},
    {Achievement::TWELVE_LETTER, "TWELVE_LETTER"},
    {Achievement::SUNNY_DAY, "SUNNY_DAY"},
    {Achievement::SUPER_POWERS, "SUPER_POWERS"},
    {Achievement::BOMBOLA, "BOMBOLA"},
    {Achievement::EARLY_RETIREMENT, "EARLY_RETIREMENT"},
    {Achievement::BLING, "BLING"},
    {Achievement::SPELLED_PELLIMOS, "SPELLED_PELLIMOS"}};
