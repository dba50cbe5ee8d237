#include "engine/run/Script.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/Screen.h"
#include "engine/run/OnScreen.h"
#include "engine/time/Clock.h"

namespace {

constexpr double longestWait = 30;
constexpr int framesAtRest = 3;

bool ReadNumber(const std::string& word, float& value) {
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    return error == std::errc() && end == word.data() + word.size();
}

// Scripts count from the upper left corner.
bool ReadPlace(const std::vector<std::string>& words, std::size_t at, Vec2& place) {
    if (at + 1 >= words.size() || !ReadNumber(words[at], place.x) || !ReadNumber(words[at + 1], place.y)) return false;
    place.y = Window::Size().y - place.y;
    return true;
}

void Post(WindowEvent::Kind kind, Vec2 position, std::string text = {}, int pointer = 0) {
    Input::Post({.kind = kind, .pointer = pointer, .position = position, .text = std::move(text)});
}

std::string List(const std::vector<std::string>& words) {
    std::string list;
    for (const std::string& word : words) list += (list.empty() ? "\"" : ", \"") + word + "\"";
    return list.empty() ? "nothing" : list;
}

}  // namespace

bool Script::Play(const std::string& scriptFile, std::string pictureFolder) {
    file = scriptFile;
    pictures = std::move(pictureFolder);
    std::ifstream lines(file);
    if (!lines) {
        Log::Error("Script ", file, ": no such file");
        state = State::Failed;
        return false;
    }
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::istringstream words(line.substr(0, line.find('#')));
        Command command{number, {}, {}};
        if (!(words >> command.name)) continue;
        for (std::string word; words >> std::quoted(word);) command.words.push_back(word);
        commands.push_back(std::move(command));
    }
    Start(Run());
    return true;
}

void Script::Fail(const std::string& reason) {
    if (state == State::Failed) return;
    state = State::Failed;
    Log::Error(file, ":", currentLine, ": ", reason, "\n  texts on the screen: ", List(OnScreen::Texts()),
               "\n  to be touched: ", List(OnScreen::TouchableNames()));
}

bool Script::Need(const Command& command, std::size_t words) {
    if (command.words.size() >= words) return true;
    Fail(Text("\"", command.name, "\" needs more words"));
    return false;
}

Routine Script::Run() {
    for (std::size_t i = 0; i < commands.size() && state == State::Running; ++i) {
        currentLine = commands[i].line;
        co_await Do(commands[i]);
    }
    if (state == State::Running) state = State::Done;
}

Routine Script::Do(Command command) {
    const std::string& name = command.name;
    const std::vector<std::string>& words = command.words;
    if (name == "quit") {
        state = State::Done;
    } else if (name == "back") {
        Post(WindowEvent::Kind::KeyDown, {}, std::string(Input::backKey));
        co_await NextFrame();
    } else if (!Need(command, 1)) {
    } else if (name == "wait") {
        float seconds = 0;
        if (!ReadNumber(words[0], seconds)) Fail("\"" + words[0] + "\" is no number");
        co_await RealSeconds(seconds);
    } else if (name == "wait-for") {
        co_await WaitFor(words[0]);
    } else if (name == "tap") {
        Vec2 place;
        if (!ReadPlace(words, 0, place)) {
            Rect area;
            const Object* object = OnScreen::Find(words[0]);
            if (object && OnScreen::FindBounds(*object, area)) {
                place = area.Center();
            } else {
                Fail("\"" + words[0] + "\" can't be seen");
            }
        }
        if (state == State::Running) co_await Tap(place);
    } else if (name == "drag") {
        Vec2 from;
        Vec2 to;
        if (ReadPlace(words, 0, from) && ReadPlace(words, 2, to)) {
            co_await Drag(from, to);
        } else {
            Fail("drag needs four numbers");
        }
    } else if (name == "pinch") {
        Vec2 middle;
        float from = 0;
        float to = 0;
        if (words.size() > 3 && ReadPlace(words, 0, middle) && ReadNumber(words[2], from) && ReadNumber(words[3], to)) {
            co_await Pinch(middle, from, to);
        } else {
            Fail("pinch needs four numbers");
        }
    } else if (name == "picture") {
        WantPicture();
        co_await EndOfFrame();
        std::error_code ignored;
        const std::filesystem::path path = std::filesystem::path(pictures) / words[0];
        std::filesystem::create_directories(path.parent_path(), ignored);
        if (!Window::SavePicture(path)) Fail(path.string() + " can't be written");
    } else if (name == "expect") {
        if (!OnScreen::Find(words[0])) Fail("\"" + words[0] + "\" can't be seen");
    } else if (name == "expect-text") {
        const std::string wanted = shape(words[0]);
        const std::vector<std::string> texts = OnScreen::Texts();
        const bool isThere =
            std::ranges::any_of(texts, [&](const std::string& text) { return text.find(wanted) != std::string::npos; });
        if (!isThere) Fail("nobody says \"" + words[0] + "\"");
    } else {
        Fail("there is no command \"" + name + "\"");
    }
}

Routine Script::Tap(Vec2 place) {
    Post(WindowEvent::Kind::PointerDown, place);
    co_await NextFrame();
    co_await NextFrame();
    Post(WindowEvent::Kind::PointerUp, place);
    co_await NextFrame();
}

Routine Script::Drag(Vec2 from, Vec2 to) {
    constexpr int steps = 10;
    Post(WindowEvent::Kind::PointerDown, from);
    for (int i = 1; i <= steps; ++i) {
        co_await NextFrame();
        Post(WindowEvent::Kind::PointerMove, Lerp(from, to, static_cast<float>(i) / steps));
    }
    co_await NextFrame();
    Post(WindowEvent::Kind::PointerUp, to);
    co_await NextFrame();
}

Routine Script::Pinch(Vec2 middle, float from, float to) {
    constexpr int steps = 10;
    const auto post = [middle](WindowEvent::Kind kind, float distance) {
        for (int pointer = 0; pointer < 2; ++pointer) {
            Post(kind, middle + Vec2{distance * (pointer == 0 ? -0.5f : 0.5f), 0}, {}, pointer);
        }
    };
    post(WindowEvent::Kind::PointerDown, from);
    for (int i = 1; i <= steps; ++i) {
        co_await NextFrame();
        post(WindowEvent::Kind::PointerMove, Lerp(from, to, static_cast<float>(i) / steps));
    }
    co_await NextFrame();
    post(WindowEvent::Kind::PointerUp, to);
    co_await NextFrame();
}

// Visible, and in the same place for some frames.
Routine Script::WaitFor(std::string name) {
    const double end = Clock::RealNow() + longestWait;
    // What loads in the background doesn't get faster with a driven clock.
    using Watch = std::chrono::steady_clock;
    const Watch::time_point patience = Watch::now() + std::chrono::seconds(10);
    Rect last;
    for (int still = 0; still < framesAtRest;) {
        const Object* object = OnScreen::Find(name);
        Rect now;
        const bool isSeen = object && OnScreen::FindBounds(*object, now);
        still = isSeen && now == last ? still + 1 : 0;
        last = now;
        if (Clock::RealNow() > end && Watch::now() > patience) {
            Fail("\"" + name + "\" did not come to rest on the screen");
            break;
        }
        co_await NextFrame();
    }
}
