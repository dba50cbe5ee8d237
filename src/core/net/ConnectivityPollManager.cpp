#include "core/net/ConnectivityPollManager.h"

#include <cstring>
#include <utility>
#include <vector>

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "engine/net/Reachability.h"
#include "engine/sound/SoundClip.h"
#include "ports/ModalDialogInfo.h"

namespace {

REGISTER(ConnectivityPollManager);

constexpr int longestDownload = 600;  // seconds

// What asks for data has no use for an error page.
bool IsData(const HttpReply& reply, const ConnectivityPollManager::OnReply& onError) {
    if (reply.IsGood()) return true;
    HttpReply failed = reply;
    if (failed.error.empty()) failed.error = Text("The server answered with status ", reply.status);
    onError(failed);
    return false;
}

}  // namespace

bool ConnectivityPollManager::HasInternetWithErrorDisplay() {
    if (!hasInternet) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = "noInternet.title", .textKey = "noInternet.text"});
    }
    return hasInternet;
}

void ConnectivityPollManager::OnStart() { Start(Poll()); }

Routine ConnectivityPollManager::Poll() {
    while (true) {
        const std::string page = Servers::Url(Servers::contentNetwork, "ping_do_not_delete.html");
        if (!Reachability::CanReach(page)) {
            if (hasInternet) Change(false);
        } else if (!isPinging) {
            Start(Ping(page));
        }
        co_await RealSeconds(TIME_BETWEEN_PINGS);
    }
}

// Whatever comes back, and however much of it, the way to the servers is open.
Routine ConnectivityPollManager::Ping(std::string page) {
    isPinging = true;
    const HttpTransfer transfer({.url = page, .totalSeconds = 10, .largestBody = 1024});
    co_await Until([&] { return transfer.IsDone(); });
    isPinging = false;
    hasPing(transfer.Reply().status != 0);
}

void ConnectivityPollManager::hasPing(bool hasSucceeded) {
    if (hasSucceeded == hasInternet) return;
    if (hasSucceeded) {
        failedPings = 0;
        Change(true);
    } else if (++failedPings >= FAILED_PINGS_DISCONNECTION_TRIGGER) {
        Change(false);
    }
}

void ConnectivityPollManager::Change(bool isOnline) {
    hasInternet = isOnline;
    NotificationCenter::Post(NotificationType::ConnectivityChange, isOnline);
}

void ConnectivityPollManager::SendHttpMessage(std::string url, HttpFields form, OnReply onSuccess, OnReply onError,
                                              Component& instance) {
    instance.Start(PostRequest(std::move(url), std::move(form), std::move(onSuccess), std::move(onError)));
}

Routine ConnectivityPollManager::PostRequest(std::string url, HttpFields form, OnReply onSuccess, OnReply onError) {
    const HttpTransfer transfer({.url = url, .post = Http::EncodeForm(form)});
    co_await Until([&] { return transfer.IsDone(); });
    const HttpReply& reply = transfer.Reply();
    reply.HasArrived() ? onSuccess(reply) : onError(reply);
}

void ConnectivityPollManager::SendHttpMessageGet(std::string url, OnReply onSuccess, OnReply onError,
                                                 Component& instance, OnProgress onWhile, OnReply onDownload) {
    instance.Start(GetRequest(std::move(url), std::move(onSuccess), std::move(onError), std::move(onWhile),
                              std::move(onDownload)));
}

Routine ConnectivityPollManager::GetRequest(std::string url, OnReply onSuccess, OnReply onError, OnProgress onWhile,
                                            OnReply onDownload) {
    const HttpTransfer transfer({.url = url,
                                 .totalSeconds = onDownload ? longestDownload : 60,
                                 .largestBody = onDownload ? HttpSize::data : HttpSize::answer});
    while (!transfer.IsDone()) {
        co_await NextFrame();
        if (onWhile) onWhile(transfer.Progress());
    }
    const HttpReply& reply = transfer.Reply();
    if (onDownload) {
        if (!IsData(reply, onError)) co_return;
        onSuccess(reply);
        onDownload(reply);
    } else {
        reply.HasArrived() ? onSuccess(reply) : onError(reply);
    }
}

void ConnectivityPollManager::SendHttpMessagTextureGet(std::string url, OnTexture onSuccess, OnReply onError,
                                                       Component& instance) {
    instance.Start(GetTexture(std::move(url), std::move(onSuccess), std::move(onError)));
}

Routine ConnectivityPollManager::GetTexture(std::string url, OnTexture onSuccess, OnReply onError) {
    const HttpTransfer transfer({.url = url, .totalSeconds = longestDownload, .largestBody = HttpSize::picture});
    co_await Until([&] { return transfer.IsDone(); });
    if (!IsData(transfer.Reply(), onError)) co_return;
    const std::string& body = transfer.Reply().body;
    onSuccess(Texture::Decode({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, url));
}

void ConnectivityPollManager::SendHttpMessagClipGet(std::string url, OnClip onSuccess, OnReply onError,
                                                    Component& instance) {
    instance.Start(GetAudioClip(std::move(url), std::move(onSuccess), std::move(onError)));
}

Routine ConnectivityPollManager::GetAudioClip(std::string url, OnClip onSuccess, OnReply onError) {
    const HttpTransfer transfer({.url = url, .totalSeconds = longestDownload, .largestBody = HttpSize::data});
    co_await Until([&] { return transfer.IsDone(); });
    if (!IsData(transfer.Reply(), onError)) co_return;
    const std::string& body = transfer.Reply().body;
    std::vector<std::byte> bytes(body.size());
    std::memcpy(bytes.data(), body.data(), body.size());
    onSuccess(SoundClip::FromMemory(std::move(bytes), url));
}
