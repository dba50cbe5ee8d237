// HTTP transfers beside the running game: any number at once, all moved on by one Step a frame.
//
//     HttpTransfer transfer({.url = address});
//     co_await Until([&] { return transfer.IsDone(); });
//     if (transfer.Reply().IsGood()) Show(transfer.Reply().body);
//
// Dropping a transfer cancels it. Main thread only.
#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct HttpField {
    std::string name;
    std::string value;
};
using HttpFields = std::vector<HttpField>;

// The most that a reply of each kind may hold.
namespace HttpSize {
inline constexpr std::size_t answer = 1 << 20;
inline constexpr std::size_t picture = 8 << 20;
inline constexpr std::size_t data = 16 << 20;  // sounds, dictionaries, levels
}  // namespace HttpSize

struct HttpRequest {
    std::string url;                       // https://, and http:// where that is allowed
    std::optional<std::string> post = {};  // the body of a POST; without one this is a GET
    HttpFields headers = {};
    int connectSeconds = 15;
    int stallSeconds = 20;  // without a byte
    int totalSeconds = 60;  // from beginning to end, however it drips; downloads of large files need more
    std::size_t largestBody = HttpSize::answer;
    // To where the server sends it. What carries a form or headers never does: they were meant for this one.
    bool mayMove = true;
    bool mayBePlain = false;  // http://, whatever the setting says
};

struct HttpReply {
    int status = 0;
    HttpFields headers;
    std::string body;
    std::string error;     // why none arrived
    bool wasSent = false;  // then the server may have done what was asked, whatever arrived

    bool HasArrived() const { return error.empty(); }  // whatever its status
    bool IsGood() const { return HasArrived() && status / 100 == 2; }
    std::string_view Header(std::string_view name) const;  // in any case; empty where there is none
};

class HttpTransfer {
  public:
    explicit HttpTransfer(HttpRequest request);
    ~HttpTransfer();
    HttpTransfer(HttpTransfer&&) noexcept;
    HttpTransfer& operator=(HttpTransfer&&) noexcept;

    bool IsDone() const;
    float Progress() const;  // of the reply, 0 to 1; stays 0 while its length is unknown
    const HttpReply& Reply() const;

  private:
    friend struct HttpStep;
    struct State;
    std::unique_ptr<State> state;
};

namespace Http {

void Open();  // before the first frame: the first transfer does it else, and takes longer than a frame may
void Step();  // called by the frame loop

// Without encryption, for servers on a developer's desk. Off unless a setting says otherwise.
void AllowPlainHttp(bool isAllowed);

// The body that an HTML form with these fields sends.
std::string EncodeForm(std::span<const HttpField> fields);
std::string Escape(std::string_view text);

}  // namespace Http
