#include "game/effects/heroes/kivessa/kivessa_shield_of_psychomancy_handler_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void KivessaShieldOfPsychomancyHandlerV2::AddEffect()
{
    using H = KivessaShieldOfPsychomancyHandlerV2;
    if (!hero)
        return;
    KivessaStanceAbility::AddEffect();
    listen(campaignEvents->EffectDataChanged, Bind<&H::EffectDataChanged>(this));
    listen(hero->OnAttackStarted, Bind<&H::AttackStarted>(this));
    listen(hero->OnAttackEnded, Bind<&H::AttackEnded>(this));
}

void KivessaShieldOfPsychomancyHandlerV2::RemoveEffect()
{
    KivessaStanceAbility::RemoveEffect();
    EndDebuffs();
}

void KivessaShieldOfPsychomancyHandlerV2::Switch(bool on)
{
    KivessaStanceAbility::Switch(on);
    EndDebuffs();
}

bool KivessaShieldOfPsychomancyHandlerV2::IsOtherAttack(const HeroAttackInstance& attack) const
{
    const std::int32_t other = Switched() ? SafeRead::Int(Switched()->EffectData(), "new_attack_id"_sym) : 0;
    return other != 0 && attack.GetAttackDef()->ID == other;
}

void KivessaShieldOfPsychomancyHandlerV2::AttackStarted(HeroAttackInstance& attack)
{
    if (IsOtherAttack(attack))
        EndDebuffs();
}

void KivessaShieldOfPsychomancyHandlerV2::AttackEnded(HeroAttackInstance& attack)
{
    if (!IsOtherAttack(attack))
        return;
    EndDebuffs();
    for (const auto& [target, hit] : attack.HitMonsters()) {
        const Monster* const monster = target->GetMonster();
        if (!monster || !monster->IsAlive() || attack.KilledMonsters().Contains(target))
            continue;
        const MonsterHealthType type = monster->CurrentHealthRange().HealthType;
        if (type == MonsterHealthType::HitsBased || type == MonsterHealthType::ArmorBased)
            weakened.push_back(target);
    }
    Weaken();
}

void KivessaShieldOfPsychomancyHandlerV2::EffectDataChanged(ActiveCampaignData&, Effect& changed)
{
    if (&changed != effect)
        return;
    debuffs.End();
    Weaken();
}

void KivessaShieldOfPsychomancyHandlerV2::Weaken()
{
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(SafeRead::GetString(Data(), "debuff_effect_string"_sym));
    for (const Ref<MonsterTarget>& target : weakened)
        if (Monster* const monster = target->GetMonster())
            debuffs.Begin(*controller, def, effect->Source(), *monster);
}

void KivessaShieldOfPsychomancyHandlerV2::EndDebuffs()
{
    weakened.clear();
    debuffs.End();
}

}
