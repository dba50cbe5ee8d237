/*
 * Checks what happens as the game goes to the background and returns. Polling blocks while the
 * game is paused, so the first two tests need a second thread to push the event that wakes it. The
 * third lets a forked process end while paused and reads its preferences afterwards. The last
 * changes the time zone and posts the events of a return.
 */
#include <SDL.h>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "tests/ForkAtRest.h"

namespace {

void Push(unsigned type) {
    SDL_Event event{};
    event.type = type;
    // SDL copies the event into its queue, so a local one will do, and the call may come from
    // another thread.
    SDL_PushEvent(&event);
}

TEST(Background, TheGameSleepsUntilItIsSeenAgain) {
    ASSERT_TRUE(Window::Open({.title = "background", .width = 64, .height = 64, .offscreen = true}));
    std::vector<WindowEvent::Kind> events;
    Push(SDL_APP_WILLENTERBACKGROUND);
    std::thread player([&] {
        SDL_Delay(100);
        Push(SDL_APP_DIDENTERFOREGROUND);
    });
    Window::PollEvents([&](const WindowEvent& event) {
        // Opening a window brings events of its own, which would upset the comparison.
        if (event.kind == WindowEvent::Kind::Pause || event.kind == WindowEvent::Kind::Resume) {
            events.push_back(event.kind);
        }
    });
    player.join();
    Window::Close();
    EXPECT_THAT(events, testing::ElementsAre(WindowEvent::Kind::Pause, WindowEvent::Kind::Resume));
}

// Sounds stop and reminders are set then, and the phone may end the game without waking it.
TEST(Background, EveryoneHearsOfItBeforeTheGameSleeps) {
    // Static because a local struct can't use the function's automatic variables, and atomic
    // because the main thread writes it while the other one reads.
    static std::atomic<bool> isPaused;
    struct Witness : Component {
        void OnApplicationPause(bool isNowPaused) override { isPaused = isNowPaused; }
    };
    ASSERT_TRUE(Window::Open({.title = "background", .width = 64, .height = 64, .offscreen = true}));
    Object::Create("witness").Add<Witness>();
    bool hasHeard = false;
    Push(SDL_APP_WILLENTERBACKGROUND);
    std::thread player([&hasHeard] {
        // Gives up after about a second and wakes the game anyway, so a missing pause fails the
        // test instead of hanging it.
        for (int i = 0; i < 1000 && !isPaused; ++i) SDL_Delay(1);
        hasHeard = isPaused;
        Push(SDL_APP_DIDENTERFOREGROUND);
    });
    Input::Step();
    // hasHeard is a plain bool, so it may be read only after the join.
    player.join();
    Window::Close();
    World::Clear();
    EXPECT_TRUE(hasHeard);
    EXPECT_FALSE(isPaused);
}

TEST(Background, WhatHasChangedIsKeptWhereTheGameNeverWakesUp) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Text("background_", getpid());
    const std::string file = folder / "preferences.db";
    const pid_t game = ForkAtRest();
    if (game == 0) {
        Preferences::Open(file);
        Preferences::SetText("answer", "later");
        Input::Post({WindowEvent::Kind::Pause, 0, {}, {}});
        Input::Step();
        // Leaves without destructors or exit handlers, so what is found later was written by the
        // time Input::Step returned.
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetText("answer"), "later");
    Preferences::Close();
    std::filesystem::remove_all(folder);
}

TEST(Background, WhoeverComesBackAfterAFlightSeesTheTimeThere) {
    const char* home = std::getenv("TZ");
    // A copy, since setenv may invalidate the text that getenv returned. Afterwards home only
    // tells whether TZ was set.
    const std::string before = home ? home : "";
    Clock::FollowSystem();
    for (const auto back : {WindowEvent::Kind::Resume, WindowEvent::Kind::FocusGained}) {
        for (const int hours : {3, -8}) {
            // POSIX counts the offset in TZ westwards, hence the minus: "There-3" is three hours
            // ahead of UTC, "There8" eight behind.
            setenv("TZ", Text("There", -hours).c_str(), 1);
            Input::Post({back, 0, {}, {}});
            Input::Step();
            EXPECT_EQ(Clock::LocalOffset(), std::chrono::hours(hours));
        }
    }
    home ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    // The clock keeps the zone it looked up, so it has to look again once TZ is restored.
    Clock::LookUpTimeZone();
}

}  // namespace
