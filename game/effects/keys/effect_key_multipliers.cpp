/*
 * Works out the factors by which effect keys held by heroes and upgrades scale the amount of an
 * ability. A factor of 1 means no change, so each early exit returns 1 and the matching keys are
 * multiplied together. One entry point looks at keys on the target, one at keys on the owner that
 * sends the effect out, and one at keys on the source that favour certain targets. The target path
 * keeps a re-entry flag and cached queries in the controller's sim context, so calls on the same
 * controller share them.
 */
#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/not_buffable_rule.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

// The party's cached factors of heroes on each other.
struct HeroToHero : base::Object {
    // True while GetHeroSpecificMultipliers is at work. A nested call made during that time gets
    // 1, so a key that changes amounts can't set off an endless chain of lookups about itself.
    bool inWork = false;
    Dictionary<std::pair<std::int32_t, bool>, EffectKeyQueryParams> queries; // by the source's id and the kind

    // Builds the query on first use and returns the stored one afterwards. The filter passes keys
    // whose source_hero equals the source's id; a key without that field reads as -1.
    const EffectKeyQueryParams& QueryFrom(OstvarsGameController* controller, const Hero& source, bool userActionOnly)
    {
        const std::pair key(source.Def().ID, userActionOnly);
        if (const EffectKeyQueryParams* const known = queries.Find(key))
            return *known;
        // The filter copies the id because it outlives the local key.
        return queries[key] = {.Controller = controller,
                   .FilterFunc = Bind(this,
                       [id = key.first](
                           EffectKey& buff) { return SafeRead::Int(buff.Data(), "source_hero"_sym, -1) == id; }),
                   .UserActionDependentOnly = userActionOnly};
    }
};

// A key without optional_effect_index concerns every handler, and a null handler excludes nothing.
// With index 2 on the key, a handler of index 0 skips it and a handler of index 2 takes it.
bool ConcernsOtherKey(const EffectKeyHandler* handler, const EffectKey& buff)
{
    return handler && buff.Data().Has("optional_effect_index"_sym)
        && SafeRead::Int(buff.Data(), "optional_effect_index"_sym) != handler->EffectHandlerIndex();
}

bool ConcernsUpgrade(const EffectKey& buff, std::int32_t id)
{
    return SafeRead::Lists(buff.Data(), "upgrade_ids"_sym, id, "upgrade_id"_sym);
}

// Turns a percentage into a factor: 25 gives 1.25, and -100 gives 0.
Quad PercentOf(const EffectKey& buff)
{
    return 1 + buff.GetDefaultComputedAmount() / 100;
}

// For tags, an allow filter needs at least one match and a deny filter needs none, so an empty
// list rejects under allow and admits under deny. A type other than tag is treated like a list
// without a match.
bool IsSourceMeant(const Hero* source, bool allow, Symbol type, const std::vector<Symbol>& names)
{
    if (type != "tag"_sym)
        return !allow;
    return allow == std::ranges::any_of(names, [source](Symbol tag) { return source->Tags().Contains(tag); });
}

}

Quad EffectKey::GetHeroSpecificMultipliers(OstvarsGameController* controller, EffectDef& def, Hero* target,
    Hero* source, IEffectSource* from, EffectKeyHandler* handler, bool userActionOnly)
{
    if (!target || !source || !controller)
        return 1;
    // Stays null for anything but a formation ability, which also turns off the upgrade lookups
    // below.
    UpgradeDef* const upgrade = def.IsFormationAbility ? OstvarsObjects::GetThisAs<UpgradeDef>(from) : nullptr;
    if (!target->EffectKeys().SeesMultipliers() && !(upgrade && upgrade->EffectKeys().SeesMultipliers()))
        return 1; // nearly always, and each amount of an effect asks
    HeroToHero& kept = controller->GetSimContext().Get<HeroToHero>();
    if (kept.inWork || std::ranges::any_of(def.KeyParams(), [](const Ref<EffectKeyParams>& params) {
            return NotBuffableRule::IsNotBuffable(params->OriginalEffectKey);
        }))
        return 1;
    // Must come after the test of inWork above, and has to cover all the lookups below, since they
    // evaluate other keys.
    const base::Scoped inWork(kept.inWork, true);

    Quad result = 1;
    EffectKeyCollection& keys = target->EffectKeys();
    // This step applies to every kind of effect, but not to a hero acting on itself. The steps
    // after it are for formation abilities alone.
    if (target != source)
        result = keys.GetEffectKeyValue("increase_buff_effects_from_ostvar"_sym, {}, result,
            EffectKeyCombineMode::Multiplicative, kept.QueryFrom(controller, *source, userActionOnly));
    if (!def.IsFormationAbility)
        return result;

    const EffectKeyQueryParams& query
        = userActionOnly ? controller->ControllerUserActionQueryParams() : controller->ControllerQueryParams();
    // Factors compound instead of adding up: keys of 50 and 20 percent give 1.5 * 1.2 = 1.8.
    const auto apply = [&](const EffectKeyRange& buffs, const auto& isMeant) {
        for (EffectKey* const buff : buffs)
            if (!ConcernsOtherKey(handler, *buff) && isMeant(*buff))
                result *= FactorOf(*buff, query, source, target);
    };
    if (def.IsPositionalFormationAbility())
        apply(keys.GetEffectsByKey("buff_incoming_formation_abilities"_sym, ParentMode::IncludeParents, &query),
            [](const EffectKey&) { return true; });
    if (upgrade) {
        apply(keys.GetEffectsForOutput("generic_hero_specific_upgrade_buffs"_sym, ParentMode::IncludeParents, &query),
            [id = upgrade->ID](const EffectKey& buff) { return ConcernsUpgrade(buff, id); });
        // These keys sit on the upgrade, not on the target, which is why the early exit at the top
        // asks both collections.
        apply(upgrade->EffectKeys().GetEffectsByKey(
                  "buff_upgrade_targets_if_base_attack_damage"_sym, ParentMode::IncludeParents, &query),
            [target](const EffectKey& buff) {
                return target->HasAttackDamageType(SafeRead::GetSymbol(buff.Data(), "damage"_sym), {});
            });
    }
    apply(keys.GetEffectsForOutput("generic_hero_specific_effect_buffs"_sym, ParentMode::IncludeParents, &query),
        [id = def.ID](const EffectKey& buff) { return SafeRead::Int(buff.Data(), "effect_id"_sym) == id; });
    return result;
}

// The factor by which one key that strengthens others changes an ability of this source on this target.
Quad EffectKey::FactorOf(EffectKey& buff, const EffectKeyQueryParams& query, Hero* source, Hero* target)
{
    const Json& data = buff.Data();
    if (source == target && SafeRead::Bool(data, "exclude_self"_sym))
        return 1;
    // Without a filter dictionary the key applies whatever the source is.
    if (const Json& filter = data["filter_buff_sources"_sym]; filter.AsDictionary()) {
        std::vector<Symbol> names = SafeRead::ListSymbol(filter, "data"_sym);
        // The effect that owns the key can carry further keys that add names. They are gathered
        // before the test, so they widen an allow filter and tighten a deny filter.
        if (EffectKeyCollection* const bonuses = buff.ParentEffect().EffectBonuses())
            for (const EffectKey* const more :
                bonuses->GetEffectsForOutput("filter_sources_mod"_sym, ParentMode::IncludeParents, &query))
                for (const Symbol name : SafeRead::ListSymbol(more->Data(), "add_filters"_sym))
                    names.push_back(name);
        if (!IsSourceMeant(source, SafeRead::Bool(filter, "allow"_sym, true),
                SafeRead::GetSymbol(filter, "filter_type"_sym), names))
            return 1;
    }
    return PercentOf(buff);
}

Quad EffectKey::OutgoingMultipliers(
    OstvarsGameController* controller, const EffectDef& def, bool isPositional, Hero& owner, bool usurpOrObserve)
{
    // A definition without a type counts as an ability.
    if (!owner.EffectKeys().SeesMultipliers()
        || SafeRead::GetSymbol(def.Properties, "type"_sym, "ability"_sym) != "ability"_sym)
        return 1;
    const EffectKeyQueryParams& query = GetQueryParams(controller, usurpOrObserve);
    const Quad all = owner.EffectKeys().GetEffectChainValue("outgoing_effect_bonuses_mod"_sym, 1, query);
    // The general result is the starting value of the positional chain, so a positional ability
    // gets both.
    return isPositional ? owner.EffectKeys().GetEffectChainValue("positional_effect_bonuses_mod"_sym, all, query) : all;
}

Quad EffectKey::GetOutgoingMultipliers(
    OstvarsGameController* controller, EffectDef& def, IEffectSource* source, Hero* owner, bool usurpOrObserve)
{
    return owner && IsOutgoingFormationAbility(def, source)
        ? OutgoingMultipliers(controller, def, def.IsPositionalFormationAbility(), *owner, usurpOrObserve)
        : 1;
}

// The controller is not checked for null, so callers must supply one whenever the source may hold
// such keys.
Quad EffectKey::GetUpgradeTargetSpecificMultipliers(
    OstvarsGameController* controller, EffectDef& def, Hero* target, Hero* source, bool)
{
    Quad result = 1;
    if (!target || !source)
        return result;
    for (const EffectKey* const buff :
        source->EffectKeys().GetEffectsByKey("buff_upgrade_to_targets"_sym, ParentMode::DontIncludeParents)) {
        const EffectKeyHandler* const upgrade = controller->GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(
            SafeRead::Int(buff->Data(), "id"_sym), 0);
        const Json& targets = buff->Data()["to_targets"_sym];
        // The key counts only if its upgrade has an active handler, that handler's effect is the
        // one being scaled, and the target satisfies the tag expression. A target description of
        // another type adds nothing.
        if (upgrade && upgrade->Parent().Def().ID == def.ID && SafeRead::GetSymbol(targets, "type"_sym) == "tag"_sym
            && target->ParseTagExpression(SafeRead::GetString(targets, "tag"_sym)))
            result *= PercentOf(*buff);
    }
    return result;
}

}
