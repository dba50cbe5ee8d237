/*
 * Sends a question's fields to the game server by GET or POST and sorts the reply into a body or
 * nothing. One handler serves as both success and error callback, because the reply's status and
 * the kind of answer wanted decide here what is usable. After a failure the order is fixed: event,
 * onFailure, onUndone, then the call back with nothing.
 */
#include "core/net/Question.h"

#include <openssl/sha.h>

#include <array>

#include "core/net/HttpMessages.h"
#include "core/net/Servers.h"
#include "engine/base/Log.h"
#include "engine/base/ParseNumber.h"
#include "ports/AnalyticsPort.h"

std::optional<std::string> ReadText(const std::string& body) { return body; }

std::optional<int> ReadNumber(const std::string& body) {
    int number = 0;
    return ParseNumber(Trimmed(body), number) ? std::optional(number) : std::nullopt;
}

namespace {

// A page that refuses says so. A gateway that gave up waiting doesn't know.
bool IsUndone(const HttpReply& reply) {
    constexpr int gatewayTimeout = 504;
    // Status 500 counts as undone and 504 doesn't; without a reply, only a request that was never
    // sent does.
    return reply.HasArrived() ? reply.status != gatewayTimeout : !reply.wasSent;
}

}  // namespace

std::string Signature(const HttpFields& fields) {
    std::string text;
    for (const HttpField& field : fields) text += field.value;
    // Values are joined without names or separators and the key comes last, so a change in the
    // order of fields generally changes the hash.
    text += Servers::Key();
    std::array<unsigned char, SHA_DIGEST_LENGTH> digest;
    SHA1(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data());

    constexpr std::string_view digits = "0123456789abcdef";
    std::string hash;
    for (const unsigned char byte : digest) {
        // The high half goes first: byte 0xAF becomes \"af\", and the 20 bytes make 40 characters.
        hash += digits[byte >> 4];
        hash += digits[byte & 15];
    }
    return hash;
}

void AskForText(Component& owner, Question<std::string> question, bool anyTextWillDo,
                std::function<void(std::optional<std::string>)> then) {
    HttpFields& fields = question.fields;
    // The hash is worked out before its field is added, so it doesn't cover itself.
    if (question.isSigned) fields.push_back({"hash", Signature(fields)});
    const std::string url = Servers::Url(Servers::gameServer, question.page);
    const auto answer = [anyTextWillDo, hasServer = !url.empty(), page = question.page, event = question.failureEvent,
                         onFailure = std::move(question.onFailure), onUndone = std::move(question.onUndone),
                         then](const HttpReply& reply) {
        if (reply.IsGood()) return then(reply.body);
        const std::string error = reply.HasArrived() ? Text("status ", reply.status) : reply.error;
        if (hasServer) Log::Warning("No good answer from ", page, ": ", error);
        // A reader can turn down an error page by its content, so the body goes on to it without
        // event or onFailure. Where any text would do, the page would pass for an answer.
        if (reply.HasArrived() && !anyTextWillDo) return then(reply.body);
        if (!event.empty()) Analytics::Get().SendEvent(event, {{"error", error}});
        if (onFailure) onFailure(error);
        if (onUndone && IsUndone(reply)) onUndone();
        then({});
    };
    if (question.isGet) {
        const std::string address = fields.empty() ? url : Text(url, "?", Http::EncodeForm(fields));
        SendHttpMessageGet(address, answer, answer, owner);
    } else {
        SendHttpMessage(url, std::move(fields), answer, answer, owner);
    }
}
