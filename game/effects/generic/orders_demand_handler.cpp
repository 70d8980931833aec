/*
 * Builds up stacks whenever a monster is turned away with this hero among those named, and runs
 * two timed boosts beside them. The stacks live on the handler's own effect and on a buff that
 * AddEffect creates; both move together and drop to zero when `cooldown` runs out. `demand`
 * strengthens the handler's key and that buff through StrengthenOwn, while `embodiment`
 * strengthens what passes through Strengthen. A boost that starts or ends goes through
 * BoostChanged, which refreshes amounts before the mask and the texts.
 */
#include "game/effects/generic/orders_demand_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

const Symbol& hatred = "unflinching_hatred"_sym;
constexpr std::int32_t sabrael = 49;

EffectStacks* StacksOf(const Effect* effect)
{
    return effect ? effect->BaseEffectKey().Stacks() : nullptr;
}

std::int32_t WholeSeconds(const engine::SimpleTimer& timer)
{
    // Cuts off the fraction, so 1.9 seconds left reads as 1.
    return static_cast<std::int32_t>(timer.TimeLeft());
}

}

void OrdersDemandHandler::Init(EffectKey& key)
{
    FormationAbilityBuffHandler::Init(key);
    upgradeID = SafeRead::Int(key.Data(), "id"_sym, 2946);
    key.AddAdditionalCalculation(Bind<&OrdersDemandHandler::StrengthenOwn>(this));
}

void OrdersDemandHandler::KeyRemoved(EffectKey& key)
{
    FormationAbilityBuffHandler::KeyRemoved(key);
    // Undoes the registration from Init with the same binding; otherwise the key would keep a call
    // into this handler.
    key.RemoveAdditionalCalculation(Bind<&OrdersDemandHandler::StrengthenOwn>(this));
}

void OrdersDemandHandler::AddEffect()
{
    using H = OrdersDemandHandler;
    if (!hero)
        return;
    FormationAbilityBuffHandler::AddEffect();
    AddAbilitiesOfFormation();
    listen(campaignEvents->MonsterReverseTaunted, Bind<&H::MonsterTurnedAway>(this));
    listen(campaignEvents->HeroAttackSingleHit, Bind<&H::SingleHit>(this));
    // Stack changes made elsewhere reach the mask and the texts this way, too.
    if (EffectStacks* const stacks = StacksOf(effect))
        listen(stacks->OnStacksUpdated, Bind<&H::StacksChanged>(this));
    // The texts count down, so they are refreshed when a timer's seconds change. The two boosts
    // appear in the texts of the hatred effects, hence the other target.
    cooldown.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
    demand.OnSecondsChanged = Bind<&H::TellHatred>(this);
    embodiment.OnSecondsChanged = Bind<&H::TellHatred>(this);

    Json data;
    // The buff gets its stacks by hand in MonsterTurnedAway and NobodyCame. Its limit comes from
    // the same setting as the mask's, with the same default of 30.
    data.Set("stacks_on_trigger"_sym, "will_manually_stack");
    data.Set("max_stacks"_sym, SafeRead::Int(Data(), "max_stacks"_sym, 30));
    const double amount = SafeRead::Double(Data(), "amount"_sym, 100);
    buff = Begin(EffectDef::GetEffectDefFromString(base::Concat("buff_upgrade,", amount, ",", upgradeID), data),
        *effectKey->Target());
    // Gives the buff the same treatment that Init gives the key, so `demand` raises both.
    buff->AddAdditionalCalculation(Bind<&H::StrengthenOwn>(this));
}

void OrdersDemandHandler::RemoveEffect()
{
    FormationAbilityBuffHandler::RemoveEffect();
    mask.Hide(*this);
    buff = nullptr;
}

void OrdersDemandHandler::MonsterTurnedAway(ActiveCampaignData&, Monster& monster, const Set<std::int32_t>& heroIDs)
{
    if (!heroIDs.Contains(hero->Def().ID))
        return;
    // Restarts with each such monster, so the stacks last until a full duration, 30 seconds by
    // default, passes without another.
    StartTimer(cooldown, SafeRead::Float(Data(), "duration"_sym, 30), Bind<&OrdersDemandHandler::NobodyCame>(this));
    StartBoost(demand, monster);
    // Either one may have no stacks, so each is checked on its own.
    for (EffectStacks* const stacks : {StacksOf(effect), StacksOf(buff)})
        if (stacks)
            stacks->AddStackCount(1);
    StacksChanged();
}

void OrdersDemandHandler::NobodyCame()
{
    for (EffectStacks* const stacks : {StacksOf(effect), StacksOf(buff)})
        if (stacks)
            stacks->SetStackCount(0);
    StacksChanged();
}

void OrdersDemandHandler::StacksChanged()
{
    const EffectStacks* const stacks = StacksOf(effect);
    const std::int64_t count = stacks ? stacks->StackCount() : 0;
    // For this hero the count goes to the statistic only while both boosts run at once.
    if (hero->Def().ID == sabrael && demand.Active() && embodiment.Active())
        StatHandler().SetStatMax("SabraelStacks"_sym, count);
    // The mask stays while at least one timer runs. 15 stacks of 30 fill it to 0.5, and the lower
    // bound of 1 prevents a division by zero.
    if (cooldown.Active() || demand.Active() || embodiment.Active())
        mask.Show(*this,
            {static_cast<float>(count) / std::max(1.f, SafeRead::Float(Data(), "max_stacks"_sym, 30)),
                embodiment.Active(), demand.Active()});
    else
        mask.Hide(*this);
    effect->FireDescriptionUpdated();
}

// --- Hatred

void OrdersDemandHandler::SingleHit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& target)
{
    const FormationCharacter* const attacker = attack.Character();
    const Monster* const monster = target.GetMonster();
    // A hit counts only if the attacking character stands in a slot that holds this hero.
    if (monster && attacker && attacker->ParentSlot() && attacker->ParentSlot()->GetHero() == hero)
        StartBoost(embodiment, *monster);
}

void OrdersDemandHandler::StartBoost(engine::SimpleTimer& boost, const Monster& monster)
{
    float seconds = 0;
    // A key matches if the monster has at least one of its tags. If several match, the last one
    // decides: durations of 5 and then 8 give 8.
    for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey(hatred, ParentMode::IncludeParents))
        if (std::ranges::any_of(
                SafeRead::ListSymbol(key->Data(), "tags"_sym), [&](Symbol tag) { return monster.Def().HasTag(tag); }))
            seconds = SafeRead::Float(key->Data(), "duration"_sym);
    // No match leaves a running boost as it is instead of ending it.
    if (seconds <= 0)
        return;
    // Asked before StartTimer, which makes the boost active. Prolonging a boost changes no amount,
    // so only a fresh start refreshes everything here; the end does so through the callback.
    const bool isNew = !boost.Active();
    StartTimer(boost, seconds, Bind<&OrdersDemandHandler::BoostChanged>(this));
    if (isNew)
        BoostChanged();
}

void OrdersDemandHandler::BoostChanged()
{
    // The amounts are refreshed first, so that the mask and texts that follow can show the new
    // values.
    StrengthChanged();
    if (buff)
        buff->RefreshKeyValues();
    if (effectKey)
        effectKey->AmountUpdated();
    StacksChanged();
    TellHatred();
}

void OrdersDemandHandler::TellHatred() const
{
    // The effects are gathered before they are told, since a listener could change the hero's keys
    // while they are being walked.
    std::vector<Ref<Effect>> told;
    for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey(hatred, ParentMode::IncludeParents))
        told.push_back(&key->ParentEffect());
    for (const Ref<Effect>& one : told)
        one->FireDescriptionUpdated();
}

Quad OrdersDemandHandler::StrengthenOwn(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const
{
    // Looks at the timer when the amount is queried, so a boost has no effect on stored values
    // until BoostChanged refreshes them.
    return demand.Active() ? WithHatred(amount) : amount;
}

Quad OrdersDemandHandler::Strengthen(Hero&, Quad amount) const
{
    return embodiment.Active() ? WithHatred(amount) : amount;
}

Quad OrdersDemandHandler::WithHatred(Quad amount) const
{
    // The bonus comes from the hero's hatred keys at the time of the query, combined additively
    // with the given amount.
    return hero->EffectKeys().GetEffectKeyValue(
        hatred, "amount"_sym, amount, EffectKeyCombineMode::Additive, controller->ControllerQueryParams());
}

// --- Texts

std::string OrdersDemandHandler::GetCooldownDesc() const
{
    // Empty without a running cooldown. Otherwise the text brings its own line break, so it can be
    // appended as it is.
    if (!cooldown.Active())
        return "";
    return "\n"
        + DescriptionKeywords::Count(WholeSeconds(cooldown),
            {"next_cooldown_1_second"_sym, "Next cooldown: 1 second", "next_cooldown"_sym,
                "Next cooldown: $timeRemaining seconds", "$timeRemaining"});
}

std::string OrdersDemandHandler::GetUnflinchingHatredDesc() const
{
    // Both boosts can run together and then give two lines, each with its own leading break. With
    // neither, the text stays empty.
    std::string text;
    if (embodiment.Active())
        text += "\n"
            + DescriptionKeywords::Count(WholeSeconds(embodiment),
                {"orders_demand_desc_1_1_second"_sym, "Buffing Embodiment of the Law for 1 second",
                    "orders_demand_desc_1"_sym, "Buffing Embodiment of the Law for $timeRemaining seconds",
                    "$timeRemaining"});
    if (demand.Active())
        text += "\n"
            + DescriptionKeywords::Count(WholeSeconds(demand),
                {"orders_demand_desc_2_1_second"_sym, "Buffing Order's Demand for 1 second", "orders_demand_desc_2"_sym,
                    "Buffing Order's Demand for $timeRemaining seconds", "$timeRemaining"});
    return text;
}

}
