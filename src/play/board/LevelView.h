// A level on the screen: runs the rules on game time, and shows and plays them.
//
//     LevelView* view = LevelView::Current();     // of the template "play/Level"
//     view->Launch({.level = &levelTemplate, .language = "Arabic", .words = WordMatcher::Find()});
//     NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
//
// In a frame of 1080 by 1920 units the board is a square of 1012, with its middle 146 above the frame's: between 309
// and 1321 from the upper edge. Score and moves stand above it, the word and the power-ups below.
#pragma once

#include <memory>
#include <optional>

#include "board/LevelStart.h"
#include "board/TilePuzzleController.h"
#include "engine/object/Object.h"
#include "play/board/BoardSounds.h"
#include "play/board/LevelListeners.h"
#include "play/board/LevelMessages.h"
#include "play/board/ScoreAnnouncer.h"

class BoardTouch;
class BoardView;

class LevelView : public Component {
  public:
    static LevelView* Current();                  // the latest that came to be
    static TilePuzzleController* CurrentLevel();  // of that view, as below

    // Ends a running level. The template is copied; the dictionary must outlive the level.
    void Launch(const LevelStart& start);
    void Kill();

    // None before the first level; a decided one stays until the next begins or it is killed.
    TilePuzzleController* Level() const { return level.get(); }
    // Hears everything, after the pictures. It must outlive the view or be removed.
    LevelListeners& Listeners() { return listeners; }

    // Of its middle, in this view; also before such a level is launched.
    Vec2 PlaceOfBoard(const PuzzleGrid& grid) const;
    Vec2 ToWorld(GridVector cell) const;
    Vec2 RulesToWorld(Vec2 place) const;  // of a ScoreGain

    void OnCreate() override;
    void OnDestroy() override;
    void OnUpdate() override;
    static void Describe(Class<LevelView>& c);

  private:
    void OnPlayerStartedPlaying();
    void RunTicks(double seconds);

    Handle<BoardView> board;
    Vec2 boardPlace;
    Handle<BoardTouch> touch;

    std::optional<LevelTemplate> levelTemplate;
    LevelListeners listeners;
    BoardSounds sounds;
    LevelMessages messages;
    ScoreAnnouncer scores;
    std::unique_ptr<TilePuzzleController> level;
    double dueSeconds = 0;
    bool isTicking = false;
    bool endsWithTick = false;  // one of its listeners has killed it
    bool hasStartedPlaying = false;
};
