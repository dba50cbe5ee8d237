/*
 * Answers HTTP requests on the loopback address, one for each connection, with a thread for each
 * connection. Accept starts that thread; in it Serve reads the request, Answer picks the reply
 * from the pages or from an ordered fault and notes it in the journal, and Send writes it with the
 * delays and breaks it asks for. `mutex` guards pages, connections and the ending, `journalMutex`
 * orders and journal; where both are needed, `mutex` comes first. The destructor interrupts
 * whatever waits and then joins the threads.
 */
#include "tools/devserver/DevServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <optional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/net/Url.h"

namespace {

// Checked before each further read, so a head may exceed these 65536 bytes by one part before it
// is refused.
constexpr std::size_t largestHead = 64 << 10;
// Compared with the announced length, before the rest of the body is read.
constexpr std::size_t largestBody = 64 << 20;

// Takes what stands before the mark and the mark itself off the text.
std::string_view TakeUntil(std::string_view& text, std::string_view mark) {
    // Without the mark, the whole text is taken and nothing is left over. "a=1&b=2" with "&" gives
    // "a=1" and leaves "b=2".
    const std::size_t end = std::min(text.find(mark), text.size());
    const std::string_view part = text.substr(0, end);
    text.remove_prefix(std::min(text.size(), end + mark.size()));
    return part;
}

void ReadFields(std::string_view text, DevRequest& request) {
    while (!text.empty()) {
        std::string_view value = TakeUntil(text, "&");
        const std::string_view name = TakeUntil(value, "=");
        // Unescaped only after the split, so an escaped "&" or "=" stays part of its name or
        // value.
        request.inOrder.push_back({UnescapeUrl(name), UnescapeUrl(value)});
        // Of fields with the same name the last wins here, while `inOrder` keeps them all. A form
        // body is read after the query and so overrides it.
        request.fields[request.inOrder.back().name] = request.inOrder.back().value;
    }
}

// From "GET /a?x=1 HTTP/1.1" come the method "GET", the path "/a" and the field x = "1"; the
// version is dropped.
DevRequest ParseHead(std::string_view head) {
    DevRequest request;
    std::string_view line = TakeUntil(head, "\r\n");
    request.method = TakeUntil(line, " ");
    std::string_view query = TakeUntil(line, " ");
    request.path = UnescapeUrl(TakeUntil(query, "?"));
    ReadFields(query, request);
    while (!head.empty()) {
        std::string_view value = TakeUntil(head, "\r\n");
        // Stored in lower case, so Header has to be asked with lower case names.
        const std::string name = ToLower(TakeUntil(value, ":"));
        request.headers[name] = Trimmed(value);
    }
    return request;
}

// Adds up to 16384 bytes. False means either that the other side has closed or that reading
// failed.
bool Receive(int socket, std::string& received) {
    char part[1 << 14];
    const ssize_t count = recv(socket, part, sizeof part, 0);
    if (count <= 0) return false;
    received.append(part, static_cast<std::size_t>(count));
    return true;
}

// Gives nothing if the connection ends too early or a limit is exceeded; Serve then sends no reply
// at all.
std::optional<DevRequest> ReceiveRequest(int socket) {
    std::string received;
    std::size_t headEnd;
    while ((headEnd = received.find("\r\n\r\n")) == received.npos) {
        if (received.size() > largestHead || !Receive(socket, received)) return {};
    }
    DevRequest request = ParseHead(std::string_view(received).substr(0, headEnd));
    const std::string lengthText = request.Header("content-length");
    std::size_t length = 0;
    // A missing or unreadable length leaves 0, and the body is then just what arrived together
    // with the head.
    std::from_chars(lengthText.data(), lengthText.data() + lengthText.size(), length);
    if (length > largestBody) return {};
    request.body = received.substr(headEnd + 4);
    while (request.body.size() < length) {
        if (!Receive(socket, request.body)) return {};
    }
    if (request.Header("content-type").starts_with("application/x-www-form-urlencoded")) {
        ReadFields(request.body, request);
    }
    return request;
}

// One call of send may take only part of the bytes, hence the loop. MSG_NOSIGNAL turns a
// connection closed by the other side into an error instead of a signal that would end the
// process.
bool SendAll(int socket, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

// Until the other side gives up.
void WaitForEnd(int socket) {
    // Also ends when the destructor shuts the socket down, because Receive then fails.
    std::string ignored;
    while (Receive(socket, ignored)) ignored.clear();
}

// The page itself, or anything below a folder that ends in "/".
bool IsBelow(std::string_view path, std::string_view page) {
    // "/a/" takes "/a/" and "/a/b" but not "/a"; "/a" takes nothing but itself.
    return path == page || (page.ends_with('/') && path.starts_with(page));
}

}  // namespace

std::string DevRequest::Field(std::string_view name, std::string_view otherwise) const {
    const auto found = fields.find(name);
    return found == fields.end() ? std::string(otherwise) : found->second;
}

int DevRequest::Number(std::string_view name, int otherwise) const {
    const std::string text = Field(name);
    // from_chars writes only when it succeeds, so the default survives a missing or unreadable
    // field. "12px" counts as 12.
    std::from_chars(text.data(), text.data() + text.size(), otherwise);
    return otherwise;
}

// "a,,b" gives three parts with an empty one in the middle; an empty field gives no parts.
std::vector<std::string> DevRequest::List(std::string_view name) const {
    std::vector<std::string> parts;
    const std::string text = Field(name);
    std::string_view rest = text;
    while (!rest.empty()) parts.emplace_back(TakeUntil(rest, ","));
    return parts;
}

std::string DevRequest::Header(std::string_view name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? std::string() : found->second;
}

DevServer::DevServer(int wantedPort) : listener(socket(AF_INET, SOCK_STREAM, 0)) {
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    // Binds to the loopback address, so other machines cannot connect.
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(wantedPort));
    socklen_t size = sizeof address;
    auto* anyAddress = reinterpret_cast<sockaddr*>(&address);
    // On failure no accepting thread is started, which is why the destructor asks whether it is
    // joinable.
    if (bind(listener, anyAddress, size) != 0 || listen(listener, 64) != 0) return;
    // With a wanted port of 0 the system picks a free one, and this is how its number is learned.
    getsockname(listener, anyAddress, &size);
    port = ntohs(address.sin_port);
    accepting = std::thread([this] { Accept(); });
}

DevServer::~DevServer() {
    {
        const std::scoped_lock lock(mutex);
        // Set under the same lock under which Accept checks it, so no connection is added
        // afterwards.
        isEnding = true;
        for (const Connection& connection : connections) {
            // The socket of a finished connection is closed already, and its number may by now
            // belong to something else.
            if (!connection.isDone) shutdown(connection.socket, SHUT_RDWR);
        }
    }
    ending.notify_all();
    shutdown(listener, SHUT_RDWR);
    if (accepting.joinable()) accepting.join();
    // Must run without the lock, because a connection's thread needs it to close its socket.
    for (Connection& connection : connections) connection.thread.join();
    close(listener);
}

std::string DevServer::Url(std::string_view page) const { return Text("http://127.0.0.1:", port, "/", page); }

void DevServer::Add(std::string path, Page page) {
    const std::scoped_lock lock(mutex);
    pages[std::move(path)] = std::move(page);
}

void DevServer::Order(std::string path, DevFault fault, int times) {
    const std::scoped_lock lock(journalMutex);
    orders.push_back({std::move(path), fault, times});
}

void DevServer::CancelOrders() {
    const std::scoped_lock lock(journalMutex);
    orders.clear();
}

// The first matching order counts, in the order in which they were given, and is removed once its
// times are used up. An order for 2 times thus affects two requests.
std::optional<DevFault> DevServer::TakeOrder(std::string_view path) {
    const std::scoped_lock lock(journalMutex);
    const auto order = std::ranges::find_if(orders, [path](const Ordered& one) { return IsBelow(path, one.path); });
    if (order == orders.end()) return {};
    const DevFault fault = order->fault;
    if (--order->times <= 0) orders.erase(order);
    return fault;
}

std::vector<DevServer::Entry> DevServer::Journal() const {
    const std::scoped_lock lock(journalMutex);
    return journal;
}

std::vector<DevRequest> DevServer::Requests() const {
    std::vector<DevRequest> requests;
    // Moves out of the copy that Journal returned; the server's own entries stay whole.
    for (Entry& entry : Journal()) requests.push_back(std::move(entry.request));
    return requests;
}

void DevServer::Accept() {
    while (true) {
        const int accepted = accept(listener, nullptr, nullptr);
        const std::scoped_lock lock(mutex);
        if (accepted < 0 || isEnding) {
            if (accepted >= 0) close(accepted);
            return;
        }
        RemoveDone();
        // The thread keeps a reference to this entry, so entries must stay where they are while
        // others come and go.
        Connection& connection = connections.emplace_back(Connection{accepted});
        // Accept still holds the lock while it stores the thread, so the thread cannot be marked
        // done before there is something to join.
        connection.thread = std::thread([this, &connection] {
            Serve(connection.socket);
            const std::scoped_lock closing(mutex);
            close(connection.socket);
            connection.isDone = true;
        });
    }
}

// The caller holds the lock. A thread sets isDone under that lock as its last step, so joining it
// here does not wait for a thread that needs the lock.
void DevServer::RemoveDone() {
    connections.remove_if([](Connection& connection) {
        if (connection.isDone) connection.thread.join();
        return connection.isDone;
    });
}

void DevServer::Serve(int socket) {
    if (const auto request = ReceiveRequest(socket)) Send(socket, Answer(*request), request->method != "HEAD");
}

// Holds the lock while a page runs, so pages are asked one at a time and a slow one delays the
// others.
DevReply DevServer::Answer(const DevRequest& request) {
    const std::scoped_lock lock(mutex);
    const std::optional<DevFault> fault = TakeOrder(request.path);
    DevReply reply;
    if (fault == DevFault::Silent) {
        reply = {.note = "silence, as ordered", .isSilent = true};
    } else if (fault == DevFault::Wrong) {
        reply = {.status = 500, .body = "Something went wrong", .note = "as ordered"};
    } else if (fault == DevFault::Nonsense) {
        reply = {.body = "<html>Welcome! Please sign in.</html>", .note = "nonsense, as ordered"};
    } else {
        // The page does its work twice, but just the second reply is sent and the journal gets one
        // entry.
        if (fault == DevFault::Twice) AskPage(request);
        reply = AskPage(request);
        // The page has already run, so its effects stand although the client gets no answer.
        reply.isLost |= fault == DevFault::Broken;
        if (fault == DevFault::Slow) reply.secondsBefore += 3;
    }
    if (logsRequests) Log::Info(reply.status, " ", request.method, " ", request.path, "  ", reply.note);
    const std::scoped_lock writing(journalMutex);
    // Written before anything is sent, so the entry is there by the time a client has its reply,
    // and lost replies are noted too.
    journal.push_back({request, reply.status, reply.note});
    return reply;
}

DevReply DevServer::AskPage(const DevRequest& request) const {
    const Page* best = nullptr;
    for (const auto& [path, page] : pages) {  // in the order of their names, so longer ones come later
        if (IsBelow(request.path, path)) best = &page;
    }
    return best ? (*best)(request) : DevReply{.status = 404, .body = "There is no such page"};
}

void DevServer::Send(int socket, const DevReply& reply, bool withBody) {
    if (reply.isLost || !Rest(reply.secondsBefore)) return;
    if (reply.isSilent) return WaitForEnd(socket);
    std::string head =
        Text("HTTP/1.1 ", reply.status, " ", reply.status < 400 ? "OK" : "Error",
             "\r\nConnection: close\r\nContent-Type: ", reply.type, "\r\nContent-Length: ", reply.body.size(), "\r\n");
    for (const auto& [name, value] : reply.headers) head += Text(name, ": ", value, "\r\n");
    // For HEAD the reply ends here, though Content-Length still tells the size of the body.
    if (!SendAll(socket, head + "\r\n") || !withBody) return;

    constexpr int partsPerSecond = 20;
    // The head has announced the full length. With a body of 1000 bytes that breaks after 300, the
    // connection closes while the client still expects 700.
    const std::size_t sent = std::min({reply.body.size(), reply.breaksAfter, reply.stallsAfter});
    // At 1000 bytes a second, 50 go out every twentieth of a second. Below 20 a second the
    // division gives 0, so one byte is sent each time. Without a rate, everything goes in one
    // step.
    const std::size_t step =
        reply.bytesPerSecond ? std::max<std::size_t>(1, reply.bytesPerSecond / partsPerSecond) : sent;
    for (std::size_t at = 0; at < sent; at += step) {
        if (!SendAll(socket, std::string_view(reply.body).substr(at, std::min(step, sent - at)))) return;
        if (reply.bytesPerSecond && !Rest(1.0 / partsPerSecond)) return;
    }
    // A stalled reply keeps the connection open without sending more, where a broken one closes
    // it.
    if (reply.stallsAfter <= reply.body.size()) WaitForEnd(socket);
}

// Gives up the lock while waiting, so other connections go on. The destructor cuts the wait short,
// and false tells Send to stop.
bool DevServer::Rest(double seconds) {
    std::unique_lock lock(mutex);
    if (seconds > 0) ending.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return isEnding; });
    return !isEnding;
}
