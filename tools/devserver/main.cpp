// devserver [--port N] [--files FOLDER] [--demo | --campaigns FOLDER] [--tools] [--day N]: the makers' servers on a
// developer's desk. With --tools the game's own tools may give, take away and make heavy traffic. With --day its clock
// is so many days ahead, as that of a game with the same option.
// README.md tells how the game finds it, and what the folders may hold.
#include <signal.h>

#include <cstdlib>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/run/Application.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/Pages.h"
#include "tools/devserver/desk/RelativeDates.h"

namespace {

struct Options {
    int port = 8080;
    std::string files;
    std::string campaigns;
    bool obeysTools = false;
};

std::optional<Options> Read(std::span<char*> words) {
    Options options;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string_view name = words[i];
        if (name == "--demo") {
            options.campaigns = Application::FindHome() + "/tools/devserver/demo";
            if (options.files.empty()) options.files = options.campaigns + "/files";
            continue;
        }
        if (name == "--tools") {
            options.obeysTools = true;
            continue;
        }
        if (++i == words.size()) return {};
        if (name == "--port") {
            options.port = std::atoi(words[i]);
        } else if (name == "--day") {
            DeskTime::ahead = std::chrono::days(std::atoi(words[i]));
        } else if (name == "--files") {
            options.files = words[i];
        } else if (name == "--campaigns") {
            options.campaigns = words[i];
        } else {
            return {};
        }
    }
    return options;
}

}  // namespace

int main(int count, char** words) {
    auto options = Read(std::span(words, static_cast<std::size_t>(count)).subspan(1));
    if (!options) {
        Log::Error("Usage: devserver [--port N] [--files FOLDER] [--demo | --campaigns FOLDER] [--tools] [--day N]");
        return 2;
    }
    // Its folders are named from where it was started; what it reads of the game lies at home.
    for (std::string* folder : {&options->files, &options->campaigns}) {
        if (!folder->empty()) *folder = std::filesystem::absolute(*folder);
    }
    std::filesystem::current_path(Application::FindHome());

    // Blocked before the server starts its threads, so that only this one hears them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    sigprocmask(SIG_BLOCK, &ends, nullptr);

    DevServer server(options->port);
    if (!server.Port()) {
        Log::Error("Port ", options->port, " is not free");
        return 1;
    }
    const auto world = std::make_shared<DeskWorld>();
    world->allowsDeveloperScripts = options->obeysTools;
    AddAllPages(server, world)->campaignFolder = options->campaigns;
    if (!options->files.empty()) {
        AddFiles(server, options->files);
        AddDataSets(server, options->files);
    }
    Log::Info("Answering at ", server.Url());
    server.logsRequests = true;
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
}
