/*
 * Pays a monster's gold a second time for a kill by an arrow that has a follower. MonsterKilled
 * finds out how far the second arrow is, and the Bonus waits for it to be fired and to land, or
 * pays at once if that is over.
 */
#include "game/effects/heroes/shirvain/shirvain_double_tap_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/projectiles/hero_daggers_dash.h"

namespace game
{

namespace
{

// What an arrow in flight will earn. It pays also if the ability has ended meanwhile.
struct Bonus {
    OstvarsGameController& party;
    Quad gold;

    void Pay(const Target& target) const
    {
        // Payment may come long after the kill, so the party is checked again here.
        if (party.Inited())
            party.GetGooberManager().AddGoldGoobers(
                gold, {std::trunc(target.X()), std::trunc(target.Y())}, 3, 25, 70, 0, true);
    }
    void PayAfter(ShirvainArrow& second) const
    {
        // The target is held from now on, as the gold appears where it is when the arrow lands. An
        // arrow that is no longer active has landed, so waiting for OnDone would be in vain.
        const Ref<Target> target = second.GetTarget();
        if (second.Active())
            second.OnDone.Add(Bind(&party, [bonus = *this, target] { bonus.Pay(*target); }));
        else
            Pay(*target);
    }
};

}

void ShirvainDoubleTapHandler::AddEffect()
{
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&ShirvainDoubleTapHandler::MonsterKilled>(this));
}

void ShirvainDoubleTapHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& last, Quad gold)
{
    if (!last.HasFollower || !controller->Inited())
        return;
    const Bonus bonus{*controller, gold};
    auto* const first = dynamic_cast<ShirvainArrow*>(last.Projectile.Get());
    if (ShirvainArrow* const second = first ? first->NextArrow() : nullptr)
        bonus.PayAfter(*second);
    else if (!first || first->HasFiredAnotherArrow()) // both may land before the monster has fallen
        bonus.Pay(monster.TargetReference());
    else
        first->OnFiredNextArrow.Add(Bind(controller, [bonus](ShirvainArrow& fired) { bonus.PayAfter(fired); }));
}

}
