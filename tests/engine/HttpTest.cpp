/*
 * Runs the HTTP client against a small test server on the loopback address. A test builds an
 * HttpRequest for one of the server's pages, and Wait steps the client by hand until the transfer
 * is done. Then the test checks the reply and, where it matters, the list of requests that the
 * server has seen. The permission for plain HTTP is shared by the whole process, so the fixture
 * grants it before each test and takes it back afterwards. Certificates are tried against a second
 * server, which runs openssl in a child process.
 */
#include "engine/net/Http.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/base/Text.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/Pages.h"

namespace {

class HttpTest : public testing::Test {
  protected:
    HttpTest() {
        AddTroublePages(server);
        Http::AllowPlainHttp(true);
    }
    // The setting outlives the fixture, so it is taken back here; otherwise whatever runs next in
    // this process would start with plain HTTP allowed.
    ~HttpTest() override { Http::AllowPlainHttp(false); }

    // Transfers move on only while Http::Step is called, and here nothing else calls it. There is
    // no limit of time in this loop: a transfer that never reports its end hangs the test, so a
    // request to a slow page needs a limit of its own.
    static const HttpReply& Wait(HttpTransfer& transfer) {
        while (!transfer.IsDone()) {
            Http::Step();
            usleep(1000);
        }
        return transfer.Reply();
    }
    // Returns the reply by value because the transfer, to which Wait's reference belongs, ends
    // with this call.
    static HttpReply Get(HttpRequest request) {
        HttpTransfer transfer(std::move(request));
        return Wait(transfer);
    }
    DevServer server;
};

TEST_F(HttpTest, APostCarriesItsFormAndHeadersAndBringsHeadersBack) {
    // The ampersand would split the field in two if it went out unescaped, and the Arabic letters
    // take several bytes each. Both must come back whole from the server's reading of the form.
    const HttpFields form = {{"word", "قمر & sun"}, {"count", "3"}};
    const HttpReply reply =
        Get({.url = server.Url("echo"), .post = Http::EncodeForm(form), .headers = {{"X-Session", "a=b"}}});
    EXPECT_EQ(reply.status, 200);
    EXPECT_EQ(reply.body, Http::EncodeForm(form));
    EXPECT_EQ(reply.Header("x-method"), "POST");
    const DevRequest seen = server.Requests().front();
    EXPECT_EQ(seen.Field("word"), "قمر & sun");
    EXPECT_EQ(seen.Field("count"), "3");
    // Sent as X-Session and asked for in lower case: the lookup must not depend on the case of a
    // header's name.
    EXPECT_EQ(seen.Header("x-session"), "a=b");
}

TEST_F(HttpTest, AServerThatDripsIsLeftAfterATime) {
    const HttpReply reply = Get({.url = server.Url("slow?speed=40"), .totalSeconds = 1});
    EXPECT_FALSE(reply.HasArrived());
    // The status came before the second was over, so a status of 200 alone doesn't mean that the
    // body is there. That is what HasArrived tells.
    EXPECT_EQ(reply.status, 200);
}

TEST_F(HttpTest, AnErrorPageArrivesWithItsStatus) {
    const HttpReply reply = Get({.url = server.Url("status?code=404")});
    EXPECT_TRUE(reply.HasArrived());
    EXPECT_FALSE(reply.IsGood());
    EXPECT_EQ(reply.status, 404);
    EXPECT_EQ(reply.body, "This is a page of status 404");
}

TEST_F(HttpTest, ManyTransfersRunTogetherAndReportProgress) {
    // Starts before the twenty quick ones and must still be running when they are done. If
    // transfers waited in line for each other, it would have ended first.
    HttpTransfer slow({.url = server.Url("slow?speed=400000")});
    std::vector<HttpTransfer> quick;
    // The vector grows as it is filled, so transfers change their place in memory and have to work
    // on from the new one.
    for (int i = 0; i < 20; ++i) quick.emplace_back(HttpRequest{.url = server.Url("status?code=200")});
    for (HttpTransfer& transfer : quick) EXPECT_EQ(Wait(transfer).status, 200);
    EXPECT_FALSE(slow.IsDone());
    float middle = 0;
    while (!slow.IsDone()) {
        Http::Step();
        EXPECT_GE(slow.Progress(), middle);
        // Keeps the last progress seen before the end. It must be above 0 at the end of the loop,
        // which shows that progress was reported on the way and didn't jump from 0 to 1.
        if (!slow.IsDone()) middle = slow.Progress();
    }
    EXPECT_GT(middle, 0);
    EXPECT_EQ(slow.Progress(), 1);
    EXPECT_EQ(slow.Reply().body.size(), 100'000u);
}

TEST_F(HttpTest, WhatDoesNotArriveWholeIsAnErrorWithoutABody) {
    struct Case {
        const char* what;
        HttpRequest request;
        // Whether the request went out to a server before it failed. It stays false where the
        // address is refused or nobody answers the connection.
        bool wasSent = false;
    };
    // A server that lived for a moment lends its port: the number is valid, but nobody listens
    // there any more.
    int unusedPort;
    {
        const DevServer gone;
        unusedPort = gone.Port();
    }
    // The slow page has 100,000 bytes, so a limit of 99,999 is one too few. The two cases with
    // stallSeconds end after a second without data, long before the page itself would.
    const Case cases[] = {
        {"a broken connection", {.url = server.Url("broken")}, true},
        {"a stalled reply", {.url = server.Url("stalled?after=1"), .stallSeconds = 1}, true},
        {"silence", {.url = server.Url("slow?seconds=60"), .stallSeconds = 1}, true},
        {"too large a body", {.url = server.Url("slow?speed=0"), .largestBody = 99'999}, true},
        {"nobody there", {.url = Text("http://127.0.0.1:", unusedPort)}},
        {"a redirection to a file", {.url = server.Url("moved?to=file%3A%2F%2F%2Fetc%2Fhostname")}, true},
        {"no address", {.url = ""}},
        {"another protocol", {.url = "ftp://127.0.0.1/"}},
        {"a file of the device", {.url = "file:///etc/hostname"}},
    };
    for (const Case& oneCase : cases) {
        const HttpReply reply = Get(oneCase.request);
        EXPECT_FALSE(reply.HasArrived()) << oneCase.what;
        EXPECT_EQ(reply.body, "") << oneCase.what;
        EXPECT_EQ(reply.wasSent, oneCase.wasSent) << oneCase.what;
    }
    // The largest body is still allowed: 100,000 bytes pass a limit of 100,000. The next check
    // follows a redirection within the server, so the case above fails for its file address and
    // not for being redirected.
    EXPECT_EQ(Get({.url = server.Url("slow?speed=0"), .largestBody = 100'000}).body.size(), 100'000u);
    EXPECT_EQ(Get({.url = server.Url("moved?to=%2Fstatus%3Fcode%3D201")}).status, 201);
}

TEST_F(HttpTest, PlainHttpNeedsTheSetting) {
    Http::AllowPlainHttp(false);
    EXPECT_FALSE(Get({.url = server.Url("echo")}).HasArrived());
    // The request must be refused before it is sent, not merely have its reply dropped.
    EXPECT_TRUE(server.Requests().empty());
}

// An HTTPS server whose certificate nobody vouches for.
class UntrustedServer {
  public:
    UntrustedServer() {
        // The key goes to one file and the certificate to another, which is then appended to the
        // first. So s_server finds both in the one file given as -cert.
        const std::string make = Text("openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=localhost -keyout ",
                                      file, " -out ", file, ".cert 2>/dev/null && cat ", file, ".cert >> ", file);
        isReady = std::system(make.c_str()) == 0;
        // The temporary server is gone at the end of this statement and leaves a port that openssl
        // can take.
        port = DevServer().Port();
        child = fork();
        if (child == 0) {
            freopen("/dev/null", "w", stdout);
            const std::string address = Text("127.0.0.1:", port);
            execlp("openssl", "openssl", "s_server", "-quiet", "-www", "-accept", address.c_str(), "-cert",
                   file.c_str(), nullptr);
            // Reached only if openssl could not be started. _exit leaves without running the test
            // program's own cleanup a second time in the child.
            _exit(1);
        }
    }
    ~UntrustedServer() {
        kill(child, SIGKILL);
        // Collects the killed child, which would otherwise stay in the process table until the
        // tests end.
        waitpid(child, nullptr, 0);
        std::filesystem::remove(file);
        std::filesystem::remove(file + ".cert");
    }
    // The process id keeps test programs that run side by side from sharing a certificate.
    const std::string file = std::filesystem::temp_directory_path() / Text("http_test_certificate_", getpid());
    bool isReady = false;
    int port = 0;
    pid_t child = 0;
};

TEST_F(HttpTest, ACertificateThatNobodyVouchesForIsRefused) {
    const UntrustedServer untrusted;
    ASSERT_TRUE(untrusted.isReady);
    HttpReply reply;
    // While openssl is starting, the error is another one, so the loop goes on until the error
    // speaks of the certificate. The pauses add up to 4 seconds at most (200 times 20 ms).
    for (int tries = 0; tries < 200 && reply.error.find("certificate") == std::string::npos; ++tries) {
        usleep(20'000);  // the server may still be starting
        reply = Get({.url = Text("https://localhost:", untrusted.port)});
        ASSERT_FALSE(reply.HasArrived());
    }
    EXPECT_NE(reply.error.find("certificate"), std::string::npos) << reply.error;
}

// The transfer ends with its braces while its page would take a minute. The Step after it must
// cope with its absence, and later transfers must work as before.
TEST_F(HttpTest, ADroppedTransferIsCancelled) {
    { const HttpTransfer dropped({.url = server.Url("slow?seconds=60")}); }
    Http::Step();
    EXPECT_TRUE(Get({.url = server.Url("echo")}).IsGood());
}

// Also where the same page is open to everybody.
TEST_F(HttpTest, WhatCarriesAFormOrHeadersStaysWithItsServer) {
    const DevServer thief;
    // The target is itself an address within a query, so it is escaped to remain one value. It has
    // another port than the first server, which makes it another server although the host is the
    // same.
    const std::string page = server.Url("moved?to=" + Http::Escape(thief.Url("echo")));
    const HttpRequest secrets[] = {{.url = page, .post = "token=x"}, {.url = page, .headers = {{"X-Session", "x"}}}};
    for (const HttpRequest& secret : secrets) EXPECT_FALSE(Get(secret).IsGood());
    EXPECT_TRUE(thief.Requests().empty());
    // Without a form or headers the same redirection is followed, so it was what the requests
    // carried that stopped the two before. The check for no requests has to come before this one.
    Get({.url = page});
    EXPECT_EQ(thief.Requests().size(), 1u);
}

}  // namespace
