#include <SDL.h>
#include <gmock/gmock.h>

#include <cstdlib>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/time/Clock.h"

namespace {

void Push(unsigned type) {
    SDL_Event event{};
    event.type = type;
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
        if (event.kind == WindowEvent::Kind::Pause || event.kind == WindowEvent::Kind::Resume) {
            events.push_back(event.kind);
        }
    });
    player.join();
    Window::Close();
    EXPECT_THAT(events, testing::ElementsAre(WindowEvent::Kind::Pause, WindowEvent::Kind::Resume));
}

TEST(Background, WhoeverComesBackAfterAFlightSeesTheTimeThere) {
    const char* home = std::getenv("TZ");
    const std::string before = home ? home : "";
    Clock::FollowSystem();
    for (const auto back : {WindowEvent::Kind::Resume, WindowEvent::Kind::FocusGained}) {
        for (const int hours : {3, -8}) {
            setenv("TZ", Text("There", -hours).c_str(), 1);
            Input::Post({back, 0, {}, {}});
            Input::Step();
            EXPECT_EQ(Clock::LocalOffset(), std::chrono::hours(hours));
        }
    }
    home ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    Clock::LookUpTimeZone();
}

}  // namespace
