#include "playserver/desk.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/calls.h"
#include "playserver/shop.h"

#include <filesystem>

namespace playserver
{

namespace
{

constexpr std::size_t mostGiven = 300, mostGivenBytes = 16 << 20;
constexpr std::int64_t rememberedFor = 300; // seconds; a client gives up after two minutes

// Clients may bring so many names that the server didn't know when it started: more than a game has.
constexpr std::uint32_t mostNewNames = 100'000;

}

Desk::Desk(Settings settings)
{
    world.clock = Clock(settings.clock);
    world.settings = std::move(settings);
    tests.SetClock(&world.clock);
}

bool Desk::Open(std::string& error)
{
    const std::string tables = world.settings.content + "/tables", hidden = tables + "/server";
    const bool open = world.definitions.Load(tables, error)
        && (!std::filesystem::exists(hidden) || world.hidden.Load(hidden, error))
        && world.accounts.Open(world.settings.data, error);
    if (const std::optional<std::string> looks = platform::ReadFile(ShopLooksFile(world)))
        world.shopLooks = Json::Parse(*looks).value_or(Json());
    world.sent.symbols = base::Symbol::Total() + mostNewNames;
    return open;
}

void Desk::SetAddress(std::string address)
{
    world.address = std::move(address);
}

std::string Desk::Serve(const Request& request, std::string& outcome)
{
    Json answer;
    std::optional<Given> done;
    try {
        const Account* account = nullptr;
        const Call& call = Admit(request, account);
        const Given asked{
            account ? account->id : 0, request.Number("request_id", -1), call.name, world.clock.Now(), {}};
        if (call.needs == Needs::Player)
            if (const Given* same = FindGiven(asked)) {
                outcome = "accepted again";
                return same->answer;
            }
        Visit visit(request, world, account);
        answer = call.handler(visit);
        if (std::optional<Account> changed = visit.TakeChanges(); changed) {
            if (!world.accounts.Keep(std::move(*changed)))
                throw Refusal("The account couldn't be kept");
            if (call.needs == Needs::Player)
                done = asked;
        }
        outcome = "accepted";
    } catch (const Denial& denial) {
        answer = Answer(denial);
        outcome = denial.message;
    } catch (const Refusal& refusal) {
        answer = Answer(refusal);
        outcome = refusal.reason;
        base::Log::Info(base::Concat("refused ", Shown(request.Text("call")), ": ", outcome));
    } catch (const std::exception& error) {
        base::Log::Error(base::Concat(Shown(request.Text("call")), " failed: ", error.what()));
        outcome = "The server made a mistake";
        answer = Answer(Refusal(outcome));
    }
    std::string text = answer.Write();
    if (done) {
        done->answer = text;
        Remember(std::move(*done));
    }
    return text;
}

// The call that is meant, and the account of whoever may make it.
const Call& Desk::Admit(const Request& request, const Account*& account)
{
    const Call* call = FindCall(request.Text("call"));
    if (!call || !call->handler)
        throw Refusal(base::Concat("Call not served: ", Shown(request.Text("call"))));
    const std::int64_t version = request.Number("mobile_client_version", request.Number("mcv", -1));
    if (version != -1 && version < world.settings.leastClientVersion)
        throw Refusal("This version is too old. Please update the game.", Fault::ClientOutdated);
    if (call->needs == Needs::Nobody)
        return *call;
    account = world.accounts.Find(request.Number("user_id"));
    if (!account || !account->Opens(request.Text("hash")))
        throw Refusal("This key doesn't open the account");
    if (call->needs == Needs::Account) // a game that has just started counts its requests anew
        std::erase_if(given, [=](const Given& one) { return one.account == account->id; });
    else if (request.Has("instance_id") && request.Number("instance_id") != account->session.current)
        throw Refusal("Outdated instance id");
    return *call;
}

const Desk::Given* Desk::FindGiven(const Given& wanted) const
{
    const auto found = std::find_if(given.begin(), given.end(), [&](const Given& one) {
        return one.account == wanted.account && one.requestId == wanted.requestId && wanted.requestId != -1
            && one.call == wanted.call && one.time + rememberedFor >= wanted.time;
    });
    return found == given.end() ? nullptr : &*found;
}

void Desk::Remember(Given answer)
{
    given.push_back(std::move(answer));
    std::size_t bytes = 0;
    for (const Given& one : given)
        bytes += one.answer.size();
    while (given.size() > mostGiven || (given.size() > 1 && bytes > mostGivenBytes)) {
        bytes -= given.front().answer.size();
        given.pop_front();
    }
}

}
