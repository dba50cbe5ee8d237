/*
 * Plays real levels through the level view and its board and compares what the pictures show with
 * what the rules say. Touches go in as pixel events, the controller is read or changed directly,
 * and messages posted on the way are gathered in a list that shows their kind and order. A typical
 * test launches a level without its lesson, waits until the board awaits the player, acts, runs
 * frames with a given step and looks again. The usual wait also posts the message that opens the
 * board to touches, so a test of the closed board has to wait in another way.
 */
#include "play/board/LevelView.h"

#include <algorithm>
#include <set>
#include <vector>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardTouch.h"
#include "play/board/BoardView.h"
#include "play/crowd/BringToBottomTileView.h"
#include "play/crowd/InGameCharacterController.h"
#include "play/hud/HudUIScreen.h"
#include "play/hud/ObjectiveFlights.h"
#include "play/hud/OpponentCount.h"
#include "play/popups/GameUINotificationManager.h"
#include "player/levels/LevelsManager.h"
#include "tests/core/DrivenWorld.h"
#include "tests/play/AwaitPlayer.h"

namespace {

using Kind = WindowEvent::Kind;

// A screen of 1080 by 1920, so that a unit of the board is a pixel.
class LevelViewTest : public DrivenWorld {
  protected:
    // Window and camera get the same size before the level is made, so PixelOf can add board units
    // to pixels without scaling. The frame at the end takes the new objects through one step
    // before a test launches anything.
    LevelViewTest() {
        Window::SetSize({1080, 1920});
        Object::Create("camera").Add<Camera>().reference = {1080, 1920};
        Object* made = Template::Make("play/Level");
        made->SetActive(true);
        view = made->Get<LevelView>();
        board = made->GetInChildren<BoardView>();
        Frames(1);
    }
    // Hear registers the fixture itself as a listener, so it must be taken off here, or a later
    // message would call into a dead object. Input is reset because a test may end with the finger
    // still down, as the one about hints does.
    ~LevelViewTest() override {
        NotificationCenter::RemoveReceiver(this);
        Input::Reset();
    }

    // Level numbers count from 1 here and from 0 in GetLevel, so Launch(1) plays the level at
    // index 0. The lesson is taken out of a local copy, which leaves the manager's own template as
    // it was.
    void Launch(int levelNumber) {
        LevelTemplate level = LevelsManager::Instance().GetLevel(levelNumber - 1);
        level.tutorial = nullptr;
        view->Launch({.level = &level, .language = "English"});
    }
    // The opening fill makes letters.
    void LaunchWithLetters() {
        // This is the level of Launch(1), with the prefilled board switched off in the copy.
        LevelTemplate level = LevelsManager::Instance().GetLevel(0);
        level.tutorial = nullptr;
        level.isPrefilled = false;
        view->Launch({.level = &level, .language = "English"});
    }
    // Needs a running level: the view's pointer is null once the level has been killed, and this
    // follows it unchecked.
    TilePuzzleController& Level() const { return *view->Level(); }

    // False once the level is decided.
    bool WaitForPlayer() {
        // Gives the board up to 6000 steps of 1/60 second, 100 seconds of play, to come to rest. A
        // result ends the wait as well, since a decided level may not ask for another move.
        for (int i = 0; i < 6000 && !Level().player.IsAwaited() && !Level().ending.Result(); ++i) Frames(1, 1.0 / 60);
        EXPECT_TRUE(Level().player.IsAwaited() || Level().ending.Result()) << "the board hangs";
        // Until this message has come the board ignores drags. It is posted after each wait, so a
        // test that calls this helper needs no step of its own to open the board.
        NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
        return Level().player.IsAwaited();
    }

    // 540 and 960 are half the screen's width and height, and the board's origin lies 146 further
    // along y. The shift comes from the grid of the running level, so the pixel of a cell may
    // differ from one level to the next.
    Vec2 PixelOf(GridVector cell) const {
        return BoardLayout::PlaceOf(cell) + Vec2{540, 960 + 146} + BoardLayout::ShiftOf(Level().grid);
    }
    // The step straight after the post delivers the event at once, so a test can see the answer
    // before a frame has run. Down, move and up share pointer 1 and so count as one finger.
    static void Touch(Kind kind, Vec2 pixel) {
        Input::Post({.kind = kind, .pointer = 1, .position = pixel, .text = {}});
        Input::Step();
    }
    void Tap(GridVector cell) const {
        Touch(Kind::PointerDown, PixelOf(cell));
        Touch(Kind::PointerUp, PixelOf(cell));
    }
    // Sixty pixels along the direction are enough to count as a swipe: {1, 0} moves the finger
    // from x to x + 60. It is lifted where the move ended, not back on the first cell.
    void Drag(GridVector cell, GridVector direction) const {
        const Vec2 way{static_cast<float>(direction.x) * 60, static_cast<float>(direction.y) * 60};
        Touch(Kind::PointerDown, PixelOf(cell));
        Touch(Kind::PointerMove, PixelOf(cell) + way);
        Touch(Kind::PointerUp, PixelOf(cell) + way);
    }

    // Messages of the chosen types are written down in the order they arrive, so comparing the
    // whole list checks order, number and kind at once. Listen just before the act under test, or
    // earlier messages get into the list.
    void Hear(NotificationType type) { NotificationCenter::AddListener({this, &LevelViewTest::OnMessage}, type); }
    void OnMessage(const Notification& note) { heard.push_back(note.type); }

    // Every tile has its one picture, at its cell.
    void ExpectPicturesToFollow() const {
        std::size_t tiles = 0;
        for (const PlaceHolder& cell : Level().grid.Board()) {
            if (!cell.tile) continue;
            ++tiles;
            const TileView* picture = board->ViewOf(*cell.tile);
            // A failed assertion leaves this helper but not the test that called it.
            ASSERT_TRUE(picture) << cell.gridCoord.ToString();
            EXPECT_LT((picture->motion.Place() - BoardLayout::PlaceOf(cell.gridCoord)).Length(), 0.01f)
                << cell.gridCoord.ToString();
        }
        // The loop starts from tiles and cannot notice a picture whose tile has gone. Equal counts
        // rule that out.
        EXPECT_EQ(board->ViewCount(), tiles);
    }

    LevelView* view = nullptr;
    BoardView* board = nullptr;
    std::vector<NotificationType> heard;
};

// A plain board, cages, gaps, blockers, chains, timed letters that turn to stone, jelly and ice.
class AnyLevel : public LevelViewTest, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Levels, AnyLevel, testing::Values(2, 5, 14, 36, 71, 151, 275, 465));

// Plays up to twelve rounds by following the hints and compares pictures with cells whenever the
// board rests. A round without a hint swaps nothing but still counts, so the loop ends on a stuck
// board too.
TEST_P(AnyLevel, PicturesEndWhereTheRulesPutTheTiles) {
    Launch(GetParam());
    for (int move = 0; move < 12 && WaitForPlayer(); ++move) {
        Frames(40, 1.0 / 60);  // what leaves has faded, what falls has landed
        // In these 40 frames, two thirds of a second, the level may have moved on by itself. Cells
        // and pictures may differ in the middle of that, so the round is skipped.
        if (!Level().player.IsAwaited()) continue;
        ExpectPicturesToFollow();
        if (const auto hint = Level().matcher.GetHint()) Level().player.Swap(hint->holder, hint->direction);
    }
}

TEST_F(LevelViewTest, ADragSwapsAndTheBoardAnswersInTheSameFrame) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    Hear(NotificationType::SuccessfulTileSwap);
    Hear(NotificationType::UpdateMovesConstraintHUD);
    const auto hint = Level().matcher.GetHint();
    ASSERT_TRUE(hint);
    // The picture is fetched before the drag, because afterwards another tile stands in that cell.
    const TileView* picture = board->ViewOf(*Level().grid.GetTile(hint->holder));
    Drag(hint->holder, hint->direction);
    // No frame has run since the drag, so the motion must have been started by the touch itself.
    EXPECT_TRUE(picture->motion.IsMoving());
    Frames(6, 1.0 / 30);
    // The exact list also fails if either message came twice within the 0.2 seconds.
    EXPECT_EQ(heard, (std::vector{NotificationType::SuccessfulTileSwap, NotificationType::UpdateMovesConstraintHUD}));
}

// Follows one picture through its turn from tile to letter. The letter must show within 16 frames
// of 1/60 second, about 0.27 seconds after the turn was first seen, and a second later the picture
// must be at full width and height 0 again.
TEST_F(LevelViewTest, ALetterIsReadBeforeItHasLandedAndLandsWhereItWas) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    const auto hint = Level().matcher.GetHint();
    ASSERT_TRUE(hint);
    Level().player.Swap(hint->holder, hint->direction);
    // Finds the first letter whose picture is turning, or null. It searches anew at each call, so
    // the id is kept as soon as one is found and the later checks stay with that picture.
    const auto turning = [this]() -> const TileView* {
        for (const PlaceHolder& cell : Level().grid.Board()) {
            const TileView* picture = cell.tile && cell.tile->IsLetter() ? board->ViewOf(*cell.tile) : nullptr;
            if (picture && picture->turn.IsUnderWay()) return picture;
        }
        return nullptr;
    };
    for (int i = 0; i < 6000 && !turning(); ++i) Frames(1, 1.0 / 60);
    ASSERT_TRUE(turning());
    const int id = turning()->Id();
    EXPECT_FALSE(turning()->ShowsLetter());
    Frames(16, 1.0 / 60);
    ASSERT_TRUE(board->ViewOf(id));
    EXPECT_TRUE(board->ViewOf(id)->ShowsLetter());
    Frames(60, 1.0 / 60);
    EXPECT_EQ(board->ViewOf(id)->turn.FaceWidth(), 1);
    EXPECT_EQ(board->ViewOf(id)->turn.Height(), 0);
}

// Plays the same won level twice, first left alone and then tapped, and counts the frames until
// the win is announced. The tapped run must take less than 80 percent of the other, so 100 frames
// would have to become fewer than 80, and both must reach the same score.
TEST_F(LevelViewTest, TheEndOfAWonLevelGetsQuickerAndTouchesHurryItAndLoseNothing) {
    const auto playEnd = [this](bool isTouched) {
        LevelTemplate level = LevelsManager::Instance().GetLevel(0);
        level.tutorial = nullptr;
        // With no objectives and a threshold of 0 nothing is left to reach, and the 30 unused
        // moves are what the ending has to deal with.
        level.objectives.clear();  // won at once
        level.bronzeThreshold = 0;
        level.numOfMoves = 30;
        view->Launch({.level = &level, .language = "English"});
        NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
        // The list still holds the win of the first run, which would end the second count at 0
        // frames.
        heard.clear();
        int frames = 0;
        for (; std::ranges::find(heard, NotificationType::GameWon) == heard.end() && frames < 5000; ++frames) {
            // The finger goes down on frames 0, 30, 60 and so on, and is up in between.
            const Kind kind = frames % 30 == 0 ? Kind::PointerDown : Kind::PointerUp;
            if (isTouched) Touch(kind, PixelOf({3, 3}));
            Frames(1);
        }
        // Whatever speeds the ending up has to give the clock back at normal pace, or the next
        // level would run too fast.
        EXPECT_EQ(Clock::Scale(), 1);
        return std::pair(frames, Level().progress.Score());
    };
    Hear(NotificationType::GameWon);
    const auto [longest, score] = playEnd(false);
    const auto [hurried, sameScore] = playEnd(true);
    EXPECT_LT(longest, 150);
    EXPECT_LT(hurried, longest * 0.8);
    EXPECT_EQ(sameScore, score);
}

// Waits with AwaitPlayer because WaitForPlayer would post the very message whose absence is
// tested. The first drag changes nothing, so the same hint still holds for the second, which must
// start a move.
TEST_F(LevelViewTest, NobodyMovesTilesBehindTheDoor) {
    Launch(1);
    AwaitPlayer();
    const auto hint = Level().matcher.GetHint();
    ASSERT_TRUE(hint);
    Drag(hint->holder, hint->direction);
    EXPECT_TRUE(Level().player.IsAwaited());
    NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
    Drag(hint->holder, hint->direction);
    EXPECT_FALSE(Level().player.IsAwaited());
}

// The drag is made twice with the same hint, once between the two messages and once after them. If
// the first had swapped anything, the player would no longer be awaited.
TEST_F(LevelViewTest, TheBoardWaitsWhileAPowerUpIsInHand) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    const auto hint = Level().matcher.GetHint();
    NotificationCenter::Post(NotificationType::ClickedOnInGamePowerUp);
    Drag(hint->holder, hint->direction);
    EXPECT_TRUE(Level().player.IsAwaited());
    NotificationCenter::Post(NotificationType::FinishedInGamePowerUp);
    Drag(hint->holder, hint->direction);
    EXPECT_FALSE(Level().player.IsAwaited());
}

TEST_F(LevelViewTest, TouchesBesideTheCellsAreForWhatFliesByThere) {
    Launch(6);
    for (const PlaceHolder& cell : Level().grid.Board()) {
        // Both directions count: a cell that holds tiles must catch the touch, and one that
        // doesn't must let it through to what lies there.
        EXPECT_EQ(Input::TopAt(PixelOf(cell.gridCoord)) != nullptr, cell.HoldsTiles());
    }
}

TEST_F(LevelViewTest, ALetterThatTurnsToWoodIsNoLongerThere) {
    LaunchWithLetters();
    ASSERT_TRUE(WaitForPlayer());
    const Tile* letter = Level().grid.FindSelectableLetters().front();
    // The id is copied first, so the picture can be looked up by number without touching the tile
    // after the change.
    const int id = letter->id;
    ASSERT_TRUE(board->ViewOf(id));
    Level().ChangeToBlocker(*letter->currentHolder);
    EXPECT_FALSE(board->ViewOf(id));
}

// The finger goes down while tiles are still moving and selects nothing yet. It stays down, and
// once the player is awaited the cell under it becomes the selection without a new touch.
TEST_F(LevelViewTest, AFingerMayWaitOnATileUntilTheBoardRests) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    const auto first = Level().matcher.GetHint();
    Drag(first->holder, first->direction);
    ASSERT_FALSE(Level().player.IsAwaited());
    const auto& touch = *view->Host().GetInChildren<BoardTouch>();
    Touch(Kind::PointerDown, PixelOf({6, 6}));
    EXPECT_FALSE(touch.Selected());
    ASSERT_TRUE(WaitForPlayer());
    EXPECT_EQ(touch.Selected(), GridVector(6, 6));
    Touch(Kind::PointerUp, PixelOf({6, 6}));
}

TEST_F(LevelViewTest, AHintShowsBothTilesOfASwapUntilTheBoardIsTouched) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    const auto hint = Level().matcher.GetHint();
    ASSERT_TRUE(hint);
    // Tile and picture are looked up at each call, so the glow belongs to whatever stands in the
    // cell at that moment.
    const auto glow = [this](GridVector cell) { return board->ViewOf(*Level().grid.GetTile(cell))->HintGlow(); };
    EXPECT_EQ(glow(hint->holder), 0);
    // 105 frames of 1/30 second are 3.5 seconds without a touch, enough for a hint to come up.
    Frames(105, 1.0 / 30);
    EXPECT_GT(glow(hint->holder), 0);
    EXPECT_GT(glow(hint->holder + hint->direction), 0);
    // The touch is on a cell apart from the hint, as a touch elsewhere must put it out too.
    Touch(Kind::PointerDown, PixelOf({6, 6}));
    Frames(1, 1.0 / 30);
    EXPECT_EQ(glow(hint->holder), 0);
}

// A tap on a letter already in the word takes it out wherever it stands. With the letters c and a
// the word becomes "ca", and tapping c again leaves "a".
TEST_F(LevelViewTest, TapsChooseLettersAndLetThemGo) {
    LaunchWithLetters();
    ASSERT_TRUE(WaitForPlayer());
    const std::vector<Tile*> letters = Level().grid.FindSelectableLetters();
    ASSERT_GE(letters.size(), 2u);
    const LetterSelection& word = Level().word;
    Tap(letters[0]->currentHolder->gridCoord);
    Tap(letters[1]->currentHolder->gridCoord);
    EXPECT_EQ(word.Word(), std::string({letters[0]->letter, letters[1]->letter}));
    Tap(letters[0]->currentHolder->gridCoord);
    EXPECT_EQ(word.Word(), std::string({letters[1]->letter}));
    // From here on the tap on the first letter would make the word two letters long if it still
    // counted.
    Level().ending.MeetObjectives();
    Tap(letters[0]->currentHolder->gridCoord);
    EXPECT_EQ(word.Word().size(), 1u) << "nobody builds words over a level that ends";
}

// The set keeps different texts once, so five distinct ones after five posts mean that none was
// repeated. A word of three letters earns no praise, one of four does. The listener is a local
// whose destructor takes it off the list, which also covers an early return.
TEST_F(LevelViewTest, LongWordsArePraisedInAllWaysBeforeOneComesAgain) {
    struct Praise {
        Praise() { NotificationCenter::AddListener({this, &Praise::OnPraise}, NotificationType::EncouragePlayer); }
        ~Praise() { NotificationCenter::RemoveReceiver(this); }
        void OnPraise(const Notification& note) { heard.emplace(note.Get<std::string_view>()); }
        std::set<std::string> heard;
    } praise;
    Object::Create("texts").Add<GameUINotificationManager>();
    Launch(1);
    NotificationCenter::Post(NotificationType::WordMatched, std::string_view("cat"));
    EXPECT_TRUE(praise.heard.empty());
    for (int i = 0; i < 5; ++i) NotificationCenter::Post(NotificationType::WordMatched, std::string_view("cats"));
    EXPECT_EQ(praise.heard.size(), 5u);
}

// The same drag is read in two ways. While a cell is being looked for it posts the selected tile
// and then the swipe, and no tiles change places. Once the search has stopped it is a plain swap
// again, although the test does not reset the swipe flag itself.
TEST_F(LevelViewTest, APowerUpTakesTheTouchesWhileItLooksForACell) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    const auto hint = Level().matcher.GetHint();
    ASSERT_TRUE(hint);
    Hear(NotificationType::SelectedTileForPowerUp);
    Hear(NotificationType::SwipeForPowerUp);
    NotificationCenter::Post(NotificationType::StartedSelectionOfTileForPowerup);
    view->Host().GetInChildren<BoardTouch>()->isWaitingForSwipeForPowerUp = true;
    Drag(hint->holder, hint->direction);
    EXPECT_EQ(heard, (std::vector{NotificationType::SelectedTileForPowerUp, NotificationType::SwipeForPowerUp}));
    EXPECT_TRUE(Level().player.IsAwaited()) << "nothing is swapped";
    NotificationCenter::Post(NotificationType::StoppedSelectionOfTileForPowerup);
    Drag(hint->holder, hint->direction);
    EXPECT_FALSE(Level().player.IsAwaited());
}

TEST_F(LevelViewTest, ShuffledTilesFindTheirPlaces) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    // The shuffle is forced by setting the state, so the board needn't really be out of matches.
    Level().SetTransition(TilePuzzleTransition::NoMoreMatches);
    // Eighty frames of 1/30 second, about 2.7 seconds, end in the middle of the shuffle. The tile
    // must then be more than 100 pixels from its cell, which shows that the later check on places
    // isn't met by tiles that stayed where they were.
    Frames(80, 1.0 / 30);
    EXPECT_FALSE(Level().player.IsAwaited());
    const TileView* corner = board->ViewOf(*Level().grid.GetTile({1, 1}));
    EXPECT_GT((corner->motion.Place() - BoardLayout::PlaceOf({1, 1})).Length(), 100) << "they swim";
    ASSERT_TRUE(WaitForPlayer());
    Frames(40, 1.0 / 60);
    ExpectPicturesToFollow();
}

// Runs levels 1 to 20 and cuts each off later than the one before, after 10, 23, 36 and up to 257
// frames of 1/30 second, so that the kill falls into many different effects. The pictures must be
// gone at once. The two frames after it give anything still running the chance to stumble over the
// missing level.
TEST_F(LevelViewTest, ALevelCanEndInTheMiddleOfItsEffectsAndAnotherBegin) {
    for (int time = 0; time < 20; ++time) {
        Launch(1 + time);
        Frames(10 + 13 * time, 1.0 / 30);
        view->Kill();
        EXPECT_EQ(board->ViewCount(), 0u);
        Frames(2);
    }
}

TEST_F(LevelViewTest, TheMoveThatALevelWasLeftInDoesNotCountInTheNext) {
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    for (int match = 0; match < 2; ++match) {
        // Two matches are reported by hand, so the move has points of its own when the level is
        // left. The test listens only afterwards, and a total carried over would be announced in
        // the next level.
        view->Listeners().Scored({.statType = StatType::Match3, .tileCount = 3, .points = 60, .position = {}});
    }
    Hear(NotificationType::CreateLastMoveTotalScoreNotification);
    Launch(1);
    ASSERT_TRUE(WaitForPlayer());
    EXPECT_TRUE(heard.empty());
}

// Compares cage pictures with caged tiles, once with and once without the prefilled board. The
// second round also checks the first, since a picture left over from it would make the count too
// high.
TEST_F(LevelViewTest, CagesLeaveWithTheirLevel) {
    LevelTemplate level = LevelsManager::Instance().GetLevel(4);
    level.tutorial = nullptr;
    level.objectives[0].frequencyForBringToBottom = 20;
    for (const bool isPrefilled : {false, true}) {
        level.isPrefilled = isPrefilled;
        view->Launch({.level = &level, .language = "English"});
        Frames(90, 1.0 / 30);
        const auto isCage = [](const PlaceHolder& cell) { return cell.tile && cell.tile->IsCage(); };
        EXPECT_EQ(view->Host().GetAllInChildren<BringToBottomTileView>().size(),
                  static_cast<std::size_t>(std::ranges::count_if(Level().grid.All(), isCage)))
            << isPrefilled;
        view->Kill();
        // Switching the host off and on takes the objects through a change of screens between two
        // levels.
        view->Host().SetActive(false);
        Frames(2);
        view->Host().SetActive(true);
    }
}

// The level is ended from inside the call that reports the hint, so the view must bear losing it
// while it is still telling its listeners. Ten seconds of frames leave time for a hint to come.
TEST_F(LevelViewTest, AListenerMayEndTheLevel) {
    struct Impatient : LevelListener {
        void HintShown(std::span<const Tile* const>) override { LevelView::Current()->Kill(); }
    } impatient;
    Launch(1);
    view->Listeners().Add(impatient);
    Frames(300, 1.0 / 30);
    EXPECT_EQ(view->Level(), nullptr);
    // The listener is a local, so it has to come off the list before the function ends.
    view->Listeners().Remove(impatient);
}

// Swaps a striped tile with a bomb beside it and watches four seconds of the result. A tile that
// waits for its removal must already be without a picture, or it would cover the tile that falls
// into its place.
TEST_F(LevelViewTest, WhatAnEffectHasTakenMakesRoomForTheTilesThatFollow) {
    LaunchWithLetters();
    ASSERT_TRUE(WaitForPlayer());
    Level().ChangeTileTo(Level().grid.GetPlaceHolder({2, 3}), TileColor::Red, TileMode::Striped);
    Level().ChangeTileTo(Level().grid.GetPlaceHolder({3, 3}), TileColor::Blue, TileMode::Bomb);
    Level().player.Swap({2, 3}, {1, 0});
    int taken = 0;
    for (int i = 0; i < 120; ++i) {
        Frames(1, 1.0 / 30);
        for (const Tile* tile : Level().tilesForRemoval) {
            ++taken;
            EXPECT_FALSE(board->ViewOf(*tile));
        }
    }
    // A tile is counted again in each frame it waits, so this is no number of tiles. It only
    // proves that the check above was reached.
    EXPECT_GT(taken, 0) << "letters wait while the board drops";
}

// Follows a creature from the lift into its cage and from there into the crowd. The crowd is made
// before the launch, so it is there when the level starts.
TEST_F(LevelViewTest, ALiftBringsACreatureAndAFreedOneJoinsTheCrowd) {
    Object* crowd = Template::Make("play/hudCrowd");
    crowd->SetActive(true);
    LevelTemplate level = LevelsManager::Instance().GetLevel(4);
    level.tutorial = nullptr;
    level.isPrefilled = false;
    level.objectives[0].frequencyForBringToBottom = 20;
    view->Launch({.level = &level, .language = "English"});
    // The cage comes some time after the launch, so it is searched for at each call instead of
    // being kept.
    const auto cage = [this] { return view->Host().GetInChildren<BringToBottomTileView>(); };
    const auto isInCage = [&] { return cage()->character->Host().IsWithin(cage()->Host()); };

    for (int i = 0; i < 200 && !cage(); ++i) Frames(1, 1.0 / 30);
    ASSERT_TRUE(cage());
    Frames(30, 1.0 / 30);
    EXPECT_FALSE(isInCage()) << "still on the lift";
    ASSERT_TRUE(WaitForPlayer());
    EXPECT_TRUE(isInCage());

    const auto tile =
        std::ranges::find_if(Level().grid.Board(), [](auto& cell) { return cell.tile && cell.tile->IsCage(); });
    Frames(150, 1.0 / 30);  // everybody has come
    // Counted after five seconds of arrivals, as a guest still on the way would otherwise be taken
    // for the freed one.
    const auto guests = crowd->GetAllInChildren<InGameCharacter>().size();
    Level().FreeCage(*tile->tile, TileExit::FreedBySwap);
    Frames(90, 1.0 / 30);
    EXPECT_EQ(crowd->GetAllInChildren<InGameCharacter>().size(), guests + 1);
}

// Three tiles of one colour are removed from the same cells, first green and then red. Green
// starts no flight, red starts three, and no frame passes between the removal and the count. After
// 35 frames of 1/30 second, a little over a second, they must have arrived.
TEST_F(LevelViewTest, WhatCountsFliesToItsCounter) {
    const auto& flights = *view->Host().GetInChildren<ObjectiveFlights>();
    Template::Make("play/hudTop")->SetActive(true);
    LevelTemplate level = LevelsManager::Instance().GetLevel(0);
    level.tutorial = nullptr;
    level.objectives.resize(1);
    level.objectives[0].type = LevelObjectiveType::RemoveColouredTiles;
    level.objectives[0].targetValue = 99;  // red ones
    view->Launch({.level = &level, .language = "English"});
    ASSERT_TRUE(WaitForPlayer());
    Frames(60, 1.0 / 30);
    ASSERT_EQ(flights.Count(), 0u);
    for (const TileColor color : {TileColor::Green, TileColor::Red}) {
        for (const int x : {2, 3, 4})
            Level().ChangeTileTo(Level().grid.GetPlaceHolder({x, 7}), color, TileMode::Normal);
        // A loop of its own, so the whole row has its new colour before the first tile is queued.
        for (const int x : {2, 3, 4}) Level().QueueTileForDeletion(Level().grid.GetTile({x, 7}));
        EXPECT_EQ(flights.Count(), color == TileColor::Red ? 3u : 0u);
    }
    Frames(35, 1.0 / 30);
    EXPECT_EQ(flights.Count(), 0u);
}

// The opponent's counters show what he still lacks, not what he has. With a target of 12 and 3
// done it reads "09", and with a threshold of 1500 and a score of 300 it reads "1,200". They stay
// hidden until a message about him comes, and a new launch hides them again.
TEST_F(LevelViewTest, AnOpponentHasCountsOfHisOwn) {
    using enum NotificationType;
    Object* hud = Template::Make("play/hudTop");
    hud->SetActive(true);
    LevelTemplate level = LevelsManager::Instance().GetLevel(0);
    level.tutorial = nullptr;
    level.bronzeThreshold = 1500;
    level.objectives.resize(1);
    level.objectives[0].targetValue = 12;
    const auto begin = [&] {
        view->Launch({.level = &level, .language = "English"});
        HudUIScreen::Current()->ShowObjectives();
    };
    const auto isSeen = [hud](const char* path) { return hud->FindChild(path)->IsActive(); };
    const auto number = [hud](const char* path) { return hud->FindChild(path)->Get<Label>()->text; };
    begin();
    EXPECT_FALSE(isSeen("score/opponent") || isSeen("objectives/objective0/opponent"));

    // The level has one objective, at index 0, so these numbers belong to none and must neither
    // show anything nor fail.
    for (const int other : {1, 2, 7}) {
        NotificationCenter::Post(UpdateObjectiveMultiplayerHUD, OpponentProgress{.objective = other, .actual = 12});
    }
    EXPECT_FALSE(isSeen("objectives/objective0/opponent"));
    NotificationCenter::Post(UpdateObjectiveMultiplayerHUD, OpponentProgress{.objective = 0, .actual = 3});
    NotificationCenter::Post(UpdateOtherPlayerScore, 300);
    EXPECT_EQ(number("objectives/objective0/opponent/number"), "09");
    EXPECT_EQ(number("score/opponent/number"), "1,200");

    NotificationCenter::Post(UpdateObjectiveMultiplayerHUD, OpponentProgress{.objective = 0, .actual = 12});
    NotificationCenter::Post(UpdateOtherPlayerScore, 900);
    // Nothing is lacking at 12 of 12, so the mark replaces the number. The frames let the display
    // catch up before the score is read: 1500 less 900 is 600.
    Frames(40);
    EXPECT_TRUE(isSeen("objectives/objective0/opponent/passed"));
    EXPECT_FALSE(isSeen("objectives/objective0/opponent/number"));
    EXPECT_EQ(number("score/opponent/number"), "600");

    begin();
    EXPECT_FALSE(isSeen("score/opponent") || isSeen("objectives/objective0/opponent"));
}

TEST_F(LevelViewTest, APauseStopsTheLevel) {
    Launch(1);
    Frames(5);
    const int before = Level().Now();
    // The scale is held under a name and must be released under the same one. Level time has to
    // stand still although frames go on, and move again with the first frame after the release.
    Clock::HoldScale("test", 0);
    Frames(20);
    EXPECT_EQ(Level().Now(), before);
    Clock::ReleaseScale("test");
    Frames(1);
    EXPECT_GT(Level().Now(), before);
}

}  // namespace
