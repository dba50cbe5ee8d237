// Writes down what a finger does in a built-in level: the middle part of a tour (tests/tours).
//
//     tour_maker LEVEL_NUMBER LANGUAGE WIDTH HEIGHT [lose [OFFERS [GIFT...]]]
//
// A level repeats itself touch by touch, so the known won game (tests/board/wins) wins on the screen, too. With "lose"
// the moves go into letters that make no word, until the offer to continue stands; so many offers are taken before.
// Gifts are what wins in a row put onto the board.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <utility>

#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "core/messages/NotificationType.h"
#include "engine/run/Application.h"
#include "play/board/BoardLayout.h"
#include "player/inventory/GameplaySettings.h"
#include "player/levels/LevelsManager.h"
#include "ui/text/Localization.h"

namespace {

// As templates/play/Level.json places the board in the frame.
constexpr Vec2 frame{1080, 1920};
Vec2 boardPlace{0, 146};  // of a whole board

class Finger {
  public:
    explicit Finger(Vec2 screenSize) : screen(screenSize) {}

    void Swap(GridVector from, GridVector to) const {
        const Vec2 a = OnScreen(from), b = OnScreen(to);
        if (keepsTime) Beat(secondsToSpell - secondsUntilSwap);
        std::printf("drag %.0f %.0f %.0f %.0f\n", a.x, a.y, b.x, b.y);
        if (keepsTime) Beat(secondsUntilSwap);
    }
    void Spell(std::span<const WordLetter> word) const {
        for (const WordLetter& letter : word) {
            const Vec2 place = OnScreen(letter.tile->currentHolder->gridCoord);
            std::printf("tap %.0f %.0f\n", place.x, place.y);
        }
        std::printf("wait-for confirm\n");
        if (keepsTime) Beat(secondsToSpell);
        std::printf("tap confirm\n");
    }
    void Tap(GridVector cell) const {
        const Vec2 place = OnScreen(cell);
        std::printf("tap %.0f %.0f\n", place.x, place.y);
    }
    static void Wait(int ticks) { std::printf("wait %.1f\n", ticks * TilePuzzleController::tickSeconds + 0.6); }
    // Until the next move, in a written game that has time to think in it.
    void Rest(int ticks) const {
        if (!keepsTime) return Wait(ticks);
        Beat(ticks * TilePuzzleController::tickSeconds - secondsToSpell);
    }
    // From the moment on in which the player could begin; halfway between two frames, so that rounding never moves a
    // touch into another one.
    void BeginToKeepTime() {
        keepsTime = true;
        Beat(0.5 / framesPerSecond - secondsSinceStart);
    }

  private:
    static constexpr double framesPerSecond = 60;
    static constexpr double secondsSinceStart = 0.93;  // until the pause button has come, and the first wait is over
    static constexpr double secondsToSpell = 2;
    static constexpr double secondsUntilSwap =
        2 / framesPerSecond;  // a tile follows the finger later than a tap counts

    static void Beat(double seconds) { std::printf("beat %.5f\n", seconds); }
    Vec2 OnScreen(GridVector cell) const {
        const float scale = std::min(screen.x / frame.x, screen.y / frame.y);
        const Vec2 place = BoardLayout::PlaceOf(cell) + boardPlace;
        return {screen.x / 2 + place.x * scale, screen.y / 2 - place.y * scale};
    }

    Vec2 screen;
    bool keepsTime = false;  // letters with a timer have to be as old as in the written game: each move has its beat
};

// Does on the screen what WrittenGame does on the rules: a tutorial takes nothing else.
class Pupil {
  public:
    explicit Pupil(const Finger& ownFinger) : finger(ownFinger) {}

    // As a listener of WrittenGame: before each step.
    void Follow(const WrittenGame& game, const TutorialStep* step) {
        using enum TutorialStep::ActionType;
        using enum NotificationType;
        WaitUntilNow(game);
        if (!step) return FinishWord(game);
        if (step->actionType == Swipe) {
            finger.Swap(step->swipeFrom, step->swipeTo);
        } else if (step->actionType == SelectLetters) {
            for (const GridVector cell : step->highlightTiles) finger.Tap(cell);
        } else if (step->actionType == PointToCoordinate) {
            Use(*step);
        } else if (step->actionType == PointToJokerLetter) {
            const std::string& word = step->exactWord[game.level.start.language];
            std::printf("wait 0.5\ntap jokerLetter%d\nwait 0.5\n", word[0]);
        } else if (step->powerUp) {
            const auto& offered = game.level.levelTemplate.inGamePowerUps;
            const auto place = std::ranges::find(offered, *step->powerUp) - offered.begin();
            std::printf("wait 0.6\ntap powerUp%d\nwait 0.5\n", static_cast<int>(place));
            if (step->powerUp == VorlandexInventoryItem::findLongestWord) {
                std::printf("wait 3\nwait-for cancel\ntap cancel\nwait 0.5\n");
            } else if (step->EndsOn(FinishedInGamePowerUp)) {
                isPresentDue = true;
            }
        } else if (step->EndsOn(ContinueTutorial)) {
            std::printf("wait-for continueButton\ntap continueButton\n");
        } else {
            std::printf("wait-for confirm\ntap confirm\n");
        }
    }

    // For what the game has done since the last touch.
    void WaitUntilNow(const WrittenGame& game) {
        Finger::Wait(game.level.Now() - now);
        now = game.level.Now();
    }
    void Rest(const WrittenGame& game) {
        finger.Rest(game.level.Now() - now);
        now = game.level.Now();
    }

    // After a lesson: what it has lent brings three more.
    void TakePresent() {
        if (std::exchange(isPresentDue, false)) std::printf("wait-for ok\nwait 0.5\ntap ok\nwait 0.5\n");
    }

  private:
    void Use(const TutorialStep& step) {
        using enum VorlandexInventoryItem;
        if (step.inHand == remove3RowsOrColumnsPowerUp) {
            finger.Swap(step.swipeFrom, step.swipeTo);
        } else {
            for (const GridVector cell : step.highlightTiles) finger.Tap(cell);
        }
        if (step.inHand != removeSingleTilePowerUp) isPresentDue = true;
    }

    void FinishWord(const WrittenGame& game) const {
        for (const WordLetter& letter : game.MissingLetters()) finger.Tap(letter.tile->currentHolder->gridCoord);
        std::printf("wait-for confirm\ntap confirm\n");
    }

    const Finger& finger;
    int now = 0;
    bool isPresentDue = false;
};

void Win(const LevelStart& start, int levelNumber, Finger& finger) {
    std::ifstream wins(Text("tests/board/wins/", start.language, ".txt"));
    std::string actions;
    for (int i = 0; i < levelNumber; ++i) std::getline(wins, actions);
    Pupil pupil(finger);
    WrittenGame game(start, [&](const WrittenGame& taught, const TutorialStep* step) { pupil.Follow(taught, step); });
    Finger::Wait(0);
    if (game.level.levelTemplate.areLettersTimed) finger.BeginToKeepTime();
    pupil.Rest(game);
    pupil.TakePresent();
    const LevelTemplate& level = game.level.levelTemplate;
    constexpr int lastLevelWithoutPresent = 11;
    if (level.giveFreePowerUpOnlyOnce && levelNumber > lastLevelWithoutPresent) {
        std::printf("wait-for ok\ntap ok\nwait 1\n");
    }
    std::istringstream each(actions);
    for (std::string action; each >> action;) {
        if (action[0] >= '0' && action[0] <= '9') {
            const GridVector from{action[0] - '0', action[1] - '0'};
            finger.Swap(from, from + WrittenGame::DirectionOf(action[2]));
        } else {
            finger.Spell(game.LettersFor(action));
        }
        game.Do(action);
        pupil.Rest(game);
    }
}

// Three letters that the dictionary refuses: they cost a move and bring nothing.
std::vector<WordLetter> NoWord(const TilePuzzleController& level) {
    const std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
    for (std::size_t i = 0; i + 3 <= tiles.size(); ++i) {
        const std::string text{tiles[i]->letter, tiles[i + 1]->letter, tiles[i + 2]->letter};
        if (level.start.words->IsWordValid(text)) continue;
        return {{tiles[i], text[0]}, {tiles[i + 1], text[1]}, {tiles[i + 2], text[2]}};
    }
    return {};
}

// While a lesson runs, a wrong word costs nothing: this one ends it.
std::vector<WordLetter> RightWord(const WrittenGame& game) {
    std::string letters;
    for (const Tile* tile : game.level.grid.FindSelectableLetters()) letters += tile->letter;
    return game.LettersFor(game.level.start.words->Get3LetterWordThatCanBeFormedWith(letters));
}

int Rest(TilePuzzleController& level) {
    const int before = level.Now();
    while (!level.player.IsAwaited() && !level.ending.Result() && !level.ending.IsOfferingToContinue()) level.Tick();
    return level.Now() - before;
}

void Lose(const LevelStart& start, int offersTaken, const Finger& finger) {
    Pupil pupil(finger);
    WrittenGame game(start, [&](const WrittenGame& taught, const TutorialStep* step) { pupil.Follow(taught, step); });
    TilePuzzleController& level = game.level;
    pupil.WaitUntilNow(game);
    pupil.TakePresent();
    bool hasLostMove = false;
    for (int offers = 0; !level.ending.Result();) {
        if (level.ending.IsOfferingToContinue()) {
            if (offers++ == offersTaken) return;
            std::printf("wait-for accept\ntap accept\n");
            level.ending.ContinueWith(start.settings.continueGameExtraMoves);
        } else if (const auto word = level.tutorial.IsRunning() ? RightWord(game) : NoWord(level); !word.empty()) {
            finger.Spell(word);
            // The first lost move in a player's life is explained.
            if (!level.tutorial.IsRunning() && !std::exchange(hasLostMove, true)) {
                std::printf("wait 1.5\nreach pauseButton\nwait 0.5\n");
            }
            if (!level.player.SubmitWord(word)) {
                std::fputs("a lesson in the middle of this level takes no other word\n", stderr);
                std::exit(1);
            }
        } else if (const auto hint = level.matcher.GetHint()) {
            finger.Swap(hint->holder, hint->holder + hint->direction);
            level.player.Swap(hint->holder, hint->direction);
        }
        Finger::Wait(Rest(level));
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 5) {
        std::fputs("usage: tour_maker LEVEL_NUMBER LANGUAGE WIDTH HEIGHT [lose [OFFERS [GIFT...]]]\n", stderr);
        return 2;
    }
    std::filesystem::current_path(Application::FindHome());
    const int levelNumber = std::atoi(arguments[1]);
    const std::string_view language = arguments[2];
    Finger finger({std::strtof(arguments[3], nullptr), std::strtof(arguments[4], nullptr)});
    Localization::SetLanguage(language);
    const LevelTemplate levelTemplate = LevelsManager::Instance().GetLevel(levelNumber - 1);
    boardPlace = boardPlace + BoardLayout::ShiftOf(PuzzleGrid(levelTemplate, language));
    const BuiltInWords words(".", language);
    const GameplaySettings settings;
    LevelStart start{.level = &levelTemplate, .language = language, .words = &words, .settings = settings.level};
    for (int i = 7; i < count; ++i) {
        if (const auto gift = FromName<VorlandexInventoryItem>(arguments[i])) start.winStreakBoosts.push_back(*gift);
    }
    if (count > 5) {
        Lose(start, count > 6 ? std::atoi(arguments[6]) : 0, finger);
    } else {
        Win(start, levelNumber, finger);
    }
    return 0;
}
