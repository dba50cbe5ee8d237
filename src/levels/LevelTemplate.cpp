/*
 * Rates a score, looks for blockers and fits a level with data for several languages to the one
 * being played. SetUp overwrites the common values in place, and the star rating reads the
 * thresholds that it leaves, so it has to run before scores are rated.
 */
#include "levels/LevelTemplate.h"

#include <algorithm>

#include "levels/Letters.h"

StarType LevelTemplate::GetStarTypeFromScore(int score) const {
    if (score >= goldThreshold) return StarType::Gold;
    if (score >= silverThreshold) return StarType::Silver;
    if (score >= bronzeThreshold) return StarType::Bronze;
    return StarType::None;
}

bool LevelTemplate::StartsWithBlockers() const {
    return std::ranges::find(placeHolders, PlaceHolderType::Blocker, &PlaceHolderInfo::placeHolderType) !=
           placeHolders.end();
}

void LevelTemplate::SetUp(std::string_view language) {
    for (LevelObjective& objective : objectives) {
        objective.text = objective.texts[language];
        std::ranges::transform(objective.text, objective.text.begin(), LowerLetter);
    }
    if (language == "English") return;
    auto own = std::ranges::find(letterDistributionOverridesForLanguages, language,
                                 &LetterDistributionOverrideForLanguage::forLanguage);
    // The language's list replaces the common one as a whole; the two are not merged. A second
    // SetUp for a language without a list would keep this one, so start from an unchanged copy of
    // the level.
    if (own != letterDistributionOverridesForLanguages.end()) letterDistributionOverrides = own->overrides;

    const auto moves = std::ranges::find(movesForLanguages, language, &MovesForLanguage::forLanguage);
    if (moves != movesForLanguages.end()) numOfMoves = moves->numOfMoves;

    const auto stars = std::ranges::find(starsForLanguages, language, &StarsForLanguage::forLanguage);
    if (stars == starsForLanguages.end()) return;
    // Bronze is the same in all languages, so only the two upper thresholds change.
    silverThreshold = stars->silverThreshold;
    goldThreshold = stars->goldThreshold;
}
