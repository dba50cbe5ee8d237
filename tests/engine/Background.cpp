#include <SDL.h>
#include <gmock/gmock.h>

#include <thread>
#include <vector>

#include "engine/platform/Window.h"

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

}  // namespace
