/*
 * Answers HTTP calls from this machine, with one loop that polls all connections. A line receives
 * a request, holds the answer for its delay, sends it and then receives again or says farewell;
 * each state has a deadline. Slow work runs elsewhere and leaves a function that the loop calls,
 * so lines are touched by the loop alone. A handler only marks a line as closed, and the loop
 * removes it once all have been handled, which keeps the poll results matched to their lines.
 */
#include "playserver/http_server.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "playserver/wire.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace playserver
{

namespace
{

using namespace std::chrono_literals;
using Steady = std::chrono::steady_clock;

constexpr std::size_t mostHead = 96 << 10; // calls with long lists travel in the address
constexpr std::size_t mostBody = 32 << 20;
constexpr std::size_t mostLines = 256;
constexpr std::size_t mostHeld = 256 << 20; // bytes of all lines together
constexpr auto forRequest = 30s; // from its first byte to its last
constexpr auto forNext = 60s; // until the next request begins
constexpr auto forAnswer = 30s; // without a byte being taken
constexpr auto forFarewell = 2s;
constexpr auto forWork = 5min;

std::string_view Reason(int status)
{
    switch (status) {
    case 200:
        return "OK";
    case 403:
        return "Forbidden";
    case 404:
        return "Not Found";
    case 413:
        return "Content Too Large";
    case 431:
        return "Request Header Fields Too Large";
    case 500:
        return "Internal Server Error";
    default:
        return "Bad Request";
    }
}

// Reads everything but the body. False when it is no request.
bool ReadHead(std::string_view head, HttpRequest& request, std::size_t& bodySize, bool& last)
{
    const std::vector<std::string_view> rows = base::Split(head, "\r\n");
    const std::vector<std::string_view> first = base::Split(rows[0], " ");
    if (first.size() != 3 || !first[1].starts_with('/') || !first[2].starts_with("HTTP/1."))
        return false;
    const std::string_view target = first[1];
    // Without a '?' the mark is the end, and the query is empty: substr would throw for a start
    // beyond it. "/a?b=1" gives "/a" and "b=1".
    const std::size_t mark = std::min(target.find('?'), target.size());
    request.method = first[0];
    request.path = Unescape(target.substr(0, mark), Spaces::AsWritten);
    request.query = target.substr(std::min(mark + 1, target.size()));
    for (std::size_t i = 1; i < rows.size(); ++i) {
        const std::size_t colon = rows[i].find(':');
        if (colon == std::string_view::npos || colon == 0)
            return false;
        request.headers.emplace_back(base::ToLower(rows[i].substr(0, colon)), base::Trim(rows[i].substr(colon + 1)));
    }
    last = first[2] == "HTTP/1.0" || base::EqualsIgnoringCase(request.Header("connection"), "close");
    if (!request.Header("transfer-encoding").empty())
        return false;
    const std::string_view size = request.Header("content-length");
    if (size.find_first_not_of("0123456789") != std::string_view::npos)
        return false;
    // More than 12 digits are not parsed but stand for a body that is too large, which Read
    // answers with 413. So the sum of head and body can't overflow.
    bodySize = size.size() > 12 ? mostBody + 1 : static_cast<std::size_t>(base::ParseInteger(size).value_or(0));
    return true;
}

}

std::string_view HttpRequest::Header(std::string_view name) const
{
    const auto found = std::find_if(headers.begin(), headers.end(), [=](const auto& one) { return one.first == name; });
    return found == headers.end() ? std::string_view() : found->second;
}

struct HttpServer::Line {
    enum class State : std::uint8_t {
        Receiving,
        Working, // something slow is done before there is an answer
        Holding, // the answer is ready and waits for its time
        Sending,
        Leaving, // everything is said; the other side may still be talking
        Closed
    };

    explicit Line(int socket) : socket(socket) { }
    // The line owns its socket: taking a line out of `lines` hangs up.
    ~Line() { close(socket); }

    const int socket;
    const std::shared_ptr<const int> life = std::make_shared<const int>(); // tells other threads that the line is there
    State state = State::Receiving;
    Time since = Steady::now(); // when this state began, or something happened in it
    Time until = {}; // end of holding
    std::string in; // the request, and what follows it
    std::size_t looked = 0; // no end of the head before this byte
    std::size_t size = 0; // of the whole request, once its head is there
    HttpRequest request;
    std::string out;
    std::size_t sent = 0;
    bool last = false; // no request is answered after this one
    bool more = false; // `in` may hold the next request already

    void Enter(State next)
    {
        state = next;
        since = Steady::now();
    }
    bool Waits() const { return state == State::Working || state == State::Holding; }
    // Capacity and not size, since a string keeps its memory when it is emptied.
    std::size_t Held() const { return in.capacity() + out.capacity() + request.body.capacity(); }
    Time Deadline() const
    {
        switch (state) {
        case State::Receiving:
            return since + (in.empty() ? forNext : forRequest);
        case State::Working:
            return since + forWork;
        case State::Holding:
            return until;
        case State::Sending:
            return since + forAnswer;
        default:
            return since + forFarewell;
        }
    }
};

HttpServer::HttpServer(Serve serve) : serve(std::move(serve)) { }

HttpServer::~HttpServer()
{
    slow.Stop();
    for (const int file : {listener, waker[0], waker[1]})
        if (file >= 0)
            close(file);
}

std::uint16_t HttpServer::Open(std::uint16_t port)
{
    listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    // With port 0 the system picks one, and getsockname tells which; that is why the address is
    // read back for the result. 0 is returned for failure.
    if (bind(listener, place, size) != 0 || listen(listener, SOMAXCONN) != 0 || getsockname(listener, place, &size) != 0
        || pipe2(waker, O_NONBLOCK | O_CLOEXEC) != 0)
        return 0;
    return ntohs(address.sin_port);
}

void HttpServer::Stop()
{
    // Set before the wake-up: the other way round, the loop could look at it too early and go back
    // to sleep.
    stopping = true;
    Wake();
}

void HttpServer::Wake()
{
    // A full pipe wakes it too.
    if (waker[1] >= 0 && write(waker[1], "", 1) < 0 && errno != EAGAIN)
        base::Log::Error("the play server can't be woken");
}

void HttpServer::Run()
{
    std::vector<pollfd> waits;
    while (!stopping) {
        // Places 0 and 1 are fixed, and line i has place i + 2, so `lines` must not change until
        // all are handled.
        waits.assign({{waker[0], POLLIN, 0}, {listener, POLLIN, 0}});
        Time next = Steady::now() + 1h;
        for (const auto& line : lines) {
            // A line that waits is watched too, or nobody would notice that its client has gone.
            const bool sends = line->state == Line::State::Sending, holds = line->Waits();
            waits.push_back({line->socket, static_cast<short>(sends ? POLLOUT : holds ? POLLRDHUP : POLLIN), 0});
            // A line with more to read needs no event: Time() lies in the past and stays the
            // minimum for the lines after it, so poll returns at once.
            next = line->more ? Time() : std::min(next, line->Deadline());
        }
        // Rounded up, or poll would return shortly before the deadline and the loop would spin
        // until it has come.
        const auto wait = std::chrono::ceil<std::chrono::milliseconds>(next - Steady::now());
        if (poll(waits.data(), waits.size(), static_cast<int>(std::max(wait, 0ms).count())) < 0 && errno != EINTR) {
            base::Log::Error(base::Concat("the play server can't wait for calls: ", std::strerror(errno)));
            return;
        }
        for (std::size_t i = 0; i < lines.size(); ++i)
            Handle(*lines[i], waits[i + 2].revents != 0);
        if (waits[0].revents) {
            char room[64];
            // Emptied before the finished work is fetched. In the other order, work that ends in
            // between would lose its byte and wait for the next wake-up.
            while (read(waker[0], room, sizeof room) > 0) { }
            slow.FinishDone();
        }
        std::erase_if(lines, [](const auto& line) { return line->state == Line::State::Closed; });
        if (waits[1].revents)
            Accept();
        MakeRoom();
    }
    lines.clear();
}

void HttpServer::Handle(Line& line, bool moved)
{
    if (moved && line.state == Line::State::Sending)
        Send(line);
    else if (moved && line.Waits())
        line.state = Line::State::Closed; // the client has gone
    else if (moved)
        Receive(line);
    else if (line.more)
        Read(line);
    // For a held answer the deadline is the moment to send; in other states it ends the line.
    if (line.state != Line::State::Closed && Steady::now() >= line.Deadline())
        Expire(line);
}

void HttpServer::Accept()
{
    int socket;
    while ((socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0) {
        const int yes = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        lines.push_back(std::make_unique<Line>(socket));
        MakeRoom();
    }
    // No descriptor is left for a caller who is still in the queue, and poll would report him at
    // once again and again. Cutting a line frees one for the next round.
    if ((errno == EMFILE || errno == ENFILE) && !lines.empty())
        CutOldest();
}

void HttpServer::MakeRoom()
{
    const auto held = [this] {
        std::size_t all = 0;
        for (const auto& line : lines)
            all += line->Held();
        return all;
    };
    while (lines.size() > mostLines || (lines.size() > 1 && held() > mostHeld))
        CutOldest();
}

// Needs at least one line. Oldest goes by `since`, so a line that was opened early but was busy
// lately outlives a newer silent one.
void HttpServer::CutOldest()
{
    lines.erase(
        std::min_element(lines.begin(), lines.end(), [](const auto& a, const auto& b) { return a->since < b->since; }));
}

void HttpServer::Receive(Line& line)
{
    char room[65536];
    const ssize_t count = recv(line.socket, room, sizeof room, 0);
    if (count <= 0) {
        if (count == 0 || (errno != EAGAIN && errno != EINTR))
            line.state = Line::State::Closed;
        return;
    }
    // A leaving line is read just to empty it, until the client hangs up or its deadline comes.
    if (line.state != Line::State::Receiving)
        return;
    // Only the first byte sets the clock. Later ones don't renew it, so a client that drips must
    // still be done within forRequest.
    if (line.in.empty())
        line.since = Steady::now();
    line.in.append(room, static_cast<std::size_t>(count));
    Read(line);
}

void HttpServer::Read(Line& line)
{
    line.more = false;
    if (line.size == 0) {
        const std::size_t end = line.in.find("\r\n\r\n", line.looked);
        // Without an end, `end` is the largest number and the length counts instead, so a head
        // that never ends is refused too.
        if (std::min(end, line.in.size()) > mostHead)
            return Answer(line, {431}, true);
        if (end == std::string::npos) {
            // The last three bytes may be the start of the blank line that ends the head: after
            // 1000 bytes, the next search begins at 997.
            line.looked = line.in.size() - std::min<std::size_t>(line.in.size(), 3);
            return;
        }
        line.request = {};
        std::size_t body = 0;
        if (!ReadHead(std::string_view(line.in).substr(0, end), line.request, body, line.last))
            return Answer(line, {400}, true);
        if (body > mostBody)
            return Answer(line, {413}, true);
        line.size = end + 4 + body;
    }
    if (line.in.size() < line.size)
        return;
    const std::size_t head = line.in.find("\r\n\r\n", line.looked) + 4;
    line.request.body = line.in.substr(head, line.size - head);
    line.in.erase(0, line.size);
    line.in.shrink_to_fit();
    line.size = line.looked = 0;
    const HttpAnswer answer = Try([&] { return serve(line.request); });
    line.request = {};
    Answer(line, answer, line.last);
}

HttpAnswer HttpServer::Try(const std::function<HttpAnswer()>& answer) const
{
    try {
        return answer();
    } catch (const std::exception& error) {
        base::Log::Error(base::Concat("a request failed: ", error.what()));
        return {500};
    }
}

void HttpServer::Work(Line& line, const HttpAnswer& answer)
{
    line.Enter(Line::State::Working);
    // Takes no reference to the line, which may be gone before the work ends; `life` tells, and
    // finds it again.
    slow.Add([this, work = answer.work, life = std::weak_ptr(line.life)]() -> SlowWork::Finish {
        std::function<HttpAnswer()> finish;
        if (!life.expired()) {
            const HttpAnswer outcome = Try([&] {
                finish = work();
                return HttpAnswer();
            });
            if (!finish) // the work has failed
                finish = [outcome] { return outcome; };
        }
        // Called in the loop, where `lines` may be touched. A life that has ended locks to null,
        // which no line has, so its answer is dropped.
        return [this, finish, life] {
            const auto found = std::ranges::find(lines, life.lock(), [](const auto& one) { return one->life; });
            if (finish && found != lines.end() && (*found)->state == Line::State::Working)
                Answer(**found, Try(finish), (*found)->last);
        };
    });
}

void HttpServer::Answer(Line& line, const HttpAnswer& answer, bool last)
{
    // Stored before the work begins, as its answer reads it from the line.
    line.last = last;
    if (answer.work)
        return Work(line, answer);
    line.sent = 0;
    line.out = base::Concat("HTTP/1.1 ", answer.status, " ", Reason(answer.status),
        "\r\nContent-Length: ", answer.body.size(), answer.type.empty() ? "" : "\r\nContent-Type: ", answer.type,
        last ? "\r\nConnection: close" : "", "\r\n\r\n", answer.body);
    // Cuts head and body alike, counted from the first byte. The promised length no longer holds
    // then, so the line can't go on; with 0 nothing is left, and Expire closes it unsent.
    if (answer.cut) {
        line.out.resize(std::min(*answer.cut, line.out.size()));
        line.last = true;
    }
    line.until = Steady::now() + answer.delay;
    line.Enter(Line::State::Holding);
    if (answer.delay == 0ms)
        Expire(line);
}

void HttpServer::Send(Line& line)
{
    // Without MSG_NOSIGNAL a client that has hung up would end the whole process by SIGPIPE.
    const ssize_t count = send(line.socket, line.out.data() + line.sent, line.out.size() - line.sent, MSG_NOSIGNAL);
    if (count < 0) {
        if (errno != EAGAIN && errno != EINTR)
            line.state = Line::State::Closed;
        return;
    }
    // Each piece that is taken renews the time, so a slow reader isn't cut off while it goes on.
    line.since = Steady::now();
    line.sent += static_cast<std::size_t>(count);
    if (line.sent < line.out.size())
        return;
    line.out = std::string();
    if (line.last) {
        // Closed at once, the answer could get lost with what is still coming.
        shutdown(line.socket, SHUT_WR);
        line.in = std::string();
        return line.Enter(Line::State::Leaving);
    }
    line.Enter(Line::State::Receiving);
    // These bytes are here already, so poll won't report them. Run reads them in its next round;
    // reading them from here would nest one deeper for each waiting request.
    line.more = !line.in.empty();
}

void HttpServer::Expire(Line& line)
{
    if (line.state != Line::State::Holding || line.out.empty()) {
        line.state = Line::State::Closed;
        return;
    }
    line.Enter(Line::State::Sending);
    Send(line);
}

}
