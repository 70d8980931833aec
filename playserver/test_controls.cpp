/*
 * Lets a test queue faults for coming calls with Expect, which Take hands out and uses up, move
 * the server's clock, and read back through Log the calls that Note wrote down.
 */
#include "playserver/test_controls.h"

#include "base/text.h"

namespace playserver
{

namespace
{

constexpr std::size_t mostNoted = 2000;

bool IsSecret(std::string_view name)
{
    return name == "hash" || name == "server_token" || name == "platform_user_id" || name == "password";
}

}

bool TestControls::Expect(const Json& wanted)
{
    Plan plan;
    plan.call = wanted.Read("call"_sym, std::string());
    plan.times = wanted.Read("times"_sym, plan.times);
    plan.drop = wanted.Read("drop"_sym, false);
    if (wanted.Has("cut"_sym))
        plan.cut = wanted.Read("cut"_sym, std::int64_t(0));
    plan.hang = wanted.Read("hang"_sym, false);
    plan.delay = wanted.Read("delay_ms"_sym, plan.delay);
    if (wanted.Has("answer"_sym))
        plan.text = wanted["answer"_sym].Write();
    else if (wanted.Has("raw"_sym))
        plan.text = wanted.Read("raw"_sym, std::string());
    // A plan without any effect is refused. A cut of 0 is an effect, since the optional is set: no
    // byte of the answer gets through.
    if (plan.times < 1 || plan.cut.value_or(0) < 0
        || !(plan.text || plan.drop || plan.cut || plan.hang || plan.delay > 0))
        return false;
    plans.push_back(std::move(plan));
    return true;
}

bool TestControls::MoveClock(const Json& move)
{
    if (!move.Has("now"_sym) && !move.Has("forward"_sym))
        return false;
    // A missing "now" stands for the clock's present time. If both are given they add up, so 1000
    // and 600 make 1600. SetClock must have come before.
    clock->Stop(move.Read("now"_sym, clock->Now()) + move.Read("forward"_sym, std::int64_t(0)));
    return true;
}

TestControls::Plan TestControls::Take(std::string_view call)
{
    const auto found = std::find_if(plans.begin(), plans.end(),
        [=](const Plan& plan) { return plan.call.empty() || base::EqualsIgnoringCase(plan.call, call); });
    if (found == plans.end())
        return {};
    // Copied first, since the erase below destroys the plan. One with times 2 serves two matching
    // calls, and the oldest match goes first.
    Plan plan = *found;
    if (--found->times == 0)
        plans.erase(found);
    return plan;
}

void TestControls::Note(const Request& request, std::string_view method, std::string_view outcome)
{
    Json entry, parameters = Json::Dictionary();
    for (const auto& [name, value] : request.All())
        parameters.Set(std::string_view(name), IsSecret(name) || value.size() > 4000 ? "…" : value);
    entry.Set("call"_sym, request.Text("call"));
    entry.Set("method"_sym, method);
    entry.Set("parameters"_sym, std::move(parameters));
    entry.Set("outcome"_sym, outcome);
    log.push_back(std::move(entry));
    if (log.size() > mostNoted)
        log.pop_front();
}

Json TestControls::Log() const
{
    return Json::List(log.begin(), log.end());
}

}
