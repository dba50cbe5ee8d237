#include <gtest/gtest.h>

#include <fstream>

#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "player/levels/LevelsManager.h"
#include "ui/text/Localization.h"

namespace {

class WonLevels : public testing::TestWithParam<std::string_view> {};

}  // namespace

// tools/level_maker writes the wins. A level changed by hand needs new ones, from "level_maker prove NUMBER"; rules
// that change what a move does need them for many levels.
TEST_P(WonLevels, HaveAllStarsAgain) {
    const std::string_view language = GetParam();
    Localization::SetLanguage(language);
    const BuiltInWords words(".", language);
    std::ifstream wins(Text("tests/board/wins/", language, ".txt"));
    for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) {
        std::string actions;
        ASSERT_TRUE(std::getline(wins, actions));
        const LevelTemplate level = LevelsManager::Instance().GetLevel(i);
        WrittenGame game({.level = &level, .language = language, .words = &words});
        ASSERT_TRUE(game.DoAll(actions)) << "level " << i + 1 << " can't be played as before. Was it changed by hand? "
                                         << "build/release/bin/level_maker prove " << i + 1;
        ASSERT_TRUE(game.Result()) << "level " << i + 1;
        EXPECT_TRUE(game.Result()->won) << "level " << i + 1;
        EXPECT_EQ(game.Result()->stars, StarType::Gold) << "level " << i + 1;
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, WonLevels, testing::ValuesIn(GameConstants::SUPPORTED_LANGUAGES),
                         [](const auto& one) { return std::string(one.param); });
