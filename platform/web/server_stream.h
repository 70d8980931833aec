#pragma once

#include "base/forward.h"

#include <atomic>

namespace platform
{

// The bytes that go to a server and come from it. Only connecting waits, so it belongs on a thread of its own.
class ServerStream
{
public:
    // "https://server:port" encrypts and verifies, "http://server:port" doesn't; nothing of the web's protocol is used.
    // `authorities`: a file with certificates to trust instead of the system's.
    explicit ServerStream(const std::string& url, const std::string& authorities = {});
    ~ServerStream();
    ServerStream(const ServerStream&) = delete;
    ServerStream& operator=(const ServerStream&) = delete;

    bool Connect(const std::atomic<bool>& closed); // gives up at once when `closed` becomes true
    // How many bytes went or came: 0 when none can at present, nothing once the connection has ended.
    std::optional<std::size_t> Send(std::string_view bytes);
    std::optional<std::size_t> Receive(std::span<char> room);
    const std::string& Failure() const { return failure; } // why it has ended

private:
    std::optional<std::size_t> Count(int result, std::size_t count);

    void* curl;
    void* multi; // the connection lives in it
    std::string failure;
};

}
