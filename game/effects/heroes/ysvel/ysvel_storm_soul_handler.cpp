/*
 * Electrifies and stuns a primed monster when the hero's base attack hits it, and offers both
 * steps to other handlers. The effects come from definitions named by ids in the key's data;
 * MakeEffect builds them and the two public methods apply them. The prime tracker only supplies
 * the state.
 */
#include "game/effects/heroes/ysvel/ysvel_storm_soul_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void YsvelStormSoulHandler::AddEffect()
{
    listen(campaignEvents->AttemptedMonsterHit, Bind<&YsvelStormSoulHandler::MonsterHit>(this));
}

void YsvelStormSoulHandler::MonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    if (&attacker != hero)
        return;
    const auto* const tracker = YsvelPrimeTrackerHandler::Of(hero);
    const AttackDef* const used = attack.GetAttackDef();
    // Attacks are matched by ID, so her other attacks don't count. A monster already electrified
    // is passed over too, which means that this handler doesn't stun it again.
    if (!used || !hero->BaseAttack() || used->ID != hero->BaseAttack()->ID || !tracker
        || tracker->GetMonsterState(monster) != PrimeState::Primed)
        return;
    ElectrifyMonster(monster, EffectSource());
    // The stun is credited to the attack's own source, the electrified effect above to this
    // handler's.
    StunMonster(monster, attack.GetSourcePostAttack(), SafeRead::Float(Data(), "stun_time"_sym));
}

// Only builds the effect; the caller still has to apply it. That gap lets StunMonster change the
// data first.
Ref<Effect> YsvelStormSoulHandler::MakeEffect(Symbol id, Monster& monster, IEffectSource* source) const
{
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), id));
    if (!def)
        return nullptr;
    const auto made = New<Effect>(controller, source, def, &monster);
    made->RemoveOnFinish();
    return made;
}

void YsvelStormSoulHandler::ElectrifyMonster(Monster& monster, IEffectSource* source)
{
    if (const Ref<Effect> electrified = MakeEffect("electrified_id"_sym, monster, source))
        electrified->CheckRequirementsAndApply();
}

void YsvelStormSoulHandler::StunMonster(Monster& monster, IEffectSource* source, float seconds)
{
    const Ref<Effect> stun = MakeEffect("stun_id"_sym, monster, source);
    if (!stun)
        return;
    // The copy must come before the write, so that the time goes into this effect's own data and
    // not into data shared through the definition. Both must precede applying, because callers
    // pass different times.
    stun->BaseEffectKey().EnsureCopiedEffectData();
    stun->BaseEffectKey().WritableEffectData().Set("time"_sym, seconds);
    stun->CheckRequirementsAndApply();
}

}
