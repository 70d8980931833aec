#pragma once

#include "base/object.h"

#include <memory>

namespace platform
{

// A websocket to a server. A thread of its own connects, writes and reads; all methods return at once. Whatever the
// server does, it ends with one message that says so, and holds a limited amount of memory.
// Nothing in the game makes one yet.
class WebSocketConnection : public base::Object
{
public:
    struct News {
        enum class Kind : std::uint8_t { Opened, Text, Binary, Closed, Failed };
        Kind kind;
        std::string text; // or why it ended
        std::uint16_t code = 0; // of a close
    };

    // "wss://server/path" encrypts and verifies the server, "ws://server/path" doesn't. `authorities`: a file with
    // certificates to trust instead of the system's.
    explicit WebSocketConnection(std::string_view address, std::string authorities = {});
    ~WebSocketConnection() override; // drops it

    void Send(std::string text); // ignored before it is open and after its end
    void Close(); // politely: only its end is news then, once the server has answered or after a few seconds
    std::optional<News> TakeNews(); // the next; the last is Closed or Failed

private:
    struct Socket;

    std::unique_ptr<Socket> socket;
};

}
