/*
 * Supplies the spirit form with numbers from the effect's data and, on each pass, sets the stacks
 * of the Centipede Net buff from the ultimate's cooldown.
 */
#include "game/effects/heroes/wizzik/wizzik_spirit_handler_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

WizzikSpiritHandlerV2::Version WizzikSpiritHandlerV2::GetVersion() const
{
    // The second argument is used when the data has no such entry.
    const auto read = [this](Symbol name, std::int32_t usual) { return SafeRead::Int(Data(), name, usual); };
    return {
        .Ultimate = read("wizzik_ult_attack_id"_sym, 605),
        .Graphic = read("spirit_graphic_id"_sym, 5477),
        .SecondsLeft = read("seconds_left_on_ult_to_remove_spirit"_sym, 10),
        .PackTactics = {read("pack_tactics_upgrade_id"_sym, 10680), read("pack_tactics_buff_effect_id"_sym, 1431)},
        .CentipedeNet = {read("centipede_net_upgrade_id"_sym, 10678), read("centipede_net_buff_effect_id"_sym, 1432)},
    };
}

void WizzikSpiritHandlerV2::GoOn()
{
    const AttackDef* const ultimate = hero->UltimateAttack();
    // The buff exists only while he has its upgrade, so there may be nothing to count on.
    EffectStacks* const stacks = CentipedeNet() ? CentipedeNet()->BaseEffectKey().Stacks() : nullptr;
    // This is the full cooldown, not the time left, in whole seconds: 150.8 gives 150 stacks.
    if (ultimate && stacks)
        stacks->SetStackCount(std::trunc(ultimate->CooldownTime()));
}

}
