/*
 * Works out a creature's whole look from its mask and tribe, by reading small tables at indices
 * that are mostly remainders. No look is stored: the same pair gives the same one again, apart
 * from the letter, which follows the language. The order and length of the tables are part of the
 * result, so an entry added or moved changes creatures that already exist.
 */
#include "creatures/CreatureLook.h"

#include <array>

#include "ui/text/Localization.h"

namespace {

constexpr std::array<CreatureBody, 5> bodies = {{
    {.image = "creatureBody", .spots = "creatureSpots", .stripes = "creatureStripes"},
    {.image = "creatureBodyRound",
     .spots = "creatureSpotsRound",
     .stripes = "creatureStripesRound",
     .lift = -24,
     .headSize = 1.1f,
     .shoulders = 62,
     .belly = 46,
     .bellySize = 0.8f},
    {.image = "creatureBodyTall",
     .spots = "creatureSpotsTall",
     .stripes = "creatureStripesTall",
     .size = 0.92f,
     .lift = 32,
     .shoulders = 39},
    {.image = "creatureBodyBell",
     .spots = "creatureSpotsBell",
     .stripes = "creatureStripesBell",
     .lift = 2,
     .headSize = 1.1f,
     .shoulders = 50},
    {.image = "creatureBodyBroad",
     .spots = "creatureSpotsBroad",
     .stripes = "creatureStripesBroad",
     .lift = -8,
     .headSize = 1.14f,
     .shoulders = 54,
     .belly = 53,
     .bellySize = 0.86f},
}};

constexpr std::array<CreatureEyes, 5> pairsOfEyes = {{
    {{{-23, 0}, 1}, {{23, 0}, 1}},
    {{{-36, 2}, 0.74f}, {{36, 2}, 0.74f}},
    {{{0, 2}, 1.36f}, {}},
    {{{-25, 3}, 1.08f}, {{25, -3}, 0.78f}},
    {{{-24, 0}, 1}, {{24, 0}, 1}, true},
}};

constexpr const char* mouths[] = {"creatureMouth", "creatureMouthTooth", "creatureMouthSnout", "creatureMouthBeak"};
// One digit for each of the 28 masks, used as an index into mouths, so digits must stay between 0
// and 3.
constexpr std::string_view mouthOfMask = "0200310010031310020011001000";

// After thirteen letters a tribe begins its heads again, this time on other bodies and with markings.
constexpr std::array<HeadWear, 13> heads = {{
    {"headRoundEars", 176},
    {"headSprout", 210, false, false},
    {"headLongEars", 200},
    {"headBow", 176, false, false},
    {"headHorns", 186},
    {"headFin", 196},
    {"headTuft", 202, false},
    {"headAntlers", 204, true, false},
    {"headFloppyEars", 160},
    {"headAntennae", 208},
    {"headPointedEars", 184},
    {"headCurledHorns", 176, true, false},
    {"headCrest", 200, false},
}};

// On which body a head sits, counted from twice its number: by tribe, and by how often the tribe has had it. No two of
// the first two tribes, who live on the islands, have the same head on the same body.
constexpr std::size_t stepsToBody[4][3] = {{0, 2, 4}, {1, 4, 3}, {1, 3, 0}, {2, 0, 1}};

// Each tribe keeps to its own part of the rainbow: sunlight, sea, dusk and forest.
constexpr std::array<std::array<unsigned, 7>, 4> tones = {{
    {0xff9478, 0xffd05a, 0xffb27a, 0xff9db2, 0xf7e07c, 0xf08a6a, 0xffc19e},
    {0x5ccbe0, 0x86b2ff, 0x66dcbc, 0xa8c8ff, 0x4fb8e8, 0xa6e8ea, 0x7fa0f0},
    {0xbc98f7, 0xec9fe6, 0xa592f0, 0xf7aed4, 0xd2b4ff, 0x9a8ee6, 0xe2a8f2},
    {0x9cdc78, 0xd2e468, 0x70d094, 0xb6d884, 0xecd974, 0x80cdb0, 0xc0e8a0},
}};

std::string LetterOf(int maskIndex) {
    if (maskIndex == TUTORIAL_MASK_INDEX) return "!";
    const bool isArabic = Localization::Language() == "Arabic";
    if (maskIndex == QUESTION_MASK_INDEX) return isArabic ? "؟" : "?";
    if (!isArabic) return {static_cast<char>('A' + maskIndex)};
    constexpr std::string_view alphabet = "ابتثجحخدذرزسشصضطظعغفقكلمنه";  // two bytes each
    // Mask 1 takes bytes 2 and 3, the second letter. The two masks after the letters have already
    // returned above.
    return std::string(alphabet.substr(static_cast<std::size_t>(maskIndex) * 2, 2));
}

bool IsFemale(int maskIndex, int tribe) {
    constexpr std::string_view first = "cdkm";
    constexpr std::string_view second = "efhipqt";
    if (tribe == 3 || maskIndex >= TUTORIAL_MASK_INDEX) return false;
    // Tribe 4 uses the first list, as tribe 1 does. Mask 4 stands for e, which is in the second
    // list alone, so it is female in tribe 2 and nowhere else.
    return (tribe == 2 ? second : first).find(static_cast<char>('a' + maskIndex)) != std::string_view::npos;
}

Color Deeper(Color tone) { return tone * Color{0.8f, 0.7f, 0.82f, 1}; }

}  // namespace

CreatureLook CreatureLook::Of(int maskIndex, int tribe) {
    const auto mask = static_cast<std::size_t>(maskIndex);
    const auto family = static_cast<std::size_t>(tribe - 1);
    const std::size_t head = (mask + family * 5) % heads.size();
    // 0 for masks 0 to 12, 1 up to 25, and 2 for masks 26 and 27, hence the three columns of
    // stepsToBody.
    const std::size_t round = mask / heads.size();
    CreatureLook look;
    // Adding the round lets a head return in the tone it had before: masks 0 and 13 of a tribe
    // both come to its first tone.
    look.tone = Color::FromHex(tones[family][(mask + round) % tones[family].size()]);
    // In tribe 2, mask 0 has head 5 and (10 + 1) % 5 = 1, the round body. Mask 13 has the same
    // head, but (10 + 4) % 5 = 4, the broad one.
    look.body = bodies[(2 * head + stepsToBody[family][round]) % bodies.size()];
    // The division shifts the order after every five masks: in tribe 1, mask 0 gets pair 0 and
    // mask 5 gets pair 1.
    look.eyes = pairsOfEyes[(3 * mask + mask / pairsOfEyes.size() + family) % pairsOfEyes.size()];
    look.mouth = mouths[mouthOfMask[(mask + family * 5) % mouthOfMask.size()] - '0'];
    look.head = heads[head];
    if (round > 0) look.marking = mask % 2 ? look.body.spots : look.body.stripes;
    look.markingColor = Deeper(look.tone);
    look.letter = LetterOf(maskIndex);
    look.hasTail = mask % 3 != 1;
    look.isFemale = IsFemale(maskIndex, tribe);
    return look;
}

// Latin letters match in upper case, and while the language is Arabic only Arabic letters match.
int CreatureLook::MaskOf(std::string_view letter) {
    for (int mask = 0; mask < TUTORIAL_MASK_INDEX; ++mask) {
        if (LetterOf(mask) == letter) return mask;
    }
    return QUESTION_MASK_INDEX;
}
