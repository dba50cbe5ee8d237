// devserver [--port N] [--files FOLDER]: the makers' servers on a developer's desk. README.md tells how the game finds
// it; the files of the folder are served below /files/.
#include <signal.h>

#include <cstdlib>
#include <cstring>

#include "engine/base/Log.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/Pages.h"

int main(int count, char** arguments) {
    int port = 8080;
    const char* folder = nullptr;
    for (int i = 1; i < count; i += 2) {
        const bool hasValue = i + 1 < count;
        if (hasValue && !std::strcmp(arguments[i], "--port")) {
            port = std::atoi(arguments[i + 1]);
        } else if (hasValue && !std::strcmp(arguments[i], "--files")) {
            folder = arguments[i + 1];
        } else {
            Log::Error("Usage: devserver [--port N] [--files FOLDER]");
            return 2;
        }
    }

    // Blocked before the server starts its threads, so that only this one hears them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    sigprocmask(SIG_BLOCK, &ends, nullptr);

    DevServer server(port);
    if (!server.Port()) {
        Log::Error("Port ", port, " is not free");
        return 1;
    }
    AddAllPages(server);
    if (folder) AddFiles(server, folder);
    Log::Info("Answering at ", server.Url());
    server.logsRequests = true;
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
}
