/*
 * Watches the timer that takes stacks away from the effect's key at index 1, so that the
 * description is refreshed as its seconds pass. Applying the effects leads to WatchReduction,
 * which looks that timer up afresh and subscribes to it. DidRicochet adds to the same stacks,
 * while the remaining methods answer questions about the ricochet from the data, the timer and the
 * upgrade.
 */
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"

#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void DakkelDaggersHandler::AddEffect()
{
    effect->CallbackOnApplyEffects(Bind<&DakkelDaggersHandler::WatchReduction>(this));
}

void DakkelDaggersHandler::RemoveEffect()
{
    if (reduction)
        reduction->OnSecondsChanged.Remove(Bind<&DakkelDaggersHandler::SecondsChanged>(this));
    reduction = nullptr;
}

void DakkelDaggersHandler::WatchReduction()
{
    // The old subscription goes first, so repeated calls never leave two listeners, or one on a
    // timer that is no longer in use.
    RemoveEffect();
    if (Active() && Jumps())
        reduction = Jumps()->GetAdditionalTriggerTimer();
    if (reduction)
        reduction->OnSecondsChanged.Add(Bind<&DakkelDaggersHandler::SecondsChanged>(this));
}

void DakkelDaggersHandler::SecondsChanged()
{
    effect->FireDescriptionUpdated();
}

EffectStacks* DakkelDaggersHandler::Jumps() const
{
    const EffectKeyHandler* const counted = effect->GetEffectKeyAtIndex(1);
    return counted ? counted->Stacks() : nullptr;
}

std::int32_t DakkelDaggersHandler::SecondsUntilReduction() const
{
    // Rounded up, so 2.1 seconds left read as 3.
    return reduction ? static_cast<std::int32_t>(std::ceil(reduction->TimeLeft())) : 0;
}

double DakkelDaggersHandler::RicochetChance() const
{
    const double chance = SafeRead::Double(Data(), "ricochet_chance"_sym);
    auto* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(EffectSource());
    // The chance from the data is handed to the query, where the upgrade's "buff_ricochet_chance"
    // keys combine multiplicatively. If the source is no upgrade, the plain chance is the result.
    return !upgrade ? chance
                    : static_cast<double>(upgrade->EffectKeys().GetEffectKeyValue("buff_ricochet_chance"_sym, {},
                          chance, EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams()));
}

std::int32_t DakkelDaggersHandler::Limit() const
{
    return SafeRead::Int(Data(), "limit"_sym);
}

void DakkelDaggersHandler::DidRicochet()
{
    if (Jumps())
        Jumps()->TriggerHit(1);
}

}
