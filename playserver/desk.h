#pragma once

#include "playserver/test_controls.h"
#include "playserver/world.h"

#include <deque>
#include <mutex>

namespace playserver
{

// Where every call arrives, from any thread, and is let in one at a time: checks who calls, does what is asked, keeps
// what has changed, and remembers the answer in case it gets lost on its way.
class Desk
{
public:
    explicit Desk(Settings settings);

    // Reads tables and accounts. False, with the reason, when the server can't work with them.
    bool Open(std::string& error);
    void SetAddress(std::string address);

    Json Serve(const Request& request);

    TestControls tests;

private:
    // A client sends a call again when no answer came. It gets the same answer, so that nothing is done twice.
    struct Given {
        std::int64_t account;
        std::int64_t requestId;
        std::string call;
        std::int64_t time;
        Json answer;
    };

    Json Answer(const Request& request);

    std::mutex one;
    World world;
    std::deque<Given> given;
};

}
