/*
 * Reads the command line into ApplicationOptions and runs the game with them. Run sets clock and
 * chance first, then opens the window, the network and the sound, calls `begin`, and repeats
 * RunFrame and Pace::Wait until something ends the loop. After that it takes everything down, with
 * the window last. A script, where one is given, also decides when the run ends and what the exit
 * code is.
 */
#include "engine/run/Application.h"

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <map>
#include <span>
#include <string_view>
#include <thread>

#include "engine/base/ParseNumber.h"
#include "engine/base/Random.h"
#include "engine/draw/Atlas.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/run/Screen.h"
#include "engine/run/Script.h"
#include "engine/run/StillScreen.h"
#include "engine/sound/Recording.h"
#include "engine/sound/Sound.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"

namespace {

constexpr const char* usage =
    "Options:\n"
    "  --offscreen          draw without a display\n"
    "  --size WIDTHxHEIGHT  of the picture: 1080x1920, or what the display has room for\n"
    "  --safe-margins TOP RIGHT BOTTOM LEFT  pixels that a notch hides\n"
    "  --language CODE      ar en fr it de es pt\n"
    "  --data DIR           keeps preferences and files there\n"
    "  --script FILE        plays the commands in it\n"
    "  --pictures DIR       where the script's pictures go\n"
    "  --record FILE        writes what an offscreen run sounds like, as WAV\n"
    "  --scene NAME         begins there\n"
    "  --fast               as fast as the machine can\n"
    "  --day N              so many days from now, with --fast\n"
    "  --seed N             fixes every draw that has no seed of its own\n"
    "  --messages           logs each message between the parts of the game\n";

constexpr double frameSeconds = 1.0 / Application::framesPerSecond;

// Looked at between frames, and nothing sets it back.
bool isQuitting = false;

// Both limits are allowed. `value` may have been written even where the answer is false, so
// callers have to give up then.
bool ReadPixels(std::string_view text, int least, int& value) {
    return ParseNumber(text, value) && value >= least && value <= 8192;
}

bool ReadSize(std::string_view text, ApplicationOptions& options) {
    const std::size_t cross = text.find('x');
    // "1080x1920" is cut at the first x into 1080 and 1920. The least of 64 also keeps out 0,
    // which in the options means that no size was asked for.
    return cross != std::string_view::npos && ReadPixels(text.substr(0, cross), 64, options.width) &&
           ReadPixels(text.substr(cross + 1), 64, options.height);
}

bool ReadMargins(std::span<char*> words, ApplicationOptions& options) {
    for (std::size_t side = 0; side < words.size(); ++side) {
        // The order of the words is that of the array: top, right, bottom, left.
        if (!ReadPixels(words[side], 0, options.safeMargins[side])) return false;
    }
    return true;
}

// A display shows frames at its own pace, at most as many as are wanted; without one the loop keeps the time itself.
class Pace {
  public:
    explicit Pace(const ApplicationOptions& options) : isFast(options.fast), hasDisplay(!options.offscreen) {}
    void Wait() {
        const bool isStill = StillScreen::IsAnyShown();
        // With a display ShowFrame has already waited for it. Sleeping here is for runs without
        // one, and for still screens, which need fewer frames.
        if (isFast || (hasDisplay && !isStill)) return;
        // A still screen gets half the pace: 2/60 of a second for each frame, so 30 a second.
        const std::chrono::duration<double> frame(isStill ? 2 * frameSeconds : frameSeconds);
        // Counts from the last due time, not from now, so the work of a frame is part of its 16.7
        // ms: after 10 ms of work it sleeps 6.7. A frame that took 50 ms makes `next` the present,
        // and the lost time isn't made up by a rush of short frames.
        next = std::max(next + std::chrono::duration_cast<Steady::duration>(frame), Steady::now());
        std::this_thread::sleep_until(next);
    }

  private:
    using Steady = std::chrono::steady_clock;
    bool isFast;
    bool hasDisplay;
    Steady::time_point next = Steady::now();
};

}  // namespace

// Stops at the first word it can't use; what was read before that stays in `options`.
bool ApplicationOptions::Read(int count, char** words, ApplicationOptions& options) {
    // The tables point into `options`, so a find is also the place to write to.
    const std::map<std::string_view, bool*> switches = {
        {"--offscreen", &options.offscreen}, {"--fast", &options.fast}, {"--messages", &options.messages}};
    const std::map<std::string_view, std::string*> texts = {
        {"--language", &options.language}, {"--data", &options.dataFolder}, {"--script", &options.script},
        {"--record", &options.recording},  {"--scene", &options.scene},     {"--pictures", &options.pictureFolder}};
    // Word 0 is the program itself.
    for (int i = 1; i < count; ++i) {
        const std::string_view word = words[i];
        if (const auto found = switches.find(word); found != switches.end()) {
            *found->second = true;
            continue;
        }
        // The one option with four values. If one is missing or out of range, the word falls
        // through to the code below, which knows no such option and reports it.
        if (word == "--safe-margins" && i + 4 < count && ReadMargins({words + i + 1, 4}, options)) {
            i += 4;
            continue;
        }
        const bool hasValue = i + 1 < count;
        // An unknown word takes its neighbour along, too, so the message shows both. At the end of
        // the line there is none, and options that need a value are refused.
        const std::string value = hasValue ? words[++i] : "";
        bool isUnderstood = false;
        if (const auto found = texts.find(word); found != texts.end()) {
            *found->second = value;
            isUnderstood = hasValue;
        } else if (word == "--size") {
            isUnderstood = ReadSize(value, options);
        } else if (word == "--seed") {
            // emplace fills the optional first, so that the number has somewhere to go.
            isUnderstood = ParseNumber(value, options.seed.emplace());
        } else if (word == "--day") {
            isUnderstood = ParseNumber(value, options.day);
        }
        if (!isUnderstood) {
            const std::string asked = std::string(word) + (hasValue ? " " : "") + value;
            std::fprintf(stderr, "\"%s\" is not understood.\n%s", asked.c_str(), usage);
            return false;
        }
    }
    return true;
}

// Climbs from the program's folder: for /opt/game/bin/play it looks in /opt/game/bin, /opt/game
// and /opt. The root has no relative path and ends the loop. Where the system has no
// /proc/self/exe the path is empty, the loop doesn't run, and the current folder has to do.
std::string Application::FindHome() {
    std::error_code error;
    const std::filesystem::path program = std::filesystem::canonical("/proc/self/exe", error);
    for (std::filesystem::path folder = program.parent_path(); folder.has_relative_path();
         folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "assets/texts")) return folder;
    }
    return ".";
}

void Application::Quit() { isQuitting = true; }

int Application::Run(const ApplicationOptions& options, const std::string& title, const std::function<void()>& begin) {
    if (options.fast) {
        // Only a fast run drives the clock by hand, which is why `day` has no effect on others. It
        // comes before all else, so that nothing sees the real time first.
        Clock::DriveByHand(std::chrono::system_clock::now() + std::chrono::days(options.day), std::nullopt);
    }
    // Before `begin`, so that the first scene's draws are fixed as well.
    if (options.seed) Random::Seed(*options.seed);
    const WindowOptions window{
        .title = title, .width = options.width, .height = options.height, .offscreen = options.offscreen};
    if (!OpenScreen(window)) return 1;
    const auto [top, right, bottom, left] = options.safeMargins;
    // The options go clockwise from the top, this call starts at the left, so each side is passed
    // by name.
    Window::SetSafeMargins(static_cast<float>(left), static_cast<float>(bottom), static_cast<float>(right),
                           static_cast<float>(top));
    Atlas::LoadFolder();
    Http::Open();
    Sound::Open(options.offscreen ? Sound::Output::Unheard : Sound::Output::Speakers);
    if (!options.recording.empty() && !Sound::RecordTo(options.recording)) return 1;
    begin();

    Handle<Script> script;
    if (!options.script.empty()) {
        Object& player = Object::Create("script");
        player.Persist();
        script = player.Add<Script>();
        script->Play(options.script, options.pictureFolder);
        // Skipping pictures pays only where nobody watches and nothing waits for the display; the
        // frames themselves still run in full.
        if (options.offscreen && options.fast) DrawOnlyWantedPictures();
    }
    Pace pace(options);
    // Ends through Quit, through the player, or with a script that has finished or failed. Checked
    // between frames, so a frame that has begun is always completed.
    while (!isQuitting && !Input::IsQuitWanted() && !(script && script->Progress() != Script::State::Running)) {
        RunFrame(frameSeconds);
        pace.Wait();
    }
    // Asked before the world is cleared, as the script lives on an object in it.
    const bool hasFailed = script && script->Progress() == Script::State::Failed;
    // Told while all objects still exist, so that components can save or look at each other;
    // preferences close only after that.
    World::Tell(&Component::OnApplicationQuit);
    World::Clear();
    Preferences::Close();
    Sound::ListenTo({});
    Sound::Close();
    // The steps that OpenScreen joined to the frame go before the window that they draw to and
    // read from.
    ClearFrameSteps();
    Window::Close();
    return hasFailed ? 1 : 0;
}
