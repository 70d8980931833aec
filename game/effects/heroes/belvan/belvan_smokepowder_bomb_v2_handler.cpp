/*
 * A variant of the bomb that reads its charge from the key's data, with defaults for what is
 * absent.
 */
#include "game/effects/heroes/belvan/belvan_smokepowder_bomb_v2_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"

namespace game
{

BelvanBomb::Charge BelvanSmokepowderBombV2Handler::GetCharge() const
{
    return {SafeRead::Float(Data(), "wait_time"_sym, 3), SafeRead::Float(Data(), "aoe_radius"_sym, 150),
        SafeRead::Int(Data(), "graphic_id"_sym, 750), SafeRead::Float(Data(), "y_offset"_sym)};
}

Quad BelvanSmokepowderBombV2Handler::Damage() const
{
    // Asked for in Explode, so it follows the party's damage at that moment.
    return activeCampaign->UltimateDamageDPS() * SafeRead::Float(Data(), "damage_mult"_sym, 3);
}

}
