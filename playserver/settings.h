#pragma once

#include "playserver/clock.h"

namespace playserver
{

// The settings of one server. Tests make their own, the program reads them from its command line.
struct Settings {
    std::uint16_t port = 0; // 0: any free one
    std::string data; // the folder of the accounts
    std::string content; // the folder with tables/ and mobile_assets/
    std::optional<std::int64_t> clock; // stands still at this Unix time until a test moves it
    std::string token; // required for a new account or a key; empty: not required
    bool Admits(std::string_view sentToken) const;

    std::string testToken; // opens the test controls; none without one
    std::vector<std::int64_t> admins; // accounts that may make the calls for developers
    bool IsAdmin(std::int64_t account) const { return std::ranges::find(admins, account) != admins.end(); }

    std::int64_t parent = 0; // ends with this process, which started it; 0: runs until it is stopped

    bool tutorial = false; // new accounts begin with it
    bool tableChecksums = false; // the client is to check each table by itself
    std::int64_t leastClientVersion = 0;
    std::int64_t offlineAfter = 120; // seconds without a save from which on a party is caught up
    std::int64_t gems = 0; // of both kinds, for new accounts
    std::int64_t late = 0; // milliseconds that each answer is held back, as by a slow network

    // The ends of the texts that checksums are made of. The client has the same settings.
    std::string savePhrase = "localplayserverchecksumtext";
    std::string chestPhrase = "localplayserverchestopeningtexts";
    std::string bossChestPhrase = "localplayserverbosschesttext";
};

// Reads the command line. An empty result comes with what to tell the user: the mistake, or the help that was asked
// for.
std::optional<Settings> ReadSettings(std::span<const std::string> arguments, std::string& message);

}
