#pragma once

#include "playserver/sessions.h"

namespace playserver
{

// One party of an account.
struct Party {
    std::int64_t id = 0;
    std::int64_t saved = 0; // when its last save was accepted
    Json details; // its entry in the user details, less what is worked out when they are read
    Json unseen; // what it did while the player was away, until the player has seen it

    std::int64_t Adventure() const { return details.Read("current_adventure_id"_sym, std::int64_t(-1)); }
};

// What one player has. Secrets are kept as digests: nobody who reads the file can play as this player.
struct Account {
    std::int64_t id = 0;
    std::string device; // digest of the id that the client made up when it was installed
    std::vector<std::string> keys; // digests of the keys that open the account, newest first
    Session session;
    std::int64_t saved = 0;
    std::vector<std::int64_t> completed; // adventures whose objective was met once
    Json resetDetails; // of the last reset, until the player has seen them
    Json formations; // the line-ups that the player has stored, of all campaigns
    Json details; // the user details, less parties and what is worked out when they are read
    std::vector<Party> parties;

    Party* FindParty(std::int64_t id);
    const Party* FindParty(std::int64_t id) const { return const_cast<Account*>(this)->FindParty(id); }
    bool Opens(std::string_view key) const;
    std::string GiveKey(); // a new one; the oldest of many is forgotten
    std::int64_t Resets() const { return details["stats"_sym].Read("resets"_sym, std::int64_t(0)); }
};

// All accounts, each in a file named by its number.
class Accounts
{
public:
    // Makes the folder if need be. False, with the reason, when it can't be used. A broken file is left alone, and its
    // number isn't given to anybody else.
    bool Open(const std::string& folder, std::string& error);

    const Account* Find(std::int64_t id) const;
    const Account* FindByDevice(std::string_view deviceId) const;
    Account Make(std::string_view deviceId); // a new one, without details; it counts once it is kept

    // Writes the account and puts it in the place of the one with its number. False when the disk refuses: then
    // nothing has changed.
    bool Keep(Account account);

private:
    std::string folder;
    std::int64_t last = 0;
    std::vector<Account> accounts;
};

}
