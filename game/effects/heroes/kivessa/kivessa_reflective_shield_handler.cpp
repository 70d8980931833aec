#include "game/effects/heroes/kivessa/kivessa_reflective_shield_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr std::int32_t secondVersion = 1829;
constexpr std::int32_t deflectAttack = 400, wallAttack = 718;

}

void KivessaReflectiveShieldHandler::AddEffect()
{
    using H = KivessaReflectiveShieldHandler;
    KivessaStanceAbility::AddEffect();
    if (!effectStacks)
        return;
    listen(effectStacks->OnStacksUpdated, Bind<&H::ChargesChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::HeroAttacked>(this));
}

bool KivessaReflectiveShieldHandler::IsSecondVersion() const
{
    return effect->Def().ID == secondVersion;
}

bool KivessaReflectiveShieldHandler::ActsIn(KivessaStance stance) const
{
    return stance == (IsSecondVersion() ? KivessaStance::Wall : KivessaStance::Deflect);
}

// A stance begins with the shield up, though nothing has charged it yet.
void KivessaReflectiveShieldHandler::StanceChanges()
{
    if (effectStacks)
        effectStacks->SetStackCount(0);
    if (IsManualEffectApplied())
        Switch(true);
}

void KivessaReflectiveShieldHandler::ChargesChanged()
{
    if (IsManualEffectApplied())
        Switch(effectStacks->StackCount() > 0);
}

void KivessaReflectiveShieldHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && IsManualEffectApplied()
        && attack.GetAttackDef()->ID == (IsSecondVersion() ? wallAttack : deflectAttack))
        effectStacks->AddStackCount(attack.HitMonsterCount());
}

void KivessaReflectiveShieldHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked, Monster&, AttackDef& attack)
{
    if (&attacked != hero || !IsManualEffectApplied() || !Switched())
        return;
    const std::vector<Symbol> reflected = SafeRead::ListSymbol(Switched()->EffectData(), "filter_damage_types"_sym);
    if (std::ranges::none_of(reflected, [&](Symbol type) { return attack.DamageTypes.Contains(type); }))
        return;
    effectStacks->RemoveStacks(1);
    UserEvents().FireSimpleEvent(*gameInstance, "KivessaReflectedAttack"_sym);
}

}
