/*
 * Runs HTTP transfers as routines of a component: each Send function starts one, which waits for
 * its transfer and then calls back. Plain requests succeed as soon as a reply has arrived,
 * whatever its status. Downloads of data, pictures and sounds pass through IsData first, which
 * asks for a good reply. The limits on time and size follow the kind of request.
 */
#include "core/net/HttpMessages.h"

#include <cstring>
#include <utility>
#include <vector>

#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "engine/sound/SoundClip.h"

namespace {

constexpr int longestDownload = 600;  // seconds

// What asks for data has no use for an error page.
bool IsData(const HttpReply& reply, const OnHttpReply& onError) {
    // False is returned only after onError has been called, so the callers just stop; calling
    // onSuccess as well would break the rule of one outcome.
    if (reply.IsGood()) return true;
    HttpReply failed = reply;
    // A transfer's own error text is kept. A page with status 404 and no such text gets \"The
    // server answered with status 404\".
    if (failed.error.empty()) failed.error = Text("The server answered with status ", reply.status);
    onError(failed);
    return false;
}

}  // namespace

void SendHttpMessage(std::string url, HttpFields form, OnHttpReply onSuccess, OnHttpReply onError,
                     Component& instance) {
    instance.Start(PostRequest(std::move(url), std::move(form), std::move(onSuccess), std::move(onError)));
}

Routine PostRequest(std::string url, HttpFields form, OnHttpReply onSuccess, OnHttpReply onError) {
    const HttpTransfer transfer({.url = url, .post = Http::EncodeForm(form)});
    co_await Until([&] { return transfer.IsDone(); });
    const HttpReply& reply = transfer.Reply();
    reply.HasArrived() ? onSuccess(reply) : onError(reply);
}

void SendHttpMessageGet(std::string url, OnHttpReply onSuccess, OnHttpReply onError, Component& instance,
                        std::function<void(float progress)> onWhile, OnHttpReply onDownload) {
    instance.Start(GetRequest(std::move(url), std::move(onSuccess), std::move(onError), std::move(onWhile),
                              std::move(onDownload)));
}

Routine GetRequest(std::string url, OnHttpReply onSuccess, OnHttpReply onError,
                   std::function<void(float progress)> onWhile, OnHttpReply onDownload) {
    // The mere presence of onDownload changes the limits: 600 seconds and the size for data,
    // instead of 60 seconds and the size for an answer.
    const HttpTransfer transfer({.url = url,
                                 .totalSeconds = onDownload ? longestDownload : 60,
                                 .largestBody = onDownload ? HttpSize::data : HttpSize::answer});
    while (!transfer.IsDone()) {
        co_await NextFrame();
        // Comes after the wait, so the last call may report a transfer that has just finished. One
        // that is done before the first check reports no progress.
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

void SendHttpMessagTextureGet(std::string url, OnTexture onSuccess, OnHttpReply onError, Component& instance) {
    instance.Start(GetTexture(std::move(url), std::move(onSuccess), std::move(onError)));
}

Routine GetTexture(std::string url, OnTexture onSuccess, OnHttpReply onError) {
    const HttpTransfer transfer({.url = url, .totalSeconds = longestDownload, .largestBody = HttpSize::picture});
    co_await Until([&] { return transfer.IsDone(); });
    if (!IsData(transfer.Reply(), onError)) co_return;
    // Refers into the transfer, which lives in the routine until it ends, so the bytes stay valid
    // while they are decoded.
    const std::string& body = transfer.Reply().body;
    onSuccess(Texture::Decode({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, url));
}

void SendHttpMessagClipGet(std::string url, OnClip onSuccess, OnHttpReply onError, Component& instance) {
    instance.Start(GetAudioClip(std::move(url), std::move(onSuccess), std::move(onError)));
}

Routine GetAudioClip(std::string url, OnClip onSuccess, OnHttpReply onError) {
    const HttpTransfer transfer({.url = url, .totalSeconds = longestDownload, .largestBody = HttpSize::data});
    co_await Until([&] { return transfer.IsDone(); });
    if (!IsData(transfer.Reply(), onError)) co_return;
    const std::string& body = transfer.Reply().body;
    // A char doesn't convert to std::byte by itself, so the body is copied as raw memory into a
    // buffer that can be moved on.
    std::vector<std::byte> bytes(body.size());
    std::memcpy(bytes.data(), body.data(), body.size());
    onSuccess(SoundClip::FromMemory(std::move(bytes), url));
}
