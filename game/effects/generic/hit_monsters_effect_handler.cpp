/*
 * Gives an effect to each monster hit by a finished attack of the handler's hero. The base class
 * reads the key's amount, asks the subclass for a definition and lets it prepare each new effect
 * before applying it. One subclass reuses a definition built in Init, the other builds one from
 * the current amount.
 */
#include "game/effects/generic/hit_monsters_effect_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void HitMonstersEffectHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&HitMonstersEffectHandler::HeroAttackEnded>(this));
}

void HitMonstersEffectHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // Attacks of other heroes, and those that hit nothing, end here before a definition is built.
    if (&attacker != hero || attack.HitMonsterCount() == 0)
        return;
    const Quad amount = effectKey->GetDefaultComputedAmount();
    const Ref<EffectDef> def = DefFor(amount);
    for (Monster* const monster : attack.GetHitMonsters()) {
        const auto added = New<Effect>(controller, EffectSource(), def, monster);
        // Must come before the effect is applied, so that it starts with its real amount.
        Prepare(*added, amount);
        added->RemoveOnFinish();
        added->CheckRequirementsAndApply();
    }
}

Json HitMonstersEffectHandler::GraphicData(std::int32_t usualGraphic) const
{
    Json data;
    data.Set("active_graphic_id"_sym, SafeRead::Int(Data(), "active_graphic_id"_sym, usualGraphic));
    data.Set("active_graphic_x"_sym, SafeRead::Int(Data(), "active_graphic_x"_sym));
    data.Set("active_graphic_y"_sym, SafeRead::Int(Data(), "active_graphic_y"_sym, -50));
    return data;
}

void ImmolationHandler::Init(EffectKey& key)
{
    HitMonstersEffectHandler::Init(key);
    Json data = GraphicData(11737);
    data.Set("tick_rate"_sym, 1);
    // At a tick rate of 1, the duration serves as the number of ticks: 8 gives 8 ticks, and
    // without the entry there are 5.
    data.Set("total_ticks"_sym, SafeRead::Int(Data(), "duration"_sym, 5));
    burning = EffectDef::GetEffectDefFromString("bud_dot,0", data);
}

void ImmolationHandler::Prepare(Effect& burn, Quad amount)
{
    // All burns share one definition with amount 0, so each effect gets the amount that the key
    // has at this hit.
    burn.BaseEffectKey().SetEffectAmount(amount);
}

Ref<EffectDef> ViciousDamageHandler::DefFor(Quad seconds)
{
    Json data = GraphicData(16921);
    // The duration is part of the definition, so it can't be built once in Init: an amount of 4
    // gives 4 here, and a later one may differ.
    data.Set("for_time"_sym, static_cast<double>(seconds));
    return EffectDef::GetEffectDefFromString("vicious_debuff", data);
}

}
