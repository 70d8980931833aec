/*
 * Makes one strike spread from the monster that carries the effect: each monster in range is
 * stunned and takes a multiple of the ultimate damage, and the data decides whether the struck one
 * is hurt as well.
 */
#include "game/effects/heroes/sylvath/sylvath_tangling_scimitar.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void SylvathTanglingScimitar::AddEffect()
{
    Monster* const struck = OstvarsObjects::GetThisAs<Monster>(effectKey->Target());
    if (!struck)
        return;
    // With the fallback of 3, an ultimate damage of 200 deals 600 to each monster hit.
    const Quad damage = activeCampaign->UltimateDamageDPS() * SafeRead::Double(Data(), "aoe_damage_mult"_sym, 3);
    EffectDef* const stun
        = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "stun_effect_id"_sym));
    for (Monster* const monster :
        controller->GetArea().GetMonstersInRange(struck->Position(), SafeRead::Float(Data(), "aoe_radius"_sym, 100))) {
        // Without a definition for the stun the damage is still dealt.
        if (stun) {
            const auto effect = New<Effect>(controller, EffectSource(), stun, monster);
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
        // The struck monster is in range of itself, so it has to be left out here.
        if (monster != struck || SafeRead::Bool(Data(), "include_target_for_bud_damage"_sym))
            monster->DamageMonster(
                damage, MonsterDamageCategory::Other, EffectSource(), {.PopDamage = true, .IgnoreDebuffs = true});
    }
}

}
