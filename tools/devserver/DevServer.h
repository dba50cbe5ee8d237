// A small HTTP server for a developer's desk and for tests. It answers on this machine only, each connection on a
// thread of its own, and can be as slow and as unreliable as a page asks for.
//
//     DevServer server;
//     server.Add("/greeting", [](const DevRequest& request) { return DevReply{.body = "Hello " +
//     request.Field("name")}; }); HttpTransfer transfer({.url = server.Url("greeting?name=Leila")});
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <limits>
#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/net/Http.h"

struct DevRequest {
    std::string method;
    std::string path;                                              // "/folder/page.php"
    std::map<std::string, std::string, std::less<>> fields = {};   // of the address and of a form
    HttpFields inOrder = {};                                       // the same, as they were sent
    std::map<std::string, std::string, std::less<>> headers = {};  // names in lower case
    std::string body = {};

    std::string Field(std::string_view name, std::string_view otherwise = {}) const;
    int Number(std::string_view name, int otherwise = 0) const;
    std::vector<std::string> List(std::string_view name) const;  // joined by commas
    std::string Header(std::string_view name) const;
};

struct DevReply {
    static constexpr std::size_t never = std::numeric_limits<std::size_t>::max();

    int status = 200;
    std::string type = "text/html; charset=utf-8";
    std::string body = {};
    std::map<std::string, std::string> headers = {};
    std::string note = {};            // for the journal: what the page made of the request
    double secondsBefore = 0;         // of silence
    std::size_t breaksAfter = never;  // so many bytes of the body the connection ends
    std::size_t stallsAfter = never;  // so many bytes of the body nothing more comes
    std::size_t bytesPerSecond = 0;   // 0: as fast as it goes
    bool isLost = false;              // the connection ends instead
    bool isSilent = false;            // until the other side gives up
};

// What can go wrong between a client and a page.
enum class DevFault {
    Slow,      // the answer takes its time
    Broken,    // the page does its work, but the connection ends before the answer
    Wrong,     // an error page
    Nonsense,  // a page that says it is fine, but is another one
    Twice,     // the network delivers the request two times
    Silent     // nobody ever answers
};
template <>
inline constexpr EnumMember<DevFault> enumMembers<DevFault>[] = {
    {DevFault::Slow, "slow"},         {DevFault::Broken, "broken"}, {DevFault::Wrong, "wrong"},
    {DevFault::Nonsense, "nonsense"}, {DevFault::Twice, "twice"},   {DevFault::Silent, "silent"}};

class DevServer {
  public:
    using Page = std::function<DevReply(const DevRequest&)>;

    explicit DevServer(int port = 0);  // 0: any free one
    ~DevServer();
    DevServer(const DevServer&) = delete;
    DevServer& operator=(const DevServer&) = delete;

    int Port() const { return port; }  // 0 where the port could not be had
    std::string Url(std::string_view page = {}) const;

    // A path that ends in "/" stands for everything below it; the longest fitting one answers.
    // Pages run on the server's threads, one at a time.
    void Add(std::string path, Page page);

    // The next answers of the page, or of all below it where the path ends in "/".
    void Order(std::string path, DevFault fault, int times = 1);
    void CancelOrders();

    struct Entry {
        DevRequest request;
        int status;
        std::string note;
    };
    std::vector<Entry> Journal() const;        // everything so far
    std::vector<DevRequest> Requests() const;  // the same, without what came of it
    std::atomic<bool> logsRequests = false;

  private:
    struct Connection {
        int socket;
        bool isDone = false;
        std::thread thread = {};
    };

    void Accept();
    void Serve(int socket);
    DevReply Answer(const DevRequest& request);
    DevReply AskPage(const DevRequest& request) const;
    std::optional<DevFault> TakeOrder(std::string_view path);
    void Send(int socket, const DevReply& reply, bool withBody);
    bool Rest(double seconds);  // false when the server ends meanwhile
    void RemoveDone();

    mutable std::mutex mutex;
    std::condition_variable ending;
    bool isEnding = false;
    std::map<std::string, Page, std::less<>> pages;
    struct Ordered {
        std::string path;
        DevFault fault;
        int times;
    };
    std::list<Ordered> orders;
    std::vector<Entry> journal;
    mutable std::mutex journalMutex;  // pages may read it while they answer
    std::list<Connection> connections;
    int listener = -1;
    int port = 0;
    std::thread accepting;
};
