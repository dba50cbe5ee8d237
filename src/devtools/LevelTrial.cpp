/*
 * Selects and launches a level once the dictionary is settled, and can then play without end: a
 * word where the letters allow one, else the hinted swap. Play looks the level up anew in each
 * turn, as it may have changed during the wait, and moves only when the player is awaited.
 */
#include "devtools/LevelTrial.h"

#include <algorithm>
#include <string>
#include <vector>

#include "core/messages/NotificationCenter.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/words/WordMatcher.h"

REGISTER(LevelTrial);

void LevelTrial::Describe(Class<LevelTrial>& c) {
    c.Field("levelNumber", &LevelTrial::levelNumber);
    c.Field("playsItself", &LevelTrial::playsItself);
}

void LevelTrial::OnStart() { Start(Begin()); }

Routine LevelTrial::Begin() {
    // Without a WordMatcher there is nothing to wait for. With one, either a loaded dictionary or
    // the news that there is none ends the wait.
    const WordMatcher* words = WordMatcher::Find();
    while (words && !words->IsDictionaryLoaded() && !words->HasNoDictionary()) co_await NextFrame();
    if (levelNumber > 0) {
        // Levels count from 1 and indexes from 0: level 1 asks for index 0. The selection has to
        // stand before the message that launches it.
        LevelLauncher::Find()->SelectLevel(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelNumber - 1));
        NotificationCenter::Post(NotificationType::LaunchLevel);
    }
    if (playsItself) co_await Play();
}

Routine LevelTrial::Play() {
    while (true) {
        co_await Seconds(0.5);
        TilePuzzleController* level = LevelView::CurrentLevel();
        if (!level || !level->player.IsAwaited() || EndlessModeManager::HasPlayerToWait()) continue;
        if (ChooseWord(*level)) {
            co_await Seconds(0.5);
            if (LevelView::CurrentLevel() == level) level->word.Submit();  // somebody may have left it
        } else if (const auto hint = level->matcher.GetHint()) {
            // With neither a word nor a hint, nothing happens until the next turn, half a second
            // on.
            level->player.Swap(hint->holder, hint->direction);
        }
    }
}

// Adds the tiles of one word to the level's word, and returns true when it is ready to submit.
// Without a WordMatcher or a fitting word it adds nothing and returns false, which sends Play to
// the hint.
bool LevelTrial::ChooseWord(TilePuzzleController& level) {
    const WordMatcher* words = WordMatcher::Find();
    std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
    std::string letters;
    for (const Tile* tile : tiles) letters += tile->letter;
    const std::string word = words ? words->Get3LetterWordThatCanBeFormedWith(letters) : std::string();
    for (const char letter : word) {
        const auto found = std::ranges::find(tiles, letter, &Tile::letter);
        if (found == tiles.end()) return false;
        level.word.Add(**found);
        // A used tile is taken out, so that a double letter finds another tile: "EEL" needs two
        // with an E.
        tiles.erase(found);
    }
    return !word.empty();
}
