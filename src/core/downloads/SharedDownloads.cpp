#include "core/downloads/SharedDownloads.h"

#include <utility>

#include "core/net/ConnectivityPollManager.h"

void SharedDownloads::Get(const std::string& url, Then then, OnProgress onProgress) {
    std::vector<Waiting>& waiting = running[url];
    waiting.push_back({std::move(then), std::move(onProgress)});
    if (waiting.size() > 1) return;
    ConnectivityPollManager::SendHttpMessageGet(
        url, [](const HttpReply&) {}, [this, url](const HttpReply&) { Finish(url, nullptr); }, owner,
        [this, url](float share) {
            for (const Waiting& one : running[url]) {
                if (one.onProgress) one.onProgress(share);
            }
        },
        [this, url](const HttpReply& reply) { Finish(url, &reply.body); });
}

// Whoever hears of it may ask for the same address again.
void SharedDownloads::Finish(const std::string& url, const std::string* bytes) {
    const std::vector<Waiting> waiting = std::exchange(running[url], {});
    running.erase(url);
    for (const Waiting& one : waiting) one.then(bytes);
}
