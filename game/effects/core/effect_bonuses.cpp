// Changes to an effect's strength: bonuses, longer times, more stacks, a cap, additional effects.
#include "base/log.h"
#include "base/small_copy.h"
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

// --- A set of bonuses

EffectBonusHandler::EffectBonusHandler(Quad base, bool useIndexes, Symbol output)
    : base(base),
      useIndexes(useIndexes),
      output(output),
      staticBonus(base)
{
}

Ref<EffectBonusHandler> EffectBonusHandler::GetMultiplicativeBonusSet(bool useIndexes, Symbol output)
{
    return New<EffectBonusHandler>(1, useIndexes, output);
}

Ref<EffectBonusHandler> EffectBonusHandler::GetAdditiveBonusSet(bool useIndexes, Symbol output)
{
    return New<EffectBonusHandler>(0, useIndexes, output);
}

Ref<EffectBonusHandler> EffectBonusHandler::Clone() const
{
    return New<EffectBonusHandler>(*this);
}

// Without indexes, entry 0 answers for whatever index is asked. An index that has no entry counts
// as the base, so only the static bonus remains. The base also picks the way to combine: with base
// 1, a bonus of 3 and a static bonus of 2 give 6; with base 0 they give 5.
Quad EffectBonusHandler::GetBonus(std::int32_t index) const
{
    const Quad* const found = bonuses.Find(useIndexes ? index : 0);
    const Quad bonus = found ? *found : base;
    return base == 1 ? bonus * staticBonus : bonus + staticBonus;
}

// Stores under the index as given, even in a set without indexes, where GetBonus reads entry 0
// alone; callers must pass 0 for such a set. An index seen for the first time is compared with the
// base, so storing the base there reports no change.
bool EffectBonusHandler::SetBonus(std::int32_t index, Quad value)
{
    const Quad* const found = bonuses.Find(index);
    const Quad before = found ? *found : base;
    if (Quad::IsNaN(value))
        return false; // NaN differs from itself and would report a change each time
    bonuses[index] = value;
    return value != before;
}

// Compares values instead of asking whether the dictionary is empty, because SetBonus also leaves
// entries that equal the base. An empty set has none either.
bool EffectBonusHandler::HasNone() const
{
    return std::ranges::all_of(bonuses, [this](const auto& bonus) { return bonus.value == base; });
}

// Touches existing entries only. Before SetBonus has made an entry for an index, adding or
// multiplying there has no effect and creates nothing.
template <class F>
void EffectBonusHandler::Change(std::optional<std::int32_t> index, const F& change)
{
    for (auto& [own, bonus] : bonuses)
        if (!index || own == *index)
            bonus = change(bonus);
}

void EffectBonusHandler::AddBonus(Quad amount, std::optional<std::int32_t> index)
{
    Change(index, [amount](Quad bonus) { return bonus + amount; });
}

void EffectBonusHandler::MultBonus(Quad amount, std::optional<std::int32_t> index)
{
    Change(index, [amount](Quad bonus) { return bonus * amount; });
}

// Afterwards GetBonus gives the base for every index, 1 or 0, since the static bonus goes back to
// the base as well.
void EffectBonusHandler::Clear()
{
    ClearStaticBonus();
    bonuses.Clear();
}

// --- Whose keys count

EffectKeyCollection* Effect::EffectBonuses() const
{
    return effectBonuses;
}

void Effect::SetEffectBonuses(EffectKeyCollection* keys)
{
    BindBonuses(keys);
}

// The old subscriptions must go first: AddBonusListeners does nothing while there are any, and the
// effect would go on listening to the former collection. Null leaves it without a collection and
// without listeners. The sets are not read anew here; that takes a CalculateBonus or a change in
// the new collection.
void Effect::BindBonuses(EffectKeyCollection* keys)
{
    bonusListeners.Clear();
    effectBonuses = keys;
    AddBonusListeners();
}

void Effect::AddBonusListeners()
{
    EffectKeyCollection* const keys = effectBonuses;
    if (!keys || !bonusListeners.IsEmpty())
        return;
    bonusListeners(keys->StrengthChanged, Bind<&Effect::BonusChanged>(this));
}

// Sends a change in the collection to the part of the effect that depends on it. The test for
// target bonuses stands alone, so such a key still runs through the chain of cases below it, where
// the first match wins. A name that no case knows ends in CalculateBonus, which finds out by
// itself whether the bonuses differ.
void Effect::BonusChanged(EffectKeyCollection&, EffectKey& key)
{
    const Symbol name = key.Key();
    const auto inChain = [name](Symbol chain) { return EffectKeyCollection::EffectInChain(name, chain); };
    if (inChain("upgrade_targets_mod"_sym))
        for (const Ref<EffectKeyHandler>& handler : base::SmallCopy(handlers))
            handler->TargetBonusChanged();
    if (inChain("effect_duration_mod"_sym) || name == "upgrade_min_effect_duration"_sym) {
        // Walks a copy, as the handlers' reactions may change the list. The shared stacks have a
        // timer of their own, which is recalculated after those of the handlers.
        for (const Ref<EffectKeyHandler>& handler : std::vector(handlers))
            handler->RecalculateEffectTime();
        if (effectStacks)
            effectStacks->RecalculateTimer();
    } else if (EffectDef::AddedEffectFromBuffEffect().Contains(name)
        || EffectDef::AddedGlobalEffectFromBuffEffect().Contains(name))
        UpdateAdditionalEffects();
    else if (inChain("effect_stacks_mod"_sym))
        MaxStacksUpdated();
    else if (name == "buff_upgrade_base_stack"_sym)
        UpdateBonus(true);
    else if (name == "cap_upgrade"_sym)
        UpdateCap();
    else
        CalculateBonus(IsUserActionEffect);
}

// --- Bonuses

namespace
{

// Effects that tell their keys of new bonuses. The keys may strengthen another effect, and that one the first.
struct BonusesOnTheWay : base::Object {
    static constexpr std::int32_t mostReturns = 200; // of one change

    std::vector<const Effect*> effects;
    std::int32_t returns = 0; // to an effect that is on the way
    bool hasComplained = false;

    // Many effects that all strengthen each other would pass one change on for hours.
    bool IsEndless(const EffectDef& def)
    {
        // Return number 200 still passes and number 201 is refused. The count starts again with
        // the next outermost change, but the complaint is logged once for as long as this object
        // lives.
        if (returns <= mostReturns)
            return false;
        if (!std::exchange(hasComplained, true))
            base::Log::Error(base::Concat("effect ", def.ID, ": its keys and those of others strengthen each other"));
        return true;
    }
};

// A key that strengthens its own effect would grow without end.
bool StrengthensItself(const EffectKey& key)
{
    // True if the key feeds one of the two bonus chains and its bonus would come back to its own
    // handler. Keys with a manual calculation or with bonus keys of their own are not counted.
    const EffectKeyHandler& handler = key.ParentEffectKeyHandler();
    const Symbol name = handler.Key();
    if (handler.Def().ManualBonusCalc || handler.Def().BonusKeys
        || !(EffectKeyCollection::EffectInChain(name, "effect_bonuses_mult"_sym)
            || EffectKeyCollection::EffectInChain(name, "effect_bonuses_add"_sym)))
        return false;
    const EffectDef& def = handler.Parent().Def();
    const std::int32_t own = handler.EffectHandlerIndex();
    // Without bonuses per index, all keys of the effect share one bonus, so the key reaches
    // itself. With them the target index decides: a key at index 1 whose data says 0 strengthens
    // index 0 and not itself. If neither the data nor the definition names an index, its own is
    // assumed.
    return !def.PerEffectIndexBonuses
        || SafeRead::Int(key.Data(), "optional_effect_index"_sym, def.DefaultBonusIndex.value_or(own)) == own;
}

// An additional effect has no collection to read bonuses from, so it gets those of index 0 as
// static ones. Each of the two calls makes it update its keys.
void StrengthenLike(const Effect& effect, Effect& additional)
{
    additional.SetStaticBonusMult(effect.GetBonusMult());
    additional.SetStaticBonusAdditive(effect.GetBonusAdditive());
}

}

// Without a set the neutral value is returned, so that asking doesn't create one.
Quad Effect::GetBonusMult(std::int32_t index) const
{
    return bonusMult ? bonusMult->GetBonus(index) : 1;
}

Quad Effect::GetBonusAdditive(std::int32_t index) const
{
    return bonusAdditive ? bonusAdditive->GetBonus(index) : 0;
}

Quad Effect::GetStaticBonusMult() const
{
    return bonusMult ? bonusMult->GetStaticBonus() : 1;
}

Quad Effect::GetStaticBonusAdditive() const
{
    return bonusAdditive ? bonusAdditive->GetStaticBonus() : 0;
}

void Effect::SetStaticBonusMult(std::optional<Quad> value)
{
    SetStaticBonus(EnsureBonusMult(), value);
}

void Effect::SetStaticBonusAdditive(std::optional<Quad> value)
{
    SetStaticBonus(EnsureBonusAdditive(), value);
}

EffectBonusHandler& Effect::EnsureBonusMult() const
{
    if (!bonusMult)
        bonusMult
            = EffectBonusHandler::GetMultiplicativeBonusSet(def->PerEffectIndexBonuses, "effect_bonuses_mult"_sym);
    return *bonusMult;
}

EffectBonusHandler& Effect::EnsureBonusAdditive() const
{
    if (!bonusAdditive)
        bonusAdditive = EffectBonusHandler::GetAdditiveBonusSet(def->PerEffectIndexBonuses, "effect_bonuses_add"_sym);
    return *bonusAdditive;
}

void Effect::SetStaticBonus(EffectBonusHandler& set, std::optional<Quad> value)
{
    set.SetStaticBonus(value.value_or(set.Base()));
    if (value)
        UpdateBonus(true);
    else
        CalculateBonus(true);
}

// Reads both sets anew from the collection and tells the keys only if a value changed. Telling
// them can change other effects, whose keys may lead back here before the first call has returned.
// The list of effects on the way ends such circles.
void Effect::CalculateBonus(bool userAction)
{
    const EffectKeyCollection* const keys = effectBonuses;
    if (!keys || !controller || !controller->Inited())
        return;
    // The sets are tested too, not just the collection: when the last strengthening key has gone,
    // a set that still holds a bonus must be read once more to return to the base.
    if ((!bonusMult || bonusMult->HasNone()) && (!bonusAdditive || bonusAdditive->HasNone()) && keys->Owner()
        && !controller->ActiveCampaign().KeysHere(*keys->Owner()).SeesBonuses())
        return; // the usual case: nothing strengthens the effect
    auto& way = controller->GetSimContext().Get<BonusesOnTheWay>();
    std::vector<const Effect*>& onTheWay = way.effects;
    // An empty list means that this is the outermost call, the start of a new change.
    if (onTheWay.empty())
        way.returns = 0;
    const auto strengthens = [](const Effect& effect) {
        return std::ranges::any_of(effect.ownedKeys, [](const EffectKey* key) { return StrengthensItself(*key); });
    };
    // This effect is already telling its keys, so it must not start again. Example: A tells B, and
    // B leads back to A while the list is A, B. That counts as a return if both have keys that
    // strengthen their own effect; an effect that calls itself directly isn't counted.
    if (engine::Utils::Contains(onTheWay, this)) {
        way.returns += onTheWay.back() != this && strengthens(*onTheWay.back()) && strengthens(*this);
        return;
    }
    const std::array<EffectBonusHandler*, 2> sets{&EnsureBonusMult(), &EnsureBonusAdditive()};
    Callback<bool(EffectKey&)> others;
    // Its own strengthening keys are left out of the sum. Otherwise each reading would include the
    // result of the one before and differ from it, and the change would never come to rest.
    if (strengthens(*this)) {
        if (way.IsEndless(*def))
            return;
        others = Bind(this, [this](EffectKey& key) { return &key.ParentEffect() != this || !StrengthensItself(key); });
    }
    // Here a change normally ends: values that stay the same are not passed on.
    if (!FillBonusDictionaries(controller, *def, keys->Owner(), sets, others))
        return;
    // Must be on the list before UpdateBonus runs, as the calls that lead back come from there.
    // The destructor takes it off again, also when a listener throws.
    onTheWay.push_back(this);
    struct End {
        std::vector<const Effect*>& onTheWay;
        ~End() { onTheWay.pop_back(); }
    } const end{onTheWay};
    UpdateBonus(userAction);
}

// Passes on the bonuses as they are, without reading the collection. The keys come first, then
// their handlers and the additional effects; display, description and listeners follow, so that
// they see the new amounts. The lists are copied because these calls may change them.
void Effect::UpdateBonus(bool userAction)
{
    for (EffectKey* const key : std::vector(ownedKeys))
        key->ParentEffectKeyHandler().SetEffectKeyBonus(*key);
    for (const Ref<EffectKeyHandler>& handler : std::vector(handlers))
        handler->UpdateActiveEffectKeyHandlersBonus();
    for (const auto& [buff, effects] : Dictionary(additionalEffects)) // listeners may end this effect
        for (const Ref<Effect>& effect : effects)
            StrengthenLike(*this, *effect);
    UpdateDisplay(userAction && IsUserActionEffect);
    FireDescriptionUpdated();
    OnBonusesChanged();
}

// Fills each set from the keys of `bonusOwner`. With bonuses per index there is one entry for each
// key of the definition, otherwise just entry 0. In that case, if an upgrade has several
// definitions, a key can name the one it is meant for by its position.
bool Effect::FillBonusDictionaries(OstvarsGameController* controller, EffectDef& def, IEffectOwner* bonusOwner,
    std::span<EffectBonusHandler* const> sets, Callback<bool(EffectKey&)> filter)
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(bonusOwner);
    std::optional<std::int32_t> place; // index of the definition, if the upgrade has several
    if (upgrade && upgrade->EffectDefs.size() > 1) {
        // Example: for the second of three definitions the place is 1. A key whose
        // "optional_effect_index" is 1 counts, one with 0 doesn't, and one without the entry
        // counts for all three. A definition that isn't in the list has no place, and then the
        // keys are not sorted by index.
        const auto found = std::ranges::find(upgrade->EffectDefs, &def, &Ref<EffectDef>::Get);
        if (found != upgrade->EffectDefs.end())
            place = static_cast<std::int32_t>(found - upgrade->EffectDefs.begin());
    }
    bool changed = false;
    for (EffectBonusHandler* const set : sets) {
        // Keys may be meant for one index only.
        const auto fill
            = [&](std::int32_t index, std::optional<std::int32_t> wanted, std::optional<std::int32_t> usual) {
                  // The `|=` evaluates the call even when something has changed already; a
                  // short-circuiting "or" would leave the remaining indexes and sets with old
                  // values.
                  changed |= CheckBonusUpdate(controller, bonusOwner, index, *set,
                      !wanted ? filter
                              : Bind(set, [filter, wanted = *wanted, usual = usual.value_or(*wanted)](EffectKey& key) {
                                    return (!filter || filter(key))
                                        && SafeRead::Int(key.Data(), "optional_effect_index"_sym, usual) == wanted;
                                }));
              };
        if (def.PerEffectIndexBonuses)
            for (std::int32_t i = 0; i < std::ssize(def.KeyParams()); ++i)
                fill(i, i, def.DefaultBonusIndex);
        else
            fill(0, place, {});
    }
    return changed;
}

// Runs the set's chain from its base over the owner's keys and stores the result. Without an owner
// the set stays as it is. A given query replaces the usual one altogether, so `filter` is then
// ignored.
bool Effect::CheckBonusUpdate(OstvarsGameController* controller, IEffectOwner* bonusOwner, std::int32_t index,
    EffectBonusHandler& set, Callback<bool(EffectKey&)> filter, const EffectKeyQueryParams* given)
{
    if (!bonusOwner)
        return false;
    const EffectKeyQueryParams usual{.Controller = controller,
        .FilterFunc = std::move(filter),
        .AlwaysAllowFrom = OstvarsObjects::GetThisAs<Hero>(bonusOwner)};
    const EffectKeyCollection& keys
        = controller ? controller->ActiveCampaign().KeysHere(*bonusOwner) : bonusOwner->EffectKeys();
    return set.SetBonus(index, keys.GetEffectChainValue(set.Output(), set.Base(), given ? *given : usual));
}

// --- Cap, time and stacks

void Effect::UpdateCap()
{
    const EffectKeyCollection* const keys = effectBonuses;
    if (!keys)
        return;
    Quad cap = -1;
    for (const EffectKey* const key : keys->GetEffectsByKey("cap_upgrade"_sym, ParentMode::IncludeParents)) {
        const Quad amount = key->GetDefaultComputedAmount("amount"_sym);
        if (cap < 0 || amount < cap)
            cap = amount;
    }
    if (std::exchange(effectCap, cap) != cap)
        RefreshKeyValues();
}

void Effect::SetEffectTime(float seconds)
{
    for (const Ref<EffectKeyHandler>& handler : handlers)
        handler->SetEffectKeyTime(seconds);
}

void Effect::SetEffectTimeStack(EffectKeyTimeStacking value)
{
    for (const Ref<EffectKeyHandler>& handler : handlers)
        handler->SetEffectKeyTimeStack(value);
}

double Effect::StaticEffectTimeBuff() const
{
    return staticEffectTimeBuff;
}

void Effect::SetStaticEffectTimeBuff(double value)
{
    staticEffectTimeBuff = value;
    for (const Ref<EffectKeyHandler>& handler : handlers)
        handler->RecalculateEffectTime();
}

// The static factor comes first, and the chain then works on its result: 10 seconds with a factor
// of 1.5 enter the chain as 15. If the minimum is 20 and the chain leaves 15, the effect lasts 20.
// Without a collection or controller, only the static factor applies.
double Effect::GetBuffedEffectTime(double seconds) const
{
    seconds *= staticEffectTimeBuff;
    const EffectKeyCollection* const keys = effectBonuses;
    if (!keys || !controller)
        return seconds;
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    const Quad least
        = keys->GetEffectKeyValue("upgrade_min_effect_duration"_sym, {}, 0, EffectKeyCombineMode::Additive, query);
    return std::max(static_cast<double>(least),
        static_cast<double>(keys->GetEffectChainValue("effect_duration_mod"_sym, seconds, query)));
}

// Besides returning the number, this writes it into the effect's description data, although the
// method is const. The definition's data tells which entry shows it; the first that fits is set
// and the rest are left. Without a collection or controller the description isn't touched.
std::int64_t Effect::GetBuffedMaxStacks(std::int64_t base) const
{
    const EffectKeyCollection* const keys = effectBonuses;
    if (!keys || !controller)
        return base;
    const auto most = static_cast<std::int64_t>(
        Quad::Round(keys->GetEffectChainValue("effect_stacks_mod"_sym, base, controller->ControllerQueryParams())));
    // The description tells of it.
    if (const Json::Dictionary* const texts = std::as_const(def->DescriptionData).AsDictionary())
        for (const auto& [key, value] : *texts)
            if (key.Text() == "max_stacks" || key.Text().starts_with("max_stacks___")) {
                const_cast<Effect*>(this)->CustomDescriptionData().Set(key.AsSymbol(), most);
                break;
            }
    return most;
}

void Effect::MaxStacksUpdated()
{
    OnMaxStacksUpdated();
}

// Shared stacks take precedence over those of a single handler, of which the first that has any is
// used. No value means that the effect has no stacks, which is not the same as a count of 0.
std::optional<std::int64_t> Effect::GetNumStacks() const
{
    if (effectStacks)
        return effectStacks->StackCount();
    for (const Ref<EffectKeyHandler>& handler : handlers)
        if (const EffectStacks* const stacks = handler->Stacks())
            return stacks->StackCount();
    return {};
}

bool Effect::HasTimer() const
{
    return timeRemainingOverride || std::ranges::any_of(handlers, &EffectKeyHandler::HasTimer);
}

// Takes the first handler whose timer is active, in the definition's order, not the longest.
// HasTimer asks a different question of the handlers, so 0 here doesn't prove that there is no
// timer. An override wins, even one of 0.
std::int32_t Effect::TimeRemaining() const
{
    if (timeRemainingOverride)
        return *timeRemainingOverride;
    const auto timed = std::ranges::find_if(handlers, &EffectKeyHandler::HasActiveTimer);
    return timed == handlers.end() ? 0 : (*timed)->TimeLeft();
}

void Effect::SetTimeRemainingOverride(std::optional<std::int32_t> seconds)
{
    timeRemainingOverride = seconds;
    FireDescriptionUpdated();
}

Quad Effect::GetSampleEffectAmount() const
{
    return handlers.empty() ? 0 : handlers.front()->GetSampleEffectAmount();
}

// --- Effects that other keys add to this one

void Effect::UpdateAdditionalEffects()
{
    const EffectKeyCollection* const keys = effectBonuses;
    if (!keys || !controller || !effectActive)
        return;
    // A buff that already has additional effects concerns us even when its last key is gone;
    // otherwise they would never be removed.
    const auto concerns = [&](Symbol buff) {
        return additionalEffects.Contains(buff) || keys->HasEffect(buff, ParentMode::DontIncludeParents);
    };
    for (const auto& [buff, effectKey] : EffectDef::AddedEffectFromBuffEffect())
        if (concerns(buff))
            SetUpAdditionalEffect(buff, effectKey, GetAllTargets());
    for (const auto& [buff, effectKey] : EffectDef::AddedGlobalEffectFromBuffEffect())
        if (concerns(buff))
            SetUpAdditionalEffect(buff, effectKey, {ActiveCampaign()});
}

// Leaves one on each target, or none when no key asks for them any more.
void Effect::SetUpAdditionalEffect(Symbol buffKey, Symbol effectKey, const std::vector<IEffectOwner*>& wanted)
{
    std::vector<IEffectOwner*> targets = wanted;
    const std::optional<Quad> amount = EffectDef::GetAdditionalEffectAmount(controller, effectBonuses, buffKey);
    if (!amount)
        targets.clear();
    // An effect is found among the targets only if there is an amount, since the list was cleared
    // otherwise; so `*amount` has a value. The loop walks a copy, because entries are erased on
    // the way, and the copy keeps each effect alive until it has ended.
    for (const Ref<Effect>& effect : std::vector(additionalEffects[buffKey]))
        if (std::erase(targets, effect->DefaultTarget()) > 0)
            effect->BaseEffectKey().SetEffectAmount(*amount);
        else {
            std::erase(additionalEffects[buffKey], effect);
            effect->UnApplyDestroy();
        }
    if (targets.empty())
        return;
    const Ref<EffectDef> definition
        = EffectDef::GetEffectDefFromString(base::Concat(effectKey, ",", amount->ToString()));
    for (IEffectOwner* const target : targets) {
        if (!effectActive)
            return; // the one before has ended the ability
        const Ref<Effect> effect = New<Effect>(controller, Source(), definition, target, IsUserActionEffect);
        // Listed before it is applied, so that a call leading back here finds it and doesn't make
        // a second one for the same target.
        additionalEffects[buffKey].push_back(effect);
        effect->SetName(name);
        effect->SetOwner(owner);
        effect->SetEffectBonuses(nullptr); // the keys there would add further effects to this one
        // Comes after the collection is taken away, or the same bonuses would count twice, as
        // static ones and as its own. It also comes before applying, so that the keys start at the
        // right strength.
        StrengthenLike(*this, *effect);
        effect->CheckRequirementsAndApply();
    }
}

// --- For display

void Effect::FireDescriptionUpdated()
{
    // Stays silent until the controller is ready. Formation abilities are reported to the
    // campaign's dispatcher as well, after the effect's own listeners.
    if (!controller || !controller->Inited())
        return;
    OnDescriptionUpdated(*this);
    if (def->IsFormationAbility)
        ActiveCampaign()->EventDispatcher().FireFormationAbilityBonusChanged(*this);
}

Json& Effect::CustomDescriptionData()
{
    // The first call takes over the definition's data, and from then on the effect uses its own,
    // also for callers that only want to read.
    if (!customDescriptionData)
        customDescriptionData = def->DescriptionData;
    return *customDescriptionData;
}

}
