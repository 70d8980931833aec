/*
 * Tests the websocket client against small servers that speak raw bytes over loopback. A
 * SmallServer plays one scripted part for a Visitor in a thread of its own, while the test's
 * thread drives the client by running frames in PlayUntil. Listener turns the socket's events into
 * one line of text for the tests to compare. The server's destructor joins its thread, so a part
 * has to come to an end, often through a last Read or a failing Write that notices the client
 * leaving. The last test sends chat requests over an encrypted connection.
 */
#include "base/codec.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "game/server/chat_server_requests.h"
#include "game/server/chat_settings.h"
#include "game/server/server_web_socket.h"
#include "game/server/web_socket_message.h"
#include "tests/support/temporary_folder.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace game
{

namespace
{

// One visitor of the server, encrypted if there is a certificate.
struct Visitor {
    // A Visitor releases nothing itself; the thread of SmallServer closes this and frees secure
    // once the part is over.
    int wire;
    SSL* secure = nullptr;

    // Takes what one read gives, at most 4096 bytes, which need not be a whole frame. An error and
    // a closed connection both give an empty text, as a negative count is raised to 0.
    std::string Read() const
    {
        char room[4096];
        const auto got = secure ? SSL_read(secure, room, sizeof room) : read(wire, room, sizeof room);
        return {room, static_cast<std::size_t>(std::max<ssize_t>(got, 0))};
    }
    // Becomes false once the client is gone, which ends the flooding loops. Without MSG_NOSIGNAL a
    // send on a broken connection would raise SIGPIPE and end the whole test program.
    bool Write(std::string_view bytes) const
    {
        return secure ? SSL_write(secure, bytes.data(), static_cast<int>(bytes.size())) > 0
                      : send(wire, bytes.data(), bytes.size(), MSG_NOSIGNAL) > 0;
    }
    // Answers the handshake. The early bytes leave in the same write as the header, so the client
    // has to keep what follows the blank line and read it as frames.
    void Agree(std::string_view early = {}) const
    {
        const std::string question = Read();
        constexpr std::string_view name = "Sec-WebSocket-Key: ";
        // The key is 16 bytes in Base64, hence 24 characters. It is looked for in a single Read,
        // so the header has to arrive with that.
        const std::string key = question.substr(question.find(name) + name.size(), 24);
        // The websocket standard's proof is the SHA-1 of the key and this fixed text. Sha1 gives
        // hex digits, which have to become 20 bytes again before the Base64 step. The header's
        // name is sent in lower case, so the client must not insist on capitals.
        const std::string digest = base::Sha1(base::AsBytes(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"));
        Write(base::Concat("HTTP/1.1 101 Switching Protocols\r\nsec-websocket-accept: ",
            base::ToBase64(base::AsBytes(*base::FromHex(digest))), "\r\n\r\n", early));
    }
    std::string ReadText() const // masked, at most 64 KB
    {
        std::string frame, more;
        // Reads on until size bytes are there. If the client leaves earlier, zeros fill the rest,
        // so the indexes below stay inside the frame.
        const auto need = [&](std::size_t size) {
            while (frame.size() < size && !(more = Read()).empty())
                frame += more;
            frame.resize(std::max(frame.size(), size));
        };
        need(4);
        // A short frame has 2 bytes of header and 4 of mask, so its text starts at 6. The length
        // 126 says that two more bytes hold the real one: the text starts at 8, and the bytes 1
        // and 44 make 256 + 44 = 300.
        std::size_t start = 6, size = frame[1] & 127;
        if (size == 126) {
            start = 8;
            size = std::uint8_t(frame[2]) << 8 | std::uint8_t(frame[3]);
        }
        need(start + size);
        // Clients have to mask what they send. The mask is the four bytes before the text, used in
        // turn.
        for (std::size_t i = 0; i < size; ++i)
            frame[start + i] ^= frame[start - 4 + i % 4];
        return frame.substr(start, size);
    }
};

// A complete frame without a mask, as servers send them. The length has to fit into one byte, so
// the text must be shorter than 126 bytes. Frame(1, "buy") gives 81 03 in hex and the three
// letters.
std::string Frame(char kind, std::string_view text)
{
    return base::Concat(std::string{char(0x80 | kind), char(text.size())}, text);
}

// Plays a part for its only visitor, then hangs up.
struct SmallServer {
    SmallServer(std::function<void(Visitor&)> play, const std::string& certificate = {})
    {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in name{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof name;
        // No port is set, so the system picks a free one, which getsockname then reads for the
        // address.
        bind(listener, reinterpret_cast<sockaddr*>(&name), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&name), &size);
        // Done before the thread starts, so a client that is faster than accept waits in the queue
        // instead of being refused.
        listen(listener, 1);
        address = base::Concat(certificate.empty() ? "ws" : "wss", "://127.0.0.1:", ntohs(name.sin_port), "/chat?a=1");
        thread = std::thread([this, certificate, play = std::move(play)] {
            Visitor visitor{accept(listener, nullptr, nullptr)};
            if (certificate.empty())
                play(visitor);
            else {
                SSL_CTX* const context = SSL_CTX_new(TLS_server_method());
                SSL_CTX_use_certificate_file(context, certificate.c_str(), SSL_FILETYPE_PEM);
                SSL_CTX_use_PrivateKey_file(context, certificate.c_str(), SSL_FILETYPE_PEM);
                visitor.secure = SSL_new(context);
                SSL_set_fd(visitor.secure, visitor.wire);
                // If the client breaks off the handshake, the part is not played at all.
                if (SSL_accept(visitor.secure) == 1)
                    play(visitor);
                SSL_free(visitor.secure);
                SSL_CTX_free(context);
            }
            close(visitor.wire);
        });
    }
    ~SmallServer()
    {
        // Waits until the part is over. The thread also blocks in accept, so a server needs a
        // visitor before it can be destroyed.
        thread.join();
        close(listener);
    }
    int listener;
    std::string address;
    std::thread thread;
};

// Runs up to 2000 frames with pauses of 5 ms, some ten seconds. The condition is asked once more
// at the end, so it has to stay true once it is.
void PlayUntil(const std::function<bool()>& done)
{
    for (int i = 0; i < 2000 && !done(); ++i) {
        engine::EnterFrameManager::Instance().EnterFrame(0, 0);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_TRUE(done());
}

// Writes down what its socket tells.
struct Listener : base::Object {
    explicit Listener(const std::string& address) : socket(New<ServerWebSocket>(address))
    {
        // The callbacks are set before Open, so that no event can come ahead of them.
        socket->OnOpen = Bind(this, [this] { heard += "open "; });
        socket->OnMessage = Bind(this, [this](std::string_view text) {
            ++messages;
            heard.append(text.substr(0, 20)) += ' ';
        });
        socket->OnBinary = Bind(this, [this](std::size_t length) { heard += base::Concat(length, " bytes "); });
        socket->OnClosed = Bind(this, [this](std::uint16_t code, std::string_view reason) {
            heard += base::Concat("closed ", code, " ", reason);
            ended = true;
        });
        socket->OnError = Bind(this, [this](std::string_view reason) {
            heard += base::Concat("failed: ", reason);
            ended = true;
        });
        socket->Open();
    }
    Ref<ServerWebSocket> socket;
    // Written by the callbacks and read by the test without a lock, so the events have to arrive
    // on the thread that runs the frames.
    std::string heard;
    int messages = 0;
    bool ended = false;
};

TEST(ServerWebSocket, EndsWithWhateverServer)
{
    const std::string broken = "failed: the server sends what no websocket may send";
    const struct {
        std::function<void(Visitor&)> play;
        std::string heard;
    } cases[]{
        {[](Visitor& v) {
             v.Agree(Frame(1, "early") + Frame(2, "abc"));
             v.Write(Frame(9, "alive?"));
             // The client has to answer the ping with the same text. ReadText unmasks that answer
             // and it goes back as a message, which is how "alive?" gets heard. The close starts
             // with its code, 0F A0 in hex or 4000. The literal is split there because the b of
             // "bye" would count as another hex digit.
             v.Write(Frame(1, v.ReadText())
                 + Frame(8,
                     "\x0F\xA0"
                     "bye"));
             v.Read();
         },
            "open early 3 bytes alive? closed 4000 bye"},
        {[](Visitor& v) {
             v.Read();
             v.Write("HTTP/1.1 403 Forbidden\r\n\r\n");
         },
            "failed: instead of a websocket the server answers HTTP/1.1 403 Forbidden"},
        {[](Visitor& v) {
             v.Read();
             // Status 101 is not enough, as "sure" is not the proof that belongs to the client's
             // key.
             v.Write("HTTP/1.1 101 Fine\r\nSec-WebSocket-Accept: sure\r\n\r\n");
         },
            "failed: the server is no websocket's"},
        {[](Visitor& v) {
             // A header that does not end. The client has to give up by itself, which makes Write
             // fail and stops the loop.
             while (v.Write(std::string(1000, 'x')))
                 ;
         },
            "failed: the server doesn't agree to a websocket"},
        {[](Visitor& v) {
             // Announces 5 bytes, sends 2 and hangs up, so no message may be heard.
             v.Agree("\x81\x05"
                     "ab");
         },
            "open failed: the server has closed it"},
        {[](Visitor& v) {
             v.Agree(Frame(5, "unknown kind"));
             v.Read();
         },
            "open " + broken},
        {[](Visitor& v) {
             // The byte FF does not occur in UTF-8, which a text frame has to contain.
             v.Agree(Frame(1, "\xFF\xFF"));
             v.Read();
         },
            "open " + broken},
        {[](Visitor& v) {
             // The length byte 127 says that eight more bytes hold the length, here 2^44, or 16
             // TiB. The client has to refuse that from the header alone. The count of 10 keeps the
             // zeros, at which the literal would otherwise end.
             v.Agree(std::string("\x81\x7F\0\0\x10\0\0\0\0\0", 10) + "far too long");
             v.Read();
         },
            "open " + broken},
    };
    for (const auto& [play, heard] : cases) {
        SmallServer server(play);
        const Ref<Listener> listener = New<Listener>(server.address);
        PlayUntil([&] { return listener->ended; });
        EXPECT_EQ(listener->heard, heard);
        EXPECT_FALSE(listener->socket->IsOpen());
    }
}

TEST(ServerWebSocket, AFloodIsTakenInPortions)
{
    // It never reads either, nor answers the close.
    SmallServer server([](Visitor& v) {
        v.Agree();
        std::string flood;
        // One round is a message, a ping and a pong, 5 + 2 + 2 = 9 bytes, so a write offers 1000
        // messages in 9000 bytes.
        for (int i = 0; i < 1000; ++i)
            flood += Frame(1, "buy") + Frame(9, "") + Frame(10, "");
        while (v.Write(flood))
            ;
    });
    const Ref<Listener> listener = New<Listener>(server.address);
    PlayUntil([&] { return listener->messages > 500; });
    const int before = listener->messages;
    // However many messages wait, a single frame may hand out no more than 50.
    engine::EnterFrameManager::Instance().EnterFrame(0, 0);
    EXPECT_LE(listener->messages, before + 50);
    listener->socket->Close();
    PlayUntil([&] { return listener->ended; });
    // 1006 stands for an end without a close frame from the other side, and this server sends
    // none.
    EXPECT_THAT(listener->heard, testing::HasSubstr("closed 1006"));
}

TEST(ServerWebSocket, LongMessagesComeOneByOne)
{
    SmallServer server([](Visitor& v) {
        v.Agree();
        const std::string text(100'000, 'x');
        // The last three length bytes, 01 86 A0, are 100,000 in hex.
        const std::string frame = std::string("\x81\x7F\0\0\0\0\0\x01\x86\xA0", 10) + text;
        for (int i = 0; i < 4; ++i)
            v.Write(frame);
        v.Read();
    });
    const Ref<Listener> listener = New<Listener>(server.address);
    PlayUntil([&] { return listener->socket->IsOpen(); });
    std::this_thread::sleep_for(std::chrono::milliseconds(100)); // so that several wait
    int before = 0;
    // Asked once before each frame, so no more than one message may have been added since the last
    // time.
    PlayUntil([&] {
        EXPECT_LE(listener->messages, before + 1);
        before = listener->messages;
        return before == 4;
    });
    listener->socket->Close();
    PlayUntil([&] { return listener->ended; });
}

TEST(ServerWebSocket, EndsWhenNobodyListensAnyMore)
{
    // Atomic because the server's thread sets it, and declared before the server so that it still
    // exists when that thread is joined.
    std::atomic<bool> ended = false;
    SmallServer server([&](Visitor& v) {
        v.Agree();
        v.Read();
        ended = true;
    });
    Ref<Listener> listener = New<Listener>(server.address);
    PlayUntil([&] { return listener->socket->IsOpen(); });
    // The socket is not closed, just given up. The server's Read returns when the client hangs up,
    // so the test passes if losing its owner ends the connection.
    listener = nullptr;
    base::Object::Sweep();
    PlayUntil([&] { return ended.load(); });
}

TEST(ServerWebSocket, OnlyATrustedServerGetsThePlayersKey)
{
    const TemporaryFolder folder;
    const std::string certificate = folder.Path() + "/both.pem";
    ASSERT_EQ(std::system(base::Concat("openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes -days 2 "
                                       "-subj /CN=test -addext subjectAltName=IP:127.0.0.1 -keyout ",
                  folder.Path(), "/key.pem -out ", folder.Path(), "/certificate.pem 2>/dev/null && cat ", folder.Path(),
                  "/key.pem ", folder.Path(), "/certificate.pem >", certificate)
                      .c_str()),
        0);
    ChatSettings::Instance().SocketHash = "key";
    for (const bool trusted : {false, true}) {
        // Written by the server's thread and read after the inner block, whose end joins that
        // thread.
        std::string received;
        {
            SmallServer server(
                [&](Visitor& v) {
                    v.Agree();
                    received = v.ReadText();
                    v.Write(Frame(1, R"({"message_id":1,"type":"rooms"})"));
                    v.Read();
                    v.Write(Frame(8, "\x03\xE8"));
                },
                certificate);
            const Ref<ChatServerRequests> chat = New<ChatServerRequests>();
            std::string heard;
            bool ended = false;
            const auto answered = [&](WebSocketMessage& message) {
                heard += message.Type;
                chat->Disconnect();
            };
            // Given the certificate, the client connects, asks for the rooms, gets the answer and
            // disconnects; the server's 03 E8 is 1000, hence "rooms 1000". Without it the
            // handshake fails, the part is not played, received stays empty and the code is 0.
            chat->Connect(New<ServerWebSocket>(server.address, trusted ? certificate : ""),
                Bind(chat, [&] { chat->GetChatRooms(Bind(chat, answered)); }), Bind(chat, [&](std::uint16_t code) {
                    heard += base::Concat(" ", code);
                    ended = true;
                }));
            PlayUntil([&] { return ended; });
            EXPECT_EQ(heard, trusted ? "rooms 1000" : " 0");
        }
        EXPECT_EQ(received.find(R"("hash":"key")") != received.npos, trusted) << received;
    }
}

}

}
