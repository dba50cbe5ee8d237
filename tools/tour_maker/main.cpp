// Plays a built-in level to its end and writes down what a finger does: the middle part of a tour (tests/tours).
//
//     tour_maker LEVEL_NUMBER LANGUAGE WIDTH HEIGHT [lose | continue]
//
// A level repeats itself touch by touch, so the script wins on the screen as it did here. With "lose" the moves
// go into letters that make no word, until the offer to continue stands. With "continue" every such offer is taken,
// until the level is won: that needs a rich player (player_maker).
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "board/BuiltInWords.h"
#include "board/TilePuzzleController.h"
#include "engine/run/Application.h"
#include "levels/LevelsManager.h"
#include "play/board/BoardLayout.h"
#include "play/inventory/GameplaySettings.h"

namespace {

// As templates/play/Level.json places the board in the frame.
constexpr Vec2 frame{1080, 1920};
constexpr float boardHeight = 146;

class Finger {
  public:
    Finger(TilePuzzleController& playedLevel, Vec2 screenSize) : level(playedLevel), screen(screenSize) {}

    void Begin() {
        level.StartGame();
        Rest();
        level.StartPlaying();
        Rest();
    }

    void Swap(GridVector cell, GridVector direction) {
        const Vec2 from = OnScreen(cell), to = OnScreen(cell + direction);
        std::printf("drag %.0f %.0f %.0f %.0f\n", from.x, from.y, to.x, to.y);
        level.player.Swap(cell, direction);
        std::printf("wait %.1f\n", Rest() + 0.6);
    }

    void Spell(std::string_view text) {
        std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
        std::vector<WordLetter> word;
        for (const char letter : text) {
            const auto found = std::ranges::find(tiles, letter, &Tile::letter);
            const Vec2 place = OnScreen((*found)->currentHolder->gridCoord);
            std::printf("tap %.0f %.0f\n", place.x, place.y);
            word.push_back({*found, letter});
            tiles.erase(found);
        }
        std::printf("wait-for confirm\ntap confirm\n");
        level.player.SubmitWord(word);
        std::printf("wait %.1f\n", Rest() + 0.6);
    }

    void Continue(int extraMoves) {
        std::printf("wait-for accept\ntap accept\n");
        level.ending.ContinueWith(extraMoves);
        std::printf("wait %.1f\n", Rest() + 0.6);
    }

  private:
    Vec2 OnScreen(GridVector cell) const {
        const float scale = std::min(screen.x / frame.x, screen.y / frame.y);
        const Vec2 place = BoardLayout::PlaceOf(cell) + Vec2{0, boardHeight};
        return {screen.x / 2 + place.x * scale, screen.y / 2 - place.y * scale};
    }

    // Until the player can move, the offer to continue stands, or the level has ended. Returns the seconds it took.
    double Rest() {
        int ticks = 0;
        while (!level.player.IsAwaited() && !level.ending.Result() && !level.ending.IsOfferingToContinue()) {
            level.Tick();
            ++ticks;
        }
        return ticks * TilePuzzleController::tickSeconds;
    }

    TilePuzzleController& level;
    Vec2 screen;
};

// Three letters that the dictionary refuses: they cost a move and bring nothing.
std::string NoWordOf(std::string_view letters, const WordJudge& words) {
    for (size_t i = 0; i + 3 <= letters.size(); ++i) {
        if (!words.IsWordValid(letters.substr(i, 3))) return std::string(letters.substr(i, 3));
    }
    return {};
}

bool HasEnded(const TilePuzzleController& level) {
    return level.ending.Result() || level.ending.IsOfferingToContinue();
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 5) {
        std::fputs("usage: tour_maker LEVEL_NUMBER LANGUAGE WIDTH HEIGHT [lose | continue]\n", stderr);
        return 2;
    }
    std::filesystem::current_path(Application::FindHome());
    const std::string_view language = arguments[2];
    const std::string_view plan = count > 5 ? arguments[5] : "";
    const bool loses = plan == "lose";
    LevelTemplate levelTemplate = LevelsManager::Instance().GetLevel(std::atoi(arguments[1]) - 1);
    levelTemplate.SetUp(language);
    const BuiltInWords words(Application::FindHome(), language);
    const GameplaySettings settings;
    TilePuzzleController level(
        {.level = &levelTemplate, .language = language, .words = &words, .settings = settings.level});
    Finger finger(level, {std::strtof(arguments[3], nullptr), std::strtof(arguments[4], nullptr)});

    finger.Begin();
    for (int turn = 0; !HasEnded(level); ++turn) {
        std::string letters;
        for (const Tile* tile : level.grid.FindSelectableLetters()) letters += tile->letter;
        const auto hint = level.matcher.GetHint();
        const std::string word = loses ? NoWordOf(letters, words) : words.Get3LetterWordThatCanBeFormedWith(letters);
        if (hint && (word.empty() || (!loses && turn % 2 == 0))) {
            finger.Swap(hint->holder, hint->direction);
        } else if (!word.empty()) {
            finger.Spell(word);
        } else {
            break;
        }
        if (plan == "continue" && level.ending.IsOfferingToContinue()) {
            finger.Continue(settings.level.continueGameExtraMoves);
        }
    }
    return 0;
}
