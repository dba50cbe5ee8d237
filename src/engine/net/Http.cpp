/*
 * Runs HTTP requests on one shared curl multi handle. Making an HttpTransfer builds a State, which
 * sets up an easy handle and joins it to the multi; Http::Step then moves them on, and curl calls
 * TakeHeader and TakeBody to fill the reply. When curl reports an end, HttpStep finds the State
 * through CURLOPT_PRIVATE and calls Finish, which settles the reply and gives up the handle. The
 * counters and the plain HTTP setting are shared without locks.
 */
#include "engine/net/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "engine/time/Clock.h"

namespace {

struct CloseMulti {
    void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
};
struct CloseEasy {
    void operator()(CURL* easy) const { curl_easy_cleanup(easy); }
};
struct FreeList {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};

// Keeps connections open for the next transfer. Each transfer holds a share: some outlive this variable at the end.
std::shared_ptr<CURLM> Transfers() {
    static const std::shared_ptr<CURLM> multi(curl_multi_init(), CloseMulti());
    return multi;
}

int inFlight = 0;
double waitedForServers = 0;  // in seconds, since something was asked or answered
bool isPlainHttpAllowed = false;

constexpr std::size_t largestHead = 256 << 10;

}  // namespace

// Curl holds bare pointers into this object: itself as callback data, the post body, the header
// list and the reason buffer. So it must stay where it is in memory; moving an HttpTransfer moves
// only the pointer to it.
struct HttpTransfer::State {
    HttpRequest request;
    HttpReply reply;
    bool isDone = false;
    std::size_t headSize = 0;
    std::shared_ptr<CURLM> multi = Transfers();
    std::unique_ptr<CURL, CloseEasy> easy{curl_easy_init()};
    std::unique_ptr<curl_slist, FreeList> headers;
    char reason[CURL_ERROR_SIZE] = {};

    explicit State(HttpRequest sent) : request(std::move(sent)) {
        Prepare();
        curl_multi_add_handle(multi.get(), easy.get());
        ++inFlight;
        waitedForServers = 0;
    }
    ~State() { Leave(); }

    template <class Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(easy.get(), option, value);
    }

    void Prepare() {
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_URL, request.url.c_str());
        const bool isPlainAllowed = isPlainHttpAllowed || request.mayBePlain;
        Set(CURLOPT_PROTOCOLS_STR, isPlainAllowed ? "https,http" : "https");
        const bool isOpenToAll = !request.post && request.headers.empty();
        Set(CURLOPT_FOLLOWLOCATION, request.mayMove && isOpenToAll ? 1L : 0L);
        Set(CURLOPT_MAXREDIRS, 8L);
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isPlainHttpAllowed ? "https,http" : "https");
        Set(CURLOPT_SSL_VERIFYPEER, 1L);
        Set(CURLOPT_SSL_VERIFYHOST, 2L);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(request.connectSeconds));
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.stallSeconds));
        Set(CURLOPT_TIMEOUT, static_cast<long>(request.totalSeconds));
        Set(CURLOPT_ERRORBUFFER, reason);
        Set(CURLOPT_WRITEFUNCTION, &TakeBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &TakeHeader);
        Set(CURLOPT_HEADERDATA, this);
        if (request.post) {
            Set(CURLOPT_POST, 1L);
            Set(CURLOPT_POSTFIELDS, request.post->data());
            // The size is given because a body may hold zero bytes, where curl would otherwise
            // take it to end.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.post->size()));
            AddHeader("Expect:");  // else a large body waits for a permission that few servers give
        }
        for (const HttpField& header : request.headers) AddHeader(Text(header.name, ": ", header.value));
        Set(CURLOPT_HTTPHEADER, headers.get());
    }

    // Appending to a list gives back the same head, so it is released first: reset would otherwise
    // free the list that it has just stored.
    void AddHeader(const std::string& line) { headers.reset(curl_slist_append(headers.release(), line.c_str())); }

    static std::size_t TakeBody(const char* bytes, std::size_t, std::size_t count, State* state) {
        std::string& body = state->reply.body;
        // The subtraction can't wrap, since the body never grows past largestBody. With 100 bytes
        // allowed and 90 held, 10 more fit; 11 set the error and return 0, which makes curl end
        // the transfer.
        if (count > state->request.largestBody - body.size()) {
            state->reply.error = Text("The reply has more than ", state->request.largestBody, " bytes");
            return 0;
        }
        body.append(bytes, count);
        return count;
    }

    static std::size_t TakeHeader(const char* bytes, std::size_t, std::size_t count, State* state) {
        const std::string_view line(bytes, count);
        state->headSize += count;
        // The heads of redirections count too, as headSize isn't set back at a new status line.
        if (state->headSize > largestHead) return 0;
        const std::size_t colon = line.find(':');
        if (line.starts_with("HTTP/")) {
            state->reply.headers.clear();  // those before were of a redirection
        } else if (colon != line.npos) {
            state->reply.headers.push_back(
                {std::string(line.substr(0, colon)), std::string(Trimmed(line.substr(colon + 1)))});
        }
        return count;
    }

    void Finish(CURLcode result) {
        long status = 0;
        // What curl knows of the transfer must be read before Leave, which destroys the easy
        // handle.
        curl_easy_getinfo(easy.get(), CURLINFO_RESPONSE_CODE, &status);
        reply.status = static_cast<int>(status);
        long sent = 0;
        curl_easy_getinfo(easy.get(), CURLINFO_REQUEST_SIZE, &sent);
        reply.wasSent = sent > 0;
        if (result != CURLE_OK) {
            // An error from TakeBody goes first, since curl would only report a failed write.
            if (reply.error.empty()) reply.error = *reason ? reason : curl_easy_strerror(result);
            // Part of a body must not pass for a whole one.
            reply.body.clear();
        }
        Leave();
        isDone = true;
    }

    void Leave() {
        // Finish sets isDone only after this has run, and the destructor comes here again: the
        // check keeps inFlight from being counted down twice. A transfer dropped before its end is
        // cancelled by the steps below.
        if (isDone) return;
        curl_multi_remove_handle(multi.get(), easy.get());
        easy.reset();
        --inFlight;
        waitedForServers = 0;
    }
};

std::string_view HttpReply::Header(std::string_view name) const {
    // Names are compared in lower case, and the first of several equal ones wins. The view points
    // into this reply, so it must not outlive it.
    const auto found =
        std::ranges::find(headers, ToLower(name), [](const HttpField& header) { return ToLower(header.name); });
    return found == headers.end() ? std::string_view() : found->value;
}

HttpTransfer::HttpTransfer(HttpRequest request) : state(std::make_unique<State>(std::move(request))) {}
// These are defined here because the unique_ptr needs the whole State to destroy it. A transfer
// that was moved from has no state and must not be asked anything.
HttpTransfer::~HttpTransfer() = default;
HttpTransfer::HttpTransfer(HttpTransfer&&) noexcept = default;
HttpTransfer& HttpTransfer::operator=(HttpTransfer&&) noexcept = default;

bool HttpTransfer::IsDone() const { return state->isDone; }
const HttpReply& HttpTransfer::Reply() const { return state->reply; }

float HttpTransfer::Progress() const {
    // A finished transfer has no easy handle left to ask.
    if (state->isDone) return state->reply.HasArrived() ? 1 : 0;
    curl_off_t length = 0;
    curl_easy_getinfo(state->easy.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    if (length <= 0) return 0;
    // With 100 of 400 bytes in the body this gives 0.25.
    return std::min(1.0f, static_cast<float>(state->reply.body.size()) / static_cast<float>(length));
}

struct HttpStep {
    static void Finish(const CURLMsg& message) {
        HttpTransfer::State* state = nullptr;
        curl_easy_getinfo(message.easy_handle, CURLINFO_PRIVATE, &state);
        state->Finish(message.data.result);
    }
};

// Servers don't get faster with a driven clock. So while one is asked, a frame takes as long as on a real one, or until
// something arrives; but whoever is silent for long is not waited for.
static void LetServersKeepUp(CURLM* multi) {
    constexpr double longestSilence = 1;
    // Silence adds up frame by frame and is set back when a transfer starts or ends. With frames
    // of 0.25 seconds, five silent ones make 1.25, and from then on no frame waits.
    if (!Clock::IsDriven() || waitedForServers > longestSilence) return;
    const double frame = Clock::UnscaledDelta();
    int ready = 0;
    curl_multi_poll(multi, nullptr, 0, static_cast<int>(frame * 1000), &ready);
    if (ready == 0) waitedForServers += frame;
}

void Http::Step() {
    if (!inFlight) return;
    CURLM* multi = Transfers().get();
    LetServersKeepUp(multi);
    int running = 0;
    curl_multi_perform(multi, &running);
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
        // Finish removes the handle from the multi, after which curl's message is no longer valid;
        // so the result is passed on by value.
        if (message->msg == CURLMSG_DONE) HttpStep::Finish(*message);
    }
}

void Http::Open() {
    // Curl's global setup has to come before the multi handle is made.
    curl_global_init(CURL_GLOBAL_DEFAULT);
    Transfers();
}

// Read when a transfer is made, so those under way keep the protocols they began with.
void Http::AllowPlainHttp(bool isAllowed) { isPlainHttpAllowed = isAllowed; }

std::string Http::Escape(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    constexpr std::string_view plain = "-_.~";
    std::string escaped;
    for (const char letter : text) {
        const auto code = static_cast<unsigned char>(letter);
        // Bytes from 0x80 up are escaped whatever the locale calls a letter. A space, 0x20,
        // becomes "%20" from its two halves, 2 and 0.
        if (code < 0x80 && (std::isalnum(code) || plain.find(letter) != plain.npos)) {
            escaped += letter;
        } else {
            escaped += {'%', digits[code >> 4], digits[code & 15]};
        }
    }
    return escaped;
}

std::string Http::EncodeForm(std::span<const HttpField> fields) {
    std::string body;
    for (const HttpField& field : fields) {
        // Even a field with an empty name and value leaves "=", so the body is empty only before
        // the first one. The fields q = "a b" and n = "1" give "q=a%20b&n=1".
        if (!body.empty()) body += '&';
        body += Text(Escape(field.name), "=", Escape(field.value));
    }
    return body;
}
