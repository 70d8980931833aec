/*
 * Gives her up to two timed buffs at the end of each of her attacks. While the attack runs, Hit
 * notes in hitDebuffed whether a monster it struck bears a debuff from a hero. AttackEnded then
 * gives the usual buff, and the second one only if that note was made. Each buff has its own
 * timer, which calls Take when it runs out.
 */
#include "game/effects/heroes/dorithe/dorithe_channel_divinity_controller_hander.h"

#include "base/number.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

namespace
{

const Symbol &usualBuff = "base_buff_index"_sym, &debuffBuff = "debuff_buff_index"_sym;

}

float DoritheChannelDivinityControllerHander::GetBuffTimeRemaining(Hero* hero)
{
    const auto* const ability = GetHandler<DoritheChannelDivinityControllerHander>(hero);
    // Only the usual buff's timer is asked, so the time of the debuff buff never shows here.
    return ability && ability->usualTimer.Active() ? base::RoundEven(ability->usualTimer.TimeLeft()) : 0;
}

void DoritheChannelDivinityControllerHander::AddEffect()
{
    using H = DoritheChannelDivinityControllerHander;
    // The description is refreshed as the seconds of this timer change.
    usualTimer.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
    listen(campaignEvents->HeroAttackSingleHit, Bind<&H::Hit>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
}

void DoritheChannelDivinityControllerHander::RemoveEffect()
{
    Take(usualBuff);
    Take(debuffBuff);
}

void DoritheChannelDivinityControllerHander::Hit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& target)
{
    Monster* const monster = target.GetMonster();
    // One debuffed monster is enough for the whole attack, so after the first the keys of further
    // targets aren't searched.
    if (hitDebuffed || !monster || attack.GetHero() != hero)
        return;
    hitDebuffed = monster->EffectKeys().FindEffectKey(
        ParentMode::IncludeParents, [this](const EffectKey& key) { return IsDebuff(key); });
}

bool DoritheChannelDivinityControllerHander::IsDebuff(const EffectKey& key) const
{
    const Hero* const from = OstvarsObjects::GetThisAs<Hero>(key.Source());
    // The same source is asked for its hero and for its upgrade. There may be no upgrade, and then
    // only the list of effect IDs can rule the key out.
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    const auto isIgnored = [this](Symbol list, std::int32_t id) { return SafeRead::Lists(Data(), list, id); };
    // Debuffs of any hero count, not just hers, except those of escorts and those on the two
    // lists. An amount closer to 0 than Epsilon doesn't count, whichever its sign.
    return from && !from->IsEscort() && !isIgnored("effect_id_blacklist"_sym, key.ParentEffect().Def().ID)
        && !(upgrade && isIgnored("upgrade_id_blacklist"_sym, upgrade->ID))
        && Quad::Abs(key.GetDefaultComputedAmount()) >= Quad::Epsilon;
}

void DoritheChannelDivinityControllerHander::AttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker != hero)
        return;
    Give(usualBuff, usualTimer);
    // Reads the note and clears it in one step, so that the next attack begins without it.
    if (std::exchange(hitDebuffed, false))
        Give(debuffBuff, debuffTimer);
}

void DoritheChannelDivinityControllerHander::Give(Symbol index, engine::SimpleTimer& timer)
{
    if (EffectKeyHandler* const buff = KeyAt(index)) {
        buff->ApplyEffect();
        // The count is set to 1, not raised, so attacks in quick succession don't pile up stacks
        // of the usual buff. Stacks of the other buff aren't touched.
        if (EffectStacks* const stacks = index == usualBuff ? buff->Stacks() : nullptr)
            stacks->SetStackCount(1);
    }
    // The index is captured by value, because the timer calls back long after this method has
    // returned.
    StartTimer(timer, SafeRead::Float(Data(), "buff_duration"_sym), Bind(this, [this, index] { Take(index); }));
}

void DoritheChannelDivinityControllerHander::Take(Symbol index)
{
    // MayReturn fits both callers: after the time has run out, the next attack applies the same
    // key again.
    if (EffectKeyHandler* const buff = KeyAt(index))
        buff->UnapplyEffect(UnapplyReason::MayReturn);
}

}
