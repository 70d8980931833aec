/*
 * Keeps one count of points for each party in its sim context, where the handlers of Pazzu's
 * attacks share it.
 */
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

PazzuKiPoints& PazzuKiPoints::Of(OstvarsGameController& party)
{
    auto& points = party.GetSimContext().Get<PazzuKiPoints>();
    // SetCount needs the party for its stats, so it is set at each access.
    points.party = &party;
    return points;
}

void PazzuKiPoints::Add(std::int32_t amount)
{
    constexpr std::int32_t most = 60;
    SetCount(std::clamp(count + amount, 0, most));
}

void PazzuKiPoints::SetCount(std::int32_t to)
{
    // Changed fires only for a real change: adding 5 to 60 tells nobody.
    if (std::exchange(count, to) == to)
        return;
    party->GameInstance().StatHandler().SetStatMax("pazzu_maximum_ki_points"_sym, count);
    Changed();
}

}
