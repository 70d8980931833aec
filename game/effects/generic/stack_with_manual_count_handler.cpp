/*
 * Scales the amount of a key by a multiplier chosen from a list by the number of stacks. The
 * methods that change the number go through SetCount, which has StartCounting work out the amount
 * anew if the number differs. A forced number may exceed the limit, and while it does, AddStack
 * leaves it alone.
 */
#include "game/effects/generic/stack_with_manual_count_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void StackWithManualCountHandler::Init(EffectKey& effectKey)
{
    StackingKeyHandler::Init(effectKey);
    multipliers = SafeRead::ListDouble(effectKey.Data(), "manual_stack_multipliers"_sym);
    maxStacks = SafeRead::NullableInt(effectKey.Data(), "max_stacks"_sym);
    isForced = false;
}

void StackWithManualCountHandler::StartCounting()
{
    // Cleared before the amount is computed below, so that the result for the former count isn't
    // multiplied once more.
    key->LocalAmount.reset();
    const Quad factor
        = Quad::Truncate(Bonus("buff_upgrade_stack_multiplier"_sym, 1, EffectKeyCombineMode::Multiplicative));
    // The count is the index, held within the list: with 1, 1.5 and 2, a count of 1 gives 1.5 and
    // a count of 5 gives 2. Taking at least 1 as the size keeps the unsigned subtraction from
    // wrapping round on an empty list.
    const std::size_t place
        = std::min<std::size_t>(std::max(count, 0), std::max<std::size_t>(multipliers.size(), 1) - 1);
    key->LocalAmount = key->GetDefaultComputedAmount() * factor * (multipliers.empty() ? 1 : multipliers[place]);
    key->AmountUpdated();
    activeCampaign->DisplayValuesUpdated();
    if (maxStacks && count <= *maxStacks)
        isForced = false;
}

Quad StackWithManualCountHandler::Bonus(Symbol name, Quad input, EffectKeyCombineMode mode) const
{
    const EffectKeyCollection* const bonuses = key->ParentEffect().EffectBonuses();
    return bonuses ? bonuses->GetEffectKeyValue(name, {}, input, mode, controller->ControllerQueryParams()) : input;
}

std::optional<std::int32_t> StackWithManualCountHandler::MaxStacks() const
{
    if (!maxStacks)
        return {};
    // The product is cut to a whole number before the addition: if 5 becomes 7.5, it counts as 7,
    // and an additional 1 makes 8.
    const Quad multiplied
        = Quad::Truncate(Bonus("buff_upgrade_max_stacks_mult"_sym, *maxStacks, EffectKeyCombineMode::Multiplicative));
    return static_cast<std::int32_t>(
        Bonus("buff_upgrade_max_stacks_add"_sym, multiplied, EffectKeyCombineMode::Additive));
}

void StackWithManualCountHandler::SetCount(std::int32_t to)
{
    if (std::exchange(count, to) != to)
        StartCounting();
}

void StackWithManualCountHandler::AddStack(std::int32_t more)
{
    const std::optional<std::int32_t> most = MaxStacks();
    if (!most)
        SetCount(count + more);
    else if (!isForced)
        SetCount(std::min(*most, count + more));
}

void StackWithManualCountHandler::RemoveStack(std::int32_t fewer)
{
    // Works on a forced number too, and stops at zero.
    SetCount(std::max(0, count - fewer));
}

void StackWithManualCountHandler::SetStacks(std::int32_t to, bool force)
{
    // Must be set before SetCount, because StartCounting may clear it again: 3 forced under a
    // max_stacks of 5 doesn't stay forced if the count changes.
    isForced = force;
    const std::optional<std::int32_t> most = force ? std::nullopt : MaxStacks();
    SetCount(most ? std::min(*most, to) : to);
}

}
