/*
 * Shows, opens and closes the time gates of an account. Handlers that succeed answer through Tell,
 * which reads the account after the change, so gates and favors are told as they are now.
 */
#include "playserver/calls.h"
#include "playserver/favors.h"
#include "playserver/gates.h"

namespace playserver
{

namespace
{

Json Tell(const Visit& visit)
{
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    TellGates(visit.world, visit.GetAccount(), answer);
    answer.Set("reset_currencies"_sym, Favors(visit.world, visit.GetAccount()));
    return answer;
}

}

Json GetTimeGateDetails(Visit& visit)
{
    return Tell(visit);
}

Json OpenTimeGate(Visit& visit)
{
    OpenGate(visit.world, visit.Change(), visit.GetNumber("valdrun_id"));
    return Tell(visit);
}

Json CloseTimeGate(Visit& visit)
{
    const Json& gate = CurrentGate(visit.world, visit.GetAccount());
    const auto isInside = [&](const Party& party) { return Json(party.Adventure()) == gate["adventure_id"_sym]; };
    // Comes before the parties are compared, as there is no adventure to compare with when no gate
    // is open.
    if (gate.IsNothing())
        throw Denial("This gate has closed by itself");
    if (std::ranges::any_of(visit.GetAccount().parties, isInside))
        throw Denial("Come back out before you close the gate");
    CloseGate(visit.world, visit.Change());
    // Needs the gate closed already, and runs before Tell so that the answer shows its effects.
    Json::List actions = ConsoleForClosedGates(visit.world, visit.Change());
    Json answer = Tell(visit);
    answer.Set("actions"_sym, std::move(actions));
    return answer;
}

// Free gates open only on weekends, never by a call.
Json CreateManualTimeGate(Visit&)
{
    throw Denial("Orvannis opens the gates on Friday, and not before");
}

}
