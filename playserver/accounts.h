#pragma once

#include "playserver/folder_lock.h"
#include "playserver/sessions.h"

#include <deque>

namespace playserver
{

// One party of an account.
struct Party {
    std::int64_t id = 0;
    std::int64_t saved = 0; // time of the last accepted save
    Json details; // entry in the user details, less what is worked out when they are read
    Json unseen; // what it did while the player was away, until the player has seen it
    // The last report of a time away: its "number", the "account_part" that came with it, and the "actions" that the
    // client was told.
    Json lastReport;
    std::int64_t begunBy = -1; // the client's number of the call that began its adventure

    // Whether a call with this number was made before that adventure, and only arrives now. Numbers grow; those far
    // below were counted anew.
    bool IsOfEarlierAdventure(std::int64_t request) const { return request < begunBy && request > begunBy - 1000; }
    std::int64_t Adventure() const { return details.Read("current_adventure_id"_sym, std::int64_t(-1)); }
};

// The answer to a call that changed the account.
struct GivenAnswer {
    std::int64_t request = 0; // the client's number of the call
    std::string call;
    std::string text;
};

// The account of one player. Secrets are kept as digests: nobody who reads the file can play as this player.
struct Account {
    std::int64_t id = 0;
    std::string device; // digest of the id that the client made up when it was installed
    std::vector<std::string> linked; // digests of the ids of other installations, which play this account too
    std::string email; // in small letters, for players who log in by themselves; others have none
    std::string password; // base::PasswordDigest
    std::vector<std::string> keys; // digests of the keys that open the account, the last used first
    Session session;
    std::int64_t saved = 0;
    std::vector<std::int64_t> completed; // adventures whose objective was met once
    // Adventures that were completed when they still opened others than today. What they opened stays open.
    std::vector<std::int64_t> completedEarly;
    Json resetDetails; // of the last reset, until the player has seen them
    // A client sends a call again when no answer came. It gets the same answer, so that nothing is done twice; the
    // newest stands last. They are written with the change itself, and go when another game takes the account over,
    // which counts its calls anew.
    std::vector<GivenAnswer> given;
    Json formations; // the line-ups that the player has stored, of all campaigns
    std::int64_t lastFormation = 0; // highest number given to one; cores may still name those that were deleted
    Json history; // the journal, oldest entry first: see history.h
    Json details; // the user details, less parties and what is worked out when they are read
    std::deque<Party> parties; // a new one leaves references to the others valid

    Party* FindParty(std::int64_t id);
    const Party* FindParty(std::int64_t id) const { return const_cast<Account*>(this)->FindParty(id); }
    bool Opens(std::string_view key) const;
    std::string GiveKey(); // a new one; of many the last is forgotten
    void PutFirst(std::string_view key); // one that opens the account
    const GivenAnswer* FindGiven(std::int64_t request, std::string_view call) const;
    // Whether the client has made such a call since, and this one only arrives now.
    bool HasLater(std::int64_t request, std::string_view call) const;
    // Forgets the oldest of many answers to the same call: a purchase may be asked about after a night full of saves.
    void Remember(GivenAnswer answer);
    void Leave(); // no installation finds it any more: each begins a new account
    std::int64_t Resets() const { return details["stats"_sym].Read("resets"_sym, std::int64_t(0)); }
};

// All accounts, each in a file named by its number: "7.json". Beside it "7-before.json" is the account as it was before
// its last change.
class Accounts
{
public:
    // Makes the folder if need be and takes it for this server alone. An account whose file is damaged goes on as its
    // copy says; the damaged file is kept under another name, and the log tells. False, with the reason, when the
    // folder can't be used or an account can't be read at all: its player must not begin anew unawares.
    bool Open(const std::string& folder, std::string& error);

    const std::vector<Account>& All() const { return accounts; }
    const Account* Find(std::int64_t id) const;
    const Account* FindByDevice(std::string_view deviceId) const;
    const Account* FindByEmail(std::string_view email) const;
    Account Make(std::string_view deviceId); // a new one, without details; it counts once it is kept

    // Writes the account and puts it in the place of the one with its number. False when the disk refuses or what was
    // written couldn't be read again: then nothing has changed.
    bool Keep(Account account);

private:
    bool Load(std::int64_t id, std::string& error);
    std::string PathOf(std::int64_t id, std::string_view ending) const;

    std::string folder;
    FolderLock lock;
    std::int64_t last = 0;
    std::vector<Account> accounts;
};

}
