#pragma once

#include "playserver/world.h"

// What clients can ask. To serve one more call:
//   1. write it in the source of its group:    Json ClaimFreeItem(Visit& visit) { … return Accept(); }
//   2. name it in this list of that group:     Handler ClaimFreeItem;
//   3. give it its row in calls.cpp:           {"claimfreeitem", ClaimFreeItem},
namespace playserver
{

// One call on its way through the server.
class Visit
{
public:
    Visit(const Request& request, World& world, const Account* account)
        : request(request),
          world(world),
          account(account)
    {
    }

    const Request& request;
    World& world;

    // Who calls. Only calls that need nobody must not ask.
    const Account& GetAccount() const { return draft ? *draft : *account; }

    // The account to be changed. It is kept when the call is accepted, and written before the answer goes out; what a
    // refused call did is forgotten.
    Account& Change()
    {
        if (!draft)
            draft = *account;
        return *draft;
    }
    // For the call that lets somebody in.
    void ChangeTo(Account other) { draft = std::move(other); }

    std::optional<Account> TakeChanges() { return std::move(draft); }

private:
    const Account* account;
    std::optional<Account> draft;
};

using Handler = Json(Visit& visit);

// Whom a call needs: nobody, the account's key, or the one game that plays the account now.
enum class Needs : std::uint8_t { Nobody, Account, Player };

struct Call {
    std::string_view name; // compared without regard to case
    Handler* handler;
    Needs needs = Needs::Player;
};

// Nothing where there is no such call.
const Call* FindCall(std::string_view name);
std::span<const Call> AllCalls();

// start_calls.cpp: from the first question to the running game
Handler GetPlayServerForDefinitions, GetDefinitions, GetUserDetailsFromPlatformId, InitializeMobileSession,
    GetUserDetails, GetUserGameInstance;

// save_calls.cpp: what the game has done by itself
Handler SaveUserDetails, GetUnseenOfflineProgress, SetSeenOfflineProgress;

// adventure_calls.cpp: ending one adventure and beginning the next
Handler SoftReset, GetCampaignDetails, SeenResetDetails, SetCurrentObjective;

// party_calls.cpp: what a party is called, and the line-ups that it can be given
Handler SaveInstanceName, SaveFormation, DeleteFormationSave, GetAllFormationSaves;

// blessing_calls.cpp: what reset currency buys
Handler PurchaseResetUpgrade, ResetResetUpgrades;

// notice_calls.cpp: what the server only takes note of
Handler Noted;

}
