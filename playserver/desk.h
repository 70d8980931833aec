#pragma once

#include "playserver/test_controls.h"
#include "playserver/world.h"

#include <deque>

namespace playserver
{

struct Call;

// Where every call arrives: checks who calls, does what is asked, keeps what has changed, and remembers the answer in
// case it gets lost on its way.
class Desk
{
public:
    explicit Desk(Settings settings);

    // Reads tables and accounts. False, with the reason, when the server can't work with them.
    bool Open(std::string& error);
    void SetAddress(std::string address);

    // The answer's text. `outcome` becomes "accepted" or why it was refused.
    std::string Serve(const Request& request, std::string& outcome);

    TestControls tests;

private:
    // A client sends a call again when no answer came. If the call has changed something it gets the same answer, so
    // that nothing is done twice.
    struct Given {
        std::int64_t account;
        std::int64_t requestId;
        std::string_view call;
        std::int64_t time;
        std::string answer;
    };

    const Call& Admit(const Request& request, const Account*& account);
    const Given* FindGiven(const Given& wanted) const;
    void Remember(Given answer);

    World world;
    std::deque<Given> given;
};

}
