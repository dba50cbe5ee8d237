/*
 * Picks one letter of the current language by its rank in points and writes it with its value on
 * the tile, each time the component is enabled.
 */
#include "play/hints/SampleLetter.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "ui/text/Localization.h"

REGISTER(SampleLetter);

void SampleLetter::Describe(Class<SampleLetter>& c) {
    c.Field("letter", &SampleLetter::letter);
    c.Field("points", &SampleLetter::points);
    c.Field("rarity", &SampleLetter::rarity);
}

void SampleLetter::OnEnable() {
    const Letters& letters = Letters::Of(Localization::Language());
    std::string byPoints(letters.Alphabet());
    if (byPoints.empty()) return;
    // Stable, so letters of equal worth keep the order of the alphabet.
    std::ranges::stable_sort(byPoints, {}, [&letters](char one) { return letters.GetPointsForLetter(one); });
    // The cast rounds down: with 26 letters a rarity of 0.5 gives 12.5 and so index 12, and 1
    // gives the last, 25. A rarity outside 0 to 1 would leave the string.
    const char shown = byPoints[static_cast<std::size_t>(rarity * static_cast<float>(byPoints.size() - 1))];
    letter->SetText(letters.GetCharacterToDisplay(shown));
    points->SetText(Text(letters.GetPointsForLetter(shown)));
}
