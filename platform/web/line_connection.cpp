#include "platform/web/line_connection.h"

#include "base/text.h"

#include <atomic>
#include <curl/curl.h>
#include <mutex>
#include <thread>

namespace platform
{

namespace
{

constexpr std::size_t longestLine = 64 << 10;
constexpr std::size_t mostLines = 10'000; // that wait to be taken; then the server waits
constexpr std::chrono::milliseconds pause{50};

int StopIfClosed(void* closed, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return *static_cast<const std::atomic<bool>*>(closed) ? 1 : 0;
}

}

struct LineConnection::Line {
    std::string url;
    std::atomic<bool> closed{false};
    std::thread thread;

    std::mutex lock; // of all below
    std::string unsent;
    std::vector<std::string> lines;
    std::optional<std::string> failure;

    // For the thread. Each returns CURLE_AGAIN when nothing is left to do.
    CURLcode Send(CURL* curl);
    CURLcode Receive(CURL* curl, std::string& begun);
};

LineConnection::LineConnection(std::string_view address) : line(std::make_shared<Line>())
{
    curl_global_init(CURL_GLOBAL_DEFAULT); // counted
    // Only the handshake of the web's scheme is used, never its protocol.
    line->url = base::Replace(base::Replace(address, "tls://", "https://"), "tcp://", "http://");
    line->thread = std::thread(&Carry, std::ref(*line));
}

LineConnection::~LineConnection()
{
    line->closed = true;
    line->thread.join();
    curl_global_cleanup();
}

void LineConnection::Write(std::string_view text)
{
    const std::lock_guard guard(line->lock);
    line->unsent.append(text).append("\r\n");
}

std::vector<std::string> LineConnection::TakeLines()
{
    const std::lock_guard guard(line->lock);
    return std::exchange(line->lines, {});
}

std::optional<std::string> LineConnection::Failure() const
{
    const std::lock_guard guard(line->lock);
    return line->failure;
}

void LineConnection::Carry(Line& line)
{
    CURL* const curl = curl_easy_init();
    char reason[CURL_ERROR_SIZE] = {};
    const auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, line.url.c_str());
    set(CURLOPT_CONNECT_ONLY, 1L);
    set(CURLOPT_HTTPPROXYTUNNEL, 1L);
    set(CURLOPT_SSL_ENABLE_ALPN, 0L);
    set(CURLOPT_CONNECTTIMEOUT, 15L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // the game closes without waiting for a name server
    set(CURLOPT_XFERINFOFUNCTION, &StopIfClosed);
    set(CURLOPT_XFERINFODATA, &line.closed);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_ERRORBUFFER, reason);

    CURLcode result = curl_easy_perform(curl);
    for (std::string begun; result == CURLE_OK && !line.closed;) {
        result = line.Send(curl);
        if (result == CURLE_OK || result == CURLE_AGAIN)
            result = line.Receive(curl, begun);
        if (result == CURLE_AGAIN) {
            std::this_thread::sleep_for(pause);
            result = CURLE_OK;
        }
    }
    curl_easy_cleanup(curl);
    const std::lock_guard guard(line.lock);
    line.failure = reason[0] ? reason : curl_easy_strerror(result);
}

CURLcode LineConnection::Line::Send(CURL* curl)
{
    const std::lock_guard guard(lock);
    if (unsent.empty())
        return CURLE_AGAIN;
    std::size_t sent = 0;
    const CURLcode result = curl_easy_send(curl, unsent.data(), unsent.size(), &sent);
    unsent.erase(0, sent);
    return result;
}

CURLcode LineConnection::Line::Receive(CURL* curl, std::string& begun)
{
    const auto isFull = [this] {
        const std::lock_guard guard(lock);
        return lines.size() >= mostLines;
    };
    if (isFull())
        return CURLE_AGAIN;
    std::array<char, 4096> buffer;
    std::size_t count = 0;
    if (const CURLcode result = curl_easy_recv(curl, buffer.data(), buffer.size(), &count); result != CURLE_OK)
        return result;
    if (count == 0)
        return CURLE_GOT_NOTHING; // the server has closed it
    begun.append(buffer.data(), count);
    std::size_t from = 0;
    for (std::size_t end; (end = begun.find('\n', from)) != begun.npos; from = end + 1) {
        std::string text = begun.substr(from, end - from);
        if (text.ends_with('\r'))
            text.pop_back();
        const std::lock_guard guard(lock);
        lines.push_back(std::move(text));
    }
    begun.erase(0, from);
    return begun.size() > longestLine ? CURLE_RECV_ERROR : CURLE_OK;
}

}
