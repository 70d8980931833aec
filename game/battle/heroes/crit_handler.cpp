/*
 * Keeps an owner's crit chance and crit damage up to date and rolls crits from them. Setup listens
 * for the effect keys that matter, and InitActive supplies the controller without which nothing is
 * computed or rolled. Each change runs through Update, which stores the new percent and announces
 * it. CreateCritInstance starts from the stored percents and adds what depends on the single
 * attack and its target.
 */
#include "game/battle/heroes/crit_handler.h"

#include "base/random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_info.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

CritHandler::CritHandler(IEffectOwner& owner)
    : owner(owner),
      chance{"set_base_crit_chance"_sym, "base_crit_chance_mod"_sym, {}},
      damage{"set_base_crit_damage"_sym, "base_crit_damage_mod"_sym, {}}
{
}

void CritHandler::Setup()
{
    EffectKeyCollection& keys = owner.EffectKeys();
    for (const Symbol key : {chance.setting, chance.chain})
        keys.AddCallback(key, Bind<&CritHandler::UpdateChance>(this));
    for (const Symbol key : {damage.setting, damage.chain})
        keys.AddCallback(key, Bind<&CritHandler::UpdateDamage>(this));
}

void CritHandler::InitActive(OstvarsGameController& to)
{
    // Set first, because Update returns at once without a controller. Changes of keys before this
    // point were skipped, so both parts are computed here.
    controller = &to;
    UpdateChance();
    UpdateDamage();
}

void CritHandler::Remove()
{
    // The percents keep their last values, but no crit is rolled until the next InitActive.
    controller = nullptr;
}

void CritHandler::CheckEffectAmountChanged(Symbol key)
{
    for (Part* part : {&chance, &damage})
        if (key == part->setting || EffectKeyCollection::EffectInChain(key, part->chain))
            Update(*part);
}

EffectKeyQueryParams CritHandler::Query() const
{
    return {.Controller = controller, .IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true};
}

void CritHandler::Update(Part& part)
{
    if (!controller || !CritInfo::Instance().IsCritEnabled())
        return;
    const EffectKeyQueryParams query = Query();
    EffectKeyCollection& keys = owner.EffectKeys();
    // Kept apart from 0, so that a key which sets the base to 0 isn't mistaken for no key.
    std::optional<Quad> base;
    // The highest setting wins and none goes below 0: keys of 50 and 80 give 80, a lone -10 gives
    // 0.
    for (EffectKey* key : keys.GetEffectsByKey(part.setting, ParentMode::IncludeParents, &query))
        base = Quad::Max(base.value_or(0), key->GetDefaultComputedAmount());
    if (!base)
        base = CritInfo::Instance().GetDefaultChainPercent(owner, part.chain);
    const Quad percent = keys.GetEffectChainValue(part.chain, *base, query);
    if (percent == part.percent)
        return;
    // Stored before the event, so listeners that ask for the percent get the new one.
    part.percent = percent;
    controller->ActiveCampaign().EventDispatcher().FireCritChanged(part.chain, &owner, percent);
}

CritInstance CritHandler::CreateCritInstance(IEffectOwner* target, std::optional<std::int32_t> attackID)
{
    if (!controller || !CritInfo::Instance().IsCritEnabled())
        return {};
    Quad chancePercent = chance.percent, damagePercent = damage.percent;
    // Feeds each result into the next call, so the target's keys work on what the attack's keys
    // have left.
    const auto change
        = [&](EffectKeyCollection& keys, Symbol chanceChain, Symbol damageChain, const EffectKeyQueryParams& query) {
              chancePercent = keys.GetEffectChainValue(chanceChain, chancePercent, query);
              damagePercent = keys.GetEffectChainValue(damageChain, damagePercent, query);
          };
    EffectKeyQueryParams query = Query();
    if (attackID) {
        // Only keys that list this attack's id count; without an id these chains are skipped
        // altogether.
        query.FilterFunc = Bind(
            this, [id = *attackID](EffectKey& key) { return SafeRead::Lists(key.Data(), "attack_ids"_sym, id); });
        change(owner.EffectKeys(), "per_attack_crit_chance_mod"_sym, "per_attack_crit_damage_mod"_sym, query);
    }
    // Takes a fresh query, so the filter by attack id doesn't reach the target's keys.
    if (target)
        change(target->EffectKeys(), "incoming_crit_chance_mod"_sym, "incoming_crit_damage_mod"_sym, Query());
    // Each full 100 percent is a sure crit and the rest is the chance of one more: 250 gives 2.5,
    // so 2 crits, and 3 in about half of the rolls.
    const Quad hits = chancePercent / 100;
    const Quad sure = Quad::Floor(hits);
    const bool oneMore = base::SharedRandom().NextDouble() <= static_cast<double>(hits - sure);
    return {.CritHitCount = oneMore ? sure + 1 : sure, .CritDamageMultiplier = damagePercent / 100};
}

}
