/*
 * Works out effect amounts and counts from what another upgrade is doing: its stacks, its targets,
 * the heroes its tag filter matches, or the value it has on the key's target. Where the other
 * upgrade is named by id, the id comes from the asking key's JSON, and an upgrade that can't be
 * found adds nothing. The functions that change an amount call the counting ones first and then
 * combine the count with the asked amount.
 */
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_hero_handler.h"

// Amounts and counts that depend on what another upgrade does.
namespace game::Amounts
{

namespace
{

// The values of a list, or the only one if the data have it under the singular key.
std::span<const Json> List(const Json& data, Symbol key, Symbol singular)
{
    // A list wins over the singular key when both are present. The span points into data and
    // copies nothing, so it is good only as long as that JSON lives.
    const Json& list = data[key];
    const Json& one = data[singular];
    return list.AsList() ? list.Items() : one.IsNothing() ? std::span<const Json>() : std::span<const Json>(&one, 1);
}

// Gives null when no campaign is attached, so callers need just one check for both a missing
// campaign and a missing handler.
const EffectKeyHandler* UpgradeHandler(
    const AmountQuestion& asked, std::int32_t upgradeID, std::optional<std::int32_t> index = {})
{
    return asked.Campaign ? asked.Campaign->GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(upgradeID, index)
                          : nullptr;
}

}

Quad UpgradeStacks(const AmountQuestion& asked)
{
    const Json& data = asked.Data()["stack_func_data"_sym];
    const EffectKeyHandler* const handler
        = UpgradeHandler(asked, SafeRead::Int(data, "upgrade_id"_sym), SafeRead::Int(data, "upgrade_index"_sym));
    const EffectStacks* const stacks = handler ? handler->Stacks() : nullptr;
    // Rounding down comes after the multiplication: 5 stacks at a multiplier of 0.5 make 2.5,
    // hence 2. Without a multiplier in the data the factor is 1.
    return stacks ? std::floor(SafeRead::Float(data, "multiplier"_sym, 1) * static_cast<float>(stacks->StackCount()))
                  : 0;
}

// Adds up the targets upgrade by upgrade, so a target shared by two of the listed upgrades counts
// twice.
Quad CountUpgradeTargets(const AmountQuestion& asked)
{
    const Json& data = asked.Data()["stack_func_data"_sym];
    const std::span<const Json> upgrades = List(data, "upgrade_ids"_sym, "upgrade_id"_sym);
    const std::span<const Json> indexes = List(data, "upgrade_indexes"_sym, "upgrade_index"_sym);
    const bool onlyWithHeroes = SafeRead::Bool(data, "only_slots_with_heroes"_sym);
    std::int32_t count = 0;
    // Ids and indexes are paired by position, and an id beyond the end of the indexes uses index
    // 0: ids 10 and 11 with the single index 2 ask for 10 at 2 and 11 at 0.
    for (std::size_t i = 0; i < upgrades.size(); ++i)
        if (const EffectKeyHandler* const handler = UpgradeHandler(
                asked, upgrades[i].To<std::int32_t>(0), i < indexes.size() ? indexes[i].To<std::int32_t>(0) : 0))
            for (IEffectOwner* const target : handler->GetAllCachedTargets()) {
                // A null slot means "count it". That covers both the case without the hero
                // condition and targets that aren't formation slots, so only an empty slot is left
                // out.
                const auto* const slot = onlyWithHeroes ? dynamic_cast<FormationSlot*>(&target->AsObject()) : nullptr;
                count += !slot || slot->HasHero();
            }
    return count;
}

namespace
{

// Counts the heroes in the formation that match the upgrade's tag filter, or 0 if it has none. The
// controller is used unchecked here, so callers must have tested it.
std::int32_t CountMatching(const AmountQuestion& asked, UpgradeDef& upgrade)
{
    const std::optional<std::string> filter = upgrade.TryGetAnyTagFilter();
    return filter ? static_cast<std::int32_t>(std::ranges::count_if(asked.Controller()->GetFormation().Slots(),
                        [&filter](const FormationSlot* slot) {
                            return slot->GetHero() && slot->GetHero()->ParseTagExpression(*filter);
                        }))
                  : 0;
}

}

Quad CountActiveUpgradeTag(const AmountQuestion& asked)
{
    UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(asked.Owner);
    // This test must come before CountMatching, which relies on both the controller and the
    // upgrade.
    if (!asked.RunningController() || !upgrade)
        return 0;
    std::int32_t count = CountMatching(asked, *upgrade);
    const Hero* const owner = asked.EffectOwner();
    if (!owner || !upgrade->IsSpecialization() || asked.Key->Collections().empty())
        return count;
    const std::vector<UpgradeDef*> chosen = owner->GetChosenSpecializationUpgrades();
    // Other specializations holding the same key count only if the hero has chosen them. With 3
    // matches for the own filter and 2 for a chosen other one the result is 5, even if a hero
    // matches both.
    for (const Weak<IEffectOwner>& holder : asked.Key->Collections())
        if (UpgradeDef* const other = OstvarsObjects::GetThisAs<UpgradeDef>(holder);
            other && std::ranges::find(chosen, other) != chosen.end())
            count += CountMatching(asked, *other);
    return count;
}

Quad PerActiveUpgradeTag(const AmountQuestion& asked)
{
    const Quad count = CountActiveUpgradeTag(asked);
    // One function serves both variants, told apart by the function name in the data. In the plain
    // one, an amount of 20 with 3 matches gives 60.
    return asked.IsFunction("per_active_upgrade_tag_mult"_sym) ? Compound(asked.Amount, static_cast<double>(count))
                                                               : asked.Amount * count;
}

// The amount that the upgrade adds to the key's target, or takes away from it.
Quad CountUpgradeValue(const AmountQuestion& asked)
{
    IEffectOwner* const target = asked.Target();
    const EffectKey* const key
        = target ? target->EffectKeys().FindEffectKeyOfUpgrade(SafeRead::Int(asked.Data(), "upgrade_id"_sym)) : nullptr;
    if (!key)
        return 0;
    // The stored value carries no sign for its direction; the definition's Negative flag does. A
    // value of 25 on such a key is therefore returned as -25.
    const Quad value = key->GetEffectKeyValue(0, &asked.Query, EffectKeyCombineMode::Additive, asked.Owner);
    return key->ParentEffectKeyHandler().Def().Negative ? -value : value;
}

Quad MultByUpgradeValue(const AmountQuestion& asked)
{
    // If the target has no key of that upgrade, the count passed on is 0.
    return Compound(asked.Amount, static_cast<double>(CountUpgradeValue(asked)));
}

Quad CountUpgradesTargetting(const AmountQuestion& asked)
{
    std::size_t count = 0;
    // Sums slot targets over the ids without removing duplicates: two upgrades that both reach the
    // same slot add 2. No index is given to the handler lookup here.
    for (const Json& id : asked.Data()["ids"_sym].Items())
        if (const EffectKeyHandler* const handler = UpgradeHandler(asked, id.To<std::int32_t>(0)))
            count += handler->GetAllCachedSlotTargets().size();
    return count;
}

}
