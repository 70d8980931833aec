/*
 * Counts attacks and answers true when the period is full. The period starts from the key's data
 * and is adjusted by effects on the upgrade that the key comes from.
 */
#include "game/effects/generic/every_attack_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void EveryAttackHandler::Init(EffectKey& key)
{
    upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    baseEvery = SafeRead::Int(key.Data(), "every_num_attacks"_sym);
    UpdatePeriod();
}

void EveryAttackHandler::UpdatePeriod()
{
    every = upgrade
        ? static_cast<std::int32_t>(upgrade->EffectKeys().GetEffectKeyValue("reduce_upgrade_every_num_attacks"_sym,
              "amount"_sym, baseEvery, EffectKeyCombineMode::Additive, controller->ControllerQueryParams()))
        : baseEvery;
}

bool EveryAttackHandler::ShouldActivate()
{
    // With a period of 3, the first two calls return false and the third returns true and starts
    // again at 0. A period of 1 or less makes each call return true.
    if (++count < every)
        return false;
    count = 0;
    // The period is read anew only here and in Init, so a change during a count takes effect from
    // the next round.
    UpdatePeriod();
    return true;
}

}
