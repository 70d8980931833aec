/*
 * Takes a request through its whole life: Admit finds the call and checks its caller, the call's
 * handler works on a Visit, and Keep saves the changed account before the answer goes out.
 * Refusals and errors are thrown from wherever they arise and become answers in Serve, which also
 * logs them within limits. Open has to succeed before calls are served, because they need its
 * tables and accounts.
 */
#include "playserver/desk.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/calls.h"
#include "playserver/shop.h"

#include <filesystem>

namespace playserver
{

Desk::Desk(Settings settings)
{
    // Has to come before the next line, which moves the settings away.
    world.clock = Clock(settings.clock);
    world.settings = std::move(settings);
    // The address of this object's own clock, so it holds as long as this Desk stays where it is.
    tests.SetClock(&world.clock);
}

bool Desk::Open(std::string& error)
{
    const std::string tables = world.settings.content + "/tables", hidden = tables + "/server";
    // The hidden tables may be missing, but a folder that exists has to load. Accounts are opened
    // only after the tables have been read.
    const bool open = world.definitions.Load(tables, error)
        && (!std::filesystem::exists(hidden) || world.hidden.Load(hidden, error))
        && world.accounts.Open(world.settings.data, error);
    // Looks are optional: a file that can't be read or parsed doesn't keep the server from
    // opening.
    if (const std::optional<std::string> looks = platform::ReadFile(ShopLooksFile(world)))
        world.shopLooks = Json::Parse(*looks).value_or(Json());
    return open;
}

void Desk::SetAddress(std::string address)
{
    world.address = std::move(address);
}

std::optional<std::string> Desk::PasswordToCheck(const Request& request) const
{
    // Without the namespace the name would find this method instead of the function.
    return playserver::PasswordToCheck(world, request);
}

std::string Desk::Serve(const Request& request, std::string& outcome)
{
    Json answer;
    const Call* call = nullptr; // once it is let in
    try {
        const Account* account = nullptr;
        call = &Admit(request, account);
        const std::int64_t number = request.Number("request_id", -1);
        const bool isRemembered = call->needs == Needs::Player && number != -1;
        // Comes before the handler, so a repeated request doesn't take effect twice: if number 7
        // arrives again for the same call, the text stored for it is returned.
        if (const GivenAnswer* const same = isRemembered ? account->FindGiven(number, call->name) : nullptr) {
            outcome = "accepted again";
            return same->text;
        }
        Visit visit(request, world, account);
        answer = call->handler(visit);
        if (!visit.NewDefines().IsNothing())
            answer.Set("defines"_sym, visit.NewDefines());
        // The text is written once, so that the stored answer and the sent one are the same. If
        // Keep can't save, it throws, and the client gets a refusal instead of this text.
        if (std::optional<Account> changed = visit.TakeChanges()) {
            std::string text = answer.Write();
            Keep(std::move(*changed), isRemembered ? account : nullptr, {number, std::string(call->name), text});
            outcome = "accepted";
            return text;
        }
        outcome = "accepted";
    } catch (const Denial& denial) {
        answer = Answer(denial);
        outcome = denial.message;
    } catch (const Refusal& refusal) {
        answer = Answer(refusal);
        outcome = refusal.reason;
        std::string line = base::Concat("refused ", Shown(request.Text("call")), ": ", outcome);
        // `call` is set when Admit returns, so null here means that the caller wasn't let in.
        if ((call ? players : strangers).Admits(line))
            base::Log::Info(line);
    } catch (const std::exception& error) {
        std::string line = base::Concat(Shown(request.Text("call")), " failed: ", error.what());
        if (players.Admits(line))
            base::Log::Error(line);
        // The client gets this general sentence; what really failed stands in the log alone.
        outcome = "The server made a mistake";
        answer = Answer(Refusal(outcome));
    }
    return answer.Write();
}

// The answer is remembered in the caller's account, which is mostly the changed one. Without a caller it isn't
// remembered.
void Desk::Keep(Account changed, const Account* caller, GivenAnswer answer)
{
    // The caller is const, so his account is copied to take the answer if the call changed someone
    // else's. If account 1 changes account 5, both are saved: 5 with the change, 1 with the
    // answer.
    std::optional<Account> other;
    if (caller && caller->id != changed.id)
        other = *caller;
    // Before saving, so that in the usual case a single write holds both the change and the
    // answer.
    if (caller)
        (other ? *other : changed).Remember(std::move(answer));
    if (!world.accounts.Keep(std::move(changed)) || (other && !world.accounts.Keep(std::move(*other))))
        throw Refusal("The play server can't write your account. Its disk may be full.");
}

// The call that is meant, and the account of its caller, if he may make it. Throws otherwise.
const Call& Desk::Admit(const Request& request, const Account*& account) const
{
    const Call* call = FindCall(request.Text("call"));
    if (!call)
        throw Refusal(base::Concat("Call not served: ", Shown(request.Text("call"))));
    // The second key is read where the first is missing. A request with neither counts as -1 and
    // skips the check.
    const std::int64_t version = request.Number("mobile_client_version", request.Number("mcv", -1));
    if (version != -1 && version < world.settings.leastClientVersion)
        throw Refusal("This version is too old. Please update the game.", Fault::ClientOutdated);
    const Account* const named = world.accounts.Find(request.Number("user_id"));
    const bool hasKey = call->needs != Needs::Nobody && named && named->Opens(request.Text("hash"));
    // A game that the launcher starts has a key, and may be too old to know of tokens.
    if (call->needs == Needs::Token && !hasKey && !world.settings.Admits(request.Text("server_token")))
        throw Refusal(std::string(needsToken));
    // These calls leave `account` null, even if the request came with a key that fits.
    if (call->needs < Needs::Account)
        return *call;
    account = named;
    // An unknown user and a wrong key get the same refusal, as both leave hasKey false.
    if (!hasKey)
        throw Refusal("This key doesn't open the account");
    // A request that names no instance passes; one that names another than the current is refused.
    if (call->needs == Needs::Player && request.Has("instance_id")
        && request.Number("instance_id") != account->session.current)
        throw Refusal("Outdated instance id");
    return *call;
}

}
