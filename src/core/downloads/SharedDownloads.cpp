/*
 * The first request for an address starts a transfer, later ones join its list, and at the end
 * they all hear the same result.
 */
#include "core/downloads/SharedDownloads.h"

#include <utility>

void SharedDownloads::Get(const std::string& url, Then then, OnProgress onProgress) {
    std::vector<Waiting>& waiting = running[url];
    waiting.push_back({std::move(then), std::move(onProgress)});
    if (waiting.size() > 1) return;
    owner.Start(Fetch(url));
}

Routine SharedDownloads::Fetch(std::string url) {
    constexpr int longest = 600;  // seconds
    const HttpTransfer transfer({.url = url, .totalSeconds = longest, .largestBody = largest});
    while (!transfer.IsDone()) {
        co_await NextFrame();
        // Looked up anew in each frame, since others may have joined.
        for (const Waiting& one : running[url]) {
            if (one.onProgress) one.onProgress(transfer.Progress());
        }
    }
    // Points into the transfer's reply, so callbacks must copy what they want to keep.
    Finish(url, transfer.Reply().IsGood() ? &transfer.Reply().body : nullptr);
}

// Whoever hears of it may ask for the same address again.
void SharedDownloads::Finish(const std::string& url, const std::string* bytes) {
    // Taken out before the calls, so that a new request starts a new transfer instead of joining a
    // finished one.
    const std::vector<Waiting> waiting = std::exchange(running[url], {});
    running.erase(url);
    for (const Waiting& one : waiting) one.then(bytes);
}
