/*
 * Spells words along an arch and checks that they start on the side where their language is read
 * from, lie evenly about the middle and don't spread beyond the arch's reach, however long they
 * are.
 */
#include "ui/text/LetterArch.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "core/prefs/QXPrefs.h"
#include "engine/object/World.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

namespace {

TEST(LetterArch, BeginsWhereItsLanguageDoesAndKeepsLongWordsWithinItsReach) {
    constexpr LetterArch arch{.radius = {300, 200}, .widestStep = 20, .longest = 90};
    // The longest arch spans 90 degrees, 45 to each side: 300 * sin(45°) is about 212.
    const float widest = 300 * std::sin(std::numbers::pi_v<float> / 4);  // half of the longest to each side
    const struct {
        const char* language;
        const char* word;
        const char* first;
        // The sign of the side on which the first letter stands: -1 is left, 1 is right.
        float side;
    } cases[] = {{"English", "isle", "i", -1},
                 {"German", "Übermorgenland", "Ü", -1},
                 {"Arabic", "جزر", "ج", 1},
                 {"Arabic", "والاستكشافات", "و", 1}};
    for (const auto& c : cases) {
        Localization::SetLanguage(c.language);
        const auto tiles = arch.Spell(Object::Create("middle"), c.word);
        // With three tiles or more, the middle one is neither the first nor the last, so its
        // height can be compared with theirs.
        ASSERT_GE(tiles.size(), 3u) << c.word;
        const Vec2 first = tiles.front()->Position(), last = tiles.back()->Position();
        EXPECT_EQ(tiles.front()->FindChild("letter")->Get<Label>()->text, c.first);
        EXPECT_GT(first.x * c.side, 0) << c.word;
        EXPECT_LT(std::abs(first.x), widest) << c.word;
        EXPECT_NEAR(first.x, -last.x, 0.01) << c.word;
        EXPECT_GT(tiles[tiles.size() / 2]->Position().y, first.y) << c.word;
    }
    QXPrefs::DeleteAll();
    World::Clear();
}

}  // namespace
