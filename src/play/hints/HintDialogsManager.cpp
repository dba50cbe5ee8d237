/*
 * Turns level starts and tile swaps into explanations. A level start resets the count of failed
 * swaps, opens a hint where the level has one that was not seen, and replaces the letter help of
 * the level before. Failed swaps in a row lead to one hint about matching, after which both swap
 * listeners are removed. The hints of levels and the letter help are remembered in the
 * preferences; the swap hint is not, so a new run can bring it again.
 */
#include "play/hints/HintDialogsManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/Template.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "ui/screens/SceneFader.h"

REGISTER(HintDialogsManager);

namespace {

using enum NotificationType;
using Hint = UILevelHintDialog::LevelHintType;

// Indexes count from zero, so 65 goes with the key that says 66.
struct HintOfLevel {
    int levelIndex;
    const char* seenKey;
    Hint hint;
};
constexpr HintOfLevel hintsOfLevels[] = {{65, "HasAlreadySeenHintForLevel66", Hint::Level66},
                                         {81, "HasAlreadySeenHintForLevel82", Hint::Level82}};
constexpr int beginnerLevels = 2;
constexpr int failuresUntilHint = 2;

// True the first time.
bool MarkSeen(const char* key) {
    if (QXPrefs::GetInt(key) != 0) return false;
    QXPrefs::SetInt(key, 1);
    QXPrefs::Save();
    return true;
}

}  // namespace

void HintDialogsManager::OnCreate() {
    NotificationCenter::AddListener({this, &HintDialogsManager::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &HintDialogsManager::OnFailedTileSwap}, FailedTileSwap);
    NotificationCenter::AddListener({this, &HintDialogsManager::OnSuccessfulTileSwap}, SuccessfulTileSwap);
}

void HintDialogsManager::OnGameStart() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || EndlessModeManager::IsPlayingEndlessMode()) return;
    const int index = launcher->CurrentLevelIndex();
    _numOfFailedSwaps = 0;
    // Indexes 0 and 1 still count. From index 2 on the listeners are gone, and returning to an
    // earlier level doesn't bring them back, since only OnCreate adds them.
    if (index >= beginnerLevels) StopCountingSwaps();
    for (const HintOfLevel& one : hintsOfLevels) {
        // Marked before the hint opens, so a replay within the second of waiting doesn't start it
        // again.
        if (one.levelIndex == index && MarkSeen(one.seenKey)) Start(ShowHint(one.hint));
    }
    if (letterHelp) letterHelp->Destroy();
    const LevelTemplate& level = launcher->CurrentLevel();
    if (level.areLettersTimed) ShowLetterTimeOnce(level);
}

// The level has to come out of the dark first.
Routine HintDialogsManager::ShowHint(Hint hint) {
    co_await Seconds(1);
    UILevelHintDialog::Open(hint);
}

// A hint would hold the clouds that close over a level given up in the middle of a swap.
void HintDialogsManager::OnFailedTileSwap() {
    // The count rises even while the fader covers something: the hint is then put off to the next
    // failure, not lost. One failure, a success and another failure give 1, 0, 1 and no hint.
    if (++_numOfFailedSwaps < failuresUntilHint || SceneFader::IsCoveringAnything()) return;
    StopCountingSwaps();
    UILevelHintDialog::Open(Hint::Match3);
}

// For the rest of the run.
void HintDialogsManager::StopCountingSwaps() {
    NotificationCenter::RemoveListener({this, &HintDialogsManager::OnFailedTileSwap}, FailedTileSwap);
    NotificationCenter::RemoveListener({this, &HintDialogsManager::OnSuccessfulTileSwap}, SuccessfulTileSwap);
}

// A lesson explains it as well, to those who don't skip it.
void HintDialogsManager::ShowLetterTimeOnce(const LevelTemplate& level) {
    // The key is written when the help really appears, so a level left before that doesn't use it
    // up.
    if (level.tutorial || QXPrefs::GetInt(TutorialManager::letterTimeSeenKey) != 0) return;
    Object* help = Template::Make("play/letterTileHelp", &Host());
    letterHelp = help;
    if (help) help->SetActive(true);
}
