// What can be tried while a level runs.
#include "core/messages/NotificationCenter.h"
#include "creatures/Character.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "engine/object/Template.h"
#include "levels/Letters.h"
#include "levels/ObjectiveTraits.h"
#include "play/board/LevelView.h"
#include "play/hints/HintDialogsManager.h"
#include "play/powerups/InGameAdPlacementManager.h"
#include "play/powerups/UINeedsToBuyPowerupDialog.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

namespace {

// Handed on as it is for a walk to the right, and negated for one to the left.
constexpr float step = 200;

using Change = void (*)(TilePuzzleController& level);

// Once the board is at rest: only then it looks at how the level stands.
void WhenAtRest(Change change) {
    // Takes the change as a parameter and captures nothing: a coroutine keeps its parameters in
    // its own frame, while captures would go with this lambda when WhenAtRest returns.
    const auto wait = [](Change then) -> Routine {
        // Waits one frame at least, even if the board already rests. The level is looked up anew
        // each time, as it can end during the wait; then the loop stops too.
        do {
            co_await NextFrame();
        } while (LevelView::CurrentLevel() && !LevelView::CurrentLevel()->player.IsAwaited());
        // Without a level the change is dropped.
        if (LevelView::CurrentLevel()) then(*LevelView::CurrentLevel());
    };
    CheatsManager::Instance()->Start(wait(change));
}

// Counts one single event of the kind that the objective's type asks for. Win calls it as often as
// events are still missing.
void Meet(TilePuzzleController& level, const LevelObjective& objective) {
    LevelObjectives& goals = level.progress.objectives;
    const std::string letters = objective.text.empty() ? "a" : objective.text;
    // A negative length becomes 0 before the cast, which would otherwise turn it into a huge
    // unsigned number.
    const auto length = static_cast<std::size_t>(std::max(0, objective.wordLength));
    switch (TraitsOf(objective.type).counted) {
        case Counted::FreedCreatures:
            return goals.CountFreedCage();
        case Counted::RemovedTiles:
            return goals.CountRemovedTile(objective.tileColor);
        case Counted::ActivatedTiles:
            return goals.CountActivatedTile(objective.type, objective.tileColor);
        case Counted::Words:
            // Fills the word up with 'a' to the wanted length: "qu" with length 5 becomes "quaaa".
            // Taking the larger size first keeps the unsigned subtraction from wrapping when the
            // text is longer than the length; then nothing is added.
            return goals.CountWord(letters + std::string(std::max(letters.size(), length) - letters.size(), 'a'));
        case Counted::Nothing:
            return;
    }
}

// Declares no victory itself. It meets the goals, lifts the score to the gold threshold, and only
// then hands the level to ProcessTiles, which so finds all of this in place.
void Win(TilePuzzleController& level) {
    for (const ObjectiveProgress& one : level.progress.objectives.All()) {
        // Remaining is read once for each goal, so the number of rounds is fixed: 3 missing events
        // make 3 calls, whatever the counters do meanwhile.
        for (int left = one.Remaining(); left > 0; --left) Meet(level, *one.objective);
    }
    while (level.progress.Score() < level.levelTemplate.goldThreshold) {
        level.progress.AddToScore(StatType::DoubleGemCombo, 1, {});
    }
    level.SetTransition(TilePuzzleTransition::ProcessTiles);
}

// Names the outcome directly, unlike Win and RunOutOfMoves, which go by way of ProcessTiles.
void Lose(TilePuzzleController& level) { level.ending.ThrowOffBoard(TilePuzzleTransition::LoseGame); }

void RunOutOfMoves(TilePuzzleController& level) {
    // Adds the negative of what is left: with 7 moves left, -7.
    level.progress.AddMoves(-level.progress.Moves().movesLeft);
    level.SetTransition(TilePuzzleTransition::ProcessTiles);
}

// The number is read when the board has come to rest, not at the tap. Without a number 0 moves are
// added.
void AddMoves(TilePuzzleController& level) { level.progress.AddMoves(CheatsManager::Instance()->Number().value_or(0)); }

// The sign of the way gives the direction. Without a creature nothing happens.
void Walk(float way) {
    if (auto* creature = World::FindFirst<Character>()) creature->WalkXBy(way);
}

void TellOfShuffling() {
    NotificationCenter::Post(NotificationType::UI_LevelNotification,
                             Localization::Get("levelNotification.shuffling", true));
}

void SendBalloon() {
    if (auto* balloons = World::FindFirst<InGameAdPlacementManager>()) balloons->showBalloonDialog();
}

// As in the first level with letters that don't last: it waits for points.
void ExplainLetters() {
    const auto* hints = World::FindFirst<HintDialogsManager>();
    Object* help = hints ? Template::Make("play/letterTileHelp", &hints->Host()) : nullptr;
    if (!help) return;
    help->SetActive(true);
    // The score is posted as it stands, without a point added: the message alone is what the help
    // needs.
    WhenAtRest([](TilePuzzleController& level) {
        NotificationCenter::Post(NotificationType::UpdatedScore, level.progress.Score());
    });
}

// For levels that look for one word.
bool arabiclettersConnected = true;

void ConnectDisconnectLetters() {
    arabiclettersConnected = !arabiclettersConnected;
    // Despite its name, the message carries the new state of the letters: true when they are
    // connected.
    NotificationCenter::Post(NotificationType::CHEAT_OPENED_SCREEN, arabiclettersConnected);
}

void RefuseWord() {
    TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level) return;
    const std::string_view alphabet = Letters::Of(Localization::Language()).Alphabet();
    // A made-up wrong word, from the start of the alphabet of the current language, goes into the
    // statistics before the dialog opens.
    level->progress.statistics.wordsSpelledIncorrectly.emplace_back(alphabet.substr(0, 6));
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_InvalidWordsWarningDialog);
}

}  // namespace

std::vector<DevTool> DevTools::BoardTools() {
    // The label is chosen while the list is built, so a list built earlier still shows the old
    // state after a switch.
    const char* letters = arabiclettersConnected ? "Arabic Letters: CONNECTED" : "Arabic Letters: DISCONNECTED";
    return {
        {"The level"},
        {"Win", [] { WhenAtRest(Win); }, "iconTrophy", {}, true},
        {"Lose", [] { WhenAtRest(Lose); }, "iconCross", {}, true},
        {"Out of moves", [] { WhenAtRest(RunOutOfMoves); }, "powerUpIcon_extraMoves", {}, true},
        {"More moves (number)", [] { WhenAtRest(AddMoves); }, "powerUpIcon_extraMoves"},
        {"Pause", [] { Port<ScreenFlowPort>::Get().OnPauseButtonClickedMsg(); }, "iconPause", {}, true},
        {"What comes up"},
        {"No more words", TellOfShuffling, "powerUpIcon_shuffle", {}, true},
        {"Balloon with a gift", SendBalloon, "landBalloon", {}, true},
        {"No joker left", [] { UINeedsToBuyPowerupDialog::Offer(VorlandexInventoryItem::joker); }, "powerUpIcon_joker"},
        {"Letters explained", ExplainLetters, "iconHelp", {}, true},
        {"Too many wrong words", RefuseWord, "iconPencil"},
        {"Look closer"},
        {letters, ConnectDisconnectLetters, "iconPencil"},
        {"Creature walks right", [] { Walk(step); }, "iconCreatures", {}, true},
        {"Creature walks left", [] { Walk(-step); }, "iconCreatures", {}, true},
    };
}
