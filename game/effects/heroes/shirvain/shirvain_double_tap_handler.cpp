#include "game/effects/heroes/shirvain/shirvain_double_tap_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/projectiles/hero_daggers_dash.h"

namespace game
{

void ShirvainDoubleTapHandler::AddEffect()
{
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&ShirvainDoubleTapHandler::MonsterKilled>(this));
}

void ShirvainDoubleTapHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& last, Quad gold)
{
    auto* const first = dynamic_cast<ShirvainArrow*>(last.Projectile.Get());
    if (!controller->Inited() || !first || !first->IsInitialArrow() || !first->WillFireAnotherArrow())
        return;
    if (ShirvainArrow* const second = first->NextArrow())
        PayWhenDone(*second, gold);
    else if (first->HasFiredAnotherArrow())
        Pay(first->GetTarget()->Position(), gold);
    else
        first->OnFiredNextArrow.Add(Bind(this, [this, gold](ShirvainArrow& fired) { PayWhenDone(fired, gold); }));
}

void ShirvainDoubleTapHandler::PayWhenDone(ShirvainArrow& second, Quad gold)
{
    const Ref<Target> target = second.GetTarget();
    if (second.Active())
        second.OnDone.Add(Bind(this, [this, target, gold] { Pay(target->Position(), gold); }));
    else
        Pay(target->Position(), gold);
}

void ShirvainDoubleTapHandler::Pay(Vector2 place, Quad gold)
{
    if (controller->Inited())
        controller->GetGooberManager().AddGoldGoobers(
            gold, {std::trunc(place.x), std::trunc(place.y)}, 3, 25, 70, 0, true);
}

}
