#pragma once

#include "playserver/settings.h"

namespace playserver
{

// The play server as others on this machine see it: an address that answers. It listens to nobody from outside.
class Server
{
public:
    explicit Server(Settings settings);
    ~Server(); // stops it
    Server(const Server&) = delete;
    Server& operator=(const Server&) = delete;

    // False, with the reason, when it can't work with its folders or its port.
    bool Start(std::string& error);
    void Stop();
    void Wait(); // until it is stopped

    const std::string& Address() const; // "http://127.0.0.1:8600/", once it has started

private:
    struct Door;
    std::unique_ptr<Door> door;
};

}
