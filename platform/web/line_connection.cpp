/*
 * Exchanges lines of text with a server on one thread per connection, which in turn sends what the
 * owner has queued, reads what has come, and rests for a moment when nothing was read. Owner and
 * thread meet in the fields behind the lock and in the atomic `closed`; the stream and the
 * unfinished line belong to the thread alone. When its loop ends, the thread leaves a reason in
 * `failure`. Destruction sets `closed` and then joins, so it lasts until the current pass is over.
 */
#include "platform/web/line_connection.h"

#include "base/text.h"
#include "platform/web/server_stream.h"

#include <mutex>
#include <thread>

namespace platform
{

namespace
{

constexpr std::size_t longestLine = 64 << 10;
constexpr std::size_t mostUnreadLines = 10'000; // the server waits until there is room
constexpr std::chrono::milliseconds pause{50};

}

struct LineConnection::Line {
    std::string url;
    std::atomic<bool> closed{false};
    std::thread thread;

    std::mutex lock; // of all below
    std::string unsent;
    std::vector<std::string> lines;
    std::optional<std::string> failure;

    // For the thread. Each returns the number of bytes, and nothing once the connection has ended.
    std::optional<std::size_t> Send(ServerStream& stream);
    std::optional<std::size_t> Receive(ServerStream& stream, std::string& begun);
};

LineConnection::LineConnection(std::string_view address) : line(std::make_shared<Line>())
{
    line->url = base::Replace(base::Replace(address, "tls://", "https://"), "tcp://", "http://");
    line->thread = std::thread(&Carry, std::ref(*line));
}

LineConnection::~LineConnection()
{
    line->closed = true;
    line->thread.join();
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
    ServerStream stream(line.url);
    std::string begun;
    for (bool lives = stream.Connect(line.closed); lives && !line.closed;) {
        const std::optional<std::size_t> sent = line.Send(stream);
        const std::optional<std::size_t> received = sent ? line.Receive(stream, begun) : std::nullopt;
        // Receive leaves just the unfinished line in `begun`, so a server that never ends its line
        // can't fill the memory.
        lives = received && begun.size() <= longestLine;
        if (received == 0u)
            std::this_thread::sleep_for(pause);
    }
    const std::lock_guard guard(line.lock);
    line.failure = stream.Failure().empty() ? "a line is too long" : stream.Failure();
}

std::optional<std::size_t> LineConnection::Line::Send(ServerStream& stream)
{
    const std::lock_guard guard(lock);
    if (unsent.empty())
        return 0;
    const std::optional<std::size_t> sent = stream.Send(unsent);
    // The socket may take a part; the rest stays in front for the next pass.
    unsent.erase(0, sent.value_or(0));
    return sent;
}

std::optional<std::size_t> LineConnection::Line::Receive(ServerStream& stream, std::string& begun)
{
    const auto isFull = [this] {
        const std::lock_guard guard(lock);
        return lines.size() >= mostUnreadLines;
    };
    // Reported like silence: the thread rests, and the bytes stay in the socket until TakeLines
    // has made room.
    if (isFull())
        return 0;
    std::array<char, 4096> buffer;
    const std::optional<std::size_t> count = stream.Receive(buffer);
    begun.append(buffer.data(), count.value_or(0));
    std::size_t from = 0;
    // From "ab\r\ncd" this takes "ab", and "cd" waits in `begun` for its end.
    for (std::size_t end; (end = begun.find('\n', from)) != begun.npos; from = end + 1) {
        std::string text = begun.substr(from, end - from);
        if (text.ends_with('\r'))
            text.pop_back();
        const std::lock_guard guard(lock);
        lines.push_back(std::move(text));
    }
    begun.erase(0, from);
    return count;
}

}
