/*
 * Speaks the websocket protocol as a client, on one thread per connection. That thread connects a
 * ServerStream, exchanges the HTTP headers in Agree, and then lets wslay turn bytes into messages
 * in Talk, pass by pass, until either side ends it. What comes is queued by Tell and fetched with
 * TakeNews; what goes is queued by Send and given to wslay by HandOver. These queues and the two
 * flags beside them are guarded by `lock`. Closed or Failed is the last news, after which Send
 * drops its text.
 */
#include "platform/web/web_socket_connection.h"

#include "base/codec.h"
#include "base/text.h"
#include "platform/web/server_stream.h"

#include <deque>
#include <mutex>
#include <thread>
#include <wslay/wslay.h>

namespace platform
{

namespace
{

using Clock = std::chrono::steady_clock;
using Kind = WebSocketConnection::News::Kind;

constexpr std::size_t longestMessage = 1 << 20;
constexpr std::size_t mostWaiting = 1 << 20; // unread bytes; then the server waits
constexpr std::size_t mostAnswers = 1000; // to a server that asks for signs of life and doesn't read them
constexpr std::size_t mostInAPass = 64 << 10; // bytes
constexpr std::size_t longestHeaders = 16 << 10;
constexpr std::chrono::seconds toAgree{15};
constexpr std::chrono::seconds toClose{3};
constexpr std::chrono::milliseconds pause{20};

bool IsEnd(Kind kind)
{
    return kind == Kind::Closed || kind == Kind::Failed;
}

// The server's proof that it speaks the websocket protocol: it must answer the client's key with this text.
std::string AnswerTo(const std::string& key)
{
    const std::string digest = base::Sha1(base::AsBytes(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"));
    // The Base64 covers the 20 bytes of the hash, not their hexadecimal digits, so these are
    // turned back first.
    return base::ToBase64(base::AsBytes(*base::FromHex(digest)));
}

}

// The thread's side of a connection. wslay's callbacks are static and get the Socket as their last
// argument.
struct WebSocketConnection::Socket {
    Socket(std::string_view address, std::string authorities);
    ~Socket();

    void Carry();
    std::string Agree(ServerStream& stream); // why it failed
    void Talk(ServerStream& stream);
    void HandOver(wslay_event_context* context);
    void Tell(Kind kind, std::string text = {}, std::uint16_t code = 0);
    bool MayRead(wslay_event_context* context);
    ssize_t Moved(wslay_event_context* context, std::optional<std::size_t> count);

    static ssize_t Receive(wslay_event_context*, std::uint8_t* data, std::size_t size, int, void* self);
    static ssize_t Send(wslay_event_context*, const std::uint8_t* data, std::size_t size, int, void* self);
    static int MakeMask(wslay_event_context*, std::uint8_t* data, std::size_t size, void*);
    static void Received(wslay_event_context*, const wslay_event_on_msg_recv_arg* message, void* self);

    const std::string address;
    const std::string authorities;
    // Ends the thread without a farewell to the server. Connect, Agree and Talk all watch it.
    std::atomic<bool> dropped{false};

    // For the thread only
    ServerStream* stream = nullptr;
    std::string early; // came together with the server's agreement
    std::string reason; // of the server's close
    std::size_t moved = 0; // bytes that went or came in this pass
    // Set as soon as the connection begins to close, from whichever side; when it has passed, the
    // thread stops waiting.
    std::optional<Clock::time_point> closeBy;

    std::mutex lock; // of all below
    std::deque<News> news;
    std::size_t waiting = 0; // bytes of news
    std::vector<std::string> unsent;
    bool isOpen = false;
    bool isClosing = false;

    std::thread thread; // last: it uses all others
};

WebSocketConnection::WebSocketConnection(std::string_view address, std::string authorities)
    : socket(std::make_unique<Socket>(address, std::move(authorities)))
{
}

WebSocketConnection::~WebSocketConnection() = default;

void WebSocketConnection::Send(std::string text)
{
    const std::lock_guard guard(socket->lock);
    // Text sent before Opened or after Close is dropped without a word.
    if (socket->isOpen && !socket->isClosing)
        socket->unsent.push_back(std::move(text));
}

void WebSocketConnection::Close()
{
    const std::lock_guard guard(socket->lock);
    socket->isClosing = true;
    // There is nobody yet to say goodbye to, so connecting just stops. An open connection is
    // closed by HandOver, behind the text that is still unsent.
    if (!socket->isOpen)
        socket->dropped = true;
}

std::optional<WebSocketConnection::News> WebSocketConnection::TakeNews()
{
    const std::lock_guard guard(socket->lock);
    while (!socket->news.empty()) {
        News next = std::move(socket->news.front());
        socket->news.pop_front();
        // Has to be the same sum that Tell added. If less were taken off, `waiting` would creep up
        // to its limit and reading would stop for good.
        socket->waiting -= sizeof(News) + next.text.size();
        // After Close the owner gets nothing but the end; messages in between are dropped, though
        // their bytes are still counted off.
        if (!socket->isClosing || IsEnd(next.kind))
            return next;
    }
    return {};
}

// --- The thread

WebSocketConnection::Socket::Socket(std::string_view address, std::string authorities)
    : address(address),
      authorities(std::move(authorities)),
      thread([this] { Carry(); })
{
}

WebSocketConnection::Socket::~Socket()
{
    dropped = true;
    thread.join();
}

void WebSocketConnection::Socket::Tell(Kind kind, std::string text, std::uint16_t code)
{
    const std::lock_guard guard(lock);
    // Changes together with the news, so an owner who has taken Opened can send at once.
    isOpen = !IsEnd(kind);
    // Counts the News itself too, so that a flood of empty messages also reaches the limit. The
    // size is read before the text is moved away.
    waiting += sizeof(News) + text.size();
    news.push_back({kind, std::move(text), code});
}

void WebSocketConnection::Socket::Carry()
{
    const bool isSecure = address.starts_with("wss://");
    if (!isSecure && !address.starts_with("ws://"))
        return Tell(Kind::Failed, "not the address of a websocket");
    ServerStream server((isSecure ? "https" : "http") + address.substr(address.find(':')), authorities);
    if (!server.Connect(dropped))
        return Tell(Kind::Failed, server.Failure());
    if (std::string failure = Agree(server); !failure.empty())
        return Tell(Kind::Failed, std::move(failure));
    // Before Talk, so that it precedes the first message.
    Tell(Kind::Opened);
    Talk(server);
}

std::string WebSocketConnection::Socket::Agree(ServerStream& server)
{
    const std::size_t host = address.find("://") + 3;
    const std::size_t path = std::min(address.find_first_of("/?", host), address.size());
    // New for each connection, so an old answer can't pass as the proof.
    const std::string key = base::ToBase64(base::AsBytes(base::RandomBytes(16)));
    std::string question = base::Concat("GET ", address.substr(path).starts_with('/') ? "" : "/", address.substr(path),
        " HTTP/1.1\r\nHost: ", address.substr(host, path - host),
        "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ", key,
        "\r\n\r\n");
    std::size_t end = early.npos;
    // Looks through the whole text after each pass, because the blank line may arrive in two
    // pieces. The size is checked before the next read, so a server can't send headers without
    // end.
    for (const auto giveUp = Clock::now() + toAgree; end == early.npos; end = early.find("\r\n\r\n")) {
        if (dropped || Clock::now() > giveUp || early.size() > longestHeaders)
            return "the server doesn't agree to a websocket";
        std::array<char, 4096> buffer;
        // The question may go in parts; once it is out, the loop just reads.
        const std::optional<std::size_t> sent = question.empty() ? 0 : server.Send(question);
        const std::optional<std::size_t> received = sent ? server.Receive(buffer) : std::nullopt;
        if (!received)
            return server.Failure();
        question.erase(0, *sent);
        early.append(buffer.data(), *received);
        if (*received == 0)
            std::this_thread::sleep_for(pause);
    }
    // The headers keep the line end of their last line. Behind the blank line the server may
    // already have sent frames, which stay in `early` for Receive.
    const std::string headers = early.substr(0, end + 2);
    early.erase(0, end + 4);
    if (!headers.starts_with("HTTP/1.1 101"))
        return "instead of a websocket the server answers "
            + headers.substr(0, std::min<std::size_t>(headers.find('\r'), 100));
    // Header names ignore case, but the proof must match exactly.
    for (const std::string_view line : base::Split(headers, "\r\n"))
        if (const std::size_t colon = line.find(':');
            colon != line.npos && base::ToLower(line.substr(0, colon)) == "sec-websocket-accept")
            return base::Trim(line.substr(colon + 1)) == AnswerTo(key) ? "" : "the server is no websocket's";
    return "the server is no websocket's";
}

void WebSocketConnection::Socket::Talk(ServerStream& server)
{
    stream = &server;
    // In wslay's order: the three empty places are for the single steps of a frame, while whole
    // messages go to Received.
    const wslay_event_callbacks callbacks{&Receive, &Send, &MakeMask, nullptr, nullptr, nullptr, &Received};
    wslay_event_context* context = nullptr;
    if (wslay_event_context_client_init(&context, &callbacks, this) != 0)
        return Tell(Kind::Failed, "no memory");
    const std::unique_ptr<wslay_event_context, decltype(&wslay_event_context_free)> owner(
        context, &wslay_event_context_free);
    wslay_event_config_set_max_recv_msg_length(context, longestMessage);

    bool lives = true;
    // wslay wants neither once both sides have said goodbye, and the loop ends by itself.
    while (lives && !dropped && (wslay_event_want_read(context) || wslay_event_want_write(context))) {
        moved = 0;
        HandOver(context);
        // Reads first: a peer that closes after its last message no longer takes ours.
        lives = wslay_event_recv(context) == 0 && wslay_event_send(context) == 0;
        // wslay stops reading after the server's close, or after a breach of the protocol. Its own
        // close frame still has to go out, for which there is a limited time.
        const bool isEnding = !wslay_event_get_read_enabled(context);
        if (isEnding && !closeBy)
            closeBy = Clock::now() + toClose;
        if (closeBy && Clock::now() > *closeBy)
            break;
        if (moved == 0)
            std::this_thread::sleep_for(pause);
    }
    // The order matters. A server often cuts the connection right after its close, so a close that
    // was received counts more than the failure of the stream. If ours got no answer in time,
    // reading is still enabled; if reading was disabled without a close from the server, it has
    // broken the protocol.
    if (dropped)
        Tell(Kind::Failed, "closed before it was open");
    else if (wslay_event_get_close_received(context))
        Tell(Kind::Closed, reason, wslay_event_get_status_code_received(context));
    else if (!server.Failure().empty())
        Tell(Kind::Failed, server.Failure());
    else if (lives && closeBy && wslay_event_get_read_enabled(context))
        Tell(Kind::Closed, "the server doesn't answer", WSLAY_CODE_ABNORMAL_CLOSURE);
    else
        Tell(Kind::Failed, "the server sends what no websocket may send");
}

void WebSocketConnection::Socket::HandOver(wslay_event_context* context)
{
    const std::lock_guard guard(lock);
    // Texts go in before the close, since wslay sends nothing that is queued behind one. It keeps
    // a copy of each message.
    for (const std::string& text : std::exchange(unsent, {})) {
        const wslay_event_msg message{WSLAY_TEXT_FRAME, base::AsBytes(text).data(), text.size()};
        wslay_event_queue_msg(context, &message);
    }
    // With `closeBy` set, the close is already under way and must not be queued twice.
    if (isClosing && !closeBy) {
        wslay_event_queue_close(context, WSLAY_CODE_NORMAL_CLOSURE, nullptr, 0);
        closeBy = Clock::now() + toClose;
    }
}

// Reading ends now and then, so that a server that never stops can't keep the thread from all else.
bool WebSocketConnection::Socket::MayRead(wslay_event_context* context)
{
    const std::lock_guard guard(lock);
    // While this is false, Receive reports that nothing is there. The bytes stay in the socket,
    // and in the end the server has to wait.
    return !dropped && moved < mostInAPass && waiting < mostWaiting
        && wslay_event_get_queued_msg_count(context) < mostAnswers;
}

ssize_t WebSocketConnection::Socket::Receive(
    wslay_event_context* context, std::uint8_t* data, std::size_t size, int, void* socket)
{
    Socket& self = *static_cast<Socket*>(socket);
    std::optional<std::size_t> count = 0;
    if (self.MayRead(context)) {
        // These bytes came before whatever the stream still holds, so they go first.
        if (self.early.empty())
            count = self.stream->Receive({reinterpret_cast<char*>(data), size});
        else {
            count = self.early.copy(reinterpret_cast<char*>(data), size);
            self.early.erase(0, *count);
        }
    }
    return self.Moved(context, count);
}

ssize_t WebSocketConnection::Socket::Send(
    wslay_event_context* context, const std::uint8_t* data, std::size_t size, int, void* socket)
{
    Socket& self = *static_cast<Socket*>(socket);
    return self.Moved(context, self.stream->Send({reinterpret_cast<const char*>(data), size}));
}

ssize_t WebSocketConnection::Socket::Moved(wslay_event_context* context, std::optional<std::size_t> count)
{
    // wslay wants -1 and a reason. With WOULDBLOCK its call still succeeds and the loop goes on;
    // with CALLBACK_FAILURE it fails, and Talk ends.
    if (!count || *count == 0) {
        wslay_event_set_error(context, count ? WSLAY_ERR_WOULDBLOCK : WSLAY_ERR_CALLBACK_FAILURE);
        return -1;
    }
    // Traffic in either direction spares the thread its pause.
    moved += *count;
    return static_cast<ssize_t>(*count);
}

int WebSocketConnection::Socket::MakeMask(wslay_event_context*, std::uint8_t* data, std::size_t size, void*)
{
    // The protocol demands that a client masks each frame with unpredictable bytes.
    const std::string bytes = base::RandomBytes(size);
    std::copy(bytes.begin(), bytes.end(), data);
    return 0;
}

void WebSocketConnection::Socket::Received(
    wslay_event_context*, const wslay_event_on_msg_recv_arg* message, void* socket)
{
    Socket& self = *static_cast<Socket*>(socket);
    // A copy, as the message belongs to wslay and is gone after this call.
    std::string text(reinterpret_cast<const char*>(message->msg), message->msg_length);
    // Pings and pongs match none of the cases; wslay answers pings by itself.
    if (message->opcode == WSLAY_TEXT_FRAME)
        self.Tell(Kind::Text, std::move(text));
    else if (message->opcode == WSLAY_BINARY_FRAME)
        self.Tell(Kind::Binary, std::move(text));
    else if (message->opcode == WSLAY_CONNECTION_CLOSE)
        self.reason = text.substr(std::min<std::size_t>(text.size(), 2)); // behind the code
}

}
