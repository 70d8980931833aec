/*
 * Raises the amount of an effect key step by step, by a frame timer or by calls to AddStacks from
 * outside. Init reads the settings, and AddEffect goes back to zero steps and starts the timer.
 * Both ways of growing meet in AddStacks, which works out the amount from the step count, notifies
 * the listeners and then tints the overlay.
 */
#include "game/effects/generic/multiplier_over_time_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void MultiplierOverTimeHandler::Init(EffectKey& effectKey)
{
    key = &effectKey;
    const Json& data = key->Data();
    baseAmount = SafeRead::Double(data, "amount"_sym);
    interval = SafeRead::Float(data, "interval_time"_sym);
    maxStacks = SafeRead::Int(data, "max_stacks"_sym);
    const std::string type = SafeRead::GetString(data, "multiplier_over_time_type"_sym);
    // An unknown or absent type falls through to additive growth.
    growth = type == "multiplicative"        ? Growth::Multiplicative
        : type == "multiplicative_reduction" ? Growth::MultiplicativeReduction
                                             : Growth::Additive;
    tints = {};
    for (const Symbol end : {"min_tint"_sym, "max_tint"_sym})
        tints.Add(Color::Parse(SafeRead::GetString(data, end)).value_or(Color::White));
}

void MultiplierOverTimeHandler::AddEffect()
{
    time = 0;
    currentStacks = 0;
    overlay = nullptr;
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(key->ParentEffect().DefaultTarget());
    const std::int32_t graphic = SafeRead::Int(key->Data(), "overlay_graphic_id"_sym);
    // Otherwise the overlay stays null, and Tint does nothing while the amount grows as usual.
    if (graphic > 0 && monster && monster->CurrentHealthRange().HealthType == MonsterHealthType::Normal) {
        OverlayDef shown;
        shown.GraphicID = graphic;
        overlay = &monster->AddOverlay(shown);
        Tint(0);
    }
    // The key starts at zero, so the first step counts only after a full interval or a call to
    // AddStacks.
    SetAmount(0);
    listen(engine::EnterFrameManager::Instance(), Bind<&MultiplierOverTimeHandler::Update>(this));
}

void MultiplierOverTimeHandler::RemoveEffect()
{
    UpdateFunction = nullptr;
}

void MultiplierOverTimeHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    time += elapsed;
    if (time < interval)
        return;
    // Time beyond the interval is dropped, so a long frame still gives one step.
    time = 0;
    AddStacks(1);
}

void MultiplierOverTimeHandler::AddStacks(std::int32_t count)
{
    // Also keeps a maximum of 0 from reaching the division below.
    if (currentStacks >= maxStacks)
        return;
    currentStacks = std::min(currentStacks + count, maxStacks);
    SetAmount(AmountOf(currentStacks));
    UpdateFunction();
    Tint(float(currentStacks) / float(maxStacks));
}

void MultiplierOverTimeHandler::SetAmount(Quad amount)
{
    key->LocalAmount = amount;
    key->AmountUpdated();
}

Quad MultiplierOverTimeHandler::AmountOf(std::int32_t steps) const
{
    // Three steps of 10 give 30 when additive and (1.1^3 - 1) * 100 = 33.1 when multiplicative.
    // For a reduction, the step is the share that remains: two steps of 90 give (1 - 0.9^2) * 100
    // = 19. Zero steps of 10 or 90 give 0 in these formulas.
    const Quad step = key->ParentEffect().GetBonusMult() * baseAmount;
    switch (growth) {
    case Growth::Additive:
        return step * steps;
    case Growth::Multiplicative:
        return (Quad::Pow(step / 100 + 1, steps) - 1) * 100;
    case Growth::MultiplicativeReduction:
        return (Quad(1) - Quad::Pow(step / 100, steps)) * 100;
    }
    return 0;
}

void MultiplierOverTimeHandler::Tint(float part)
{
    if (overlay)
        overlay->Graphic().SetTint(tints.Get(part)); // the overlay itself would keep it for whom it is lent to next
}

}
