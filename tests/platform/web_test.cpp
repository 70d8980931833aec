/*
 * Sends web requests to small servers on the loopback and checks what comes back, what the servers
 * heard, and how failures end. Each server answers on a thread of its own with texts written out
 * by hand, so a test controls every byte and can cut or withhold an answer. Requests finish when
 * Worker::Deliver runs on the test's thread, which Wait calls in a loop. The last tests replace
 * the network by a script and use the Worker alone.
 */
#include "base/codec.h"
#include "base/text.h"
#include "platform/app/worker.h"
#include "platform/web/own_machine.h"
#include "platform/web/web_request.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace platform;
using base::Bind;
using base::Ref;

namespace
{

struct Port { // of the loopback
    Port()
    {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        // The port is left at 0, so the system picks a free one; getsockname then writes it back
        // into the address, and root is made from it. Because listen comes before the constructor
        // ends, a client may connect before anyone calls Accept.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        root = base::Concat("http://127.0.0.1:", ntohs(address.sin_port), "/");
        listen(listener, 8);
    }
    ~Port() { close(listener); }
    int Accept() const { return accept(listener, nullptr, nullptr); }
    // Reads once, up to 4096 bytes, before it answers, and adds them to heard. A failed read gives
    // -1, which is raised to 0, since as an unsigned length it would be enormous.
    void Serve(int peer, const std::string& answer)
    {
        char room[4096];
        const ssize_t got = read(peer, room, sizeof room);
        heard.append(room, static_cast<std::size_t>(std::max<ssize_t>(got, 0)));
        [[maybe_unused]] const ssize_t sent = write(peer, answer.data(), answer.size());
    }
    int listener;
    std::string root;
    std::string heard;
};

// Answers each connection with the next of its texts, then closes it; an empty one keeps silent.
struct TinyServer : Port {
    explicit TinyServer(std::vector<std::string> answers)
    {
        // The thread takes one connection after the other, so answers go out in the order of the
        // list. A silent connection stays open until the destructor: closing it would look like an
        // answer cut off.
        thread = std::thread([this, answers = std::move(answers)] {
            for (const std::string& answer : answers) {
                const int peer = Accept();
                Serve(peer, answer);
                if (answer.empty())
                    silent = peer;
                else
                    close(peer);
            }
        });
    }
    ~TinyServer()
    {
        // The shutdown wakes a thread that still waits in Accept; without it, join could block for
        // good. After join, silent can be read without a lock, and the listener is closed later,
        // by the destructor of Port.
        shutdown(listener, SHUT_RDWR); // nobody waits for a request that didn't come
        thread.join();
        if (silent >= 0)
            close(silent);
    }
    int silent = -1;
    std::thread thread;
};

std::string Answer(std::string_view body, std::string_view headers = "")
{
    // Connection: close makes the client connect anew for its next request, which TinyServer
    // needs, as it serves one request per connection. Extra headers must bring their own line
    // ends.
    return base::Concat(
        "HTTP/1.1 200 OK\r\nConnection: close\r\n", headers, "Content-Length: ", body.size(), "\r\n\r\n", body);
}

void Wait(WebRequest& request)
{
    // Waits at least five seconds before it gives up. A failed ASSERT leaves just this function,
    // so the test that called it goes on.
    for (int i = 0; i < 1000 && !request.IsDone(); ++i) {
        Worker::Deliver();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_TRUE(request.IsDone());
}

struct Web : testing::Test {
    ~Web() override
    {
        WebRequest::Stop();
        Worker::Stop();
    }
};

TEST_F(Web, SendsFormsAndReadsAnswers)
{
    TinyServer server({Answer("{}", "X-Kind: a\r\n"),
        Answer(base::Deflate(base::AsBytes(std::string(5000, 'x')), 6, base::Wrapping::Gzip),
            "Content-Encoding: gzip\r\n")});
    // The address already has a query that ends in "&", and the values hold characters with a
    // meaning in forms. The text heard by the server shows the space as %20, the signs escaped,
    // and the two UTF-8 bytes of the last value escaped one by one.
    const Ref<WebRequest> form
        = WebRequest::PostForm(server.root + "post.php?call=x&", {{"a b", "1+1=2&"}, {"c", "\xC3\xA4"}});
    int calls = 0;
    form->OnDone = Bind(form.Get(), [&](WebRequest&) { ++calls; });
    Wait(*form);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(form->Succeeded());
    EXPECT_EQ(form->Data(), "{}");
    // Sent as X-Kind: names of headers are found whatever their case.
    EXPECT_EQ(form->Header("x-kind"), "a");
    const Ref<WebRequest> packed = WebRequest::Get(server.root + "big");
    Wait(*packed);
    // Data gives the unpacked text, not the gzip bytes that were sent.
    EXPECT_EQ(packed->Data(), std::string(5000, 'x'));
    EXPECT_NE(server.heard.find("a%20b=1%2B1%3D2%26&c=%C3%A4"), std::string::npos);
}

TEST_F(Web, TellsWhyNothingCame)
{
    WebOptions impatient;
    impatient.silentSeconds = 1;
    impatient.mostBytes = 100;
    // The answers fail in the order of the names below: 200 bytes where 100 are allowed, 3 bytes
    // where 50 were promised, half a header, a redirect to a file, and silence for longer than a
    // second. The requests run one by one to stay in step with this list.
    TinyServer server({Answer(std::string(200, 'x')), "HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\ncut",
        "HTTP/1.1 200 OK\r\nConte",
        "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nConnection: close\r\nContent-Length: 0\r\n\r\n", ""});
    for (const char* what : {"too large", "cut off", "cut in its head", "redirected to a file", "silent"}) {
        const Ref<WebRequest> request = WebRequest::Get(server.root, impatient);
        Wait(*request);
        EXPECT_FALSE(request->Succeeded()) << what;
        EXPECT_NE(request->Error(), "") << what;
        // Even a body that came in part, such as "cut", is not handed out.
        EXPECT_EQ(request->Data(), "") << what;
    }
    const Ref<WebRequest> file = WebRequest::Get("file:///etc/passwd");
    Wait(*file);
    EXPECT_FALSE(file->Succeeded());
}

TEST_F(Web, FollowsRedirectsOnlyWithNothingToHide)
{
    TinyServer other({Answer("there")});
    const std::string elsewhere = base::Concat(
        "HTTP/1.1 307 Moved\r\nLocation: ", other.root, "\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
    // The three requests run at the same time and may arrive in any order, so they all get the
    // same answer. A 307 asks the client to repeat the request as it was, with its form.
    TinyServer server({elsewhere, elsewhere, elsewhere});
    const Ref<WebRequest> requests[]{WebRequest::PostForm(server.root, {{"key", "secret"}}),
        WebRequest::Get(server.root, {.headers = {{"Key", "secret"}}}), WebRequest::Get(server.root)};
    for (const auto& request : requests)
        Wait(*request);
    // The form and the request with a header of its own stop at the redirect and report its code.
    // The plain one goes on, and is the one connection the other server answers.
    EXPECT_EQ(requests[0]->Code(), 307);
    EXPECT_EQ(requests[1]->Code(), 307);
    EXPECT_FALSE(requests[1]->Succeeded());
    EXPECT_EQ(requests[2]->Data(), "there");
    EXPECT_EQ(other.heard.find("secret"), std::string::npos);
}

TEST_F(Web, KnowsAddressesOfThisMachine)
{
    for (const char* const own : {"http://127.0.0.1:80/x", "https://localhost", "http://[::1]:80/"})
        EXPECT_TRUE(IsOwnMachine(own)) << own;
    // These hold the name of this machine in the wrong place: as the start of a longer name,
    // before an "@", before a backslash, in the query, or without a scheme. What counts is the
    // host that would be reached.
    for (const char* const other : {"http://127.0.0.1.test/", "http://localhost:80@else.test/",
             "http://127.0.0.1\\@else.test/", "http://else.test/?http://localhost/", "localhost"})
        EXPECT_FALSE(IsOwnMachine(other)) << other;
}

TEST_F(Web, AsksNoProxyForThisMachine)
{
    // If the request went through this proxy it would fail. The variable belongs to the whole
    // process, so it is removed again before other tests run.
    setenv("http_proxy", "http://127.0.0.1:9/", 1); // nobody listens there
    TinyServer server({Answer("here")});
    const Ref<WebRequest> request = WebRequest::Get(server.root);
    Wait(*request);
    unsetenv("http_proxy");
    EXPECT_EQ(request->Data(), "here") << request->Error();
}

// As when the computer has changed its network: the server seems to be there still, but nothing comes from it.
TEST_F(Web, UsesNoOldConnectionOnceOneHasDied)
{
    Port port;
    std::thread server([&port] {
        // Both connections are accepted before either is answered, so the second request can't
        // reuse the first one's connection. Without Connection: close, both remain open for later
        // requests, but the server reads nothing more from them.
        const int dying[]{port.Accept(), port.Accept()};
        for (const int peer : dying)
            port.Serve(peer, "HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nold");
        const int next = port.Accept();
        port.Serve(next, Answer("new"));
        for (const int peer : {dying[0], dying[1], next})
            close(peer);
    });
    const Ref<WebRequest> first[]{WebRequest::Get(port.root), WebRequest::Get(port.root)};
    for (const auto& request : first)
        Wait(*request);
    EXPECT_EQ(first[1]->Data(), "old");
    const Ref<WebRequest> lost = WebRequest::Get(port.root);
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    EXPECT_FALSE(lost->IsDone());
    lost->Abort();
    // One old connection is still left besides that of the lost request. Taking it would end in
    // silence after two seconds; "new" comes over a third connection, which the server accepts
    // last.
    const Ref<WebRequest> next = WebRequest::Get(port.root, {.silentSeconds = 2});
    Wait(*next);
    EXPECT_EQ(next->Data(), "new") << next->Error();
    // Wakes the server if it still waits in Accept, so that join returns even when the test has
    // failed.
    shutdown(port.listener, SHUT_RDWR);
    server.join();
}

TEST_F(Web, AnAbortedRequestStaysQuiet)
{
    TinyServer server({""});
    Ref<WebRequest> request = WebRequest::Get(server.root);
    request->OnDone = Bind(request.Get(), [](WebRequest&) { ADD_FAILURE(); });
    // Gives the request time to reach the server, which keeps silent. After Abort it counts as
    // done at once, and a later Deliver must not call OnDone.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    request->Abort();
    EXPECT_TRUE(request->IsDone());
    Worker::Deliver();
}

TEST_F(Web, AScriptAnswersInTests)
{
    WebRequest::SetScript(
        [](const std::string& url, const std::string&) { return WebRequest::Answer{200, url, "", ""}; });
    const Ref<WebRequest> request = WebRequest::Get("https://nowhere/x");
    // A scripted answer also waits for Deliver, so callers meet the same order of events as with a
    // real server.
    EXPECT_FALSE(request->IsDone());
    Worker::Deliver();
    EXPECT_EQ(request->Data(), "https://nowhere/x");
    WebRequest::SetScript(nullptr);
}

TEST(Worker, BringsResultsToWhoeverIsStillThere)
{
    struct Owner : base::Object {
        int sum = 0;
        void Add(int value) { sum += value; }
    };
    Ref<Owner> owner = base::New<Owner>(), gone = base::New<Owner>();
    for (int i = 1; i <= 10; ++i) {
        Worker::Run<int>([i] { return i; }, Bind<&Owner::Add>(owner));
        Worker::Run<int>([i] { return i; }, Bind<&Owner::Add>(gone));
    }
    gone = nullptr;
    base::Object::Sweep();
    // After Await the work is done, but sum is still 0: Add runs within Deliver, on this thread,
    // and so needs no lock. The ten results for the object let go are passed over, and the owner
    // gets 1 + 2 + ... + 10 = 55.
    Worker::Await();
    EXPECT_EQ(owner->sum, 0) << "results wait for Deliver";
    Worker::Deliver();
    EXPECT_EQ(owner->sum, 55);
    Worker::Stop();
}

}
