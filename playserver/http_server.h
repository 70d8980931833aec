#pragma once

#include "playserver/slow_work.h"

#include <atomic>
#include <chrono>

namespace playserver
{

struct HttpRequest {
    std::string method;
    std::string path; // escapes are undone
    std::string query; // as it was sent
    std::vector<std::pair<std::string, std::string>> headers; // names in lower case
    std::string body;

    std::string_view Header(std::string_view name) const; // empty where there is none
};

struct HttpAnswer {
    int status = 200;
    std::string type = {};
    std::string body = {};
    std::chrono::milliseconds delay{0}; // time to wait before the answer is sent
    std::optional<std::size_t> cut = {}; // the line is cut after so many bytes

    // Slow work that must be done before there is an answer: it runs on another thread, one piece after the other. What
    // it returns runs on the server's own thread again and gives the answer.
    std::function<std::function<HttpAnswer()>()> work = {};
};

// Answers programs on this machine over HTTP. One thread reads all lines at once, so a slow one keeps nobody waiting.
// Lines, bytes and times are limited; when there are too many, the line that has waited longest is cut.
class HttpServer
{
public:
    using Serve = std::function<HttpAnswer(const HttpRequest&)>;

    explicit HttpServer(Serve serve);
    ~HttpServer();
    HttpServer(const HttpServer&) = delete;
    HttpServer& operator=(const HttpServer&) = delete;

    // Listens on 127.0.0.1; port 0 takes any free one. Returns the port, or 0 when it can't be had.
    std::uint16_t Open(std::uint16_t port);
    void Run(); // until Stop
    void Stop(); // any thread may call

private:
    using Time = std::chrono::steady_clock::time_point;
    struct Line;

    void Accept();
    void Handle(Line& line, bool moved);
    void Receive(Line& line);
    void Read(Line& line);
    HttpAnswer Try(const std::function<HttpAnswer()>& answer) const;
    void Work(Line& line, const HttpAnswer& answer);
    void Answer(Line& line, const HttpAnswer& answer, bool last);
    void Send(Line& line);
    void Expire(Line& line);
    void Wake();
    void MakeRoom();
    void CutOldest();

    const Serve serve;
    int listener = -1;
    int waker[2] = {-1, -1}; // a pipe: a byte in it ends a wait
    std::atomic<bool> stopping = false;
    std::vector<std::unique_ptr<Line>> lines;
    SlowWork slow{[this] { Wake(); }};
};

}
