/*
 * Plays a file of commands by posting input events and looking at what is on the screen. Play
 * parses the whole file, then Run takes the commands in order, finds each in the verbs table and
 * waits for its routine to end. The state is what steers them: Quit and Fail change it, and Run
 * stops before the next command. Fail doesn't leave the routine that calls it, so one that can't
 * go on has to return by itself. Measuring runs beside the commands as a second routine.
 */
#include "engine/run/Script.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/base/ParseNumber.h"
#include "engine/input/Input.h"
#include "engine/input/TouchArea.h"
#include "engine/run/OnScreen.h"
#include "engine/run/Screen.h"
#include "engine/time/Clock.h"

namespace {

// In seconds of Clock::RealNow. It limits Reach and TimeAnswer, and is the least that a Patience
// lasts by that clock.
constexpr double longestWait = 30;
constexpr int framesAtRest = 3;

// Scripts count from the upper left corner.
bool ReadPlace(const std::vector<std::string>& words, std::size_t at, Vec2& place) {
    // Missing words count as no place, just as words that aren't numbers do. Tap relies on this to
    // tell a name from a place.
    if (at + 1 >= words.size() || !ParseNumber(words[at], place.x) || !ParseNumber(words[at + 1], place.y))
        return false;
    // The engine counts upwards: in a window 1000 high, a script's 200 becomes 800.
    place.y = Window::Size().y - place.y;
    return true;
}

void Post(WindowEvent::Kind kind, Vec2 position, std::string text = {}, int pointer = 0) {
    Input::Post({.kind = kind, .pointer = pointer, .position = position, .text = std::move(text)});
}

constexpr float patient = 10;  // in seconds

// What loads in the background doesn't get faster with a driven clock, and another game has its own.
class Patience {
  public:
    explicit Patience(float seconds)
        : watchEnd(Watch::now() + std::chrono::milliseconds(std::lround(seconds * 1000))) {}
    // Both clocks must have run out, since a driven one can race through its time while a worker
    // or server has hardly begun. With 5 seconds asked for, the wait lasts at least 5 by the watch
    // and 30 by Clock::RealNow.
    bool IsOver() const { return Clock::RealNow() > end && Watch::now() > watchEnd; }

  private:
    using Watch = std::chrono::steady_clock;
    const double end = Clock::RealNow() + longestWait;
    const Watch::time_point watchEnd;
};

bool IsSaid(const std::string& wanted) {
    const std::vector<std::string> texts = OnScreen::Texts();
    // A part of a text is enough: "Level 1" is also found in "Level 10".
    return std::ranges::any_of(texts, [&](const std::string& text) { return text.find(wanted) != std::string::npos; });
}

// What answers a touch of the object: itself, or what lies over it.
const TouchArea* TouchedAt(const std::string& name) {
    const Object* object = OnScreen::Find(name);
    Rect area;
    return object && OnScreen::FindBounds(*object, area) ? Input::TopAt(area.Center()) : nullptr;
}

std::string List(const std::vector<std::string>& words) {
    std::string list;
    for (const std::string& word : words) list += (list.empty() ? "\"" : ", \"") + word + "\"";
    return list.empty() ? "nothing" : list;
}

}  // namespace

// Commands are only split into words here. An unknown name or a missing word fails when its turn
// comes, after the commands before it have been played.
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
        // Without a "#", find gives npos and the whole line stays. Quotes don't protect a "#".
        std::istringstream words(line.substr(0, line.find('#')));
        Command command{number, {}, {}};
        // Blank lines and pure comments make no command, but they have been counted, so that
        // messages give the line number of the file.
        if (!(words >> command.name)) continue;
        // Quotes hold words together: "Level 1" in quotes arrives as one word, without them.
        for (std::string word; words >> std::quoted(word);) command.words.push_back(word);
        commands.push_back(std::move(command));
    }
    Start(Run());
    return true;
}

// Its touches can find the way out.
void Script::OnApplicationQuit() {
    if (state == State::Running) Log::Info("The game was left at line ", currentLine, " of ", file);
}

void Script::Fail(const std::string& reason) {
    // Only the first failure is reported.
    if (state == State::Failed) return;
    state = State::Failed;
    Log::Error(file, ":", currentLine, ": ", reason, "\n  texts on the screen: ", List(OnScreen::Texts()),
               "\n  to be touched: ", List(OnScreen::TouchableNames()));
}

Routine Script::Run() {
    for (std::size_t i = 0; i < commands.size() && state == State::Running; ++i) {
        currentLine = commands[i].line;
        const Verb* verb = Understand(commands[i]);
        // Where there is no verb, Understand has already called Fail, and the loop ends at its
        // next check.
        if (verb) co_await (this->*verb->run)(commands[i].words);
    }
    if (state == State::Running) state = State::Done;
    // Also reached after a failure or quit, so that a measurement still running prints its row.
    PrintMeasured();
}

// Each entry has a name, the least number of words and the routine. More words are let through, as
// some are optional: tap takes a name or two numbers, wait-for a name and perhaps its seconds.
const Script::Verb Script::verbs[] = {{"quit", 0, &Script::Quit},         {"back", 0, &Script::PressBack},
                                      {"wait", 1, &Script::Wait},         {"wait-for", 1, &Script::WaitFor},
                                      {"tap", 1, &Script::Tap},           {"drag", 4, &Script::Drag},
                                      {"pinch", 4, &Script::Pinch},       {"picture", 1, &Script::TakePicture},
                                      {"expect", 1, &Script::Expect},     {"expect-text", 1, &Script::ExpectText},
                                      {"measure", 1, &Script::Measure},   {"beat", 1, &Script::Beat},
                                      {"reach", 1, &Script::Reach},       {"key", 1, &Script::PressKey},
                                      {"type", 1, &Script::Type},         {"wait-for-text", 1, &Script::WaitForText},
                                      {"answer", 2, &Script::TimeAnswer}, {"away", 1, &Script::GoAway}};

// Null means that Fail has been called. A verb that is returned has its least number of words, so
// its routine may index that far without looking.
const Script::Verb* Script::Understand(const Command& command) {
    const auto verb = std::ranges::find(verbs, command.name, &Verb::name);
    if (verb == std::end(verbs)) {
        Fail("there is no command \"" + command.name + "\"");
    } else if (command.words.size() < verb->wordCount) {
        Fail("\"" + command.name + "\" needs more words");
    } else {
        return verb;
    }
    return nullptr;
}

Routine Script::Quit(Words) {
    state = State::Done;
    co_return;
}

Routine Script::PressBack(Words) { return PressKey({std::string(Input::backKey)}); }

// The words come by value: the coroutine keeps its own copy across its waits, while the list that
// PressBack passes is gone by then.
Routine Script::PressKey(Words words) {
    Post(WindowEvent::Kind::KeyDown, {}, words[0]);
    co_await NextFrame();
}

// The game lies in the background while the time passes.
Routine Script::GoAway(Words words) {
    float seconds = 0;
    if (!ParseNumber(words[0], seconds)) Fail("\"" + words[0] + "\" is no number");
    Post(WindowEvent::Kind::FocusLost, {});
    Post(WindowEvent::Kind::Pause, {});
    co_await NextFrame();
    // The clock moves between Pause and Resume, a frame after the game was told to pause, so that
    // the time falls into its absence.
    if (Clock::IsDriven()) Clock::Advance(seconds);
    Post(WindowEvent::Kind::Resume, {});
    Post(WindowEvent::Kind::FocusGained, {});
    co_await NextFrame();
}

// Into the field that was touched.
Routine Script::Type(Words words) {
    Post(WindowEvent::Kind::TextTyped, {}, words[0]);
    co_await NextFrame();
}

Routine Script::Wait(Words words) {
    float seconds = 0;
    if (!ParseNumber(words[0], seconds)) Fail("\"" + words[0] + "\" is no number");
    co_await RealSeconds(seconds);
    // The next beat counts from the end of this wait.
    lastBeat = Clock::RealNow();
}

Routine Script::Beat(Words words) {
    float seconds = 0;
    if (!ParseNumber(words[0], seconds)) Fail("\"" + words[0] + "\" is no number");
    // Added to the last beat, not to the present, so that delays don't pile up. After a wait that
    // ended at 100, "beat 12" goes on at 112 and another at 124, even if the touches between took
    // 5 seconds. If that time is already past, it doesn't wait at all.
    lastBeat += seconds;
    while (Clock::RealNow() < lastBeat) co_await NextFrame();
}

Routine Script::Tap(Words words) {
    Vec2 place;
    // Two numbers are a place; anything else is taken as the name of an object, which is touched
    // at its center.
    if (!ReadPlace(words, 0, place)) {
        Rect area;
        const Object* object = OnScreen::Find(words[0]);
        if (!object || !OnScreen::FindBounds(*object, area)) {
            Fail("\"" + words[0] + "\" can't be seen");
            co_return;
        }
        place = area.Center();
    }
    Post(WindowEvent::Kind::PointerDown, place);
    // The finger stays down for two frames, so that press and release don't fall into the same
    // one.
    co_await NextFrame();
    co_await NextFrame();
    Post(WindowEvent::Kind::PointerUp, place);
    co_await NextFrame();
}

Routine Script::TimeAnswer(Words words) {
    // Only the first word is passed on, so Tap can't take the two names for a place.
    const Words tapped(1, words[0]);
    co_await Tap(tapped);
    const double began = Clock::RealNow();
    // Begins with null, so at least one frame passes before the first look. The object must itself
    // be on top: while something else covers it, time runs on.
    for (const TouchArea* top = nullptr; !top || top->Host().Name() != words[1]; top = TouchedAt(words[1])) {
        if (Clock::RealNow() > began + longestWait) {
            Fail("\"" + words[1] + "\" can't be touched");
            co_return;
        }
        co_await NextFrame();
    }
    std::puts(PhoneCost::AnswerRow(words[0] + " to " + words[1], Clock::RealNow() - began).c_str());
}

Routine Script::Drag(Words words) {
    Vec2 from;
    Vec2 to;
    if (!ReadPlace(words, 0, from) || !ReadPlace(words, 2, to)) {
        Fail("drag needs four numbers");
        co_return;
    }
    constexpr int steps = 10;
    Post(WindowEvent::Kind::PointerDown, from);
    // One move a frame, the tenth right at the end: a drag over 200 pixels goes 20 at a time.
    for (int i = 1; i <= steps; ++i) {
        co_await NextFrame();
        Post(WindowEvent::Kind::PointerMove, Lerp(from, to, static_cast<float>(i) / steps));
    }
    co_await NextFrame();
    Post(WindowEvent::Kind::PointerUp, to);
    co_await NextFrame();
}

Routine Script::Pinch(Words words) {
    Vec2 middle;
    float from = 0;
    float to = 0;
    if (!ReadPlace(words, 0, middle) || !ParseNumber(words[2], from) || !ParseNumber(words[3], to)) {
        Fail("pinch needs four numbers");
        co_return;
    }
    constexpr int steps = 10;
    const auto post = [middle](WindowEvent::Kind kind, float distance) {
        for (int pointer = 0; pointer < 2; ++pointer) {
            // The fingers lie left and right of the middle, half the distance each: around x 300,
            // a distance of 100 puts them at 250 and 350.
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

Routine Script::TakePicture(Words words) {
    // Asked for before the wait, since the frame may otherwise be skipped when only wanted
    // pictures are drawn. At the frame's end the picture is there to be saved.
    WantPicture();
    co_await EndOfFrame();
    std::error_code ignored;
    const std::filesystem::path path = std::filesystem::path(pictures) / words[0];
    std::filesystem::create_directories(path.parent_path(), ignored);
    if (!Window::SavePicture(path)) Fail(path.string() + " can't be written");
}

Routine Script::Expect(Words words) {
    if (!OnScreen::Find(words[0])) Fail("\"" + words[0] + "\" can't be seen");
    co_return;
}

Routine Script::ExpectText(Words words) {
    // Looks once, without waiting. The message gives the text as the script has it, not as shaped
    // for the screen.
    if (!IsSaid(shape(words[0]))) Fail("nobody says \"" + words[0] + "\"");
    co_return;
}

// Whoever waits may say for how long.
float Script::SecondsIn(Words words) {
    float seconds = patient;
    if (words.size() > 1 && !ParseNumber(words[1], seconds)) Fail("\"" + words[1] + "\" is no number");
    return seconds;
}

// Of a server, say.
Routine Script::WaitForText(Words words) {
    const Patience patience(SecondsIn(words));
    while (!IsSaid(shape(words[0])) && !patience.IsOver()) co_await NextFrame();
    // Whether the text came or patience ran out, this looks again, and fails if it isn't there.
    co_await ExpectText(words);
}

Routine Script::Measure(Words words) {
    // Ends the measurement before this one first, while its cost still exists.
    PrintMeasured();
    cost = std::make_unique<PhoneCost>(words[0]);
    // Started but not awaited, so that the commands that follow are what is measured.
    measuring = Start(MeasurePictures());
    co_return;
}

Routine Script::MeasurePictures() {
    constexpr double betweenPictures = 0.5;
    // Has no end of its own; PrintMeasured stops it.
    while (true) {
        co_await RealSeconds(betweenPictures);
        WantPicture();
        co_await EndOfFrame();
        cost->AddPicture();
    }
}

void Script::PrintMeasured() {
    // Must come before the reset below, because the measuring routine uses the cost whenever it
    // wakes.
    Stop(measuring);
    if (!cost) return;
    if (!isHeadingPrinted) std::puts(PhoneCost::Heading().c_str());
    isHeadingPrinted = true;
    std::puts(cost->Row().c_str());
    cost.reset();
}

// Closes what comes up by itself, until the object can be touched.
Routine Script::Reach(Words words) {
    const double end = Clock::RealNow() + longestWait;
    while (Clock::RealNow() < end) {
        co_await RealSeconds(1);
        const TouchArea* top = TouchedAt(words[0]);
        if (top && top->Host().Name() == words[0]) co_return;
        // Something else lies over the object, so back is pressed to close it. Where nothing
        // answers at all, the next round just looks again a second later.
        if (top) co_await PressBack({});
    }
    Fail("\"" + words[0] + "\" can't be reached");
}

// Visible, and in the same place for some frames.
Routine Script::WaitFor(Words words) {
    const std::string& name = words[0];
    const Patience patience(SecondsIn(words));
    Rect last;
    for (int still = 0; still < framesAtRest;) {
        const Object* object = OnScreen::Find(name);
        Rect now;
        const bool isSeen = object && OnScreen::FindBounds(*object, now);
        // Counts matches with the frame before, and any move or disappearance sets it back to 0.
        // An object that appears and stays put gives 0, 1, 2, 3, so it is normally seen in four
        // frames running.
        still = isSeen && now == last ? still + 1 : 0;
        last = now;
        if (patience.IsOver()) {
            Fail("\"" + name + "\" did not come to rest on the screen");
            break;
        }
        co_await NextFrame();
    }
}
