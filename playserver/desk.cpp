#include "playserver/desk.h"

#include "base/log.h"
#include "base/text.h"
#include "playserver/calls.h"

namespace playserver
{

namespace
{

constexpr std::size_t mostGiven = 300;
constexpr std::int64_t rememberedFor = 300; // seconds; a client gives up after two minutes

}

Desk::Desk(Settings settings)
{
    world.clock = Clock(settings.clock);
    world.settings = std::move(settings);
    tests.SetClock(&world.clock, &one);
}

bool Desk::Open(std::string& error)
{
    return world.definitions.Load(world.settings.content + "/tables", error)
        && world.accounts.Open(world.settings.data, error);
}

void Desk::SetAddress(std::string address)
{
    world.address = std::move(address);
}

Json Desk::Serve(const Request& request)
{
    const std::scoped_lock lock(one);
    Json answer;
    try {
        answer = Answer(request);
    } catch (const std::exception& error) {
        base::Log::Error(base::Concat(request.Text("call"), " failed: ", error.what()));
        answer = Refuse("The server made a mistake");
    }
    if (!IsAccepted(answer))
        base::Log::Info(
            base::Concat("refused ", request.Text("call"), ": ", answer.Read("failure_reason"_sym, std::string())));
    return answer;
}

Json Desk::Answer(const Request& request)
{
    const std::string name = request.Text("call");
    const Call* call = FindCall(name);
    if (!call)
        return Refuse(base::Concat("Call not served: ", name));
    const std::int64_t version = request.Number("mobile_client_version", request.Number("mcv", -1));
    if (version != -1 && version < world.settings.leastClientVersion)
        return Refuse("This version is too old. Please update the game.", Fault::ClientOutdated);

    const std::int64_t id = call->needs == Needs::Nobody ? 0 : request.Number("user_id");
    const std::int64_t requestId = request.Number("request_id", -1);
    const Account* account = nullptr;
    if (call->needs != Needs::Nobody) {
        account = world.accounts.Find(id);
        if (!account || !account->Opens(request.Text("hash")))
            return Refuse("This key doesn't open the account");
    }
    const auto isOld = [&](const Given& one) {
        // A game that has just started counts its requests anew.
        return one.time + rememberedFor < world.clock.Now() || (call->needs == Needs::Account && one.account == id);
    };
    std::erase_if(given, isOld);
    if (call->needs == Needs::Player) {
        if (request.Has("instance_id") && request.Number("instance_id") != account->session.current)
            return Refuse("Outdated instance id");
        for (const Given& one : given)
            if (one.account == id && one.requestId == requestId && requestId != -1 && one.call == call->name)
                return one.answer;
    }

    Visit visit(request, world, account);
    Json answer = call->handler(visit);
    if (!IsAccepted(answer))
        return answer;
    std::optional<Account> changed = visit.TakeChanges();
    if (changed && !world.accounts.Keep(std::move(*changed)))
        return Refuse("The account couldn't be written");
    if (call->needs == Needs::Player) {
        given.push_back({id, requestId, std::string(call->name), world.clock.Now(), answer});
        if (given.size() > mostGiven)
            given.pop_front();
    }
    return answer;
}

}
