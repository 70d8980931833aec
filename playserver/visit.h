#pragma once

#include "playserver/world.h"

namespace playserver
{

// One call on its way through the server: what was sent, the world, and the caller's account. What a call needs
// and doesn't find ends it with a Refusal, so that a handler reads like the good case.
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

    // The request
    std::int64_t GetNumber(std::string_view name) const;
    Json GetJson(std::string_view name) const; // a list or dictionary that was sent as text
    // For all JSON that clients send. Nothing, with the reason, when it can't be read or has too many new names.
    std::optional<Json> Parse(std::string_view text, std::string& error) const;
    // The record whose id was sent under this name: GetRecord("adventure", "adventure_id").
    const Json& GetRecord(std::string_view table, std::string_view name) const;

    // The account, with all that this call has changed so far. Only calls that need nobody must not ask.
    const Account& GetAccount() const { return draft ? *draft : *account; }
    const Party& GetParty() const; // the one that was sent as "game_instance_id"
    // Denies the call if `price` is higher than the one that the client showed (the call's "price"): the content may
    // have changed since the client started. The answer brings the new `records` of the `table`, also if the price is
    // lower now; none are needed where the client asks for new prices after each purchase.
    void CheckPrice(double price, std::string_view table = {}, Json::List records = {});
    void NeedAdmin() const; // refuses the call to all others

    // To be changed. All of it is kept when the call is accepted, and written before the answer goes out; nothing of it
    // when the call is refused or denied.
    Account& Change();
    Party& ChangeParty();
    void ChangeTo(Account other) { draft = std::move(other); } // for the call that lets somebody in

    std::optional<Account> TakeChanges() { return std::move(draft); }
    const Json& NewDefines() const { return newDefines; } // of what has become cheaper

private:
    const Account* account;
    std::optional<Account> draft;
    Json newDefines;
};

bool CostsMore(double price, double shown); // for sums, too, which are rounded

// Takes the price from an amount of the account, or denies the call: Spend(At(account.details, "red_rubies"_sym), 50).
void Spend(Json& amount, double price);
void Gain(Json& amount, std::int64_t more); // up to the largest number

}
