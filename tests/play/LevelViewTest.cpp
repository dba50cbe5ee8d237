#include "play/board/LevelView.h"

#include <array>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Template.h"
#include "levels/LevelsManager.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardTouch.h"
#include "play/board/BoardView.h"
#include "tests/core/DrivenWorld.h"

namespace {

class LevelViewTest : public DrivenWorld {
  protected:
    LevelViewTest() {
        Object* made = Template::Make("play/Level", &Object::Create("screen"));
        made->SetActive(true);
        view = made->Get<LevelView>();
    }

    void Launch(int levelNumber = 1) {
        const LevelTemplate level = LevelsManager::Instance().GetLevel(levelNumber - 1);
        view->Launch({.level = &level, .language = "English"});
    }
    TilePuzzleController& Level() const { return *view->Level(); }

    void WaitForPlayer() {
        for (int i = 0; i < 2000 && !Level().player.IsAwaited(); ++i) Frames(1, 1.0 / 30);
        ASSERT_TRUE(Level().player.IsAwaited());
    }

    LevelView* view = nullptr;
};

TEST_F(LevelViewTest, PlaysByHints) {
    Launch();
    for (int move = 0; move < 5; ++move) {
        WaitForPlayer();
        const auto hint = Level().matcher.GetHint();
        ASSERT_TRUE(hint);
        EXPECT_NE(Level().player.Swap(hint->holder, hint->direction), SwapResult::Unknown)
            << hint->holder.ToString() << " " << hint->direction.ToString();
    }
}

}  // namespace
