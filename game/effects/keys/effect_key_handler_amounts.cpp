/*
 * Turns one key's base amount into what its keys give. A new amount from outside, an expression, a
 * tween or a level passes through SetEffectAmount into SetKeyValue, which stores it in the data
 * and then tells the collection, the keys, the display and the listeners. Bonuses take another
 * path: the effect's factor and addend, and the factor made of stacks, are put on each key by
 * SetEffectKeyBonus and have to be set anew when stacks change. StartAmountSources and
 * StopAmountSources frame the time in which the amount moves by itself.
 */
#include "base/random.h"
#include "base/small_list.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/multi_tween.h"
#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/amount_expression_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_string_leveling_param_info.h"
#include "game/effects/keys/level_growth.h"

namespace game
{

using engine::EnterFrameManager;

// The flag is set even if the amount is already the same, because it makes the next real change
// copy the data first. Without it that change would be written into values that other effects of
// the definition read.
void EffectKeyHandler::BeginWithAmount(Quad value)
{
    hasOwnAmount = true;
    if (value != amount)
        SetEffectAmount(value);
}

void EffectKeyHandler::SetEffectAmount(Quad value, Tell tell)
{
    // Compared before SetKeyValue overwrites the member. An unchanged value is still stored and
    // announced, but it neither copies data nor renews bonuses.
    const bool changed = value != amount;
    if (changed && hasOwnAmount)
        EnsureCopiedEffectData();
    SetKeyValue("amount"_sym, value, tell);
    // With multiplying stacks the factor on each key depends on the base amount, so it is renewed
    // after the new amount is stored. In the other modes the factor is just the count and stays
    // right.
    EffectStacks* const counted = changed ? OwnOrEffectStacks() : nullptr;
    if (counted && counted->Info().StackMode == StackCombineMode::Mult
        && SafeRead::Bool(EffectData(), "stacks_are_bonus"_sym, true))
        UpdateAllBonuses();
}

// Writes into whatever data the handler holds at that moment, shared or copied. The tell argument
// silences only the keys: display, description and OnAbilityEffectAmountUpdated follow in either
// case.
void EffectKeyHandler::SetKeyValue(Symbol name, Quad value, Tell tell)
{
    if (name == "amount"_sym)
        amount = value;
    data->Set(name, value);
    EffectKeyCollection::ValuesChanged(Key());
    if (tell == Tell::Listeners)
        FireAmountUpdated();
    UpdateDPS(true);
    parent.FireDescriptionUpdated();
    OnAbilityEffectAmountUpdated();
}

void EffectKeyHandler::FireAmountUpdated()
{
    for (const Ref<EffectKey>& key : AllEffectKeys())
        key->AmountUpdated();
}

// Does nothing without a campaign. The change counts as a user action only if the effect is one
// too, and with TweenDPS off that argument plays no part.
void EffectKeyHandler::UpdateDPS(bool userActionChange)
{
    ActiveCampaignData* const campaign = parent.ActiveCampaign();
    if (!campaign)
        return;
    if (params->TweenDPS)
        campaign->DisplayValuesUpdated(def->IsDPSEffect ? AnimateDPSMode::Animate : AnimateDPSMode::Default, false,
            userActionChange && IsUserActionEffect);
    else
        campaign->DisplayValuesUpdated(AnimateDPSMode::DontAnimate);
}

Quad EffectKeyHandler::GetSampleEffectAmount(HeroMultipliers multipliers) const
{
    // Returns within the first round, so one key speaks for all of them.
    for (const auto& [target, key] : keys)
        return key->GetDefaultComputedAmount({}, multipliers);
    if (!EffectData().Has("amount"_sym))
        return 0;
    // Estimate while no key is placed: an amount of 10 with a factor of 1.5 and an addend of 2
    // gives 17. Stacks and the multipliers argument don't enter here.
    return data->GetQuad("amount"_sym) * parent.GetBonusMult(effectHandlerIndex)
        + parent.GetBonusAdditive(effectHandlerIndex);
}

Quad EffectKeyHandler::OutputValueWhere(const std::function<bool(IEffectOwner&)>& isMeant) const
{
    // Targets are held weakly, so one that is gone reads as null and is passed over. The first
    // match decides.
    for (const auto& [target, key] : keys)
        if (IEffectOwner* const owner = target; owner && isMeant(*owner))
            return key->GetDefaultComputedAmount();
    return 0;
}

Quad EffectKeyHandler::GetOutputValueForTarget(const FormationSlot& slot) const
{
    return OutputValueWhere([&](IEffectOwner& owner) { return owner.AsFormationSlot() == &slot; });
}

Quad EffectKeyHandler::GetOutputValueForTarget(const Hero& hero) const
{
    return OutputValueWhere([&](IEffectOwner& owner) { return owner.AsHero() == &hero; });
}

Quad EffectKeyHandler::GetOutputValueForTarget(const Monster& monster) const
{
    return OutputValueWhere([&](IEffectOwner& owner) { return owner.AsMonster() == &monster; });
}

// --- What moves the amount by itself

void EffectKeyHandler::StartAmountSources()
{
    // An amount expression takes precedence: if there is one, the tweens are not started. The
    // expressions for stacks and bonus run beside either.
    if (!params->AmountExpression.empty()) {
        StartExpression(amountExpression, params->AmountExpression);
        SetEffectAmount(amountExpression->GetValue());
    } else if (!params->AmountTweens.empty()) {
        if (!amountTween)
            amountTween = New<engine::MultiTween>(nullptr, nullptr);
        // The tween object is kept between starts, so its old steps have to go before the same
        // ones are added again.
        amountTween->Clear();
        amountTween->Loop = params->RepeatTween;
        for (const Json& step : params->AmountTweens)
            amountTween->AddSimpleTween({.Start = SafeRead::Float(step, "from"_sym),
                .End = SafeRead::Float(step, "to"_sym),
                .Time = SafeRead::Float(step, "time"_sym)});
        amountTween->OnUpdate = Bind<&EffectKeyHandler::AmountTweenUpdate>(this);
        amountTween->Start();
        // Applies the starting value at once, so that the amount doesn't stay at its old value
        // until the first update.
        AmountTweenUpdate(amountTween->TweenValue());
        StartAmountTweenReset();
    }
    if (!params->AmountExpressionStacks.empty())
        StartExpression(amountExpressionStacks, params->AmountExpressionStacks);
    if (!params->AmountExpressionBonus.empty())
        StartExpression(amountExpressionBonus, params->AmountExpressionBonus);
}

void EffectKeyHandler::StartExpression(Ref<AmountExpressionHandler>& expression, std::string_view formula)
{
    // From here on the values change for this handler alone, so they must not be written into data
    // that others share.
    EnsureCopiedEffectData();
    if (!expression) {
        expression = New<AmountExpressionHandler>();
        expression->Init(*parent.Controller(), *this, formula);
        // The address tells which member was passed in. Only the amount expression sets the
        // amount; the other two just renew the description.
        if (&expression == &amountExpression)
            expression->OnAmountUpdated = Bind<&EffectKeyHandler::AmountExpressionUpdated>(this);
        else
            expression->OnUpdated = Bind<&EffectKeyHandler::UpdateBonusDesc>(this);
    }
    // Runs at every start, whereas the handler is made and given its formula only the first time.
    expression->Start();
    if (&expression != &amountExpression)
        parent.FireDescriptionUpdated();
}

// Halts the sources but keeps the objects, so that StartAmountSources can use them again.
void EffectKeyHandler::StopAmountSources()
{
    if (amountTween)
        amountTween->Pause();
    if (amountTweenResetTimer)
        amountTweenResetTimer->Pause();
    for (const Ref<AmountExpressionHandler>& expression :
        {amountExpression, amountExpressionStacks, amountExpressionBonus})
        if (expression)
            expression->Stop();
    // A call still waiting for the end of the pass is cancelled, so listeners hear nothing after
    // the stop. Clearing the flag also lets the next change register again.
    if (std::exchange(computedAmountHasChanged, false))
        EnterFrameManager::Instance().RemovePostFrame(this);
}

void EffectKeyHandler::StartAmountTweenReset()
{
    if (!params->TweenResetRange)
        return;
    if (!amountTweenResetTimer) {
        amountTweenResetTimer = New<engine::SimpleTimer>();
        // Lets the wait for the next reset pass only while the game's own timers run.
        amountTweenResetTimer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(parent.Controller());
    }
    const auto [least, most] = *params->TweenResetRange;
    // A point between both ends of the range: from 2 to 5 seconds, a random 0.5 gives 3.5.
    const double seconds = least + (most - least) * base::SharedRandom().NextDouble();
    amountTweenResetTimer->Start(static_cast<float>(seconds), Bind<&EffectKeyHandler::ResetAmountTween>(this));
}

void EffectKeyHandler::ResetAmountTween()
{
    if (!amountTween)
        return;
    amountTween->Stop(); // forgets whom it calls
    amountTween->OnUpdate = Bind<&EffectKeyHandler::AmountTweenUpdate>(this);
    amountTween->Start();
    amountTween->ForceUpdateCall();
    // Starts the next wait with a newly drawn length, so the resets go on until StopAmountSources
    // pauses the timer.
    StartAmountTweenReset();
    parent.ActiveCampaign()->DisplayValuesUpdated(AnimateDPSMode::DontAnimate, true);
}

void EffectKeyHandler::UpdateLeveledParam(Tell tell)
{
    const EffectStringLevelingParamInfo& info = *params->EffectLevelInfo;
    // The key's own growth goes before that of the effect.
    const LevelGrowth* const growth = params->Growth ? params->Growth.Get() : parent.EffectLevelGrowth.Get();
    IEffectLevelSource* const source = parent.LevelSource;
    ActiveCampaignData* const campaign = parent.ActiveCampaign();
    data->Set(info.Param().Name, info.GetValueAsParamObject(source, growth, campaign));
    EffectKeyCollection::ValuesChanged(Key());
    // Any other parameter lives in the data alone. The amount is also kept in a member and feeds
    // the bonuses, so it has to take the full way through SetEffectAmount.
    if (info.Param().Name == "amount"_sym && info.Param().Type == ParamType::Double)
        SetEffectAmount(LevelGrowth::GetRoundedValueAtLevel(growth, source, campaign), tell);
    if (tell == Tell::Listeners)
        campaign->DisplayValuesUpdated(
            def->IsDPSEffect ? AnimateDPSMode::Animate : AnimateDPSMode::Default, false, IsUserActionEffect);
}

void EffectKeyHandler::LevelUpdated(IEffectLevelSource& source)
{
    // Levels of other sources are ignored.
    if (parent.LevelSource == &source)
        UpdateLeveledParam(Tell::Listeners);
}

void EffectKeyHandler::UpdateBonusDesc()
{
    parent.FireDescriptionUpdated();
}

std::int32_t EffectKeyHandler::IntervalCount() const
{
    const double interval = SafeRead::Double(EffectData(), "interval"_sym, 1);
    const double seconds = parent.Controller()->GetArea().TimeSinceLastClickOrAreaStart();
    // Counts completed intervals only: 11 seconds at an interval of 2.5 make 4. An interval of
    // zero or less gives 0 instead of a division by it.
    return interval > 0 ? static_cast<std::int32_t>(Quad(std::floor(seconds / interval))) : 0;
}

void EffectKeyHandler::CheckInterval()
{
    const std::int32_t count = IntervalCount();
    // Tests for a difference, not for growth, so the fall back to 0 after a click is noticed as
    // well.
    if (count == lastIntervalCount)
        return;
    UpdateDPS(true);
    parent.FireDescriptionUpdated();
    lastIntervalCount = count;
}

// --- Bonuses and stacks

EffectStacks* EffectKeyHandler::OwnOrEffectStacks() const
{
    // The key's own stacks hide those of the effect.
    return stacks ? stacks.Get() : parent.GetEffectStacks();
}

void EffectKeyHandler::UpdateAllBonuses()
{
    base::SmallList<Ref<EffectKey>, 8> all; // listeners may change them
    for (const auto& [target, key] : keys)
        all.Add(key);
    for (const Ref<EffectKey>& key : all)
        SetEffectKeyBonus(*key);
}

void EffectKeyHandler::SetEffectKeyBonus(EffectKey& key)
{
    Quad mult = parent.GetBonusMult(effectHandlerIndex);
    EffectStacks* const counted = OwnOrEffectStacks();
    // Stacks scale the factor but not the addend: a factor of 1.5 with 4 plainly counted stacks
    // becomes 6. If "stacks_are_bonus" is false, they are left out here.
    if (counted && SafeRead::Bool(EffectData(), "stacks_are_bonus"_sym, true))
        mult *= StackBonus(key, *counted);
    key.SetBonus(mult, parent.GetBonusAdditive(effectHandlerIndex));
}

// The factor that makes of the amount what all stacks amount to.
Quad EffectKeyHandler::StackBonus(EffectKey& key, EffectStacks& counted) const
{
    const auto count = static_cast<double>(counted.StackCount());
    // Stacks that simply add up: 5 of them give five times the amount, none gives 0.
    if (counted.Info().StackMode != StackCombineMode::Mult)
        return count;
    const Quad base = key.GetBaseAmount();
    // The result is divided by the base below, so an amount of practically zero has to leave here.
    if (Quad::Abs(base) <= Quad::Epsilon)
        return 0;
    Quad percent = base; // of one stack
    const EffectKeyQueryParams& query = parent.Controller()->ControllerQueryParams();
    if (EffectKeyCollection* const bonuses = parent.EffectBonuses())
        for (EffectKey* const bonus :
            bonuses->GetEffectsByKey("buff_upgrade_base_stack"_sym, ParentMode::IncludeParents))
            if (&bonus->ParentEffectKeyHandler() != this // its stacks would strengthen themselves without end
                && SafeRead::Int(bonus->Data(), "effect_index"_sym, effectHandlerIndex) == effectHandlerIndex)
                percent = bonus->GetEffectKeyValue(percent, &query, EffectKeyCombineMode::Multiplicative);
    // Three stacks of 10 percent give 1.1 cubed less 1, or 33.1 percent; for a negative key it is
    // 1 less 0.9 cubed, or 27.1 percent.
    const Quad all = def->Negative ? 1 - Quad::Pow(1 - percent / 100, count) : Quad::Pow(1 + percent / 100, count) - 1;
    // Dividing by the base, not by the upgraded percentage, keeps the upgrades in the factor.
    // Multiplied by a base of 10, the factor 3.31 gives the 33.1 percent again.
    return all * 100 / base;
}

void EffectKeyHandler::UpdateStackCount(bool userAction)
{
    // Comes first, so that the display and the effect's listeners afterwards find keys that
    // already carry the new bonus.
    UpdateAllBonuses();
    if (!SafeRead::Bool(EffectData(), "stacks_are_bonus"_sym, true))
        FireAmountUpdated(); // the bonuses stay, but a function may count the stacks
    UpdateDPS(userAction);
    if (SafeRead::Bool(EffectData(), "active_graphic_frame_from_stacks"_sym))
        UpdateOwnerGraphic(true);
    parent.OnBonusesChanged();
}

void EffectKeyHandler::StacksTriggered()
{
    if (!EffectData().Has("active_graphic_id"_sym) || !SafeRead::Bool(EffectData(), "active_graphic_play_on_stack"_sym))
        return;
    for (const Ref<EffectKey>& key : AllEffectKeys())
        key->FireCustomEvent("active_graphic_play"_sym, {});
}

Quad EffectKeyHandler::GetStackCount() const
{
    // Looks at the key's own stacks only, not at those of the effect. Otherwise a function counts
    // them for the first key, and without any key the result is 0.
    if (stacks)
        return stacks->StackCount();
    if (const StackFunction count = StackCalculator())
        for (const auto& [target, key] : keys)
            return count(key, parent.Controller()->ControllerQueryParams(), parent.Owner(), 0, parent.ActiveCampaign());
    return 0;
}

Symbol EffectKeyHandler::AmountFuncName() const
{
    // A name in the parameters overrides the definition's.
    return params->AmountFuncName.IsEmpty() ? def->AmountFuncName : params->AmountFuncName;
}

Symbol EffectKeyHandler::StackFuncName() const
{
    // Without a name of its own, the stack function is looked up under that of the amount
    // function.
    return params->StackFuncName.IsEmpty() ? AmountFuncName() : params->StackFuncName;
}

AmountFunction EffectKeyHandler::AmountCalculator() const
{
    const Symbol name = AmountFuncName();
    return name.IsEmpty() ? AmountFunction() : EffectKeyCollection::GetAmountFunctionByName(name);
}

StackFunction EffectKeyHandler::StackCalculator() const
{
    const Symbol name = StackFuncName();
    return name.IsEmpty() ? StackFunction() : EffectKeyCollection::GetStackFunctionByName(name);
}

bool EffectKeyHandler::IsUserDependentEffectValue() const
{
    const Symbol name = StackFuncName();
    // A key without a function counts as dependent on the user.
    return name.IsEmpty() || EffectKeyCollection::IsStackFunctionUserActionDependent(name);
}

bool EffectKeyHandler::StacksMultiply() const
{
    // Either flag is enough. Only if both are off does the amount function decide, and not the
    // stack function.
    if (def->StacksMultiply || params->StacksMultiply)
        return true;
    const Symbol name = AmountFuncName();
    return !name.IsEmpty() && EffectKeyCollection::IsAmountFunctionMultiplicative(name);
}

AmountExpressionHandler* EffectKeyHandler::GetAmountExpression() const
{
    return amountExpression;
}

AmountExpressionHandler* EffectKeyHandler::AmountExpressionStacks() const
{
    return amountExpressionStacks;
}

AmountExpressionHandler* EffectKeyHandler::AmountExpressionBonus() const
{
    return amountExpressionBonus;
}

void EffectKeyHandler::UpdateActiveEffectKeyHandlersBonus()
{
    // Walks a copy, so a handler may be added or removed during its update.
    for (const Ref<ActiveEffectKeyHandler>& handler : std::vector(activeHandlers))
        handler->UpdateEffectAmount(GetSampleEffectAmount());
}

// --- Who hears of changes

// Once after the pass, however often the amounts change in it.
void EffectKeyHandler::SetComputedAmountChangedFlag()
{
    // Only the first change in a pass gets beyond this line; the later ones find the flag set. If
    // nobody listens, the flag isn't touched.
    if (!listensForComputedAmount || std::exchange(computedAmountHasChanged, true))
        return;
    EnterFrameManager::Instance().AddPostFrame(this, Bind<&EffectKeyHandler::ComputedAmountChanged>(this));
}

void EffectKeyHandler::ComputedAmountChanged()
{
    // Makes the registration good for one call. The flag is cleared before the event is raised, so
    // a change made by a listener can register anew.
    EnterFrameManager::Instance().RemovePostFrame(this);
    if (std::exchange(computedAmountHasChanged, false))
        OnComputedAmountChanged();
}

Quad EffectKeyHandler::SplitEffectOverTargets(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad whole)
{
    // Empty slots and escorts take no share: 60 over five slots, one of them with an escort, gives
    // 15 to each of the other four. With nobody to share, the amount stays whole.
    const auto sharers = static_cast<std::int32_t>(std::ranges::count_if(slotTargets, [](const FormationSlot* slot) {
        const Hero* const hero = slot->GetHero();
        return hero && !hero->IsEscort();
    }));
    const bool changed = lastSplitTargets && *lastSplitTargets != sharers;
    // Stored before the description is told, so if that leads back here, the count no longer
    // differs and the telling ends. The first call only records the count.
    lastSplitTargets = sharers;
    if (changed)
        parent.FireDescriptionUpdated();
    return sharers < 1 ? whole : whole / sharers;
}

// For when the base amount is the same but what is computed from it may differ: keys and listeners
// are told, while data and bonuses stay untouched.
void EffectKeyHandler::RedoEffectAmounts()
{
    FireAmountUpdated();
    OnAbilityEffectAmountUpdated();
}

}
