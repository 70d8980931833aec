#pragma once

#include "playserver/test_controls.h"
#include "playserver/world.h"

namespace playserver
{

struct Call;

// The entrance for all calls: checks the caller, serves the call, and saves the changed account together with the
// answer, in case the answer gets lost on its way.
class Desk
{
public:
    explicit Desk(Settings settings);

    // Reads tables and accounts. False, with the reason, when the server can't work with them.
    bool Open(std::string& error);
    void SetAddress(std::string address);

    // Work to be done before Serve, see calls.h.
    std::optional<std::string> PasswordToCheck(const Request& request) const;

    // The answer's text. `outcome` becomes "accepted" or why it was refused.
    std::string Serve(const Request& request, std::string& outcome);

    const World& GetWorld() const { return world; }

    TestControls tests;

private:
    const Call& Admit(const Request& request, const Account*& account) const;
    void Keep(Account changed, const Account* caller, GivenAnswer answer);

    World world;
    // Limits of the log, so that callers can't fill the disk
    LineLimit strangers{.most = 1}; // whose calls weren't let in
    LineLimit players{.most = 20};
};

}
