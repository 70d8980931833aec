/*
 * When the damage of a hero's attack has been calculated, predicts whether it kills a target, and
 * if not, applies an effect to the attacking hero. ApplyEffects looks up the effect by its ID and
 * subscribes only if it exists, so the handler can use the definition without a check.
 */
#include "game/rules/active/hero_effect_on_attack.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/target_info.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

HeroEffectOnAttack::HeroEffectOnAttack(const Json& details) : effectID(SafeRead::Int(details, "effect_key"_sym)) { }

void HeroEffectOnAttack::ApplyEffects(OstvarsGameController& controller)
{
    effectDef = OstvarsGameDataSet::Instance().GetEffectDefByID(effectID);
    if (effectDef)
        listen(controller.ActiveCampaign().EventDispatcher().HeroAttackDamageCalculated,
            Bind<&HeroEffectOnAttack::HeroAttackStarted>(this));
    else
        base::Log::Warning(base::Concat("hero_effect_on_attack: there is no effect ", effectID));
}

void HeroEffectOnAttack::RemoveEffects()
{
    listen.Clear();
}

void HeroEffectOnAttack::HeroAttackStarted(ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance& attack)
{
    // Ultimates, and attacks without a definition or a source of targets, do not bring the effect.
    if (!attack.GetAttackDef() || attack.IsUltimate() || !attack.TargetSource())
        return;
    // One target that would die is enough to stop the effect. With 60 damage and a modifier of
    // 1.5, a monster with 90 health counts as killed and one with 91 does not. Targets that will
    // not be hit are passed over, and with no targets at all the effect is applied.
    for (const Ref<TargetInfo>& target : attack.TargetSource()->Targets())
        if (const MonsterTarget* const aim = target->Target; aim && aim->DamageWillHit())
            if (const Monster* const monster = aim->GetMonster();
                monster && monster->Health() <= attack.CalculatedDamage() * monster->GetTakeDamageMod())
                return;
    const auto effect = New<Effect>(campaign.GameController(), &campaign, effectDef, &hero);
    effect->RemoveOnFinish(); // the effect has no other owner
    effect->CheckRequirementsAndApply();
}

}
